#include "engine/files/archive.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/files/archive_writer.h"
#include "engine/files/file.h"
#include "tests/support/peak_memory.h"
#include "tests/support/temporary_folder.h"

namespace engine {

namespace {

std::vector<uint8_t> Bytes(std::string_view text) {
    return {text.begin(), text.end()};
}

std::vector<uint8_t> Pack(const std::vector<std::pair<std::string, std::vector<uint8_t>>>& entries, int level = 6) {
    TemporaryFolder folder;
    ArchiveWriter writer(folder / "new.zip", level);
    for (const auto& [name, data] : entries) {
        writer.BeginEntry(name);
        writer.Write(data);
    }
    writer.Close();
    return File::ReadBytes(folder / "new.zip");
}

}  // namespace

TEST(Archive, GivesBackWhatWasPackedInOrderWithRepeatedNames) {
    std::vector<uint8_t> large(100000, 'x');
    for (int level : {0, 1, 9}) {
        Archive archive(Pack({{"d/", {}}, {"d/图", large}, {"f", Bytes("1")}, {"f", Bytes("2")}}, level), "test");
        ASSERT_EQ(archive.Entries().size(), 4u);
        EXPECT_TRUE(archive.Entries()[0].IsFolder);
        const ArchiveEntry& packed = archive.Entries()[1];
        EXPECT_EQ(packed.Name, "d/图");
        EXPECT_EQ(packed.Length, 100000);
        EXPECT_EQ(level > 0, packed.CompressedLength < 100000);
        EXPECT_EQ(archive.Read(packed), large);
        EXPECT_EQ(archive.Read(*archive.Find("f")), Bytes("1"));
        EXPECT_EQ(archive.Read(archive.Entries()[3]), Bytes("2"));
        EXPECT_EQ(archive.Find("F"), nullptr);
    }
}

TEST(Archive, OpensInsideAnother) {
    TemporaryFolder folder;
    auto bundle = Pack({{"a.txt", Bytes("hello")}});
    for (int level : {0, 6}) {
        File::WriteBytes(folder / "package.zip", Pack({{"assets/x", {}}, {"assets/bundle", bundle}}, level));
        Archive archive(folder / "package.zip!assets/bundle");
        EXPECT_EQ(archive.Read(*archive.Find("a.txt")), Bytes("hello"));
        EXPECT_THROW(Archive(folder / "package.zip!assets/none"), FileError);
    }
}

TEST(Archive, IsReadByManyThreads) {
    std::vector<std::pair<std::string, std::vector<uint8_t>>> entries;
    for (int i = 0; i < 20; ++i) entries.push_back({std::to_string(i), std::vector<uint8_t>(30000 + i, i)});
    Archive archive(Pack(entries), "test");
    std::atomic<int> right = 0;
    std::vector<std::jthread> readers;
    for (int i = 0; i < 4; ++i) {
        readers.emplace_back([&] {
            for (const auto& [name, data] : entries) right += archive.Read(*archive.Find(name)) == data;
        });
    }
    readers.clear();
    EXPECT_EQ(right, 80);
}

TEST(Archive, AnswersDamageWithErrors) {
    auto whole = Pack({{"a/", {}}, {"a/b", Bytes("some text some text some text")}, {"c", Bytes("more")}});
    auto readAll = [](std::vector<uint8_t> bytes) {
        try {
            Archive archive(std::move(bytes), "test");
            for (const auto& entry : archive.Entries()) archive.Read(entry);
        } catch (const FileError&) {
            return false;
        }
        return true;
    };
    ASSERT_TRUE(readAll(whole));
    for (size_t length = 0; length < whole.size(); ++length) {
        EXPECT_FALSE(readAll({whole.begin(), whole.begin() + length})) << length;
    }
    long before = PeakKilobytes();
    // Some flips only change a date or a name; none may crash or take the announced memory.
    for (size_t i = 0; i < whole.size(); ++i) {
        for (int flip : {0x01, 0x80, 0xFF}) {
            auto damaged = whole;
            damaged[i] ^= flip;
            readAll(damaged);
        }
    }
    // The sanitizers keep some hundred megabytes that were freed.
    EXPECT_LT(PeakKilobytes() - before, 600'000);
}

TEST(Archive, ReadsNoEntryThatGrowsOutOfProportion) {
    Archive archive(Pack({{"zeros", std::vector<uint8_t>(80 << 20)}}), "test");
    EXPECT_THROW(archive.Read(archive.Entries()[0]), FileError);
}

TEST(Archive, ReadsSizesThatStandInTheExtraField) {
    auto bytes = Pack({{"a", Bytes("some text")}});
    auto find = [&](const char* mark) { return std::search(bytes.begin(), bytes.end(), mark, mark + 4); };
    const uint8_t extra[] = {1, 0, 8, 0, 9, 0, 0, 0, 0, 0, 0, 0};
    std::fill_n(find("PK\3\4") + 22, 4, 0xFF);
    std::fill_n(find("PK\1\2") + 24, 4, 0xFF);
    find("PK\1\2")[30] += sizeof extra;
    find("PK\5\6")[12] += sizeof extra;
    bytes.insert(find("PK\1\2") + 47, std::begin(extra), std::end(extra));
    Archive archive(bytes, "test");
    EXPECT_EQ(archive.Read(archive.Entries()[0]), Bytes("some text"));
}

TEST(Archive, RefusesPasswords) {
    TemporaryFolder folder;
    auto bytes = Pack({{"a", Bytes("a")}});
    File::WriteBytes(folder / "a.zip", bytes);
    EXPECT_THROW(Archive(folder / "a.zip", "secret"), FileError);
    // The mark of a protected entry, in the directory's record of the entry.
    auto record = std::search(bytes.begin(), bytes.end(), std::begin("PK\1\2"), std::end("PK\1\2") - 1);
    record[8] |= 1;
    bytes[6] |= 1;
    Archive archive(bytes, "test");
    try {
        archive.Read(archive.Entries()[0]);
        FAIL();
    } catch (const FileError& error) {
        EXPECT_NE(error.Reason.find("password"), std::string::npos) << error.what();
    }
}

TEST(ArchiveEntry, KnowsNamesThatLeadOutOfTheFolder) {
    const struct {
        const char* name;
        bool leadsOut;
    } cases[] = {
        {"a/b", false},         {"a/../b", false}, {"..a/b..", false},   {"./a", false},
        {"/a", true},           {"../a", true},    {"a/../..", true},    {"\\a", true},
        {"a\\..\\..\\b", true}, {"C:\\a", true},   {"a//../../b", true},
    };
    for (const auto& c : cases) EXPECT_EQ(ArchiveEntry{.Name = c.name}.LeadsOut(), c.leadsOut) << c.name;
}

TEST(ArchiveWriter, LeavesNoHalfArchive) {
    TemporaryFolder folder;
    { ArchiveWriter(folder / "a.zip", 5).BeginEntry("a"); }
    EXPECT_FALSE(File::Exists(folder / "a.zip"));
    EXPECT_THROW(ArchiveWriter(folder / "a.zip", 10), FileError);
    EXPECT_THROW(ArchiveWriter(folder / "none/a.zip", 5), FileError);
}

}  // namespace engine
