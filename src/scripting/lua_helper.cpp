/*
 * Finds components by class name, wraps Lua functions as C++ callbacks, and moves progress bars
 * over time. The bar routines run on the GameManager, and m_dicCoroutine holds the latest one for
 * each bar, so that Start can stop it before another writes to the same bar. The wrappers capture
 * the shared pointer to the function and so keep it alive as long as the callback exists.
 */
#include "scripting/lua_helper.h"

#include <cmath>

#include "core/ioo.h"
#include "engine/base/integers.h"
#include "engine/members/class_info.h"
#include "engine/physics/collider.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "shell/game_manager.h"

using engine::Ref;

const engine::ClassInfo* LuaHelper::GetType(const std::string& className) {
    return engine::ClassInfo::Find(className);
}

LuaHelper::Component LuaHelper::GetComponent(const Object& object, const std::string& className) {
    return object ? object->Get(className) : nullptr;
}

// Takes the front of the full search, so the rules for inactive objects are the same. A missing
// result and an empty one both become null.
LuaHelper::Component LuaHelper::GetComponentInChildren(const Object& object, const std::string& className) {
    auto components = GetComponentsInChildren(object, className);
    return components && !components->empty() ? components->front() : nullptr;
}

std::optional<std::vector<LuaHelper::Component>> LuaHelper::GetComponentsInChildren(const Object& object,
                                                                                    const std::string& className) {
    const engine::ClassInfo* wanted = GetType(className);
    if (!wanted || !object) return std::nullopt;
    // What an inactive object itself has is found all the same.
    auto components =
        object->ActiveInTree() ? object->GetAllInChildren<engine::Component>() : object->GetAll<engine::Component>();
    std::vector<Component> found;
    for (const Component& component : components) {
        // The class is looked up by the component's actual type, so a component of a derived class
        // matches its base too. One whose class has no ClassInfo is left out.
        const engine::ClassInfo* info = engine::ClassInfo::Find(typeid(*component));
        if (info && info->IsA(*wanted)) found.push_back(component);
    }
    return found;
}

// The object must be set: unlike the lookups above, this one does not check it.
std::vector<Ref<engine::Transform>> LuaHelper::GetAllChild(const Object& object) {
    return object->Placement().Children();
}

engine::Callback<> LuaHelper::Action(const Function& function) {
    if (!function) return nullptr;
    return [function] { function->CallOrThrow(); };
}

engine::Callback<LuaHelper::Object> LuaHelper::OnClick(const Function& function) {
    if (!function) return nullptr;
    return [function](const Object& clicked) { function->Call({clicked}); };
}

engine::Callback<LuaHelper::Object> LuaHelper::OnClickWithLuaTable(const Function& function,
                                                                   const std::shared_ptr<engine::LuaTable>& table) {
    if (!function) return nullptr;
    // The callback shares ownership of the table as well as of the function.
    return [function, table](const Object& clicked) { function->Call({clicked, table}); };
}

engine::Callback<LuaHelper::Object, bool> LuaHelper::OnPress(const Function& function) {
    if (!function) return nullptr;
    return [function](const Object& touched, bool pressed) { function->Call({touched, pressed}); };
}

engine::Callback<LuaHelper::Object, bool> LuaHelper::OnPress(const Function& function, int excelID) {
    if (!function) return nullptr;
    return [function, excelID](const Object& touched, bool pressed) { function->Call({touched, pressed, excelID}); };
}

void LuaHelper::AddObjOnClickEvent(const Object& object, const Function& function) {
    engine::EventListener::Of(object)->Click += OnClick(function);
}

void LuaHelper::Start(const Bar& bar, const engine::Routine& routine) {
    Ref<GameManager> shell = Ioo::GameManager();
    auto& running = engine::Single<LuaHelper>().m_dicCoroutine;
    // Two routines would otherwise write the same bar in turn. A cooldown stopped here does not
    // reach its last lines, which clear the label and enable the collider.
    if (auto found = running.find(bar); found != running.end()) shell->StopRoutine(found->second);
    // An entry stays after its routine has finished, so the next start may stop one that has
    // already ended.
    running.insert_or_assign(bar, shell->StartRoutine(routine));
}

void LuaHelper::CoolDown(const Bar& bar, const Ref<engine::Label>& label, const Ref<engine::BoxCollider>& box,
                         float seconds, float leftValue) {
    Start(bar, RunCoolDown(bar, label, box, seconds, leftValue));
}

void LuaHelper::HpMpTweenShow(const Bar& bar, float seconds, float goValue, float fromValue) {
    Start(bar, RunDrain(bar, seconds, goValue, fromValue));
}

void LuaHelper::StopSkillCDAndMpHpCoroutines() {
    engine::Single<LuaHelper>().m_dicCoroutine.clear();
}

engine::Routine LuaHelper::RunCoolDown(Bar pb, Ref<engine::Label> timeLabel, Ref<engine::BoxCollider> box,
                                       float seconds, float leftValue) {
    float curCDTimes = seconds;
    if (timeLabel) timeLabel->SetText(std::to_string(engine::ToInt32(curCDTimes)));
    pb->SetValue(leftValue);
    if (box) box->SetEnabled(false);
    // The bar, the label and the collider can each disappear during a wait, so they are tested
    // again after it.
    while (pb && pb->Value() > 0) {
        co_await engine::Seconds(0.1f);
        // With 5 seconds each step takes 0.1 / 5 = 0.02, so a full bar is empty after about 50
        // steps.
        if (pb) pb->SetValue(pb->Value() - 0.1f / seconds);
        curCDTimes -= 0.1f;
        // Rounding up shows 5 at 4.9 seconds left and 1 until the time is over; a 0 is not written
        // here.
        if (timeLabel && curCDTimes > 0) timeLabel->SetText(std::to_string(engine::ToInt32(std::ceil(curCDTimes))));
    }
    if (timeLabel) timeLabel->SetText("");
    if (box) box->SetEnabled(true);
}

engine::Routine LuaHelper::RunDrain(Bar pb, float seconds, float goValue, float fromValue) {
    // The bar must exist at the start; only its later loss is handled. When goValue is not below
    // fromValue, the loop is skipped and the bar stays at fromValue.
    pb->SetValue(fromValue);
    while (pb && pb->Value() > goValue) {
        co_await engine::Seconds(0.1f);
        // From 0.8 to 0.3 in 0.5 seconds, each step is 0.5 * -0.1 / 0.5 = -0.1, so about five
        // steps. The last one is not clipped and may end slightly below goValue.
        if (pb) pb->SetValue(pb->Value() + (fromValue - goValue) * -0.1f / seconds);
    }
}
