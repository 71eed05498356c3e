#include "sdk/account_extensions.h"

#include "engine/base/regex.h"
#include "engine/objects/app.h"

bool AccountExtensions::IsValidEmailAddress(const std::string& email) {
    static const engine::Regex form(
        // A quoted text, or parts with single dots between them.
        R"(\A("([^"\r\\]|\\["\r\\])*"|[-a-z0-9!#$%&'*+/=?^_`{|}~]+(\.[-a-z0-9!#$%&'*+/=?^_`{|}~]+)*)@)"
        R"([a-z0-9]([\w.-]*[a-z0-9])?\.[a-z]([a-z.]*[a-z])?\z)",
        engine::Regex::IgnoreCase);
    return form.IsMatch(email);
}

std::string AccountExtensions::GetRandomName() {
    static constexpr const char* names[] = {
        "Amber", "Aspen", "Birch",   "Bramble", "Brook",  "Cedar",  "Cinder", "Clover", "Coral", "Dawn",  "Dune",
        "Ember", "Fern",  "Finch",   "Flint",   "Frost",  "Garnet", "Hawk",   "Hazel",  "Heron", "Holly", "Iris",
        "Ivy",   "Jade",  "Juniper", "Lark",    "Linden", "Maple",  "Marsh",  "Moss",   "Onyx",  "Opal",  "Otter",
        "Pearl", "Quill", "Raven",   "Reed",    "Robin",  "Rowan",  "Sage",   "Slate",  "Thorn", "Willow"};
    static_assert(std::size(names) == 43);
    return names[engine::App::Get().Random.Range(0, int(std::size(names)))];
}
