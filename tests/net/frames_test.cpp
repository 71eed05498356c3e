/*
 * Checks the form of network frames in both directions: what the client sends to a test server,
 * what PackResolver converts, and what MessageReader accepts. An outgoing message becomes one
 * frame, or several slice frames if its body is too long, and all of them draw their numbers from
 * one running counter. MessageReader takes a stream whole or in pieces and calls back with
 * complete bodies. Damaged input has to end in ReadError.
 */
#include <random>

#include "engine/base/json.h"
#include "engine/preferences/preferences.h"
#include "net/candgs_msg.h"
#include "net/message_reader.h"
#include "tests/support/network.h"

static std::shared_ptr<ByteBuffer> MessageOf(uint16_t id, size_t length) {
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(id);
    message->WriteBytes(std::vector<uint8_t>(length, 'x'));
    return message;
}

TEST(Frames, HaveTheFormThatTheServerExpects) {
    NetworkShell shell;
    MessageServer server;
    ConnectTo(server);

    struct Slice {
        int Whole, Length, Index, Position, Message;
    };
    // A body of 498 bytes still goes out whole, while 499 is cut into 476 + 23. The message number
    // counts sliced messages alone: the 10 bytes in between don't raise it, so 952 gets 1.
    const struct {
        size_t Length;
        std::vector<Slice> Slices;
    } cases[] = {
        {0, {}},
        {498, {}},
        {499, {{499, 476, 0, 0, 0}, {499, 23, 1, 476, 0}}},
        {10, {}},
        {952, {{952, 476, 0, 0, 1}, {952, 476, 1, 476, 1}}},
    };
    int number = 5;
    for (const auto& c : cases) {
        shell.Network->SendMessage(MessageOf(GMI_CTOS_GS_ENTERROOM_RETURN, c.Length));
        // An unsliced message still takes one frame, even with an empty body, hence at least one
        // pass.
        for (size_t i = 0; i < std::max<size_t>(c.Slices.size(), 1); ++i) {
            std::string data(c.Length, 'x');
            if (!c.Slices.empty()) {
                const Slice& slice = c.Slices[i];
                // The slice header has 2 + 2 + 2 + 2 + 4 = 12 bytes, so a full slice makes a frame
                // of 14 + 12 + 476 = 502.
                data = MessageServer::Number(uint32_t(slice.Whole), 2) +
                       MessageServer::Number(uint32_t(slice.Length), 2) +
                       MessageServer::Number(uint32_t(slice.Index), 2) +
                       MessageServer::Number(uint32_t(slice.Position), 2) +
                       MessageServer::Number(uint32_t(slice.Message), 4) + std::string(size_t(slice.Length), 'x');
            }
            auto frame = server.ReadFrame();
            int length = int(data.size());
            EXPECT_EQ(frame.Data, data);
            EXPECT_EQ(frame.Length, 14 + length);
            EXPECT_EQ(frame.InnerLength, 10 + length);
            EXPECT_EQ(frame.Count, 1);
            EXPECT_EQ(frame.Flag, c.Slices.empty() ? 0 : 128);
            EXPECT_EQ(frame.Id, GMI_CTOS_GS_ENTERROOM_RETURN);
            EXPECT_EQ(frame.Connection, 0);
            EXPECT_EQ(frame.Number, number++);
        }
    }
    // The stored preference sets the next frame number; after 2000 the count returns to 5, not to
    // 0.
    engine::Single<engine::Preferences>().SetInt("m_wCurIDCard", 1999);
    for (int expected : {1999, 2000, 5, 6}) {
        shell.Network->SendPingTimeTest();
        EXPECT_EQ(server.ReadFrame().Number, expected);
    }
    // 65536 is one more than a two-byte length can hold. The refusal must leave the connection
    // open.
    EXPECT_THROW(shell.Network->SendMessage(MessageOf(GMI_CTOS_GS_ENTERROOM_RETURN, 65536)), std::length_error);
    EXPECT_TRUE(NetWorkClient::Instance().IsConnected());
}

TEST(PackResolver, TurnsRecordsIntoBytesAndBack) {
    engine::App app;
    using Bytes = PackResolver::Bytes;
    const BigPackHeader record{0x0102, 3, 4, 5, 0x06070809};
    const Bytes bytes = {2, 1, 3, 0, 4, 0, 5, 0, 9, 8, 7, 6};
    EXPECT_EQ(PackResolver::StructToBytes(record), bytes);
    EXPECT_EQ(PackResolver::StructToBytes(MPackInfo{1, 2}, 6), (Bytes{1, 0, 2, 0, 0, 0}));
    EXPECT_EQ(PackResolver::BytesToStruct<BigPackHeader>(bytes).m_dwBigPackID, 0x06070809u);
    EXPECT_THROW(PackResolver::BytesToStruct<AllPack>(bytes, 12), ReadError);
    EXPECT_THROW(PackResolver::BytesToStruct<MPackInfo>(bytes, 13), ReadError);

    // A record as the body of a message.
    auto frame = PackResolver().Packing(7, MPackInfo{1, 2});
    // 18 counts the whole frame: 4 bytes of outer header, 10 of message header and 4 of record.
    // Length() takes off the header it belongs to: 18 - 4 = 14 and 14 - 10 = 4.
    ASSERT_EQ(frame, (std::vector<Bytes>{{18, 0, 1, 0}, {14, 0, 0, 0, 7, 0, 0, 0, 5, 0, 1, 0, 2, 0}}));
    EXPECT_EQ(PackResolver::BytesToStruct<LPackHeader>(frame[0]).Length(), 14);
    EXPECT_EQ(PackResolver::BytesToStruct<MPackHeader>(frame[1]).Length(), 4);

    const engine::Json object = {{"name", "城"}, {"items", {1, 0.5, nullptr}}};
    EXPECT_EQ(PackResolver::BytesToObject(PackResolver::GetByteFromObject(object)), object);
    EXPECT_THROW(PackResolver::GetObjectFromByte(bytes), std::exception);
}

