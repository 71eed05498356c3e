#include "engine/members/call_frame.h"

#include "engine/members/convert.h"

namespace engine {

void CallFrame::CleanUp() {
    for (int i = 0; i < m_Made; ++i) {
        const TypeInfo& type = *m_Function.Parameters[i].Type;
        if (type.Handle) type.Handle(Step::Destroy, &m_Slots[i], nullptr);
    }
    const TypeInfo* result = m_Function.Result;
    if (m_Invoked && result && result->Handle) result->Handle(Step::Destroy, &Result(), nullptr);
}

void* CallFrame::MakeReferenced() {
    Slot& slot = m_Slots[m_Made - 1];
    const ClassInfo& info = *m_Function.Parameters[m_Made - 1].Type->Class;
    if (!info.InPlace) return nullptr;
    void* object;
    if (info.MadeByScripts) {
        // Such an object is small and has nothing to take down: there is room for it beside the pointer.
        object = slot.Bytes + sizeof(void*);
        info.InPlace->Handle(Step::Construct, object, nullptr);
    } else {
        object = m_Referenced.emplace_back(info.InPlace->Make(nullptr)).get();
    }
    return slot.As<void*>() = object;
}

void CallFrame::Add(const Value& value) {
    const TypeInfo& type = *m_Function.Parameters[m_Made].Type;
    Slot& slot = Make();
    if (type.Kind != TypeKind::Reference) return Assign(type, &slot, value);
    slot.As<void*>() = PointerIn(value, *type.Class);
    if (slot.As<void*>()) return;
    if (void* object = MakeReferenced())
        Assign(*type.Class->InPlace, object, value);
    else
        throw ConversionError("\"" + value.ToText() + "\" cannot be read as " + type.Class->Title());
}

}  // namespace engine
