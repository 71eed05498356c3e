/*
 * Implements the bridge that records instead of calling Java, and the delivery of native replies.
 * Calls on its classes and objects end in RecordingBridge::Record, which notes them and looks up
 * an answer. Replies take a separate path: Java::Reply queues them under a lock, and OnInput later
 * passes them to scene objects.
 */
#include "engine/device/java_bridge.h"

#include "engine/log/log.h"

namespace engine {

constexpr size_t MostArguments = 13;

// Refers to the bridge without owning it, so the bridge must outlive the objects it hands out.
class RecordingObject final : public JavaObject {
 public:
    RecordingObject(RecordingBridge& bridge, std::string name, std::map<std::string, int> extras = {})
        : m_Bridge(bridge), m_Class(std::move(name)), m_Extras(std::move(extras)) {}
    Value Call(const std::string& method, const JavaArguments& arguments) override {
        return m_Bridge.Record(m_Class, method, arguments);
    }
    int IntegerExtra(const std::string& name, int otherwise) override {
        auto found = m_Extras.find(name);
        return found == m_Extras.end() ? otherwise : found->second;
    }

 private:
    RecordingBridge& m_Bridge;
    std::string m_Class;
    std::map<std::string, int> m_Extras;
};

class RecordingClass final : public JavaClass {
 public:
    RecordingClass(RecordingBridge& bridge, std::string name) : m_Bridge(bridge), m_Name(std::move(name)) {}
    std::shared_ptr<JavaObject> New(const JavaArguments& arguments) override {
        // The answer is dropped; a constructor gives an object even if Answers has an entry for
        // "new". Later calls on that object are recorded under the class's name.
        m_Bridge.Record(m_Name, "new", arguments);
        return std::make_shared<RecordingObject>(m_Bridge, m_Name);
    }
    Value CallStatic(const std::string& method, const JavaArguments& arguments) override {
        return m_Bridge.Record(m_Name, method, arguments);
    }

 private:
    RecordingBridge& m_Bridge;
    std::string m_Name;
};

Value RecordingBridge::Record(const std::string& className, const std::string& method, const JavaArguments& arguments) {
    // Checked before recording, so a refused call leaves no entry in Calls.
    if (arguments.size() > MostArguments) {
        throw BridgeError("\"" + method + "\" takes at most " + std::to_string(MostArguments) + " arguments");
    }
    Calls.push_back({className, method, arguments});
    // Answers go by method name alone: the same name on two classes gets the same answer, and an
    // unlisted one gets an empty Value.
    auto answer = Answers.find(method);
    return answer == Answers.end() ? Value() : answer->second;
}

std::shared_ptr<JavaClass> RecordingBridge::FindClass(const std::string& name) {
    if (std::find(MissingClasses.begin(), MissingClasses.end(), name) != MissingClasses.end()) {
        throw BridgeError("There is no Java class \"" + name + "\"");
    }
    return std::make_shared<RecordingClass>(*this, name);
}

std::shared_ptr<JavaObject> RecordingBridge::CurrentActivity() {
    return std::make_shared<RecordingObject>(*this, "activity");
}

std::shared_ptr<JavaObject> RecordingBridge::LastIntent(JavaObject& /*activity*/, const std::string& action) {
    auto found = Intents.find(action);
    if (found == Intents.end()) throw BridgeError("There has been no intent \"" + action + "\"");
    // The action serves as the class name in the record, and the object gets its own copy of the
    // extras.
    return std::make_shared<RecordingObject>(*this, action, found->second);
}

void Java::Reply(const std::string& object, const std::string& method, const std::string& text) {
    std::lock_guard lock(m_Lock);
    m_Replies.push_back({object, method, text});
}

void Java::OnInput() {
    std::vector<Message> replies;
    {
        // The lock covers just the swap. A called method may itself call Reply, which would block
        // on the mutex if it were still held; its message waits for the next OnInput.
        std::lock_guard lock(m_Lock);
        replies.swap(m_Replies);
    }
    for (const Message& reply : replies) {
        Ref<SceneObject> object = FindActive(reply.Object);
        // A reply that can't be delivered is logged and dropped, and the rest still go out.
        if (!object)
            LogError("There is no object \"" + reply.Object + "\" for the native reply \"" + reply.Method + "\"");
        else if (!CallByName(object, reply.Method, reply.Text)) {
            LogError("\"" + reply.Object + "\" has no method \"" + reply.Method + "\" for a native reply", object);
        }
    }
}

}  // namespace engine
