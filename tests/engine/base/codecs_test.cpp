#include "engine/base/codecs.h"

#include <gtest/gtest.h>

#include "engine/files/file.h"
#include "tests/support/temporary_folder.h"

namespace engine {

static std::string Noise(size_t size) {
    std::string text;
    for (uint32_t state = 1; text.size() < size; state = state * 1664525 + 1013904223) text += char(state >> 24);
    return text;
}

TEST(Codecs, Md5OfBytesAndFiles) {
    EXPECT_EQ(LowerHex(Md5("")), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(UpperHex(Md5("abc")), "900150983CD24FB0D6963F7D28E17F72");
    TemporaryFolder folder;
    std::string path = folder / "bytes";
    File::WriteText(path, Noise(5000));
    EXPECT_EQ(Md5OfFile(path), Md5(Noise(5000)));
    EXPECT_THROW(Md5OfFile(path + "_missing"), FileError);
}

TEST(Codecs, Base64ThereAndBack) {
    const struct {
        const char* bytes;
        const char* text;
    } cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"中", "5Lit"}};
    for (const auto& c : cases) {
        EXPECT_EQ(EncodeBase64(c.bytes), c.text);
        EXPECT_EQ(DecodeBase64(c.text), c.bytes);
    }
    EXPECT_EQ(DecodeBase64(EncodeBase64(Noise(1000))), Noise(1000));
    EXPECT_EQ(DecodeBase64(" Zm\r\n9v "), "foo");
    for (const char* wrong : {"Zg", "Zg=", "Z===", "====", "Z=g=", "Zg==Zg==", "Z!==", "----"}) {
        EXPECT_THROW(DecodeBase64(wrong), std::invalid_argument) << wrong;
    }
}

TEST(Codecs, AddressesWriteCharactersByTheirBytes) {
    const std::pair<const char*, const char*> cases[] = {
        {"a%20b.png", "a b.png"}, {"%E4%b8%AD", "中"}, {"100%", "100%"}, {"5%2", "5%2"}, {"%zz% 1", "%zz% 1"}};
    for (const auto& [address, text] : cases) EXPECT_EQ(DecodeAddress(address), text);
}

TEST(Codecs, GzipThereAndBack) {
    TemporaryFolder folder;
    std::string path = folder / "bytes";
    for (const std::string& text : {std::string(), Noise(2048), Noise(100000), std::string(100000, 'a')}) {
        EXPECT_EQ(Gunzip(Gzip(text)), text);
        File::WriteText(path, text);
        GzipFile(path, path + ".gz");
        EXPECT_EQ(GunzipFile(path + ".gz"), text);
    }
    std::string packed = Gzip("some text");
    for (const std::string& wrong : {std::string(), std::string("text"), packed.substr(0, packed.size() - 1)}) {
        EXPECT_THROW(Gunzip(wrong), std::invalid_argument);
    }
}

}  // namespace engine
