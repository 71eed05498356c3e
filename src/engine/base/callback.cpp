#include "engine/base/callback.h"

#include <algorithm>

namespace engine {

bool operator==(const AnyCallback& a, const AnyCallback& b) {
    if (!a || !b) return !a && !b;
    return a.m_Target == b.m_Target || a.m_Target->Equals(*b.m_Target);
}

AnyMulticast::operator bool() const {
    return m_List &&
           std::any_of(m_List->begin(), m_List->end(), [](const AnyCallback& callback) { return !!callback; });
}

bool operator==(const AnyMulticast& a, const AnyMulticast& b) {
    return a.m_List == b.m_List || a.Copy() == b.Copy();
}

void AnyMulticast::Add(const AnyCallback& callback) {
    if (!callback) return;
    List list = Copy();
    list.push_back(callback);
    m_List = std::make_shared<const List>(std::move(list));
}

void AnyMulticast::Add(const AnyMulticast& other) {
    if (!other.m_List) return;
    List list = Copy();
    list.insert(list.end(), other.m_List->begin(), other.m_List->end());
    m_List = std::make_shared<const List>(std::move(list));
}

void AnyMulticast::Remove(const AnyCallback& callback) {
    List list = Copy();
    auto found = std::find(list.rbegin(), list.rend(), callback);
    if (found == list.rend()) return;
    list.erase(std::next(found).base());
    m_List = list.empty() ? nullptr : std::make_shared<const List>(std::move(list));
}

void AnyMulticast::Remove(const AnyMulticast& other) {
    for (const AnyCallback& callback : other.Copy()) Remove(callback);
}

void AnyMulticast::RemoveFirst(const AnyMulticast& other) {
    List list = Copy();
    for (const AnyCallback& callback : other.Copy()) {
        auto found = std::find(list.begin(), list.end(), callback);
        if (found != list.end()) list.erase(found);
    }
    m_List = list.empty() ? nullptr : std::make_shared<const List>(std::move(list));
}

AnyCallback AnyMulticast::Only() const {
    return m_List && m_List->size() == 1 ? m_List->front() : AnyCallback();
}

}  // namespace engine
