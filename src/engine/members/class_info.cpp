#include "engine/members/class_info.h"

#include <cxxabi.h>

#include <cstdlib>
#include <deque>
#include <map>
#include <set>
#include <typeindex>

#include "engine/members/call_frame.h"
#include "engine/members/convert.h"
#include "engine/members/describe.h"

namespace engine {

struct ClassInfo::Members {
    std::vector<FieldInfo> Fields;
    std::vector<MethodInfo> Methods;
};

namespace {

struct NearestClass {
    const ClassInfo* Class = nullptr;
    ptrdiff_t Offset = 0;  // from the beginning of the whole object
};

struct Descriptions {
    std::vector<ClassInfo*> Classes;
    std::map<std::string, ClassInfo*, std::less<>> ByName;
    std::unordered_map<std::type_index, ClassInfo*> ByType;
    std::unordered_map<const std::type_info*, NearestClass> Nearest;
    std::vector<DescribedEnum> Enums;
    std::set<std::string, std::less<>> MemberNames;
};

Descriptions& Known() {
    static Descriptions descriptions;
    return descriptions;
}

// Goes up the base classes, as far as the compiler's own records tell of them.
NearestClass FindNearest(const std::type_info& type, ptrdiff_t offset) {
    auto found = Known().ByType.find(type);
    if (found != Known().ByType.end()) return {found->second, offset};
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
        return FindNearest(*single->__base_type, offset);
    }
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        for (unsigned i = 0; i < several->__base_count; ++i) {
            const auto& base = several->__base_info[i];
            if (base.__is_virtual_p() || !base.__is_public_p()) continue;
            NearestClass nearest = FindNearest(*base.__base_type, offset + base.__offset());
            if (nearest.Class) return nearest;
        }
    }
    return {};
}

const NearestClass& Nearest(const std::type_info& type) {
    auto [found, added] = Known().Nearest.try_emplace(&type);
    if (added) found->second = FindNearest(type, 0);
    return found->second;
}

template <class Member, class Test>
const Member* FindMember(const ClassInfo* info, const std::vector<Member>& (ClassInfo::*members)() const, void*& object,
                         const Test& test) {
    auto* target = static_cast<std::byte*>(object);
    for (; info; target += info->BaseOffset, info = info->Base) {
        for (const Member& member : (info->*members)()) {
            if (!test(member)) continue;
            object = target;
            return &member;
        }
    }
    return nullptr;
}

std::string_view WithoutNamespaces(std::string_view name) {
    size_t colon = name.substr(0, name.find('<')).rfind(':');
    return colon == std::string_view::npos ? name : name.substr(colon + 1);
}

}  // namespace

std::string ClassInfo::Title() const {
    if (*Name) return Name;
    bool isContainer = InPlace && InPlace->Kind != TypeKind::Class;
    return isContainer ? TypeTitle(*InPlace) : std::string(WithoutNamespaces(m_CppName()));
}

const std::vector<FieldInfo>& ClassInfo::Fields() const {
    static const std::vector<FieldInfo> none;
    return m_Members ? m_Members->Fields : none;
}

const std::vector<MethodInfo>& ClassInfo::Methods() const {
    static const std::vector<MethodInfo> none;
    return m_Members ? m_Members->Methods : none;
}

const FieldInfo* ClassInfo::FindField(std::string_view name, void*& object) const {
    return FindMember(this, &ClassInfo::Fields, object, [&](const FieldInfo& field) { return field.Name == name; });
}

const MethodInfo* ClassInfo::FindMethod(std::string_view name, void*& object) const {
    return FindMember(this, &ClassInfo::Methods, object,
                      [&](const MethodInfo& method) { return method.Name == name && method.IsSimple(); });
}

bool ClassInfo::IsA(const ClassInfo& base) const {
    const ClassInfo* info = this;
    while (info && info != &base) info = info->Base;
    return info != nullptr;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto found = Known().ByName.find(name);
    return found == Known().ByName.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) {
    return Nearest(type).Class;
}

const std::vector<ClassInfo*>& ClassInfo::All() {
    return Known().Classes;
}

std::vector<const ClassInfo*> ClassInfo::MissingBases() {
    std::vector<const ClassInfo*> missing;
    for (const ClassInfo* info : All()) {
        const ClassInfo* base = info->Base;
        bool listed = std::find(missing.begin(), missing.end(), base) != missing.end();
        if (base && !base->Described() && !listed) missing.push_back(base);
    }
    return missing;
}

std::shared_ptr<void> detail::Share(void* object, void (*remove)(void* object)) {
    return {object, remove};
}

const char* detail::MemberName(std::string_view text) {
    // "... [with auto M = &CBagManager::Size]", and for variables of the class "(& CBagManager::Count)]".
    text = text.substr(0, text.find_last_not_of(")]") + 1);
    // Leaves out what a function template was filled with: "... M = Fill<std::vector<int> >]"
    for (int depth = 0; text.ends_with('>') || depth > 0; text.remove_suffix(1)) {
        depth += (text.back() == '>') - (text.back() == '<');
    }
    text.remove_prefix(text.find_last_of(":& ") + 1);
    return Known().MemberNames.emplace(text).first->c_str();
}

