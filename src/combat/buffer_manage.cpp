/*
 * Tracks the buffs on one actor and derives from them whether it may move or use skills. Each new
 * buff is filed in _buffList and then joins the entry for its effect id in m_DicBuffEffects, so
 * that buffs with the same effect show it once. The effect goes when the last buff sharing it
 * leaves, even if it was shown for one that ended earlier. Records come from the buff pool and
 * return to it as the last step of a removal.
 */
#include "combat/buffer_manage.h"

#include <algorithm>

#include "actors/agent.h"
#include "tables/records/buff_info.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// The id of the buff's effect; 0 for none.
int EffectOfBuff(const CBaseBufferProperty& buff) {
    auto row = buff.BuffInfo();
    return row ? row->EffectId : 0;
}

// The same two types that make IsUseSkill answer false; keep them in step, or the skill bar misses
// a change.
bool ForbidsSkills(const CBaseBufferProperty& buff) {
    return buff.Type == EBaseBufferType::BT_Stn || buff.Type == EBaseBufferType::BT_CannotAttack;
}

}  // namespace

CBufferManage::CBufferManage(Agent& owner) : _owner(&owner) {}

bool CBufferManage::AddBuff(int buffId, int level, float time) {
    // Asked before Keep, after which the buff would always count as present.
    bool isNew = !IsHaveBuff(buffId);
    if (isNew && !Keep(buffId)) return true;
    // These setters find the buff by its id, so it must be in the list by now. A repeated buff
    // also goes back to layer 0.
    SetBuffTime(buffId, time);
    SetBuffLevel(buffId, level);
    SetBuffLayer(buffId, 0);
    if (!isNew) return true;
    // Looks at all buffs in force, so a harmless new buff on a stunned actor ends its orders too.
    if (!IsMove()) _owner->FinishOrders();
    auto buff = GetBuff(buffId);
    JoinEffect(buff);
    if (ForbidsSkills(*buff)) RefreshSkillBar();
    return true;
}

// Summoned creatures carry only the buffs that are meant for them.
bool CBufferManage::Keep(int buffId) {
    auto buff = CBaseBufferProperty::Create();
    buff->SetBuffId(buffId);
    // A buff whose row is missing is refused for a summon as well, and its unused record goes
    // straight back to the pool.
    if (_owner->IsSummon()) {
        auto row = buff->BuffInfo();
        if (!row || row->BuffPet != 1) {
            CBaseBufferProperty::Delete(buff);
            return false;
        }
    }
    return _buffList.Add(buffId, buff);
}

void CBufferManage::DelBuff(int buffId) {
    // Done even when the actor does not hold the buff, so that a leftover state is cleared too.
    ForgetState(buffId);
    auto buff = GetBuff(buffId);
    if (!buff) return;
    // Must come before LeaveEffect: HideLeftOvers skips the ids still in the list, and would leave
    // this buff's own effect showing.
    _buffList.Remove(buffId);
    LeaveEffect(*buff);
    if (ForbidsSkills(*buff)) RefreshSkillBar();
    // Last, since the pool may hand the record to another buff from here on.
    CBaseBufferProperty::Delete(buff);
}

void CBufferManage::ForgetState(int buffId) {
    auto states = _owner->BaseAttribute()->Bit1024StateHeader;
    if (states && buffId >= 0 && buffId < std::ssize(*states)) (*states)[size_t(buffId)] = 0;
}

void CBufferManage::RefreshSkillBar() {
    if (_owner->SelfMainPlayer) _owner->SceneMng->UserInfo()->InitMainPanelShow();
}

void CBufferManage::DelBuff(const std::shared_ptr<CBaseBufferProperty>& buff) {
    // Only the very record in the list counts. An old one with the same id must not end the buff
    // that has replaced it.
    if (!buff || GetBuff(buff->BuffId()) != buff) return;
    // Hidden here because the removal by id leaves the effect showing while other buffs share it.
    // It also has to happen before the record returns to the pool.
    SetEffect(buff, false);
    DelBuff(buff->BuffId());
}

void CBufferManage::Clear() {
    // Emptied first, so that whatever the calls below set off finds the actor without buffs.
    auto ended = std::exchange(_buffList, {});
    for (const auto& [id, buff] : ended) {
        ForgetState(id);
        SetEffect(buff, false);
    }
    // The loop above has hidden the effects of the buffs just ended; this reaches those shown for
    // buffs that had gone before.
    for (const auto& [id, effect] : std::exchange(m_DicBuffEffects, {})) HideLeftOvers(effect, ended);
    if (std::ranges::any_of(ended, [](const auto& entry) { return ForbidsSkills(*entry.second); })) RefreshSkillBar();
    for (const auto& [id, buff] : ended) CBaseBufferProperty::Delete(buff);
}

