/*
 * Exercises the small helpers for bits, files, throttled updates, lists in text form, templates
 * and raw bytes, with most of the weight on odd input: indices out of range, missing files, broken
 * numbers, short buffers. The tests are independent of one another. Those that need the clock,
 * objects or the log create an application of their own, and the file test works in a temporary
 * folder.
 */
#include "core/tools/bit_util.h"
#include "core/tools/file_tool.h"
#include "core/tools/multi_byte.h"
#include "core/tools/update_controller.h"
#include "core/tools/utility.h"
#include "engine/assets/asset_store.h"
#include "engine/files/file.h"
#include "engine/input/screen.h"
#include "shell/generators.h"
#include "tests/support/log_recorder.h"
#include "tests/support/temporary_folder.h"

using engine::SceneObject;

TEST(BitUtil, WorksOnSingleBits) {
    // A bit beyond the 32 gives 0, not the number unchanged. Bit 31 is the sign, hence the
    // smallest integer.
    EXPECT_EQ(BitUtil::IntSet(5, 40, true), 0);
    EXPECT_EQ(BitUtil::IntSet(0, 31, true), INT32_MIN);
    EXPECT_EQ(BitUtil::IntSet(7, 1, false), 5);
    // Or with a cleared bit changes nothing, whereas the exclusive or flips the bit whatever its
    // flag says.
    EXPECT_EQ(BitUtil::IntOr(5, 1, false), 5);
    EXPECT_EQ(BitUtil::IntOr(5, 1, true), 7);
    EXPECT_EQ(BitUtil::IntXor(5, 0, false), 4);
    EXPECT_EQ(BitUtil::IntXor(5, 0, true), 4);
    EXPECT_EQ(BitUtil::IntRight(-8, 1), -4);
    // Shifts count modulo 32, so 33 moves by one place. The unsigned shift brings in a zero at the
    // top; the signed one above keeps the sign.
    EXPECT_EQ(BitUtil::UIntRight(0xFFFFFFF8, 33), 0x7FFFFFFCu);
    EXPECT_EQ(BitUtil::IntLeft(-1, 33), -2);

    engine::App app;
    LogRecorder texts(engine::LogKind::Log);
    BitUtil::Print(5);
    EXPECT_EQ(texts.Texts, std::vector<std::string>{"5:101"});
}

TEST(FileTool, MakesFoldersAndToleratesMissingFiles) {
    TemporaryFolder folder;
    const std::string root = folder.Path, file = root + "/a/b/file";
    // A missing source is passed over, and no empty target is left behind.
    FileTool::CopyFile(root + "/missing", file, true);
    EXPECT_FALSE(FileTool::ReadString(file));
    // Neither "a" nor "b" was made by the test, so the folders on the way have to be created by
    // the tool.
    FileTool::WriteString(file, "one");
    FileTool::AppendString(file, " two");
    // Without a text the call hands back something to write through. What is written must be in
    // the file by the next read.
    FileTool::AppendString(file)->Write(std::string_view(" three"));
    EXPECT_EQ(FileTool::ReadString(file), "one two three");

    DirectoryTool::Copy(root + "/a", root + "/copy");
    EXPECT_EQ(FileTool::ReadString(root + "/copy/b/file"), "one two three");
    // Files that are already there stop the copy, unless the third argument allows overwriting
    // them.
    EXPECT_ANY_THROW(DirectoryTool::Copy(root + "/a", root + "/copy"));
    DirectoryTool::Copy(root + "/a", root + "/copy", true);
    DirectoryTool::Clear(root + "/copy");
    EXPECT_TRUE(engine::Folder::List(root + "/copy").empty());
    DirectoryTool::Copy(root + "/missing", root + "/other");
    EXPECT_FALSE(engine::Folder::Exists(root + "/other"));
}

TEST(CMultiByte, SetsBitsOfBytes) {
    CMultiByte bytes({0x01, 0x80});
    bytes.SetBit(0, false);
    // Bits count from the lowest of the first byte: 14 is bit 6 of the second one, and 0x80 with
    // 0x40 makes 0xC0.
    bytes.SetBit(14, true);
    // The two bytes end at bit 15. Writes beyond them or below zero are ignored, and reading there
    // gives 0.
    bytes.SetBit(16, true);
    bytes.SetBit(-1, true);
    bytes.SetByte(2, 1);
    EXPECT_EQ(bytes.GetByte(0), 0);
    EXPECT_EQ(bytes.GetByte(1), 0xC0);
    EXPECT_EQ(bytes.GetByte(2), 0);
}

