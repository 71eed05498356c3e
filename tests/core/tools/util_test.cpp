/*
 * Pins down the general helpers: turning loose values into numbers, cutting up and measuring
 * texts, packing and digests, preferences per user, object lookup and calls to the device. Tables
 * of cases are used where one function has many kinds of input. Tests that reach preferences,
 * objects, tables or the device create an application first, since that state belongs to the
 * engine. Java calls are recorded instead of made, so that their names and answers can be checked.
 */
#include "core/tools/util.h"

#include "core/constants.h"
#include "engine/device/device.h"
#include "engine/device/java_bridge.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "tables/records/skill_name.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/tables.h"

using engine::SceneObject;
using engine::Value;

TEST(Util, ReadsNumbersOutOfAnything) {
    const struct {
        Value value;
        int number;
    } cases[] = {{nullptr, 0}, {2.5, 2}, {3.5f, 4}, {-1.6, -2}, {"12", 12}, {int64_t(7), 7}};
    for (const auto& c : cases) {
        EXPECT_EQ(Util::Int(c.value), c.number) << c.value.ToText();
        EXPECT_EQ(Util::Long(c.value), c.number) << c.value.ToText();
    }
    // A text must be a whole number, although a fraction passed as a number is rounded. The next
    // two do not fit 32 bits, and a list is no number at all.
    for (const Value& value : {Value("1.5"), Value("x"), Value(3e9), Value(int64_t(1) << 40), Value(Value::List())}) {
        EXPECT_ANY_THROW(Util::Int(value)) << value.ToText();
    }
    // This is 2^53 + 1, the first whole number that a double cannot hold. A detour through
    // floating point would lose the 1.
    EXPECT_EQ(Util::Long(int64_t(9007199254740993)), 9007199254740993);
    // Rounded to two decimals.
    EXPECT_EQ(Util::Float(2.346), 2.35f);
    EXPECT_EQ(Util::Float("7"), 7);
}

TEST(Util, TakesTextsApart) {
    // Takes what follows the last underscore, or the whole text if there is none.
    EXPECT_EQ(Util::Uid("role_12_345"), "345");
    EXPECT_EQ(Util::Uid("abc"), "abc");
    // The highest byte comes first: 0xFF, 2, 3, 4.
    EXPECT_EQ(Util::GetIPStrFromUint(0xFF020304), "255.2.3.4");
    EXPECT_EQ(Util::GetSplitStringByTwo("a:b:c"), "b");
    EXPECT_THROW(Util::GetSplitStringByThead("a:b"), std::out_of_range);
    // The Chinese character counts as two. The accented letter takes two bytes in UTF-8 and still
    // counts as one, so width does not follow the byte count.
    EXPECT_EQ(Util::GetStringWidth("ab中"), 4);
    EXPECT_EQ(Util::GetStringWidth("é"), 1);
    const struct {
        const char* text;
        bool numeric, number;
    } cases[] = {
        {"", false, true}, {"12", true, true}, {"12a", false, false}, {"٣Ⅷ½", true, false}, {"12\n", false, false}};
    for (const auto& c : cases) {
        EXPECT_EQ(Util::IsNumeric(c.text), c.numeric) << c.text;
        EXPECT_EQ(Util::IsNumber(c.text), c.number) << c.text;
    }
}

TEST(Util, PacksAndDigestsTexts) {
    engine::App app;
    // Holds a character outside ASCII, so that a round trip also proves the conversion to bytes
    // and back.
    const std::string text = "Wolf 狼";
    EXPECT_EQ(Util::Decode(Util::Encode(text)), text);
    EXPECT_EQ(Util::Decompress(Util::Compress(text)), text);
    EXPECT_EQ(Util::md5("abc"), "900150983cd24fb0d6963f7d28e17f72");

    LogRecorder errors(engine::LogKind::Error);
    // Bad input is logged together with its text, and the exception still reaches the caller.
    EXPECT_ANY_THROW(Util::Decompress("*"));
    EXPECT_EQ(errors.Texts, std::vector<std::string>{"Decompress---->>>>*"});

    const std::string folder = engine::Single<engine::DataRoots>().Writable;
    engine::File::WriteText(folder + "/plain", text);
    Util::CompressFile(folder + "/plain", folder + "/packed");
    EXPECT_EQ(Util::DecompressFile(folder + "/packed"), text);
    EXPECT_EQ(Util::md5file(folder + "/plain"), Util::md5(text));
    try {
        Util::md5file(folder + "/missing");
        // Reached only if the missing file raised nothing.
        ADD_FAILURE();
    } catch (const std::exception& exception) {
        EXPECT_TRUE(std::string(exception.what()).starts_with("md5file() fail, error:"));
    }
}

