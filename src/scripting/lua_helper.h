#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/callback.h"
#include "engine/lua/lua_value.h"
#include "engine/objects/scene_object.h"

namespace engine {
class BoxCollider;
class ClassInfo;
class Label;
class ProgressBar;
}  // namespace engine

// What the scripts cannot say themselves: components by class name, their functions as listeners of widgets, and bars
// that move over time.
class LuaHelper {
    using Object = engine::Ref<engine::SceneObject>;
    using Component = engine::Ref<engine::Component>;
    using Function = std::shared_ptr<engine::LuaFunction>;
    using Bar = engine::Ref<engine::ProgressBar>;

 public:
    static const engine::ClassInfo* GetType(const std::string& className);
    // Null without an object, and where there is none of the class. Those below the object must be active.
    static Component GetComponent(const Object& object, const std::string& className);
    static Component GetComponentInChildren(const Object& object, const std::string& className);
    // Nothing without an object or a class of the name.
    static std::optional<std::vector<Component>> GetComponentsInChildren(const Object& object,
                                                                         const std::string& className);
    static std::vector<engine::Ref<engine::Transform>> GetAllChild(const Object& object);

    // Each callback is unset without a function. An error in an action goes through to the caller; errors in the others
    // are logged.
    static engine::Callback<> Action(const Function& function);
    static engine::Callback<Object> OnClick(const Function& function);
    static engine::Callback<Object> OnClickWithLuaTable(const Function& function,
                                                        const std::shared_ptr<engine::LuaTable>& table);
    static engine::Callback<Object, bool> OnPress(const Function& function);
    // The function also gets the number.
    static engine::Callback<Object, bool> OnPress(const Function& function, int excelID);
    static void AddObjOnClickEvent(const Object& object, const Function& function);

    // The bar of a skill runs empty from leftValue on; a full bar takes the seconds. Meanwhile the label counts the
    // seconds down, and the button takes no touches. Label and button may be missing.
    static void CoolDown(const Bar& bar, const engine::Ref<engine::Label>& label,
                         const engine::Ref<engine::BoxCollider>& box, float seconds, float leftValue);
    // The bar falls from the value fromValue to goValue.
    static void HpMpTweenShow(const Bar& bar, float seconds, float goValue, float fromValue);
    // Bars that are moving go on, but a new start on one of them no longer ends the earlier movement.
    static void StopSkillCDAndMpHpCoroutines();

 private:
    // Ends an earlier movement of the bar.
    static void Start(const Bar& bar, const engine::Routine& routine);
    static engine::Routine RunCoolDown(Bar pb, engine::Ref<engine::Label> timeLabel,
                                       engine::Ref<engine::BoxCollider> box, float seconds, float leftValue);
    static engine::Routine RunDrain(Bar pb, float seconds, float goValue, float fromValue);

    std::unordered_map<Bar, engine::Routine> m_dicCoroutine;
};
