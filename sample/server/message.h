// A message between the client and the servers: an id and a body. Numbers are little-endian, without gaps.
#pragma once

#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace sample {

using U8 = uint8_t;
using U16 = uint16_t;
using U32 = uint32_t;
using I16 = int16_t;
using I32 = int32_t;
using I64 = int64_t;
using F32 = float;

// Texts travel behind the number of their bytes, of this type.
template <class Length>
struct Text {
    std::string_view Value;
};

// Appends values to its body, or takes them off its front in the same order.
class Message {
 public:
    explicit Message(int id, std::string body = {}) : Id(id), Body(std::move(body)) {}

    int Id;
    std::string Body;

    template <class... Values>
    Message& Add(Values... values) {
        (Append(values), ...);
        return *this;
    }
    template <class Value>
    Message& Repeat(int count, Value value) {
        for (int i = 0; i < count; ++i) Append(value);
        return *this;
    }

    template <class Value>
    Value Take() {
        Value value;
        std::memcpy(&value, TakeBytes(sizeof value).data(), sizeof value);
        return value;
    }
    template <class Length>
    std::string TakeText() {
        return std::string(TakeBytes(size_t(Take<Length>())));
    }
    std::string_view TakeBytes(size_t count) {
        if (Body.size() - m_Taken < count) throw std::runtime_error("message " + std::to_string(Id) + " is too short");
        m_Taken += count;
        return std::string_view(Body).substr(m_Taken - count, count);
    }

 private:
    template <class Value>
    void Append(Value value) {
        static_assert(std::is_arithmetic_v<Value>);
        Body.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    template <class Length>
    void Append(Text<Length> text) {
        Append(Length(text.Value.size()));
        Body += text.Value;
    }

    size_t m_Taken = 0;
};

// The message as it goes over the connection: in one frame, or sliced into several.
std::string FramesOf(const Message& message);

}  // namespace sample
