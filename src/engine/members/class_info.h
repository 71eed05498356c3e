// The described classes: one table of members for scripts, templates, timed calls, messages and clip events.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/base/json_fwd.h"
#include "engine/base/value.h"
#include "engine/members/type_info.h"
#include "engine/routines/routine.h"

namespace engine {

class Asset;
struct ComponentClass;

// What a field takes when it is read from a file: the absolute value, or no less than a minimum.
struct FieldRange {
    bool Absolute = false;
    double Minimum = -1e300;
};

// A data member, of each object or of the class, or a property with functions of its own.
struct FieldInfo {
    const char* Name;
    const TypeInfo* Type;
    ptrdiff_t Offset = 0;
    void* Static = nullptr;
    const FunctionInfo* Getter = nullptr;
    const FunctionInfo* Setter = nullptr;
    // Whether scripts may write the field.
    bool Writable = true;
    // Whether templates set the field, and copies of an object take it along.
    bool Authored = false;
    FieldRange Range = {};
    const ClassInfo* Class = nullptr;

    // Null for properties.
    void* Place(void* object) const {
        return Getter ? nullptr : Static ? Static : static_cast<std::byte*>(object) + Offset;
    }
};

// One method; several may have the same name.
struct MethodInfo {
    const char* Name;
    const FunctionInfo* Function;
    // For last arguments that are left out.
    Value::List Defaults;
    const ClassInfo* Class = nullptr;

    // Whether the method can be called with its object and at most one argument.
    bool IsSimple() const { return Function->TakesObject && Function->Count - Defaults.size() <= 2; }
    // An argument that the method does not take is dropped.
    void Call(void* object, const Value& argument = {}) const;
    // Whether the method is a routine without arguments.
    bool IsRoutine() const;
    // A routine that has not started yet. Null when the method is none.
    Routine MakeRoutine(void* object) const;
};

// What can be asked of the objects of a class without knowing it.
struct ClassSteps {
    // The type of the whole object and where it begins; null for classes without virtual functions.
    std::pair<const std::type_info*, void*> (*Whole)(void* object);
    // Null where the class is no Object, or no Referable.
    Object* (*ToObject)(void* object);
    const Referable* (*ToReferable)(void* object);
    // For data that files can hold.
    Asset* (*MakeAsset)();
};

// One class. It is there for the life of the process, and gets its members from `Describe<T>`.
class ClassInfo {
 public:
    constexpr ClassInfo(const TypeInfo* inPlace, std::string_view (*cppName)())
        : InPlace(inPlace), m_CppName(cppName) {}
    ClassInfo(const ClassInfo&) = delete;

    const char* Name = "";
    const std::type_info* Type = nullptr;
    ClassInfo* Base = nullptr;
    ptrdiff_t BaseOffset = 0;
    const ClassSteps* Steps = nullptr;
    // The type of an object as a value. Lists, maps and callbacks have it without being described.
    const TypeInfo* InPlace;
    // For components, how to make one.
    const ComponentClass* Component = nullptr;
    // Whether components of this class belong to the look of an actor: `CopyModel` takes them along (Yes), leaves them
    // out (Unsaid), or leaves out the whole objects that carry them (No).
    enum class Look { Unsaid, Yes, No } PartOfLook = Look::Unsaid;
    // Scripts make objects of this class themselves, as tables: vectors, colours ...
    bool MadeByScripts = false;
    // The class reaches scripts through its objects only, without a global table.
    bool Hidden = false;
    // For boxed 64-bit integers, which Lua's own numbers cannot hold exactly.
    int64_t (*ToInteger)(const void* object) = nullptr;
    // The text of an object, where the class has one to give.
    std::string (*ToText)(const void* object) = nullptr;

    bool Described() const { return Type != nullptr; }
    // The described name, else that of the C++ type; for lists and maps what they hold.
    std::string Title() const;

    const std::vector<FieldInfo>& Fields() const;
    const std::vector<MethodInfo>& Methods() const;
    // A member of this class or of the nearest base that has it; the object pointer is moved along. Only methods that
    // take their object and at most one argument are found.
    const FieldInfo* FindField(std::string_view name, void*& object) const;
    const MethodInfo* FindMethod(std::string_view name, void*& object) const;

    bool IsA(const ClassInfo& base) const;
    // The pointer as one of its base classes, null when it is none.
    void* Cast(void* object, const ClassInfo& base) const {
        for (const ClassInfo* info = this; info; info = info->Base) {
            if (info == &base) return object;
            object = static_cast<std::byte*>(object) + info->BaseOffset;
        }
        return nullptr;
    }

    static const ClassInfo* Find(std::string_view name);
    // The type, or its nearest described base class; null when there is none.
    static const ClassInfo* Find(const std::type_info& type);
    // In the order of their description.
    static const std::vector<ClassInfo*>& All();
    // Classes that others name as their base, and that were never described.
    static std::vector<const ClassInfo*> MissingBases();

 private:
    friend class ClassBuilder;
    struct Members;
    std::string_view (*m_CppName)();
    Members* m_Members = nullptr;
};

// An object as its nearest described class.
struct DescribedObject {
    const ClassInfo* Class = nullptr;
    void* Pointer = nullptr;
};
// An object by its type and where it begins; all null when none of its classes is described.
DescribedObject Identify(const std::type_info& type, void* whole);
template <class T>
DescribedObject Identify(T& object) {
    return Identify(typeid(object), dynamic_cast<void*>(&object));
}
// An object by a pointer to it as one of its classes; as that class when no nearer one is known.
DescribedObject Identify(const ClassInfo& info, void* object);

// The class name for texts: the described name, else the name of the C++ type.
std::string ClassName(const std::type_info& type);

// An enumeration that scripts can name.
struct DescribedEnum {
    const char* Name;
    const EnumNames* Names;
};
const std::vector<DescribedEnum>& AllEnums();

// Reads authored fields out of a file: finds what references lead to, and takes complaints with their place.
class Authoring {
 public:
    virtual ~Authoring() = default;
    // An object or component inside the file, or an asset, by the text of the reference; null when there is none.
    virtual Ref<Object> Resolve(const std::string& reference, const std::type_info& wanted) = 0;
    virtual void Complain(const std::string& expected) = 0;
};

// Sets one field from authored JSON. False when the class has no such field. What does not fit is complained about and
// not taken, be it the whole value or a part of it.
bool AuthorField(const ClassInfo& info, void* object, std::string_view field, const Json& value, Authoring& authoring);

// Which object of a copy stands for which of the original; references to others are kept.
using CopyMap = std::unordered_map<Object*, Object*>;
// Copies all authored fields, those of the bases included, from one object of the class to another.
void CopyFields(const ClassInfo& info, void* to, void* from, const CopyMap& copies);

}  // namespace engine
