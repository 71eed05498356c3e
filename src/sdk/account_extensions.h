#pragma once

#include <string>

// Helpers for accounts.
class AccountExtensions {
 public:
    static bool IsValidEmailAddress(const std::string& email);
    static std::string GetRandomName();
};