TEST(Util, KeepsPreferencesByUser) {
    engine::App app;
    EXPECT_EQ(Util::GetKey("Volume"), "kestrune__Volume");
    Util::SetString("Volume", "loud");
    // Both setters write to the same key, so the number replaces the text, and reading it as a
    // text gives the empty default.
    Util::SetInt("Volume", 3);
    EXPECT_EQ(Util::GetInt("Volume"), 3);
    EXPECT_EQ(Util::GetString("Volume"), "");
    // The key is built from the current user, so a change of user hides what was saved before.
    Const::Instance().UserId = "7";
    EXPECT_FALSE(Util::HasKey("Volume"));
}

TEST(Util, FindsAndClearsObjects) {
    engine::App app;
    auto root = SceneObject::Create("Root"), a = SceneObject::Create("A", &root->Placement());
    auto b = SceneObject::Create("B", &root->Placement()), c = SceneObject::Create("C", &b->Placement());
    EXPECT_EQ(Util::Child(root, "B/C"), c);
    // A name is looked for directly below, not deeper: "C" needs its path through "B".
    EXPECT_FALSE(Util::Child(root, "C"));
    EXPECT_EQ(Util::Peer(a, "B/C"), c);
    // Peers are found through the parent, and the root has none, although "A" is its own child.
    EXPECT_FALSE(Util::Peer(root, "A"));
    auto component = Util::Add<BareShell>(c);
    EXPECT_EQ(Util::Get<BareShell>(root, "B/C"), component);
    EXPECT_FALSE(Util::Get<BareShell>(root, "C"));
    // Takes effect at once, with no frame in between, and takes the grandchild "C" along.
    Util::ClearChild(&root->Placement());
    EXPECT_EQ(root->Placement().ChildCount(), 0);
    EXPECT_FALSE(c);
}

TEST(Util, FindsSkillLevelsByTheirDigits) {
    engine::App app;
    CSSkillLvUp row;
    // The id is the skill followed by three digits of level: 1001 and 005.
    row.Id = 1001005;
    auto added = AddRow(row);
    EXPECT_EQ(Util::GetSkillLvUpData(1001, 5), added);
}

TEST(Util, AsksTheDevice) {
    engine::App app;
    auto& device = engine::Single<engine::Device>();
    const struct {
        engine::Reachability network;
        bool any, local, carrier;
    } cases[] = {{engine::Reachability::None, false, false, false},
                 {engine::Reachability::LocalNetwork, true, true, false},
                 {engine::Reachability::Carrier, true, false, true}};
    for (const auto& c : cases) {
        device.Reachability = c.network;
        EXPECT_EQ(Util::NetAvailable(), c.any);
        EXPECT_EQ(Util::IsWifi(), c.local);
        EXPECT_EQ(Util::Is4GNet(), c.carrier);
    }

    auto& bridge = engine::Single<engine::Java>().Recording();
    // An empty text is not passed on to the device.
    Util::CopyToClipboard("");
    EXPECT_TRUE(bridge.Calls.empty());
    Util::CopyToClipboard("code");
    ASSERT_EQ(bridge.Calls.size(), 1u);
    EXPECT_EQ(bridge.Calls[0].Class, "com.dovrelle.kwtn.SDKTools");
    EXPECT_EQ(bridge.Calls[0].Method, "SetClipboardData");
    // Recorded calls get their answers by the name of the method, so the answer must be set before
    // the call.
    bridge.Answers["GetClipboardData"] = "code";
    EXPECT_EQ(Util::PasteFromClipboard(), "code");
}
