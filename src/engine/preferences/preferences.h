// Small values that outlive the run: settings, the last account, the chosen server.
#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// `Single<Preferences>()`. Each key holds an int, a float or a text; reading another type gives the default. Reading
// and writing touch no file: some keys change with every message sent. For the main thread.
class Preferences {
 public:
    using Value = std::variant<int, float, std::string>;

    // The preferences of the run, kept in its writable folder and flushed in every frame.
    Preferences();
    explicit Preferences(const std::string& folder);
    // Saves.
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    int GetInt(const std::string& key, int defaultValue = 0) const { return Get(key, defaultValue); }
    float GetFloat(const std::string& key, float defaultValue = 0) const { return Get(key, defaultValue); }
    std::string GetText(const std::string& key, const std::string& defaultValue = "") const {
        return Get(key, defaultValue);
    }
    void SetInt(const std::string& key, int value) { Set(key, value); }
    void SetFloat(const std::string& key, float value) { Set(key, value); }
    void SetText(const std::string& key, const std::string& value) { Set(key, value); }
    bool Has(const std::string& key) const { return m_Values.contains(key); }
    void Delete(const std::string& key);

    // Hands all changes to the system in one write, so that a killed process loses one frame at most. When the write
    // fails, the changes wait for the next one; only the first failure in a row throws its FileError.
    void Flush();
    // Flushes, and waits until the disk has the changes. Every failure throws.
    void Save();

 private:
    template <typename T>
    T Get(const std::string& key, const T& defaultValue) const {
        auto found = m_Values.find(key);
        const T* value = found == m_Values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : defaultValue;
    }
    void Set(const std::string& key, Value value);
    void ApplyLine(std::string_view line);
    void WriteChanges();
    void Rewrite();

    const std::string m_Path;
    std::map<std::string, Value> m_Values;
    std::set<std::string> m_Changed;
    size_t m_Length = 0;           // of the file
    size_t m_RewrittenLength = 0;  // as it was after the last rewriting
    bool m_EndsInHalfALine = false;
    bool m_IsSynced = true;
    bool m_HasFailed = false;
};

}  // namespace engine
