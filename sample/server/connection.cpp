#include "sample/server/connection.h"

#include <asio.hpp>

namespace sample {

// A frame begins with seven 16-bit numbers: its length, 1, the length without these two, the flag, the message's id and
// two that only the client counts with.
using FrameHeader = std::array<U16, 7>;

static constexpr int SliceFlag = 128;
static constexpr size_t LongestWhole = 498, SliceLength = 476;

static void AppendFrame(std::string& frames, int id, int flag, std::string_view data) {
    U16 length = U16(sizeof(FrameHeader) + data.size());
    FrameHeader header = {length, 1, U16(length - 4), U16(flag), U16(id), 0, 0};
    frames.append(reinterpret_cast<const char*>(header.data()), sizeof header).append(data);
}

std::string FramesOf(const Message& message) {
    std::string frames;
    std::string_view body = message.Body;
    if (body.size() <= LongestWhole) {
        AppendFrame(frames, message.Id, 0, body);
        return frames;
    }
    for (size_t position = 0; position < body.size(); position += SliceLength) {
        std::string_view part = body.substr(position, SliceLength);
        Message slice(message.Id);
        slice.Add(U16(body.size()), U16(part.size()), U16(position / SliceLength), U16(position), U32(0));
        AppendFrame(frames, message.Id, SliceFlag, slice.Body.append(part));
    }
    return frames;
}

Connection::Connection(asio::ip::tcp::socket socket, const Fault& fault) : m_Socket(std::move(socket)), m_Fault(fault) {
    asio::error_code ignored;
    m_Socket.set_option(asio::ip::tcp::no_delay(true), ignored);
}

void Connection::Send(std::string bytes) {
    m_Answers.push_back(std::move(bytes));
    if (m_Answers.size() == 1) asio::co_spawn(m_Socket.get_executor(), Write(shared_from_this()), asio::detached);
}

asio::awaitable<void> Connection::Write(std::shared_ptr<Connection> self) {
    for (; !self->m_Answers.empty(); self->m_Answers.pop_front()) {
        asio::steady_timer delay(self->m_Socket.get_executor(), self->m_Fault.Delay);
        if (self->m_Fault.Delay.count() > 0) co_await delay.async_wait(asio::use_awaitable);

        const std::string& answer = self->m_Answers.front();
        size_t end = self->m_Fault.CutAfter.value_or(SIZE_MAX);
        size_t count = std::min(answer.size(), end - std::min(end, self->m_Sent));
        co_await asio::async_write(self->m_Socket, asio::buffer(answer, count), asio::use_awaitable);
        self->m_Sent += count;
        if (count < answer.size()) co_return self->Close();
    }
}

asio::awaitable<Message> Connection::Receive() {
    std::string whole;
    while (true) {
        FrameHeader header;
        co_await asio::async_read(m_Socket, asio::buffer(header), asio::use_awaitable);
        if (header[0] < sizeof header) throw std::runtime_error("a frame is shorter than its header");
        std::string data(header[0] - sizeof header, '\0');
        co_await asio::async_read(m_Socket, asio::buffer(data), asio::use_awaitable);

        Message frame(header[4], std::move(data));
        if (header[3] != SliceFlag) co_return frame;
        size_t length = frame.Take<U16>(), partLength = frame.Take<U16>();
        frame.TakeBytes(8);
        whole += frame.TakeBytes(partLength);
        if (whole.size() >= length) co_return Message(frame.Id, std::move(whole));
    }
}

asio::awaitable<std::string> Connection::ReceiveUntil(std::string mark) {
    std::string text;
    co_await asio::async_read_until(m_Socket, asio::dynamic_buffer(text), mark, asio::use_awaitable);
    co_return text;
}

void Connection::Close() {
    asio::error_code ignored;
    m_Socket.close(ignored);
}

}  // namespace sample
