#pragma once

#include <memory>
#include <vector>

#include "engine/members/type_info.h"

namespace engine {

class Value;

// One call through the member tables: its arguments and its result. Whatever ends the call, they are taken down.
class CallFrame {
 public:
    explicit CallFrame(const FunctionInfo& function) : m_Function(function) {}
    ~CallFrame();
    CallFrame(const CallFrame&) = delete;

    // The next argument, with its default value; arguments are made in their order.
    Slot& Make();
    // A reference argument that leads to an object of its own, with its default value.
    void* MakeReferenced();
    // The next argument, from a value. Throws a ConversionError when it does not fit.
    void Add(const Value& value);
    void AddObject(void* object) { Make().As<void*>() = object; }
    // Keeps what an argument leads to until the call is over.
    void Keep(std::shared_ptr<void> owner) { m_Kept.push_back(std::move(owner)); }

    void Invoke() {
        m_Function.Invoke(m_Slots);
        m_Invoked = true;
    }
    Slot& Argument(int index) { return m_Slots[index]; }
    Slot& Result() { return m_Slots[m_Function.Count]; }

 private:
    const FunctionInfo& m_Function;
    int m_Made = 0;
    bool m_Invoked = false;
    std::vector<std::shared_ptr<void>> m_Kept;
    Slot m_Slots[FunctionInfo::MaxCount + 1];
};

}  // namespace engine