void CBufferManage::JoinEffect(const std::shared_ptr<CBaseBufferProperty>& buff) {
    int effectId = EffectOfBuff(*buff);
    if (effectId == 0) return;
    SameEffect& effect = m_DicBuffEffects[effectId];
    effect.EffectIds.insert(buff->BuffId());
    // Another buff shows the effect already. If buffs 1 and 2 share one, adding 1 shows it under
    // 1, and adding 2 only records the id.
    if (effect.EffectIds.size() > 1) return;
    effect.ShownFor.insert(buff->BuffId());
    SetEffect(buff, true);
}

void CBufferManage::LeaveEffect(const CBaseBufferProperty& buff) {
    int effectId = EffectOfBuff(buff);
    SameEffect* effect = m_DicBuffEffects.TryGet(effectId);
    if (!effect) return;
    effect->EffectIds.erase(buff.BuffId());
    if (!effect->EffectIds.empty()) return;
    // Moved out because removing the entry ends what the pointer refers to. If buff 1 showed the
    // effect and ended first, the end of buff 2 comes here and hides it under 1.
    SameEffect ended = std::move(*effect);
    m_DicBuffEffects.Remove(effectId);
    HideLeftOvers(ended, _buffList);
}

// The actor files an effect under the buff that it was shown for, which may have ended before the others.
void CBufferManage::HideLeftOvers(const SameEffect& effect, const Buffs& except) {
    for (int buffId : effect.ShownFor) {
        if (except.Contains(buffId)) continue;
        // The buff's own record may serve another buff by now, so a new one with the same id tells
        // the actor what to hide. It does not come from the pool and is not returned.
        auto standIn = std::make_shared<CBaseBufferProperty>();
        standIn->SetBuffId(buffId);
        SetEffect(standIn, false);
    }
}

void CBufferManage::ShowBuffEffects() {
    // Some effects may have come while the others were hidden.
    HideBuffEffects();
    std::set<int> shown;
    // Walks a copy, so a change to the list while the actor shows an effect does not disturb the
    // loop.
    for (const auto& [id, buff] : Buffs(_buffList)) {
        if (SameEffect* effect = m_DicBuffEffects.TryGet(EffectOfBuff(*buff))) {
            // The first buff in the list's order shows a shared effect, and the others are passed
            // over. Its id joins ShownFor, so that the effect can still be hidden after that buff
            // has ended.
            if (!shown.insert(EffectOfBuff(*buff)).second) continue;
            effect->ShownFor.insert(id);
        }
        SetEffect(buff, true);
    }
}

// The buffs and their sharing stay on record, which lets ShowBuffEffects bring the effects back.
void CBufferManage::HideBuffEffects() {
    for (const auto& [id, buff] : Buffs(_buffList)) SetEffect(buff, false);
    for (const auto& [id, effect] : engine::OrderedMap(m_DicBuffEffects)) HideLeftOvers(effect, _buffList);
}

void CBufferManage::SetEffect(const std::shared_ptr<CBaseBufferProperty>& buff, bool shown) {
    _owner->SetBuffEffect(buff, shown);
}

bool CBufferManage::IsInForce(EBaseBufferType type) const {
    for (const auto& [id, buff] : _buffList) {
        if (buff->Type == type) return true;
    }
    return false;
}

// A stun stops both moving and skills, while BT_CannotMove and BT_CannotAttack stop one each.
// BT_Frz and BT_Psn stop neither here.
bool CBufferManage::IsMove() const {
    return IsDizzyEffect() && !IsInForce(EBaseBufferType::BT_CannotMove);
}

bool CBufferManage::IsUseSkill() const {
    return IsDizzyEffect() && !IsInForce(EBaseBufferType::BT_CannotAttack);
}

bool CBufferManage::IsDizzyEffect() const {
    return !IsInForce(EBaseBufferType::BT_Stn);
}

std::shared_ptr<CBaseBufferProperty> CBufferManage::GetBuff(int buffId) const {
    auto* buff = _buffList.TryGet(buffId);
    return buff ? *buff : nullptr;
}

void CBufferManage::SetBuffTime(int buffId, float time) {
    auto buff = GetBuff(buffId);
    if (!buff) return;
    buff->Time = time;
    // A negative time marks the time as not valid. A time of 0 passes this test, though IsValid is
    // false for it.
    buff->IsTimeValid = time >= 0;
}

void CBufferManage::SetBuffLevel(int buffId, int level) {
    if (auto buff = GetBuff(buffId)) buff->Level = level;
}

void CBufferManage::SetBuffLayer(int buffId, int layer) {
    if (auto buff = GetBuff(buffId)) buff->Layer = layer;
}

float CBufferManage::GetBuffTime(int buffId) const {
    return IsHaveBuff(buffId) ? GetBuff(buffId)->Time : 0;
}

int CBufferManage::GetBuffLevel(int buffId) const {
    return IsHaveBuff(buffId) ? GetBuff(buffId)->Level : 0;
}

int CBufferManage::GetBuffLayer(int buffId) const {
    return IsHaveBuff(buffId) ? GetBuff(buffId)->Layer : 0;
}

int CBufferManage::GetBuffMaxLayer(int buffId) const {
    return IsHaveBuff(buffId) ? GetBuff(buffId)->MaxLayer : 0;
}
