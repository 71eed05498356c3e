// The road to the device's Java side: calls out, replies in.
#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "engine/objects/app.h"

namespace engine {

// Every failure of a call, an unknown class included.
struct BridgeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Texts, ints and longs, up to 13 of them. A call answers a text or nothing.
using JavaArguments = std::vector<Value>;

// An object on the Java side; dropping it releases it.
class JavaObject {
 public:
    virtual ~JavaObject() = default;
    virtual Value Call(const std::string& method, const JavaArguments& arguments = {}) = 0;
    // A number that an intent carries.
    virtual int IntegerExtra(const std::string& name, int otherwise) = 0;
};

class JavaClass {
 public:
    virtual ~JavaClass() = default;
    virtual std::shared_ptr<JavaObject> New(const JavaArguments& arguments = {}) = 0;
    virtual Value CallStatic(const std::string& method, const JavaArguments& arguments = {}) = 0;
};

class JavaBridge {
 public:
    virtual ~JavaBridge() = default;
    virtual std::shared_ptr<JavaClass> FindClass(const std::string& name) = 0;
    virtual std::shared_ptr<JavaObject> CurrentActivity() = 0;
    // The last intent of this action: what registering a null receiver for its filter with the activity gives.
    virtual std::shared_ptr<JavaObject> LastIntent(JavaObject& activity, const std::string& action) = 0;
};

// Stands in where there is no Java side: writes down what is called and answers what it was told.
class RecordingBridge final : public JavaBridge {
 public:
    struct Recorded {
        std::string Class, Method;  // "new" for constructors
        JavaArguments Arguments;
    };
    std::vector<Recorded> Calls;
    std::map<std::string, Value> Answers;  // by method
    std::vector<std::string> MissingClasses;
    std::map<std::string, std::map<std::string, int>> Intents;  // extras by action

    std::shared_ptr<JavaClass> FindClass(const std::string& name) override;
    std::shared_ptr<JavaObject> CurrentActivity() override;
    std::shared_ptr<JavaObject> LastIntent(JavaObject& activity, const std::string& action) override;

 private:
    friend class RecordingObject;
    friend class RecordingClass;
    Value Record(const std::string& className, const std::string& method, const JavaArguments& arguments);
};

// Holds the run's bridge and hands the Java side's replies to scene objects.
class Java final : public FrameService {
 public:
    Java() : Bridge(std::make_unique<RecordingBridge>()) {}

    std::unique_ptr<JavaBridge> Bridge;
    // The bridge, when it is the one that records.
    RecordingBridge& Recording() { return dynamic_cast<RecordingBridge&>(*Bridge); }

    // From any thread. Calls the method on the active object of this name when the next frame begins.
    void Reply(const std::string& object, const std::string& method, const std::string& text);

    void OnInput() override;

 private:
    struct Message {
        std::string Object, Method, Text;
    };
    std::mutex m_Lock;
    std::vector<Message> m_Replies;
};

}  // namespace engine
