// Addresses of the web and of files ("http://host:80/path", "file:///path").
#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class AddressError : public std::runtime_error {
 public:
    using std::runtime_error::runtime_error;
};

struct Address {
    std::string Scheme;
    std::string Host;  // an IPv6 address without its brackets
    int Port = 0;      // the scheme's own unless the address names one

    // Reads a whole web address; throws an AddressError.
    static Address Parse(const std::string& text);
};

// Escapes the characters that an address may not hold, and leaves the escapes that are there.
std::string EscapeAddress(std::string_view address);
// Escapes a name that is to stand between the marks of an address.
std::string EscapeName(std::string_view name);

// Where a redirect leads: the target may be relative to the address that gave it.
std::string FollowAddress(const std::string& address, const std::string& target);

std::string FileAddress(const std::string& path);
// Nothing when it is not the address of a file.
std::optional<std::string> PathOfAddress(std::string_view address);

}  // namespace engine
