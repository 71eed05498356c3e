/*
 * Checks the arithmetic that turns positions and directions into small integers for the network
 * and back, first on its own and then through the messages that carry it.
 */
#include "net/pack_game_msg.h"

#include "engine/objects/app.h"
#include "net/actor_commands.h"
#include "net/byte_buffer.h"

TEST(PackGameMsg, PacksPositionsAndDirections) {
    engine::App app;
    // A unit is 20 steps: 12.49 gives 249.8 and rounds to 250, while 3276.8 gives 65536, one more
    // than 16 bits hold, and wraps to 0.
    for (auto [position, packed] :
         {std::pair(10.0f, 200), {12.49f, 250}, {3276.75f, 65535}, {3276.8f, 0}, {0.0f, 0}, {-1.0f, 65517}}) {
        EXPECT_EQ(PackGameMsg::PackMsgPosValue(position), packed) << position;
    }
    EXPECT_EQ(PackGameMsg::UnpackMsgPosValue(200), 10.0f);

    constexpr float Pi = PackGameMsg::OU_1PI;
    for (auto [angle, packed] : {std::pair(Pi, 11520), {2 * Pi, 0}, {-Pi / 2, 17281}, {0.0f, 0}}) {
        EXPECT_EQ(PackGameMsg::WriteExactDir(angle), packed) << angle;
    }
    EXPECT_FLOAT_EQ(PackGameMsg::ReadExactDir(11520), Pi);
    EXPECT_FLOAT_EQ(PackGameMsg::ReadDir256(64), Pi / 2);
    EXPECT_EQ(PackGameMsg::WriteDir256(Pi / 2), 64);
    EXPECT_THROW(PackGameMsg::WriteDir256(2 * Pi), std::out_of_range);

    EXPECT_TRUE(PackGameMsg::IsHaveFlag(0b1011, 0b0011));
    EXPECT_FALSE(PackGameMsg::IsHaveFlag(0b1001, 0b0011));
    EXPECT_TRUE(PackGameMsg::IsHaveFlag(0b1001, 0));
}

TEST(ActorCommands, SendNoPositionThatHasWrapped) {
    engine::App app;
    EXPECT_EQ(CCTOSMoveInfo::PackMsgPosValue(3277.3f), 10);
    EXPECT_EQ(CCTOSMoveStop::PackMsgPosValue(3277.3f), 10);
    // 3277.3 * 20 is 65546, which wraps to 10; the message carries 0 in that place.
    auto message = CCTOSMoveInfo(3277.3f, 1, 1, 1).MakeMoveCmd();
    message->Postion = 4;
    EXPECT_EQ(message->ReadUShort(), 0);
}

TEST(ActorCommands, ATouchIsReadWithAPlainDirection) {
    // Little-endian: 77 in four bytes, then 200 and 400 (0x190), each divided by 20, then the
    // float 0.5.
    ByteBuffer buffer({77, 0, 0, 0, 200, 0, 0x90, 1, 0, 0, 0, 0x3f});
    CCTOSTouchInfo touch(buffer);
    EXPECT_EQ(std::tuple(touch.m_nNpcCRID, touch.m_fPosX, touch.m_fPosZ, touch.m_fDir),
              std::tuple(77u, 10.0f, 20.0f, 0.5f));
}
