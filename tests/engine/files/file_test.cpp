#include "engine/files/file.h"

#include <gtest/gtest.h>

#include <sys/stat.h>
#include <unistd.h>

#include "engine/files/archive_writer.h"
#include "tests/support/temporary_folder.h"

namespace engine {

TEST(File, WritesTextAsGivenAndReadsItWithoutTheMark) {
    TemporaryFolder folder;
    std::string path = folder / "new/deep/text.txt";
    const struct {
        const char* text;
        bool mark;
        size_t length;
        const char* read;
    } cases[] = {
        {"日本", false, 6, "日本"},
        {"日本", true, 9, "日本"},
        {"", false, 0, ""},
        {"\xB5\xC7 ok", false, 5, "\uFFFD\uFFFD ok"},
    };
    for (const auto& c : cases) {
        File::WriteText(path, c.text, c.mark);
        EXPECT_EQ(File::Length(path), int64_t(c.length)) << c.text;
        EXPECT_EQ(File::ReadText(path), c.read) << c.text;
    }
    EXPECT_LT(std::abs((DateTime::UtcNow() - File::LastWriteTime(path)).TotalSeconds()), 60);
    File::AppendText(path, "!");
    File::AppendText(folder / "other/log.txt", "first");
    EXPECT_EQ(File::ReadBytes(path).size(), 6u);
    EXPECT_EQ(File::ReadText(folder / "other/log.txt"), "first");
}

TEST(File, TellsAMissingFileFromOneThatCannotBeRead) {
    TemporaryFolder folder;
    EXPECT_EQ(File::TryReadBytes(folder / "none"), std::nullopt);
    EXPECT_EQ(File::TryReadText(folder / "none/none"), std::nullopt);
    EXPECT_THROW(File::TryReadText(folder.Path), FileError);
    EXPECT_FALSE(File::Exists(folder.Path));
    try {
        File::ReadText(folder / "none");
        FAIL();
    } catch (const FileError& error) {
        EXPECT_EQ(error.Path, folder / "none");
        EXPECT_NE(std::string(error.what()).find("no such file"), std::string::npos);
    }
}

TEST(File, RenamesOverAnExistingFileButCopiesOnlyWhenTold) {
    TemporaryFolder folder;
    File::WriteText(folder / "a", "a");
    File::WriteText(folder / "b", "b");
    EXPECT_THROW(File::Copy(folder / "a", folder / "b", false), FileError);
    File::Copy(folder / "a", folder / "new/c", false);
    File::Rename(folder / "a", folder / "b");
    EXPECT_EQ(File::ReadText(folder / "b"), "a");
    EXPECT_EQ(File::ReadText(folder / "new/c"), "a");
    EXPECT_FALSE(File::Delete(folder / "a"));
    EXPECT_FALSE(File::Delete(folder / "b/below"));
    EXPECT_TRUE(File::Delete(folder / "b"));
}

TEST(Folder, ListsAndDeletesItsContent) {
    TemporaryFolder folder;
    Folder::Create(folder / "top/sub/");
    File::WriteText(folder / "top/b", "");
    File::WriteText(folder / "top/a", "");
    std::string names;
    for (const auto& entry : Folder::List(folder / "top")) names += entry.Name + (entry.IsFolder ? "/ " : " ");
    EXPECT_EQ(names, "a b sub/ ");
    EXPECT_TRUE(Folder::Delete(folder / "top"));
    EXPECT_FALSE(Folder::Delete(folder / "top"));
    EXPECT_THROW(Folder::List(folder / "top"), FileError);
}

TEST(Folder, IsClaimedByOneAtATime) {
    TemporaryFolder folder;
    EXPECT_TRUE(Folder::Claim(folder.Path));
    EXPECT_FALSE(Folder::Claim(folder.Path));
    EXPECT_FALSE(Folder::Claim(folder / "."));
    EXPECT_TRUE(Folder::Claim(folder / "new"));
    EXPECT_TRUE(Folder::Exists(folder / "new"));
}

TEST(Folder, CannotBeClaimedWhereNobodyMayWorkInIt) {
    const struct {
        const char* what;
        mode_t rights;
    } cases[] = {{"closed", 0}, {"for reading only", 0555}};
    for (const auto& [what, rights] : cases) {
        TemporaryFolder folder;
        chmod(folder.Path.c_str(), rights);
        auto claim = [&] {
            // Root may do everything.
            if (getuid() == 0 && setuid(65534) != 0) _exit(1);
            try {
                Folder::Claim(folder.Path);
            } catch (const FileError&) {
                _exit(2);
            }
            _exit(0);
        };
        EXPECT_EXIT(claim(), testing::ExitedWithCode(2), "") << what;
        chmod(folder.Path.c_str(), 0700);
    }
    TemporaryFolder folder;
    File::WriteText(folder / "file", "");
    EXPECT_THROW(Folder::Claim(folder / "file"), FileError);
}

TEST(FileStream, ContinuesAFileAndLeavesGapsOfZeros) {
    TemporaryFolder folder;
    std::string path = folder / "piece";
    EXPECT_THROW(FileStream(folder / "none/piece", FileStream::Mode::OpenOrCreate), FileError);
    FileStream(path, FileStream::Mode::OpenOrCreate).Write("ab");
    FileStream stream(path, FileStream::Mode::OpenOrCreate);
    EXPECT_EQ(stream.Position(), 2);
    stream.Seek(4);
    stream.Write("c");
    stream.Seek(0);
    uint8_t block[8];
    EXPECT_EQ(stream.Read(block), 5u);
    EXPECT_EQ(std::string(block, block + 5), std::string("ab\0\0c", 5));
    EXPECT_EQ(stream.Read(block), 0u);
    FileStream(path, FileStream::Mode::Create);
    EXPECT_EQ(File::Length(path), 0);
}

TEST(File, ReadsInsideThePackage) {
    TemporaryFolder folder;
    std::string package = folder / "game!1.zip";
    ArchiveWriter writer(package, 6);
    writer.BeginEntry("assets/manifest");
    writer.Write(std::vector<uint8_t>{'o', 'k'});
    writer.BeginEntry("assets/Android/");
    writer.Close();
    EXPECT_EQ(File::ReadText(package + "!assets/manifest"), "ok");
    EXPECT_EQ(File::ReadText(package + "!/assets/manifest"), "ok");
    EXPECT_EQ(File::Length(package + "!assets/manifest"), 2);
    EXPECT_EQ(File::TryReadText(package + "!assets/none"), std::nullopt);
    const struct {
        std::string path;
        bool exists;
    } cases[] = {
        {package, true},
        {package + "!assets/manifest", true},
        {package + "!assets/none", false},
        {package + "!assets/Android/", false},
        {folder / "none.zip!assets/manifest", false},
    };
    for (const auto& c : cases) EXPECT_EQ(File::Exists(c.path), c.exists) << c.path;
}

}  // namespace engine
