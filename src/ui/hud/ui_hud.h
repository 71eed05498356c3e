#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/hidden.h"
#include "engine/base/value.h"
#include "engine/objects/component.h"
#include "tables/kinds/camp_relation_type.h"
#include "tables/kinds/monster_boss_type.h"
#include "tables/kinds/monster_hud.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_manager.h"
#include "world/object_kinds.h"

class Agent;
class CDynamicObject;
class UIHUDFloat;

// The kinds of texts that rise over an actor.
NAMED_ENUM(UIHUDFloatType, BeHit, CriticalBeHit, BeHeal, GetExp, Count);

// Why a display is not seen: its actor is hidden or dead, or the main screen is folded away.
enum class DisplayHider { Script, Actor, Death, Screen };

// The head-up display of an actor or a drop. It hangs in the world object and draws nothing: its parts live among the
// widgets, follow it, and go with it.
class UIHUD final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // The template of a part, and how far from the display it stands.
    struct HUDProperty {
        Ref<engine::SceneObject> Prefab;
        engine::Vector3 Position;
    };
    // In the order of UIHUDFloatType.
    std::vector<HUDProperty> HUDFloatProp;
    HUDProperty HUDFixProp;

    // The parts of the display; any may be missing.
    std::array<Ref<::UIHUDFloat>, UIHUDFloatType::Count> UIHUDFloat;
    Ref<::UIHUDFix> UIHUDFix;
    Ref<CDynamicObject> Agent;

    // A display that hangs on an inactive attach point never wakes, so OnDestroy is not called.
    ~UIHUD() override { DestroyUIObject(); }
    void Start() override;
    void OnDestroy() override { DestroyUIObject(); }

    // Makes the parts that are missing.
    void CreateUIObject(BrObjType eType, MonsterBossType eMonsterBossType);
    void DestroyUIObject();
    // Whether the display was built for the kind that the actor has now.
    bool IsSameResource(const Ref<::Agent>& currentObject) const;
    static void SetCreateType(const Ref<::Agent>& currentObject, BrObjType& eType, MonsterBossType& eMonsterBossType);
    // For an actor that goes back to its pool: its next life shows nothing of this one.
    void Renew();
    // The fixed part is seen while nobody hides it; rising texts go on.
    void HideBy(DisplayHider hider, bool hides = true);
    // What the scripts call.
    void Show() { HideBy(DisplayHider::Script, false); }
    void Hide() { HideBy(DisplayHider::Script); }
    void SetPosition(float hudOffy);
    Ref<engine::SceneObject> GetUIHUDPropObject(UIHUDFloatType textType) const;

    // A float or a 32-bit integer is shown rounded, anything else as its text. Heals wait for their turn.
    void AddFloatText(UIHUDFloatType textType, const engine::Value& numobj, const engine::Value& strobj,
                      const engine::Value& teamExpObj = {});
    void NextHUDFloat();

    void SetUIHudFixShowType(EMonsterHpType hpType);
    void SetNameShowType(EMonsterNameShowType showType);
    // -1 leaves the picture as it is.
    void SetBattleMode(int picId);
    // Hands a call on to the fixed part, if it is there: Tell(&UIHUDFix::SetHp, 0.5f)
    template <class... A>
    void Tell(void (::UIHUDFix::*method)(A...), std::type_identity_t<A>... arguments) {
        if (UIHUDFix) (*UIHUDFix.*method)(std::forward<A>(arguments)...);
    }

 private:
    struct UIHUDFloatInfo {
        UIHUDFloatType Type;
        engine::Value NumObj, StrObj, TeamExpObj;
    };
    void ShowFloatText(const UIHUDFloatInfo& text);

    engine::Hidden<DisplayHider> m_HiddenBy;
    BrObjType m_EType = BrObjType::CtOtherM;
    MonsterBossType m_EMonsterBossType = MonsterBossType::MonsterNormal;
    std::deque<UIHUDFloatInfo> m_UIHUDFloatInfos;
};
