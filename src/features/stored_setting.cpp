/*
 * Passes each read and write of a setting on to the preferences, where the overloads of Load and
 * Store pick the int or the float call by the type of m_Latest.
 */
#include "features/stored_setting.h"

#include "engine/objects/app.h"
#include "engine/preferences/preferences.h"

using engine::Preferences;

namespace {

void Load(const char* key, int& value) {
    value = engine::Single<Preferences>().GetInt(key);
}
void Load(const char* key, float& value) {
    value = engine::Single<Preferences>().GetFloat(key);
}
void Store(const char* key, int value) {
    engine::Single<Preferences>().SetInt(key, value);
}
void Store(const char* key, float value) {
    engine::Single<Preferences>().SetFloat(key, value);
}

}  // namespace

template <class T>
bool StoredSetting<T>::IsStored() const {
    return engine::Single<Preferences>().Has(m_Key);
}

template <class T>
StoredSetting<T>::operator T() const {
    // A stored value wins over m_Latest, so a change made elsewhere in the preferences shows at
    // the next read.
    if (IsStored())
        Load(m_Key, m_Latest);
    else if (m_WhenMissing == Write)
        Store(m_Key, m_Latest);
    else if (m_WhenMissing == Default)
        return m_Default;
    return m_Latest;
}

template <class T>
StoredSetting<T>& StoredSetting<T>::operator=(T value) {
    m_Latest = value;
    // Stored before Changed is told, so that a listener who reads the setting gets the new value.
    Store(m_Key, value);
    Changed(value);
    return *this;
}

template class StoredSetting<int>;
template class StoredSetting<float>;
