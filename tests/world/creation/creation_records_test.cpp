/*
 * Writes creation records field by field and lets the record classes read them back. WriteBase
 * lays down the common part, WriteNpc continues it for monsters, and the tests append their own
 * tails. The order and width of the writes are the format, so a change to one of them shifts
 * whatever follows.
 */
#include "world/creation/creation_records.h"

#include <gtest/gtest.h>

#include "tests/support/world.h"

namespace {

// The part that all records begin with: at (10, 1, 20), without a direction.
void WriteBase(ByteBuffer& out, int crid) {
    out.WriteInt(crid);
    out.WriteUInt(7);
    out.WriteByte(0x01);
    out.WriteUInt(3);
    // Positions travel as whole twentieths: 200, 20 and 400 are read as 10, 1 and 20.
    for (int position : {200, 20, 400}) out.WriteUShort(uint16_t(position));
    out.WriteByte(0x10);
    out.WriteInt(5);
}

// A monster's record up to its flags, without destination and scale.
void WriteNpc(ByteBuffer& out, int crid) {
    WriteBase(out, crid);
    for (int byte : {0x03, 4, 0, 9}) out.WriteByte(uint8_t(byte));
    out.WriteUShort(12);
    out.WriteByte(0);
    out.WriteInt(77);
    out.WriteUInt(0);
    out.WriteFloat(4.5f);
    out.WriteFloat(1.5f);
    out.WriteByte(0);
}

}  // namespace

TEST(CreationRecords, OptionalFieldsFollowTheirFlags) {
    ByteBuffer out;
    WriteNpc(out, 42);
    for (int i = 1; i <= 7; ++i) out.WriteFloat(float(i));
    // A guild without a scene, the second of two state blocks, and an owner with a cart.
    out.WriteUInt(0x01 | 0x08 | 0x40 | 0x1000);
    out.WriteInt(-1);
    out.WriteByte(6);
    // The eight mask bytes tell which state bytes of the block follow. Only bit 3 is set, so one
    // byte is sent, 0x81 with its bits 0 and 7. The second block starts at state 512, which gives
    // 512 + 3 * 8 = 536 and 543.
    for (int i = 0; i < 8; ++i) out.WriteByte(uint8_t(i == 0 ? 1 << 3 : 0));
    out.WriteByte(0x81);
    out.WriteByte(2);
    out.WriteUInt(900);
    out.WriteStringByByte("主人");
    out.WriteFloat(30);
    for (int byte : {1, 0, 1}) out.WriteByte(uint8_t(byte));
    out.WriteUShort(8);
    // The last of these bytes is the number of text ids that follow.
    for (int byte : {1, 1, 2}) out.WriteByte(uint8_t(byte));
    out.WriteInt(5);
    out.WriteInt(6);

    CMonsterInitData record;
    EXPECT_TRUE(record.Serialize(out));
    // A field that is skipped or read too wide shows up here, even if the values checked below
    // happen to agree.
    EXPECT_EQ(out.Postion, out.Length());
    EXPECT_EQ(record.m_nCRID, 42);
    EXPECT_FLOAT_EQ(record.m_fPosZ, 20);
    EXPECT_FALSE(record.AutoMove);
    EXPECT_EQ(record.m_dwFactionID, -1);
    EXPECT_EQ(record.m_nCountry, 6);
    std::vector<size_t> states;
    for (size_t i = 0; i < 1024; ++i) {
        if ((*record.bit1024StateHeader)[i]) states.push_back(i);
    }
    EXPECT_EQ(states, (std::vector<size_t>{536, 543}));
    EXPECT_EQ(record.m_wszMasterName, "主人");
    EXPECT_EQ(record.m_fCamionLife, 30);
    EXPECT_EQ(record.m_byFormPos, 255);
    EXPECT_EQ(record.m_yUnBatable, 1);
    EXPECT_EQ(*record.m_AttrTextIds, (std::vector{5, 6}));
}

TEST(CreationRecords, ARecordThatEndsEarlyIsAnErrorAndNothingElse) {
    ByteBuffer whole;
    WriteNpc(whole, 1);
    for (int length = 0; length < whole.Length(); ++length) {
        // This is a copy, so cutting it leaves the whole record intact for the next length.
        auto bytes = whole.Buffer();
        bytes.resize(size_t(length));
        ByteBuffer part(bytes);
        CFuncNPCInitData record;
        EXPECT_THROW(record.SerializeNPC(part), ReadError) << length;
    }
}

TEST(CreationRecords, DropsHaveDefaultsForWhatIsLeftOut) {
    ByteBuffer plain;
    WriteBase(plain, 3);
    plain.WriteByte(0);
    plain.WriteByte(0x08);
    plain.WriteInt(-4);
    CItemObjInitData drop;
    drop.Serialize(plain);
    // The record gives neither of these two, so they are the defaults; the original position falls
    // back on the base, 200 / 20 = 10.
    EXPECT_EQ(drop.m_nContain, 1);
    EXPECT_EQ(drop.m_dwPlayerGlobleID, -1);
    EXPECT_FLOAT_EQ(drop.m_fOrigPosX, 10);
}
