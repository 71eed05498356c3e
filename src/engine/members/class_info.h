// The described classes: one table of members for scripts, templates, timed calls, messages and clip events.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/json_fwd.h"
#include "engine/base/value.h"
#include "engine/routines/routine.h"

namespace engine {

struct ComponentClass;
struct TypeInfo;

// A data member.
struct FieldInfo {
    std::string Name;
    const TypeInfo* Type = nullptr;
    void* (*Address)(void* object) = nullptr;
    bool Writable = true;
    // Read from templates and copied with their object.
    bool Authored = true;
};

// A method, as calls by its name need it.
struct MethodInfo {
    std::string Name;
    // With at most one argument, else null.
    void (*Call)(void* object, const Value& argument) = nullptr;
    // For routines without arguments.
    Routine (*MakeRoutine)(void* object) = nullptr;
};

// One described class. Made by `Describe<T>`, and there for the life of the process.
class ClassInfo {
 public:
    std::string Name;
    const std::type_info* Type = nullptr;
    ClassInfo* Base = nullptr;
    void* (*ToBase)(void* object) = nullptr;
    // Its text, where the class has one to give.
    std::string (*ToText)(const void* object) = nullptr;
    // For components, how to make one.
    const ComponentClass* Component = nullptr;
    // Whether it belongs to the look of an actor: `CopyModel` takes it along (Yes), leaves it out (Unsaid), or leaves
    // its whole object out (No).
    enum class Look { Unsaid, Yes, No } PartOfLook = Look::Unsaid;

    std::vector<FieldInfo> Fields;
    std::vector<MethodInfo> Methods;

    // In this class or the nearest base that has it; the object pointer is moved along.
    const FieldInfo* FindField(std::string_view name, void*& object) const;
    const MethodInfo* FindMethod(std::string_view name, void*& object) const;
    bool IsA(const ClassInfo& base) const;
    // The pointer as one of its base classes, null when it is none.
    void* Cast(void* object, const ClassInfo& base) const;

    static const ClassInfo* Find(std::string_view name);
    // Of the dynamic type, or its nearest described base class as far as the classes tell; null when there is none.
    static const ClassInfo* Find(const std::type_info& type);
    // Enters a class under its name; a second one of the name takes its place.
    static void Enter(ClassInfo& info);
};

template <class T>
ClassInfo& ClassOf() {
    static ClassInfo info;
    if (!info.Type) info.Type = &typeid(T);
    return info;
}

// The class name for texts: the described name, else the name of the C++ type.
std::string ClassName(const std::type_info& type);

// Reads authored fields out of a file: finds what references lead to, and takes complaints with their place.
class Authoring {
 public:
    virtual ~Authoring() = default;
    // An object or component inside the file, or an asset, by the text of the reference; null when there is none.
    virtual Ref<Object> Resolve(const std::string& reference, const std::type_info& wanted) = 0;
    virtual void Complain(const std::string& expected) = 0;
};

// Sets one field from authored JSON. False when the class has no such field; a value that does not fit is complained
// about and leaves the field as it is.
bool AuthorField(const ClassInfo& info, void* object, std::string_view field, const Json& value, Authoring& authoring);

// Which object of a copy stands for which of the original; references to others are kept.
using CopyMap = std::unordered_map<Object*, Object*>;
// Copies all authored fields, those of the bases included, from one object of the class to another.
void CopyFields(const ClassInfo& info, void* to, void* from, const CopyMap& copies);

}  // namespace engine
