/*
 * Splits, joins and escapes addresses with libcurl's URL parser. Parse and FollowAddress go
 * through Split, which throws an AddressError for a malformed address, and read the pieces back
 * with Get, where a missing piece is just empty text. Text that may hold escapes already goes
 * through EscapeOnce, while a file's path is taken literally and goes through Escape.
 */
#include "engine/network/address.h"

#include <curl/curl.h>

#include <filesystem>

#include "engine/base/codecs.h"

namespace engine {

namespace {

constexpr std::string_view FileScheme = "file://";

using Parts = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

Parts Split(const std::string& address) {
    Parts parts(curl_url(), curl_url_cleanup);
    if (CURLUcode code = curl_url_set(parts.get(), CURLUPART_URL, address.c_str(), 0)) {
        throw AddressError(
            fmt::format("\"{}\" is no address like http://host:port/path: {}", address, curl_url_strerror(code)));
    }
    return parts;
}

std::string Get(const Parts& parts, CURLUPart part, unsigned flags = 0) {
    char* text = nullptr;
    if (curl_url_get(parts.get(), part, &text, flags) != CURLUE_OK) return "";
    std::string copy(text);
    curl_free(text);
    return copy;
}

bool IsHex(char c) {
    return isxdigit(static_cast<unsigned char>(c));
}

// Escapes all but the allowed characters; letters and digits always stay.
std::string Escape(std::string_view text, std::string_view allowed) {
    std::string escaped;
    for (char c : text) {
        // isalnum is undefined for negative values, and char may be signed, so bytes from 0x80 on
        // are kept away from it and escaped: "é" in UTF-8 becomes "%C3%A9".
        if ((c > 0 && isalnum(c)) || allowed.find(c) != std::string_view::npos)
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", uint8_t(c));
    }
    return escaped;
}

// Escapes likewise, but leaves the escapes that are there.
std::string EscapeOnce(std::string_view text, std::string_view allowed) {
    std::string escaped;
    for (size_t i = 0; i < text.size(); ++i) {
        // In "50%25 %" the first "%" has two hex digits after it and stays; the last one has none
        // and becomes "%25".
        bool isEscape = text[i] == '%' && i + 2 < text.size() && IsHex(text[i + 1]) && IsHex(text[i + 2]);
        escaped += isEscape ? "%" : Escape(text.substr(i, 1), allowed);
    }
    return escaped;
}

}  // namespace

Address Address::Parse(const std::string& text) {
    Parts parts = Split(text);
    Address address{Get(parts, CURLUPART_SCHEME), Get(parts, CURLUPART_HOST),
                    atoi(Get(parts, CURLUPART_PORT, CURLU_DEFAULT_PORT).c_str())};
    if (address.Host.starts_with('[')) address.Host = address.Host.substr(1, address.Host.size() - 2);
    return address;
}

std::string EscapeAddress(std::string_view address) {
    return EscapeOnce(address, "-._~:/?#[]@!$&'()*+,;=");
}

std::string EscapeName(std::string_view name) {
    return EscapeOnce(name, "-._~");
}

std::string FollowAddress(const std::string& address, const std::string& target) {
    Parts parts = Split(address);
    if (curl_url_set(parts.get(), CURLUPART_URL, EscapeAddress(target).c_str(), 0) != CURLUE_OK) {
        throw AddressError(fmt::format("\"{}\" redirects to \"{}\", which is no address", address, target));
    }
    return Get(parts, CURLUPART_URL);
}

std::string FileAddress(const std::string& path) {
    return std::string(FileScheme) + Escape(std::filesystem::absolute(path).string(), "-._~/!$&'()*+,;=:@");
}

std::optional<std::string> PathOfAddress(std::string_view address) {
    if (!address.starts_with(FileScheme)) return std::nullopt;
    return DecodeAddress(address.substr(FileScheme.size()));
}

}  // namespace engine
