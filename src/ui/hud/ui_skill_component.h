#pragma once

#include <memory>
#include <string>

#include "core/timer.h"
#include "engine/base/enum_names.h"
#include "engine/objects/component.h"

class CUIButtonEx;
class Skill;
namespace engine {
class Label;
class Sprite;
}  // namespace engine

// A button of the skill bar: shows a skill's icon and cooldown, or what unlocks the slot, and the skill's tip while a
// finger rests on it. The bar handles its presses.
class CUISkillComponent final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // What shows the cooldown beside the seconds: a fill that drains, or the overlay in place of the icon.
    NAMED_ENUM(COOLDOWN_EFFECT, NONE, LABEL, BRIGHTNESS);
    COOLDOWN_EFFECT m_CoolDownEffect = COOLDOWN_EFFECT::NONE;
    Ref<engine::Label> m_Lock, m_CdLabel;
    Ref<engine::Sprite> m_Icon, m_CdSprite;
    // Where the aiming joystick opens.
    Ref<engine::SceneObject> touchPosObject;

    // The number of the button's slot.
    int skillIndex = 0;
    // All 0 while the button has no skill.
    int skillId = 0, skillLevel = 0, subSkillId = 0;
    bool unlocked = true;

    void Awake() override;
    void OnEnable() override { UpdateCoolDownTime(); }
    void OnDisable() override { HideSkillTip(); }
    void OnDestroy() override;

    // With the default icon, the template's icon stays.
    void Init(const std::shared_ptr<Skill>& currentSkill, bool isUnlocked, bool defaultIcon);
    void UpdateCoolDownTime();
    void SetIcon(int iconId);
    void SetIconGrey(bool isGrey);
    void SetButtonEnabled(bool enabled);

 private:
    void ShowLock();
    engine::Routine ShowCoolDown(float start, float end);
    void EndCoolDown();
    void OnPressForTip(const Ref<engine::SceneObject>& object, bool pressed);
    void OnDragForTip(const Ref<engine::SceneObject>& object, engine::Vector2 delta);
    void ShowSkillTip();
    void HideSkillTip();

    Ref<CUIButtonEx> m_ButtonComponent;
    std::string m_UnlockText;
    float m_TipsDelayTime = 2.5f;
    Timer::Handle timerProc;
    engine::Routine m_CoolDown;
};
