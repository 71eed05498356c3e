#pragma once

#include <string>
#include <utility>

// Notes on fields for an editor: the name that it shows, and that a field's value has one. The client reads neither.
struct AliasNameAttribute {
    explicit AliasNameAttribute(std::string name) : AliasName(std::move(name)) {}

    std::string AliasName;
};

struct UseAliasNameAttribute {};
