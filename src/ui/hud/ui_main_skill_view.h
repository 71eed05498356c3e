#pragma once

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/objects/component.h"

class AgentPlayer;
class CUISkillComponent;
class CUISkillTouch;

// The skill bar of the main screen. It fills the buttons, and turns their presses into uses of skills: a press opens
// the aiming joystick, the release casts, unless a check refuses. The callbacks that it hands out end with it.
class CUIMainSkillView final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Button = Ref<CUISkillComponent>;
    using Object = Ref<engine::SceneObject>;

 public:
    Button m_NormalSkill;
    Object m_NormalSkillBg;
    // The slots, in their order.
    std::vector<Button> m_ConfigurableSkills;
    Button m_CollectSkill, m_RollSkill;
    Ref<CUISkillTouch> m_SkillTouch;
    // A decoration beside the buttons.
    Object m_GodSkill;

    void Awake() override;
    void Start() override;
    // Lets go of all buttons and aims that are held.
    void OnDisable() override;

    // Fills the bar for what the player is now: himself, at something to collect, or in another shape.
    void InitSkillShow();

 private:
    // Why the last press of a skill was refused.
    enum class SkillState { NORMAL, COOLINGDOWN, MPLACK, SILENCE };
    struct Refusal {
        SkillState State;
        int Tip;
    };
    // The scripts' ids of the flow tips.
    struct Tips {
        int Silence, MpLack, Cooldown, Dizzy, NoInMoveRange;
        int ReliveTarget, ReliveAllied, ReliveDie, ReliveRange;
    };

    // What the bar shows.
    void ShowNormalButton(bool shown);
    void InitNormalButton(AgentPlayer& player);
    void ShowNormalState(AgentPlayer& player);
    void ShowCollectState(AgentPlayer& player);
    void ShowChangeModelState(AgentPlayer& player);
    void FillSlots(AgentPlayer& player, const std::vector<int>& skillIds);
    void OnMpChanged();
    void SkillCoolDown(int skillId, float time);

    // What the bar's buttons do.
    void OnPressNormalSkill(const Object& /*button*/, bool pressed) { HandleNormalSkill(pressed); }
    void HandleNormalSkill(bool pressed);
    void HandleSkillPress(const Object& button, bool pressed);
    // Ends the aiming without casting a skill.
    void DropAim();
    bool PassesChecks(AgentPlayer& player, const Button& slot, bool pressed);
    std::optional<Refusal> FindRefusal(AgentPlayer& player, int skillId) const;
    bool IsReliveUse(AgentPlayer& player, int skillId, bool tip) const;
    // True when the press or release is not to use the skill.
    bool SetTouchState(const Button& slot, bool pressed);
    void OnDragConfigurableSkill(const Object& button, engine::Vector2 delta);
    void OnClickCollectSkill(const Object& button);
    void OfferCollectAgain();
    static void ShowSystemFlowTips(int tipId);

    bool m_NormalSkillPressed = false;
    // A drag that is shorter does not aim.
    float m_fUIDragDistanceSqr = 4;
    std::unordered_map<int, SkillState> m_SkillPressedStates;
    // The finger that holds each button.
    std::unordered_map<Object, int> m_DicFingerID;
    Tips m_Tips{};
    bool m_bInitSuccess = false;
};
