// Between values of any kind and the places that the member tables know.
#pragma once

#include "engine/members/class_info.h"

namespace engine {

// Puts the value where one of the type stands. Throws a ConversionError when it does not fit.
void Assign(const TypeInfo& type, void* place, const Value& value);
void CopyValue(const TypeInfo& type, void* to, const void* from);
// Gives the place its first value again: zero, nothing, an empty list.
void Reset(const TypeInfo& type, void* place);

// Whole numbers and enumerations of any width.
void SetNumber(const TypeInfo& type, void* place, int64_t number);
int64_t GetNumber(const TypeInfo& type, const void* place);

// The object or record in the value as the class; null when it is none.
void* PointerIn(const Value& value, const ClassInfo& info);
// Sets the Ref at the place; the target is the object as the class that the Ref is to.
void SetReference(void* place, void* target, const Referable& referable);

// A value of its own, for a key or an argument that is on its way.
class Temporary {
 public:
    explicit Temporary(const TypeInfo& type);
    ~Temporary();
    Temporary(const Temporary&) = delete;

    void* Place() { return m_Large ? m_Large.get() : &m_Slot; }
    void CopyTo(void* place) { CopyValue(m_Type, place, Place()); }

 private:
    const TypeInfo& m_Type;
    Slot m_Slot;
    std::shared_ptr<void> m_Large;  // what the slot has no room for
};

// For messages: "number", "list of Agent".
std::string TypeTitle(const TypeInfo& type);

}  // namespace engine
