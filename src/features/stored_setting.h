#pragma once

#include "engine/base/callback.h"

// A setting in the preferences, an int or a float, that is used like a plain value.
template <class T>
class StoredSetting {
 public:
    // The value that a read gives while the preferences lack the key: the latest value, the default, or the latest
    // value after writing it down.
    enum WhenMissing { Latest, Default, Write };

    StoredSetting(const char* key, T value, WhenMissing whenMissing = Latest)
        : m_Latest(value), m_Key(key), m_Default(value), m_WhenMissing(whenMissing) {}
    StoredSetting(const StoredSetting&) = delete;

    operator T() const;
    StoredSetting& operator=(T value);
    bool IsStored() const;

    // Told after every write.
    engine::Callback<T> Changed;

 private:
    // The value of the latest read or write.
    mutable T m_Latest;
    const char* const m_Key;
    const T m_Default;
    const WhenMissing m_WhenMissing;
};
