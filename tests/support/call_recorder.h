// Records the calls that reach an object by name: clip events, messages, native replies.
#pragma once

#include "engine/members/describe.h"
#include "engine/objects/scene_object.h"

// A name that templates can take.
template <size_t N>
struct MethodName {
    char Text[N];
    constexpr MethodName(const char (&text)[N]) { std::copy_n(text, N, Text); }
};

// Writes down every call of the methods that RecordCalls names.
class CallRecorder final : public engine::Component {
 public:
    struct Call {
        std::string Method;
        engine::Value Argument;
    };
    std::vector<Call> Calls;

    // The methods that were called since the last time.
    std::vector<std::string> TakeMethods() {
        std::vector<std::string> methods;
        for (const Call& call : std::exchange(Calls, {})) methods.push_back(call.Method);
        return methods;
    }
    // Called after each entry, for tests that answer.
    std::function<void(const Call&)> OnCall;

    template <MethodName Name>
    void Record(const engine::Value& argument) {
        Calls.push_back({Name.Text, argument});
        if (OnCall) OnCall(Call(Calls.back()));
    }
};

// RecordCalls<"OnAnimationEvent", "OnAnimationExit">(object)
template <MethodName... Names>
engine::Ref<CallRecorder> RecordCalls(const engine::Ref<engine::SceneObject>& object) {
    engine::Describe<CallRecorder> description("CallRecorder");
    description.Base<engine::Component>();
    (description.Method<&CallRecorder::Record<Names>>(Names.Text), ...);
    return object->Add<CallRecorder>();
}
