// Digests, Base64 and gzip. Bytes that become other bytes or text are held in a std::string.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace engine {

using Md5Digest = std::array<uint8_t, 16>;
Md5Digest Md5(std::span<const uint8_t> bytes);
Md5Digest Md5(std::string_view text);
// Throws a FileError when the file can't be read.
Md5Digest Md5OfFile(const std::string& path);

std::string LowerHex(std::span<const uint8_t> bytes);
std::string UpperHex(std::span<const uint8_t> bytes);

std::string EncodeBase64(std::string_view bytes);
// Throws std::invalid_argument for what is not Base64. White space does no harm.
std::string DecodeBase64(std::string_view text);
// Addresses write a blank as "%20", and other characters by their bytes too.
std::string DecodeAddress(std::string_view address);

std::string Gzip(std::string_view bytes);
// Throws std::invalid_argument for what is not gzip, or damaged.
std::string Gunzip(std::string_view bytes);
void GzipFile(const std::string& from, const std::string& to);
std::string GunzipFile(const std::string& path);

}  // namespace engine
