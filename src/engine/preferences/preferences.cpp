#include "engine/preferences/preferences.h"

#include <utf8.h>

#include <limits>

#include "engine/base/guard.h"
#include "engine/base/json.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/preferences/preferences_saver.h"

namespace engine {

namespace {

// The file grows by a line for each frame with changes, [["key", value], ["deleted key"], ...], and is rewritten as one
// line when it is longer than this plus twice what this run's last rewriting left.
constexpr size_t MostAppended = 256 * 1024;

// JSON texts are UTF-8; a text that isn't is kept as a list of its bytes.
Json FromText(const std::string& text) {
    if (utf8::is_valid(text.begin(), text.end())) return text;
    return std::vector<uint8_t>(text.begin(), text.end());
}

std::string ToText(const Json& value) {
    if (value.is_string()) return value;
    auto bytes = value.get<std::vector<uint8_t>>();
    return {bytes.begin(), bytes.end()};
}

Json FromValue(const Preferences::Value& value) {
    if (auto* number = std::get_if<int>(&value)) return *number;
    if (auto* number = std::get_if<float>(&value)) return *number;
    return FromText(std::get<std::string>(value));
}

Preferences::Value ToValue(const Json& value) {
    if (value.is_number_integer()) return value.get<int>();
    if (value.is_number_float()) return value.get<float>();
    if (value.is_null()) return std::numeric_limits<float>::quiet_NaN();  // JSON has no word for NaN
    return ToText(value);
}

}  // namespace

Preferences::Preferences() : Preferences(Single<DataRoots>().Writable) {
    Single<PreferencesSaver>().Target = this;
}

Preferences::~Preferences() {
    Guarded([this] { Save(); });
}

Preferences::Preferences(const std::string& folder) : m_Path(folder + "/preferences.jsonl") {
    std::vector<uint8_t> bytes;
    // Settings that can't be read must not keep anybody from playing.
    Guarded([&] { bytes = File::TryReadBytes(m_Path).value_or(std::vector<uint8_t>()); });
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    m_Length = text.size();
    m_EndsInHalfALine = !text.empty() && text.back() != '\n';
    while (!text.empty()) {
        size_t length = std::min(text.find('\n'), text.size() - 1) + 1;
        ApplyLine(text.substr(0, length));
        text.remove_prefix(length);
    }
}

void Preferences::ApplyLine(std::string_view line) {
    try {
        for (const Json& change : ParseJson(line)) {
            std::string key = ToText(change.at(0));
            if (change.size() > 1) {
                m_Values[key] = ToValue(change[1]);
            } else {
                m_Values.erase(key);
            }
        }
    } catch (const Json::exception&) {  // the process ended in the middle of writing the line
    } catch (const std::exception& error) {
        LogError(m_Path + ": " + error.what());
    }
}

void Preferences::Set(const std::string& key, Value value) {
    auto [entry, isNew] = m_Values.try_emplace(key, value);
    if (!isNew && entry->second == value) return;
    entry->second = std::move(value);
    m_Changed.insert(key);
}

void Preferences::Delete(const std::string& key) {
    if (m_Values.erase(key)) m_Changed.insert(key);
}

void Preferences::Flush() {
    try {
        WriteChanges();
        m_HasFailed = false;
    } catch (const FileError&) {
        if (!std::exchange(m_HasFailed, true)) throw;
    }
}

void Preferences::Save() {
    WriteChanges();
    if (m_IsSynced) return;
    FileStream(m_Path, FileStream::Mode::OpenOrCreate).Sync();
    m_IsSynced = true;
}

void Preferences::WriteChanges() {
    if (m_Changed.empty()) return;
    if (m_Length > m_RewrittenLength * 2 + MostAppended) return Rewrite();
    Json changes;
    for (const std::string& key : m_Changed) {
        auto value = m_Values.find(key);
        changes.push_back(Json::array({FromText(key)}));
        if (value != m_Values.end()) changes.back().push_back(FromValue(value->second));
    }
    std::string line = (m_EndsInHalfALine ? "\n" : "") + changes.dump() + "\n";
    m_EndsInHalfALine = true;  // as far as we know while the line is being written
    File::AppendText(m_Path, line);
    m_EndsInHalfALine = false;
    m_IsSynced = false;
    m_Length += line.size();
    m_Changed.clear();
}

void Preferences::Rewrite() {
    Json values;
    for (const auto& [key, value] : m_Values) values.push_back(Json::array({FromText(key), FromValue(value)}));
    std::string line = values.dump() + "\n";
    File::ReplaceText(m_Path, line);
    m_EndsInHalfALine = false;
    m_Length = m_RewrittenLength = line.size();
    m_Changed.clear();
}

}  // namespace engine