TEST(PackResolver, StepsOverTheMessagesOfAFrameWithoutLeavingIt) {
    auto unpack = [](uint8_t count, uint8_t firstSize) {
        return PackResolver::UnPacking(PackResolver::Bytes{14, 0, count, 0, firstSize, 0, 0, 0, 9, 9, 4, 0, 0, 0});
    };
    // The outer header takes 4 bytes, the first message 6 and the second 4, together the 14 of the
    // frame. A third message would start at its end, and a size of 200 points past it.
    EXPECT_TRUE(unpack(2, 6).m_data.empty());
    EXPECT_THROW(unpack(3, 6), ReadError);
    EXPECT_THROW(unpack(2, 200), ReadError);
}

TEST(MessageReader, DeliversWholeMessagesAtOnceBetweenSlices) {
    // Each slice frame has 14 + 12 + 3 = 29 bytes, so half the stream is the border between the
    // two. Flags 127 and 155 lie just outside the slice range, so those frames are whole messages
    // and arrive before the sliced one is complete.
    std::string slices = MessageServer::Sliced(1, "abcdef", 3);
    size_t half = slices.size() / 2;
    slices[6] = char(154);  // the last flag of a slice
    std::string stream = slices.substr(0, half) + MessageServer::FrameOf(2, "x", 127) +
                         MessageServer::FrameOf(3, "y", 155) + slices.substr(half);
    std::vector<MessageServer::Message> messages;
    MessageReader().Read(std::vector<uint8_t>(stream.begin(), stream.end()), [&](uint16_t id, const auto& body) {
        messages.emplace_back(id, std::string(body.begin(), body.end()));
    });
    EXPECT_EQ(messages, (std::vector<MessageServer::Message>{{2, "x"}, {3, "y"}, {1, "abcdef"}}));
}

TEST(MessageReader, SurvivesDamagedFrames) {
    std::mt19937 random(1);
    int failures = 0, messages = 0;
    for (int round = 0; round < 400; ++round) {
        std::string stream;
        for (size_t length : {3, 90, 0, 70}) {
            std::string body(length, char(round));
            stream += random() % 2 ? MessageServer::Sliced(GMI_STOC_SETMONEY, body, 30)
                                   : MessageServer::FrameOf(GMI_STOC_SETMONEY, body);
        }
        for (uint32_t damage = random() % 6; damage > 0; --damage) stream[random() % stream.size()] = char(random());
        if (round % 10 == 0) std::generate(stream.begin(), stream.end(), std::ref(random));
        stream += std::string(70000, char(random() % 4));  // for frames that have become too long

        MessageReader reader;
        auto count = [&](uint16_t, const std::vector<uint8_t>& body) {
            ++messages;
            EXPECT_LE(body.size(), 65535u);
        };
        std::vector<uint8_t> bytes(stream.begin(), stream.end());
        try {
            // Pieces of 1 to 7000 bytes cut frames at arbitrary places, so the reader has to keep
            // an unfinished frame between calls. An exception other than ReadError would fail the
            // test.
            for (std::span<const uint8_t> left(bytes); !left.empty();) {
                size_t length = std::min<size_t>(left.size(), random() % 7000 + 1);
                reader.Read(left.first(length), count);
                left = left.subspan(length);
            }
        } catch (const ReadError&) {
            ++failures;
        }
    }
    // The 400 rounds offer 1600 messages; the limits make sure that both outcomes really occur.
    EXPECT_GT(failures, 100);
    EXPECT_GT(messages, 400);
}

TEST(MessageReader, RefusesSlicesThatDoNotFit) {
    std::string slice = MessageServer::Sliced(1, std::string(100, 'x'), 60);
    // One frame with 60 of the 100 bytes. Sent twice it would bring 120.
    std::string first = slice.substr(0, 14 + 12 + 60);
    // The last case announces 13 bytes, one less than the 14 that the headers need.
    const std::string cases[] = {
        first + first,                                               // more than the whole message
        MessageServer::FrameOf(1, first.substr(14, 12 + 59), 128),   // more than the frame has
        MessageServer::FrameOf(1, first.substr(14, 11), 128),        // half a header
        MessageServer::Number(13, 2) + MessageServer::Number(1, 2),  // no frame
    };
    for (const std::string& stream : cases) {
        MessageReader reader;
        std::vector<uint8_t> bytes(stream.begin(), stream.end());
        EXPECT_THROW(reader.Read(bytes, [](uint16_t, const auto&) { ADD_FAILURE(); }), ReadError);
    }
}
