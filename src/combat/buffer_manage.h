#pragma once

#include <memory>
#include <set>

#include "combat/base_buffer_property.h"
#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

class Agent;

// An actor's buffs, as the server has told them: what they keep the actor from, and their effects. Buffs with the same
// effect share it.
class CBufferManage {
 public:
    explicit CBufferManage(Agent& owner);

    // A buff that the actor has already only takes the new values.
    bool AddBuff(int buffId, int level, float time);
    void DelBuff(int buffId);
    // Hides what was shown for this buff, whoever shares it.
    void DelBuff(const std::shared_ptr<CBaseBufferProperty>& buff);
    void Clear();
    void ShowBuffEffects();
    void HideBuffEffects();

    bool IsMove() const;
    bool IsUseSkill() const;
    // True while the actor is NOT stunned.
    bool IsDizzyEffect() const;

    // For a buff that the actor does not have, these methods answer null or 0, and change nothing.
    std::shared_ptr<CBaseBufferProperty> GetBuff(int buffId) const;
    bool IsHaveBuff(int buffId) const { return GetBuff(buffId) != nullptr; }
    void SetBuffTime(int buffId, float time);
    void SetBuffLevel(int buffId, int level);
    void SetBuffLayer(int buffId, int layer);
    float GetBuffTime(int buffId) const;
    int GetBuffLevel(int buffId) const;
    int GetBuffLayer(int buffId) const;
    int GetBuffMaxLayer(int buffId) const;

 private:
    using Buffs = engine::OrderedMap<int, std::shared_ptr<CBaseBufferProperty>>;
    // The ids of the buffs that share an effect, and of the buffs that it has been shown for.
    struct SameEffect {
        std::set<int> EffectIds;
        std::set<int> ShownFor;
    };

    bool Keep(int buffId);
    // The server's states may give the buff again at once, and then must find it gone.
    void ForgetState(int buffId);
    void RefreshSkillBar();
    bool IsInForce(EBaseBufferType type) const;
    void JoinEffect(const std::shared_ptr<CBaseBufferProperty>& buff);
    void LeaveEffect(const CBaseBufferProperty& buff);
    void HideLeftOvers(const SameEffect& effect, const Buffs& except);
    void SetEffect(const std::shared_ptr<CBaseBufferProperty>& buff, bool shown);

    engine::Ref<Agent> _owner;
    Buffs _buffList;
    // By the effect's id.
    engine::OrderedMap<int, SameEffect> m_DicBuffEffects;
};
