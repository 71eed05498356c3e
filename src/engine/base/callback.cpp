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
    if (const AnyMulticast* parts = callback.Target()->Parts()) return Add(*parts);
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

// Changes a copy: others may be walking the list.
template <class List, class Matches>
static bool RemoveLast(std::shared_ptr<const List>& shared, const Matches& matches) {
    List list = shared ? *shared : List();
    auto found = std::find_if(list.rbegin(), list.rend(), matches);
    if (found == list.rend()) return false;
    list.erase(std::next(found).base());
    shared = list.empty() ? nullptr : std::make_shared<const List>(std::move(list));
    return true;
}

void AnyMulticast::Remove(const AnyCallback& callback) {
    RemoveLast(m_List, [&](const AnyCallback& entry) { return entry == callback; });
}

void AnyMulticast::Remove(const AnyMulticast& other) {
    for (const AnyCallback& callback : other.Copy()) Remove(callback);
}

bool AnyMulticast::RemoveTarget(const AnyTarget& target) {
    return RemoveLast(m_List, [&](const AnyCallback& entry) { return entry.Target().get() == &target; });
}

}  // namespace engine
