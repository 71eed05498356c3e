#pragma once

#include <memory>
#include <vector>

#include "engine/members/type_info.h"

namespace engine {

class Value;

// One call through the member tables. Its arguments and its result are taken down, whatever ends the call.
class CallFrame {
 public:
    explicit CallFrame(const FunctionInfo& function) : m_Function(function) {}
    ~CallFrame() {
        if (m_MustClean) CleanUp();
    }
    CallFrame(const CallFrame&) = delete;

    // The next argument, with its default value; arguments are made in their order.
    Slot& Make() {
        Slot& slot = m_Slots[m_Made];
        const TypeInfo& type = *m_Function.Parameters[m_Made].Type;
        if (type.Handle) {
            type.Handle(Step::Construct, &slot, nullptr);
            m_MustClean = true;
        } else {
            // No plain value is longer.
            slot.As<uint64_t[2]>()[0] = slot.As<uint64_t[2]>()[1] = 0;
        }
        ++m_Made;
        return slot;
    }
    // The next argument is there already: plain bytes, put into its slot.
    void Accept() { ++m_Made; }
    // The object that a reference argument leads to, made for this call with its default value.
    void* MakeReferenced();
    // The next argument, from a value. Throws a ConversionError when it does not fit.
    void Add(const Value& value);
    void AddObject(void* object) { Make().As<void*>() = object; }

    void Invoke() {
        m_Function.Invoke(m_Slots);
        m_Invoked = true;
        // Classes in a slot have nothing to take down.
        const TypeInfo* result = m_Function.Result;
        m_MustClean |= result && result->Handle && result->Kind != TypeKind::Class;
    }
    Slot& Argument(int index) { return m_Slots[index]; }
    Slot& Result() { return m_Slots[m_Function.Count]; }

 private:
    void CleanUp();

    const FunctionInfo& m_Function;
    int m_Made = 0;
    bool m_MustClean = false;
    bool m_Invoked = false;
    std::vector<std::shared_ptr<void>> m_Referenced;
    Slot m_Slots[FunctionInfo::MaxCount + 1];
};

}  // namespace engine
