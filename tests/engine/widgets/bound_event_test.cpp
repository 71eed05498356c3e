/*
 * Raises one event that has methods named as data and handlers added by code, and reads from a
 * shared string who was called and with what. Named methods are called first, in their order, and
 * a broken entry does not keep the rest from being called.
 */
#include "engine/widgets/bound_event.h"

#include <gtest/gtest.h>

#include "engine/members/describe.h"
#include "engine/objects/app.h"

namespace engine {

namespace {

std::string s_Calls;

class Control final : public Component {
 public:
    void Reset() { s_Calls += "reset "; }
    void OnValue(const Ref<Component>& sender) { s_Calls += "value of " + sender->Name() + " "; }
    // Raise is given a component, and a method that takes an object gets the object this component
    // is on.
    void OnObject(const Ref<SceneObject>& object) { s_Calls += "object " + object->Name + " "; }
    void Fail() { throw std::runtime_error("lost"); }
    void OnHandler() { s_Calls += "handler "; }
};

}  // namespace

TEST(BoundEvent, CallsWhatTemplatesNameAndCodeAdds) {
    App app;
    Describe<Control>("Control")
        .Base<Component>()
        .Methods<&Control::Reset, &Control::OnValue, &Control::OnObject, &Control::Fail>();
    s_Calls.clear();
    Ref<Control> control = SceneObject::Create("slider")->Add<Control>();
    BoundEvent event;
    // A name that is not described, a null target and a method that throws are each passed over,
    // and Reset at the end shows that the calls go on.
    event.Methods = {{control, "OnValue"}, {control, "OnObject"}, {control, "Missing"},
                     {nullptr, "Reset"},   {control, "Fail"},     {control, "Reset"}};
    Callback<> handler(control, &Control::OnHandler);
    event.Add(handler);
    // An equal callback, though a different object, counts as the same handler and is not added
    // twice.
    event.Add(Callback<>(control, &Control::OnHandler));
    event.Raise(control);
    EXPECT_EQ(s_Calls, "value of slider object slider reset handler ");

    event.Remove(handler);
    s_Calls.clear();
    event.Raise(control);
    EXPECT_EQ(s_Calls, "value of slider object slider reset ");
}

}  // namespace engine