TEST(UpdateController, ActsOnceInItsTime) {
    engine::App app;
    // The argument is a rate: half an update per second means 2 seconds between them.
    UpdateController controller(0.5f);
    std::string answers;
    for (int i = 0; i < 6; ++i) {
        answers += controller.Update() ? "1" : "0";
        if (i == 4) controller.Reset();
        app.Step(0.75f);
    }
    // The calls come at 0, 0.75, 1.5, 2.25, 3 and 3.75 seconds. The first is granted at once and
    // the fourth because 2 seconds have passed. The sixth is granted only because of the reset
    // after the fifth.
    EXPECT_EQ(answers, "100101");

    LogRecorder errors(engine::LogKind::Error);
    // A rate of zero is reported, and the update is still let through.
    EXPECT_TRUE(UpdateController(0).Update());
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"Invalid update controller fps 0."});
}

TEST(Generators, MakeEachObjectOnce) {
    engine::App app;
    engine::Single<engine::AssetStore>().SetBuiltIn(
        engine::AssetFiles::OfTexts({{"Prefabs/GameManager.prefab", R"({"name": "Shell"})"},
                                     {"Prefabs/UpdateManager.prefab", R"({"name": "U"})"}}));
    auto scene = SceneObject::Create("Scene");
    scene->Add<UpdateGenerator>();
    auto updates = engine::FindActive("UpdateManager");
    EXPECT_TRUE(updates);
    scene->Add<UpdateGenerator>();
    scene->Add<GlobalGenerator>();
    // Unlike the update object, the shell is not there at once. The second generator is therefore
    // added before the first one's object exists, and still only one may come of it.
    EXPECT_FALSE(engine::FindActive("GameManager"));
    scene->Add<GlobalGenerator>();
    app.Step();
    auto shell = engine::FindActive("GameManager");
    ASSERT_TRUE(shell);
    for (const auto& one : {shell, updates}) {
        one->SetActive(false);
        // With the found object switched off, a duplicate would be the one to turn up here.
        EXPECT_FALSE(engine::FindActive(one->Name));
    }
}

TEST(Utility, ReadsAndWritesLists) {
    using Numbers = std::vector<int>;
    // Empty parts are skipped, so three numbers remain. Too few of them or an unreadable one gives
    // the zero vector, while the integer list drops just the bad part.
    EXPECT_EQ(Utility::str2Vector3("1,,2,3"), engine::Vector3(1, 2, 3));
    EXPECT_EQ(Utility::str2Vector3("1,2"), engine::Vector3());
    EXPECT_EQ(Utility::str2Vector3("1,2,x"), engine::Vector3());
    EXPECT_EQ(Utility::str2IntList("4,x,,7"), (Numbers{4, 7}));
    EXPECT_EQ(Utility::IntList2str({4, 7}), "4,7");
    EXPECT_EQ(Utility::IntList2str({}), "");
    // An empty list of wanted numbers counts as contained; otherwise all of them must be there.
    EXPECT_TRUE(Utility::Contains({1, 2}, ""));
    EXPECT_FALSE(Utility::Contains({1, 2}, "2,3"));
    Numbers list = {1, 2, 2};
    // Takes out one match only, not both.
    Utility::Remove(list, "2");
    EXPECT_EQ(list, (Numbers{1, 2}));
}

TEST(Utility, CopiesTemplatesAndRecords) {
    engine::App app;
    // Odd sizes on purpose: half of 1281 by 721 is cut down to 640 by 360.
    engine::Single<engine::Screen>().SetSize(1281, 721, false);
    EXPECT_EQ(Utility::ScreenToCamera(0, 0), engine::Vector2(-640, -360));
    EXPECT_EQ(Utility::CameraToScreen(-640, -360), engine::Vector2());

    auto parent = SceneObject::Create("Parent"), child = SceneObject::Create("Child");
    parent->Placement().SetPosition({5, 0, 0});
    child->Placement().SetPosition({1, 0, 0});
    // The copy keeps its local position of 1 under a parent at 5. Given coordinates replace that
    // position, so 5 and 2 make 7.
    EXPECT_EQ(Utility::Instantiate(child, &parent->Placement())->Placement().Position(), engine::Vector3(6, 0, 0));
    EXPECT_EQ(Utility::Instantiate(child, &parent->Placement(), 2, 0, 0)->Placement().Position(),
              engine::Vector3(7, 0, 0));
    EXPECT_ANY_THROW(Utility::Instantiate("missing", nullptr));

    std::vector<uint8_t> bytes(6);
    // Writes from offset 2, lowest byte first, and returns the number of bytes. From offset 3 the
    // four bytes would need a buffer of 7, hence the exception below.
    EXPECT_EQ(Utility::ConvertStructToBytes(0x01020304, bytes, 2), 4);
    EXPECT_EQ(bytes, (std::vector<uint8_t>{0, 0, 4, 3, 2, 1}));
    EXPECT_THROW(Utility::ConvertStructToBytes(1, bytes, 3), std::out_of_range);
    // Bytes beyond the size of the type are ignored; too few give a zero value.
    EXPECT_EQ(Utility::ConvertBytesToStruct<int>({1, 0, 0, 0, 9}), 1);
    EXPECT_EQ(Utility::ConvertBytesToStruct<int>({1, 0, 0}), 0);
}