DescribedObject Identify(const std::type_info& type, void* whole) {
    const NearestClass& nearest = Nearest(type);
    return nearest.Class ? DescribedObject{nearest.Class, static_cast<std::byte*>(whole) + nearest.Offset}
                         : DescribedObject();
}

DescribedObject Identify(const ClassInfo& info, void* object) {
    if (!object || !info.Steps || !info.Steps->Whole) return {&info, object};
    auto [type, whole] = info.Steps->Whole(object);
    return Identify(*type, whole);
}

ClassBuilder::ClassBuilder(ClassInfo& info, const char* name, const std::type_info& type, const ClassSteps& steps)
    : m_Info(info) {
    Descriptions& known = Known();
    if (!info.Type) known.Classes.push_back(&info);
    info.Name = name;
    info.Type = &type;
    info.Steps = &steps;
    info.Base = nullptr;
    info.BaseOffset = 0;
    info.PartOfLook = ClassInfo::Look::Unsaid;
    info.MadeByScripts = info.Hidden = false;
    info.ToText = nullptr;
    info.ToInteger = nullptr;
    known.ByName.insert_or_assign(name, &info);
    known.ByType.insert_or_assign(type, &info);
    known.Nearest.clear();
    // Replaced members stay in memory: scripts and pending calls may still lead to them.
    static std::deque<ClassInfo::Members> members;
    info.m_Members = &members.emplace_back();
}

static bool CanBeAuthored(const TypeInfo& type) {
    if (type.Inner) return CanBeAuthored(*type.Inner);
    switch (type.Kind) {
        case TypeKind::Pointer:
        case TypeKind::Callback:
        case TypeKind::Multicast:
        case TypeKind::Lua:
        case TypeKind::Type:
            return false;
        default:
            return true;
    }
}

void ClassBuilder::AddField(const FieldInfo& field) {
    m_Info.m_Members->Fields.emplace_back(field).Class = &m_Info;
}

void ClassBuilder::AddMember(const char* name, const TypeInfo& type, ptrdiff_t offset, Use use,
                             const FieldRange& range) {
    m_Info.m_Members->Fields.push_back({.Name = name,
                                        .Type = &type,
                                        .Offset = offset,
                                        .Writable = use != Use::Reading && type.Kind != TypeKind::Pointer,
                                        .Authored = use == Use::All && CanBeAuthored(type),
                                        .Range = range,
                                        .Class = &m_Info});
}

void ClassBuilder::AddStatic(const char* name, const TypeInfo& type, void* place, bool writable) {
    m_Info.m_Members->Fields.push_back(
        {.Name = name, .Type = &type, .Static = place, .Writable = writable, .Class = &m_Info});
}

void ClassBuilder::AddProperty(const char* name, const FunctionInfo& getter, const FunctionInfo* setter) {
    m_Info.m_Members->Fields.push_back({.Name = name,
                                        .Type = getter.Result,
                                        .Getter = &getter,
                                        .Setter = setter,
                                        .Writable = setter != nullptr,
                                        .Class = &m_Info});
}

void ClassBuilder::SetAuthored(const FieldRange& range) {
    FieldInfo& field = m_Info.m_Members->Fields.back();
    field.Authored = true;
    field.Range = range;
}

void ClassBuilder::AddMethod(const char* name, const FunctionInfo& function, std::initializer_list<Value> defaults) {
    m_Info.m_Members->Methods.push_back({name, &function, defaults, &m_Info});
}

void DescribeEnum(const char* name, const EnumNames& names) {
    auto& enums = Known().Enums;
    std::erase_if(enums, [&](const DescribedEnum& known) { return std::string_view(known.Name) == name; });
    enums.push_back({name, &names});
}

const std::vector<DescribedEnum>& AllEnums() {
    return Known().Enums;
}

void MethodInfo::Call(void* object, const Value& argument) const {
    CallFrame frame(*Function);
    frame.AddObject(object);
    for (size_t i = 1; i < Function->Count; ++i) {
        size_t fromEnd = Function->Count - i;
        bool passed = i == 1 && !argument.IsNil();
        frame.Add(passed || fromEnd > Defaults.size() ? argument : Defaults[Defaults.size() - fromEnd]);
    }
    frame.Invoke();
}

bool MethodInfo::IsRoutine() const {
    return Function->Result == &TypeOf<std::shared_ptr<Routine>>() && Function->TakesObject && Function->Count == 1;
}

Routine MethodInfo::MakeRoutine(void* object) const {
    if (!IsRoutine()) return nullptr;
    CallFrame frame(*Function);
    frame.AddObject(object);
    frame.Invoke();
    return *frame.Result().As<std::shared_ptr<Routine>>();
}

std::string ClassName(const std::type_info& type) {
    auto found = Known().ByType.find(type);
    if (found != Known().ByType.end()) return found->second->Name;
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return std::string(WithoutNamespaces(name ? name.get() : type.name()));
}

std::string RecordText(const Record& record) {
    if (!record.Class) return "null";
    return record.Class->ToText ? record.Class->ToText(record.Pointer.get()) : record.Class->Title();
}

void* CastRecord(const Record& record, const ClassInfo& to) {
    return record.Class ? record.Class->Cast(record.Pointer.get(), to) : nullptr;
}

}  // namespace engine
