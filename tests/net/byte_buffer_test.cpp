#include "net/byte_buffer.h"
#include "net/candgs_msg.h"

#include <gtest/gtest.h>

using Bytes = std::vector<uint8_t>;

TEST(ByteBuffer, WritesTheBytesOfTheProtocol) {
    ByteBuffer buffer;
    buffer.WriteUShort(GMI_CTOS_PING_TEST);
    buffer.WriteInt(1);
    EXPECT_EQ(buffer.Buffer(), (Bytes{0x11, 0x27, 1, 0, 0, 0}));

    const struct {
        void (*write)(ByteBuffer&);
        Bytes bytes;
    } cases[] = {
        {[](auto& b) { b.WriteShort(-2); }, {0xFE, 0xFF}},
        {[](auto& b) { b.WriteBoolean(true); }, {1}},
        {[](auto& b) { b.WriteChar(u'龍'); }, {0x8D, 0x9F}},
        {[](auto& b) { b.WriteFloat(-1.5f); }, {0, 0, 0xC0, 0xBF}},
        {[](auto& b) { b.WriteDouble(1); }, {0, 0, 0, 0, 0, 0, 0xF0, 0x3F}},
        {[](auto& b) { b.WriteInt64("-2"); }, {0xFE, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}},
        {[](auto& b) { b.WriteString("é"); }, {2, 0, 0, 0, 0xC3, 0xA9}},
        {[](auto& b) { b.WriteStringByUShort("é"); }, {2, 0, 0xC3, 0xA9}},
        {[](auto& b) { b.WriteStringByByte("é"); }, {2, 0xC3, 0xA9}},
        {[](auto& b) {
             b.WriteBytes({1, 2, 3, 4}, 1, 2);
         },
         {2, 3}},
        {[](auto& b) {
             b.WriteBytes({1, 2}, 9, 0);
         },
         {}},
    };
    for (const auto& c : cases) {
        ByteBuffer written;
        c.write(written);
        EXPECT_EQ(written.Buffer(), c.bytes) << &c - cases;
    }
}

TEST(ByteBuffer, ReadsBackWhatWasWritten) {
    ByteBuffer buffer;
    buffer.WriteInt64(-5);
    buffer.WriteInt64(5);
    buffer.WriteFloat(0.1f);
    buffer.WriteDouble(0.1);
    buffer.WriteShort(-300);
    buffer.WriteStringByByte("城");
    buffer.WriteString("");
    buffer.WriteBytes({7, 8, 9});
    EXPECT_EQ(buffer.ReadInt64ToString(), "-5");
    Bytes bits(64);
    bits[0] = bits[2] = 1;
    EXPECT_EQ(buffer.ReadInt64ToList(), bits);
    EXPECT_EQ(buffer.ReadFloat(), 0.1f);
    EXPECT_EQ(buffer.ReadDouble(), 0.1);
    EXPECT_EQ(buffer.ReadShort(), -300);
    EXPECT_EQ(buffer.ReadStringByByte(), "城");
    EXPECT_EQ(buffer.ReadString(), "");
    EXPECT_TRUE(buffer.ReadBoolean());
    EXPECT_EQ(buffer.ReadBytes(), (Bytes{8, 9}));
    EXPECT_EQ(buffer.ReadBytes(), Bytes());
    EXPECT_EQ(buffer.Postion, buffer.Length());
}

TEST(ByteBuffer, AReadPastTheEndFailsWhereItBegan) {
    const struct {
        Bytes bytes;
        int position;
        void (*read)(ByteBuffer&);
    } cases[] = {
        {{1, 2, 3}, 0, [](auto& b) { b.ReadInt(); }},
        {{1, 2, 3}, 3, [](auto& b) { b.ReadByte(); }},
        {{1, 2, 3}, 9, [](auto& b) { b.ReadByte(); }},
        {{1, 2, 3}, -1, [](auto& b) { b.ReadByte(); }},
        {{1, 2, 3}, -1, [](auto& b) { b.ReadString(2); }},
        {{1, 2, 3}, INT32_MIN, [](auto& b) { b.ReadBytes(); }},
        {{1, 2, 3}, 1, [](auto& b) { b.ReadBytes(3); }},
        {{1, 2, 3}, 1, [](auto& b) { b.ReadBytes(-1); }},
        // No message holds a text of 2 GB.
        {{0, 0xFF, 0xFF, 0xFF, 0x7F, 'a'}, 1, [](auto& b) { b.ReadString(); }},
    };
    for (const auto& c : cases) {
        ByteBuffer buffer(c.bytes);
        buffer.Postion = c.position;
        EXPECT_THROW(c.read(buffer), ReadError) << &c - cases;
        EXPECT_EQ(buffer.Postion, c.position) << &c - cases;
    }
}

TEST(ByteBuffer, ATextThatIsCutShortEndsInZeros) {
    ByteBuffer buffer({10, 0, 0, 0, 'a', 'b', 'c', 'd'});
    EXPECT_EQ(buffer.ReadString(), std::string("abcd\0\0\0\0\0\0", 10));
    EXPECT_EQ(buffer.Postion, 14);
    EXPECT_EQ(buffer.ReadString(2), std::string(2, '\0'));
    EXPECT_EQ(buffer.Postion, 16);
    EXPECT_EQ(buffer.ReadBytes(), Bytes());
    EXPECT_EQ(buffer.Postion, 8);

    ByteBuffer negative({0xFF, 0xFF, 0xFF, 0xFF, 'a'});
    EXPECT_EQ(negative.ReadString(), "");
    EXPECT_EQ(negative.Postion, 4);
}

TEST(ByteBuffer, RefusesWhatItCannotWrite) {
    ByteBuffer buffer;
    EXPECT_THROW(buffer.WriteInt64("12a"), std::invalid_argument);
    EXPECT_THROW(buffer.WriteStringByByte(std::string(256, 'x')), std::length_error);
    EXPECT_THROW(buffer.WriteBytes({1, 2}, 1, 2), std::out_of_range);
    EXPECT_EQ(buffer.Length(), 0);
}
