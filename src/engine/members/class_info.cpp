#include "engine/members/class_info.h"

#include <cxxabi.h>

#include <typeindex>

namespace engine {

namespace {

struct Classes {
    std::map<std::string, ClassInfo*, std::less<>> ByName;
    std::unordered_map<std::type_index, ClassInfo*> ByType;
};

Classes& All() {
    static Classes classes;
    return classes;
}

template <class Member>
const Member* FindMember(const ClassInfo* info, std::vector<Member> ClassInfo::*members, std::string_view name,
                         void*& object) {
    void* target = object;
    for (; info; info = info->Base) {
        for (const Member& member : info->*members) {
            if (member.Name != name) continue;
            object = target;
            return &member;
        }
        if (info->Base) target = info->ToBase(target);
    }
    return nullptr;
}

}  // namespace

const FieldInfo* ClassInfo::FindField(std::string_view name, void*& object) const {
    return FindMember(this, &ClassInfo::Fields, name, object);
}

const MethodInfo* ClassInfo::FindMethod(std::string_view name, void*& object) const {
    return FindMember(this, &ClassInfo::Methods, name, object);
}

bool ClassInfo::IsA(const ClassInfo& base) const {
    const ClassInfo* info = this;
    while (info && info != &base) info = info->Base;
    return info != nullptr;
}

void* ClassInfo::Cast(void* object, const ClassInfo& base) const {
    for (const ClassInfo* info = this; info; info = info->Base) {
        if (info == &base) return object;
        if (info->Base) object = info->ToBase(object);
    }
    return nullptr;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto found = All().ByName.find(name);
    return found == All().ByName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) {
    auto found = All().ByType.find(type);
    return found == All().ByType.end() ? nullptr : found->second;
}

void ClassInfo::Enter(ClassInfo& info) {
    All().ByName.insert_or_assign(info.Name, &info);
    All().ByType.insert_or_assign(*info.Type, &info);
}

std::string ClassName(const std::type_info& type) {
    if (const ClassInfo* info = ClassInfo::Find(type)) return info->Name;
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string_view text = name ? name.get() : type.name();
    size_t colon = text.rfind(':');
    return std::string(colon == std::string_view::npos ? text : text.substr(colon + 1));
}

std::string RecordText(const Record& record) {
    if (!record.Class) return "null";
    return record.Class->ToText ? record.Class->ToText(record.Pointer.get()) : ClassName(*record.Class->Type);
}

void* CastRecord(const Record& record, const ClassInfo& to) {
    return record.Class ? record.Class->Cast(record.Pointer.get(), to) : nullptr;
}

}  // namespace engine
