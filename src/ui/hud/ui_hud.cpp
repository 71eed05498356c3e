/*
 * Creates the rising and fixed parts of a display through UIHUDManager and passes calls on to
 * them; while a part is null, calls meant for it do nothing. Texts enter through AddFloatText:
 * heals wait in m_UIHUDFloatInfos and leave it one per tick of the repeating call begun in Start,
 * the other kinds reach their part at once. Whether the fixed part is seen depends on the reasons
 * gathered in m_HiddenBy, which Renew resets when it builds that part anew.
 */
#include "ui/hud/ui_hud.h"

#include "actors/agent_monster.h"
#include "tables/records/monster_info.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_float.h"
#include "ui/root_ui.h"
#include "world/monster_attribute.h"

using engine::Ref;
using engine::Value;

namespace {

// Five heals that arrive together are spread over about 0.8 seconds, so their texts do not cover
// each other.
constexpr float SecondsBetweenHeals = 0.2f;

// The type is used as an array index, so Count itself is refused too.
bool IsFloatType(UIHUDFloatType type) {
    return type >= 0 && type < UIHUDFloatType::Count;
}

// Takes away the whole scene object, not just the component. Clearing the reference lets
// CreateUIObject fill the place again and makes a second call harmless.
template <class T>
void DestroyPart(Ref<T>& part) {
    if (part) engine::Destroy(&part->Host());
    part = nullptr;
}

}  // namespace

void UIHUD::Start() {
    CallRepeating(&UIHUD::NextHUDFloat, 0, SecondsBetweenHeals);
}

void UIHUD::CreateUIObject(BrObjType eType, MonsterBossType eMonsterBossType) {
    auto manager = UIHUDManager::Instance();
    if (!manager) return;
    for (size_t kind = 0; kind < UIHUDFloat.size(); ++kind) {
        // The list of templates may be shorter than the array of parts; the missing ones are asked
        // for with an empty property.
        HUDProperty part = kind < HUDFloatProp.size() ? HUDFloatProp[kind] : HUDProperty();
        if (!UIHUDFloat[kind]) UIHUDFloat[kind] = manager->CreateHUDFloat(this, part.Prefab, part.Position);
    }
    if (!UIHUDFix) UIHUDFix = manager->CreateHUDFix(this, HUDFixProp.Prefab, HUDFixProp.Position);
    m_EType = eType;
    m_EMonsterBossType = eMonsterBossType;
}

void UIHUD::DestroyUIObject() {
    for (auto& part : UIHUDFloat) DestroyPart(part);
    DestroyPart(UIHUDFix);
}

bool UIHUD::IsSameResource(const Ref<::Agent>& currentObject) const {
    BrObjType type;
    MonsterBossType bossType;
    SetCreateType(currentObject, type, bossType);
    return type == m_EType && bossType == m_EMonsterBossType;
}

// The actor must not be null. One that is no monster, has no table row or has an undefined type in
// it counts as MonsterNormal.
void UIHUD::SetCreateType(const Ref<::Agent>& currentObject, BrObjType& eType, MonsterBossType& eMonsterBossType) {
    eType = currentObject->BrType;
    eMonsterBossType = MonsterBossType::MonsterNormal;
    auto monster = engine::As<AgentMonster>(currentObject);
    auto row = monster && monster->MonsterAttribute ? monster->MonsterAttribute->MonsterInfo() : nullptr;
    if (row && engine::IsDefinedEnum(MonsterBossType(row->MonsterType)))
        eMonsterBossType = MonsterBossType(row->MonsterType);
}

void UIHUD::Renew() {
    m_UIHUDFloatInfos.clear();
    for (const auto& part : UIHUDFloat) {
        if (part) part->Clear();
    }
    if (!UIHUDFix || !RootUIHUD::Root()) return;
    // Only the template knows how all marks, texts and colours were at first.
    hud::SetShown(UIHUDFix, false);
    DestroyPart(UIHUDFix);
    engine::DestroyNow(Host().Find("HUDFixPivot"));
    if (auto manager = UIHUDManager::Instance())
        UIHUDFix = manager->CreateHUDFix(this, HUDFixProp.Prefab, HUDFixProp.Position);
    // The folded screen is no matter of the actor's life, so this reason outlasts the reset, while
    // Script, Actor and Death are dropped. HideBy then also applies the result to the new part.
    bool isFoldedAway = m_HiddenBy.IsBy(DisplayHider::Screen);
    m_HiddenBy.Clear();
    HideBy(DisplayHider::Screen, isFoldedAway);
}

// The reasons add up: after Hide and a death, Show lifts just the Script reason and the part stays
// hidden.
void UIHUD::HideBy(DisplayHider hider, bool hides) {
    m_HiddenBy.By(hider, hides);
    hud::SetShown(UIHUDFix, !m_HiddenBy);
}

void UIHUD::SetPosition(float hudOffy) {
    Placement().SetLocalPosition({0, hudOffy, 0});
}

Ref<engine::SceneObject> UIHUD::GetUIHUDPropObject(UIHUDFloatType textType) const {
    return IsFloatType(textType) && size_t(textType) < HUDFloatProp.size() ? HUDFloatProp[textType].Prefab : nullptr;
}

void UIHUD::AddFloatText(UIHUDFloatType textType, const Value& numobj, const Value& strobj, const Value& teamExpObj) {
    if (!IsFloatType(textType)) return;
    UIHUDFloatInfo text{textType, numobj, strobj, teamExpObj};
    if (textType == UIHUDFloatType::BeHeal)
        m_UIHUDFloatInfos.push_back(std::move(text));
    else
        ShowFloatText(text);
}

void UIHUD::NextHUDFloat() {
    if (m_UIHUDFloatInfos.empty()) return;
    // The text is moved out before pop_front destroys its place in the queue.
    UIHUDFloatInfo text = std::move(m_UIHUDFloatInfos.front());
    m_UIHUDFloatInfos.pop_front();
    ShowFloatText(text);
}

// Indexes without a check, because AddFloatText has already refused types out of range.
void UIHUD::ShowFloatText(const UIHUDFloatInfo& text) {
    if (auto part = UIHUDFloat[text.Type]) part->Add(text.NumObj, text.StrObj, text.TeamExpObj);
}

void UIHUD::SetUIHudFixShowType(EMonsterHpType hpType) {
    if (UIHUDFix) UIHUDFix->ShowType = hpType;
}

void UIHUD::SetNameShowType(EMonsterNameShowType showType) {
    if (UIHUDFix) UIHUDFix->NameShowType = showType;
}

void UIHUD::SetBattleMode(int picId) {
    if (UIHUDFix && picId != -1) UIHUDFix->SetBattleMode(picId);
}
