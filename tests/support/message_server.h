// Servers and other players that make and read their frames themselves: they share no code with the client, so its
// mistakes show.
#pragma once

#include <sys/time.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "tests/support/listener.h"

// One end of a connection.
class MessagePeer {
 public:
    struct Frame {
        int Length, Count, InnerLength, Flag, Id, Connection, Number;
        std::string Data;
    };
    using Message = std::pair<int, std::string>;

    MessagePeer() = default;
    MessagePeer(const MessagePeer&) = delete;
    ~MessagePeer() { Close(); }

    void Connect(int port) {
        Take(socket(AF_INET, SOCK_STREAM, 0));
        sockaddr_in address{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
        if (connect(m_Socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0)
            throw std::runtime_error("nobody listens");
    }
    void Close() {
        if (m_Socket != -1) close(std::exchange(m_Socket, -1));
    }
    // Closes the connection without a farewell.
    void Reset() {
        linger none{1, 0};
        setsockopt(m_Socket, SOL_SOCKET, SO_LINGER, &none, sizeof none);
        Close();
    }

    static std::string Number(uint32_t value, size_t length) {
        std::string bytes;
        for (size_t i = 0; i < length; ++i) bytes += char(value >> 8 * i);
        return bytes;
    }
    static std::string FrameOf(int id, std::string_view data, int flag = 0) {
        uint32_t length = uint32_t(data.size());
        return Number(14 + length, 2) + Number(1, 2) + Number(10 + length, 2) + Number(uint32_t(flag), 2) +
               Number(uint32_t(id), 2) + Number(0, 4) + std::string(data);
    }
    // The message as a row of slices.
    static std::string Sliced(int id, std::string_view body, size_t sliceLength = 476) {
        std::string frames;
        for (size_t position = 0; position < body.size(); position += sliceLength) {
            std::string_view part = body.substr(position, sliceLength);
            std::string header = Number(uint32_t(body.size()), 2) + Number(uint32_t(part.size()), 2) +
                                 Number(uint32_t(position / sliceLength), 2) + Number(uint32_t(position), 2) +
                                 Number(0, 4);
            frames += FrameOf(id, header.append(part), 128);
        }
        return frames;
    }

    // False when the other end does not take it all.
    bool Write(std::string_view bytes) {
        while (!bytes.empty()) {
            ssize_t count = send(m_Socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (count <= 0) return false;
            bytes.remove_prefix(size_t(count));
        }
        return true;
    }

    // Throws when the other end closes the connection, or nothing comes.
    Frame ReadFrame() {
        std::string header = Read(14);
        auto field = [&](size_t i) { return uint8_t(header[2 * i]) | uint8_t(header[2 * i + 1]) << 8; };
        return {field(0), field(1), field(2), field(3), field(4), field(5), field(6), Read(size_t(field(0)) - 14)};
    }
    Message ReadMessage() {
        std::string body;
        while (true) {
            Frame frame = ReadFrame();
            if (frame.Flag != 128) return {frame.Id, frame.Data};
            auto length = size_t(uint8_t(frame.Data[0]) | uint8_t(frame.Data[1]) << 8);
            body += frame.Data.substr(12);
            if (body.size() >= length) return {frame.Id, body};
        }
    }
    // The body of the next message with this id, past all others.
    std::string ReadBody(int id) {
        while (true) {
            auto [found, body] = ReadMessage();
            if (found == id) return body;
        }
    }

 protected:
    // The connection takes the place of the last one.
    void Take(int connection) {
        Close();
        m_Socket = connection;
        timeval patience{10, 0};
        setsockopt(m_Socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        setsockopt(m_Socket, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    }

 private:
    std::string Read(size_t length) {
        std::string bytes(length, '\0');
        if (length > 0 && recv(m_Socket, bytes.data(), length, MSG_WAITALL) != ssize_t(length)) {
            throw std::runtime_error("the other end sent too little");
        }
        return bytes;
    }

    int m_Socket = -1;
};

class MessageServer : public MessagePeer {
    Listener m_Listener;

 public:
    explicit MessageServer(int family = AF_INET) : m_Listener(64, family), Port(m_Listener.Port) {}

    // The client connects first; the next connection takes the place of the last one.
    void Accept() {
        Close();
        Take(m_Listener.Accept());
    }

    const int Port;
};
