#include "engine/base/codecs.h"

#include <algorithm>
#include <charconv>
#include <functional>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>
#include <openssl/evp.h>
#include <zlib.h>

#include "engine/files/file_stream.h"

namespace engine {

using Bytes = std::span<const uint8_t>;
// Gives the next block, an empty one at the end.
using Source = std::function<Bytes()>;
using Sink = std::function<void(Bytes)>;

constexpr size_t BlockSize = 2048;

static Bytes BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

static Source ReadFrom(std::string_view text) {
    return [text]() mutable { return BytesOf(std::exchange(text, {})); };
}
static Source ReadFrom(FileStream& file) {
    return [&file, block = std::array<uint8_t, BlockSize>()]() mutable { return Bytes(block).first(file.Read(block)); };
}
static Sink AppendTo(std::string& text) {
    return [&text](Bytes bytes) { text.append(bytes.begin(), bytes.end()); };
}

static Md5Digest Md5(const Source& read) {
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    Md5Digest digest{};
    bool works = EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
    for (Bytes block = read(); works && !block.empty(); block = read()) {
        works = EVP_DigestUpdate(context.get(), block.data(), block.size());
    }
    if (!works || !EVP_DigestFinal_ex(context.get(), digest.data(), nullptr)) {
        throw std::runtime_error("the system's OpenSSL gives no MD5 digests");
    }
    return digest;
}

Md5Digest Md5(Bytes bytes) {
    return Md5([bytes]() mutable { return std::exchange(bytes, {}); });
}
Md5Digest Md5(std::string_view text) {
    return Md5(BytesOf(text));
}
Md5Digest Md5OfFile(const std::string& path) {
    FileStream file(path, FileStream::Mode::Read);
    return Md5(ReadFrom(file));
}

std::string LowerHex(Bytes bytes) {
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}
std::string UpperHex(Bytes bytes) {
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}

std::string EncodeBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), BytesOf(bytes).data(), int(bytes.size()));
    text.pop_back();
    return text;
}

std::string DecodeBase64(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    size_t padding = digits.size() - (digits.find_last_not_of('=') + 1);
    // OpenSSL would take "=" anywhere, as a zero.
    bool isPadded = digits.size() % 4 == 0 && padding <= 2 && digits.find('=') >= digits.size() - padding;
    std::string bytes(digits.size() / 4 * 3, 0);
    int length =
        isPadded ? EVP_DecodeBlock(reinterpret_cast<uint8_t*>(bytes.data()), BytesOf(digits).data(), int(digits.size()))
                 : -1;
    if (length != int(bytes.size())) throw std::invalid_argument("expected Base64, found \"" + digits + "\"");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string DecodeAddress(std::string_view address) {
    std::string text;
    for (size_t i = 0; i < address.size(); ++i) {
        std::string_view digits = address.substr(i + 1, 2);
        uint8_t byte = 0;
        const char* end = digits.data() + digits.size();
        bool isCode =
            address[i] == '%' && digits.size() == 2 && std::from_chars(digits.data(), end, byte, 16).ptr == end;
        text += isCode ? char(byte) : address[i];
        if (isCode) i += 2;
    }
    return text;
}

// Both directions of zlib work alike; `step` is deflate or inflate.
template <class Step>
static void Pump(z_stream& stream, const Step& step, const Source& read, const Sink& write) {
    std::array<uint8_t, BlockSize> block;
    int result = Z_OK;
    while (result != Z_STREAM_END) {
        if (stream.avail_in == 0) {
            Bytes input = read();
            stream.next_in = const_cast<uint8_t*>(input.data());
            stream.avail_in = uInt(input.size());
        }
        stream.next_out = block.data();
        stream.avail_out = uInt(block.size());
        result = step(&stream);
        if (result != Z_OK && result != Z_STREAM_END) {
            throw std::invalid_argument(std::string("expected gzip data: ") +
                                        (stream.msg ? stream.msg : "it ends early"));
        }
        write(Bytes(block).first(block.size() - stream.avail_out));
    }
}

constexpr int GzipFormat = 16 + MAX_WBITS;

static void Gzip(const Source& read, const Sink& write) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipFormat, 8, Z_DEFAULT_STRATEGY);
    std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    Pump(
        stream, [](z_stream* s) { return deflate(s, s->avail_in ? Z_NO_FLUSH : Z_FINISH); }, read, write);
}

static std::string Gunzip(const Source& read) {
    z_stream stream{};
    inflateInit2(&stream, GzipFormat);
    std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    std::string bytes;
    Pump(
        stream, [](z_stream* s) { return inflate(s, Z_NO_FLUSH); }, read, AppendTo(bytes));
    return bytes;
}

std::string Gzip(std::string_view bytes) {
    std::string packed;
    Gzip(ReadFrom(bytes), AppendTo(packed));
    return packed;
}
std::string Gunzip(std::string_view bytes) {
    return Gunzip(ReadFrom(bytes));
}

void GzipFile(const std::string& from, const std::string& to) {
    FileStream in(from, FileStream::Mode::Read), out(to, FileStream::Mode::Create);
    Gzip(ReadFrom(in), [&](Bytes bytes) { out.Write(bytes); });
    out.Close();
}
std::string GunzipFile(const std::string& path) {
    FileStream file(path, FileStream::Mode::Read);
    return Gunzip(ReadFrom(file));
}

}  // namespace engine
