#include "effects/particle_manager.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_info.h"
#include "effects/particle_player.h"
#include "engine/audio/audio_source.h"
#include "engine/particles/particle_system.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "tables/records/table_define.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/pool_manage.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

namespace {

constexpr int DefaultEffectCap = 30;

void PutBelow(const Ref<Transform>& parent, SceneObject& effect, const engine::Vector3& position) {
    effect.Placement().SetParent(parent);
    effect.Placement().SetLocalPosition(position);
    effect.Placement().SetLocalScale(engine::Vector3::One);
}

bool IsHeard(const SceneObject& holder) {
    return std::ranges::any_of(holder.GetAllInChildren<engine::AudioSource>(),
                               [](const auto& source) { return source->IsPlaying(); });
}

}  // namespace

Ref<Transform> CParticleManager::TransformParent() {
    if (!m_TransformParent) {
        m_TransformParent = Ioo::SceneManager()->GetCreateBrObjectManager()->GetBrObjTypeParent(BrObjType::CtOtherM);
    }
    return m_TransformParent;
}

Ref<CNewSpawnPool> CParticleManager::ParticlePoolMng() {
    if (!m_ParticlePoolMng) m_ParticlePoolMng = Ioo::SceneManager()->PoolMng->Particle.get();
    return m_ParticlePoolMng;
}

void CParticleManager::SetParticlePoolMng(const Ref<CNewSpawnPool>& pool) {
    m_ParticlePoolMng = pool;
}

int CParticleManager::GetMaxNum() {
    if (m_iEffectNumMax < 0) m_iEffectNumMax = Constant<int>(CTableDefine::TypeShowEffectNumInScreen, DefaultEffectCap);
    return m_iEffectNumMax;
}

bool CParticleManager::IsPlayerParticleEffect(const Request& info) {
    using Counted = CNewSpawnPool::EResourceType;
    if (!info) return false;
    if (info->createType == CParticleInfo::CREATETYPE::UIEFFECT || info->MainPlayerTrigger) return true;
    if (ParticlePoolMng()->GetCurrentPrefabNum(info->ParticleObjName, Counted::TypeHide) > 0) return true;
    m_iEffectNumCurrent = ParticlePoolMng()->GetAllPrefabNum(Counted::TypeShow);
    return m_iEffectNumCurrent < GetMaxNum();
}

void CParticleManager::BuildParticle(const Request& info) {
    if (!IsPlayerParticleEffect(info)) return;
    auto arrive = [this, info, mine = m_Requests.Join()](const Ref<engine::Object>& created,
                                                         const engine::Value& /*param*/) {
        auto object = engine::As<SceneObject>(created);
        if (!object) return;
        // The effect was meant for the scene before this one.
        if (!mine) return ParticlePoolMng()->ReleaseObj(object);
        OnCreateParticle(object, info);
    };
    ParticlePoolMng()->BuildObj(info->ParticleObjName, {Ref(this), arrive}, nullptr);
}

void CParticleManager::OnCreateParticle(const Ref<SceneObject>& object, const Request& info) {
    if (info->createType == CParticleInfo::CREATETYPE::SCENEEFFECT) return CreateSceneEffect(object, *info);
    Player player = Prepare(object, info);
    if (!player) return;
    bool hasLostOwner = info->Ower.Identity() != 0 && !info->Ower;
    if (hasLostOwner) {
        m_DicAllEffect.Set(player->Key(), player);
        player->SetPlayFinishDone(true);
    } else if (info->createType == CParticleInfo::CREATETYPE::UIEFFECT) {
        StartUIEffect(player, *info);
    } else {
        StartNormalEffect(player, *info);
    }
}

CParticleManager::Player CParticleManager::Prepare(const Ref<SceneObject>& object, const Request& info) {
    auto player = std::make_shared<CParticlePlayer>(*this);
    // The key is taken first, since waking the object may ask for further effects.
    uint32_t key = ++m_iCurrentEffectIndex;
    if (player->CreateParticlePlayer(object, info, key)) return player;
    --m_iCurrentEffectIndex;
    return nullptr;
}

// The player of a scene effect holds nothing and ends in the next pass; the object plays on until it is over.
void CParticleManager::CreateSceneEffect(const Ref<SceneObject>& object, const CParticleInfo& info) {
    PutBelow(TransformParent(), *object, info.Inipos);
    uint32_t key = ++m_iCurrentEffectIndex;
    m_DicAllEffect.Set(key, std::make_shared<CParticlePlayer>(*this, key));
    if (auto particles = object->Get<engine::ParticleSystem>()) {
        object->SetActive(true);
        particles->Play();
        m_SceneEffects.push_back(particles);
    }
}

void CParticleManager::ReleaseSceneEffects(bool all) {
    auto isPlaying = [all](const auto& particles) { return !all && (particles->Loops || particles->IsAlive()); };
    auto over = std::ranges::stable_partition(m_SceneEffects,
                                              [&](const auto& particles) { return particles && isPlaying(particles); });
    std::vector<Ref<engine::ParticleSystem>> ended(over.begin(), over.end());
    m_SceneEffects.erase(over.begin(), over.end());
    for (const auto& particles : ended) {
        if (particles) ParticlePoolMng()->ReleaseObj(&particles->Host());
    }
}

void CParticleManager::StartNormalEffect(const Player& player, const CParticleInfo& info) {
    Ref<SceneObject> object = player->GetParticleObject();
    player->ObjectAudioParent = SoundHolder(object, info);
    m_DicAllEffect.Set(player->Key(), player);
    if (!info.HCreateAfterFun || info.HCreateAfterFun(info.CreateFunParam, player->Key(), object))
        player->Play();
    else
        StopParticle(player->Key());
}

void CParticleManager::StartUIEffect(const Player& player, const CParticleInfo& info) {
    Ref<SceneObject> object = player->GetParticleObject();
    if (!info.Ower) {
        engine::Destroy(object);
        return Logger::LogError("UI Particle Effect must be set parent object!!");
    }
    PutBelow(info.Ower, *object, info.Inipos);
    object->Name = info.ParticleObjName;
    m_DicAllEffect.Set(player->Key(), player);
    player->Play();
    if (info.HCreateAfterFun) info.HCreateAfterFun(info.CreateFunParam, player->Key(), object);
}

Ref<SceneObject> CParticleManager::SoundHolder(const Ref<SceneObject>& object, const CParticleInfo& info) {
    if (const auto* holder = m_DicAudioParentObject.TryGet(object); holder && *holder) return *holder;
    if (!info.GetEffectInfo()->IsPlayAudio()) return nullptr;
    DropUnusedSoundHolders();
    if (!m_ObjectAudioParent) m_ObjectAudioParent = SceneObject::Create("AllEffectAudio", TransformParent()->Parent());
    return m_DicAudioParentObject.Set(object,
                                      SceneObject::Create("Audio_" + object->Name, &m_ObjectAudioParent->Placement()));
}

// The pool destroys idle objects now and then, and makes new ones.
void CParticleManager::DropUnusedSoundHolders() {
    for (const Ref<SceneObject>& object : m_DicAudioParentObject.Keys()) {
        Ref<SceneObject> holder = m_DicAudioParentObject[object];
        if (object || (holder && IsHeard(*holder))) continue;
        engine::Destroy(holder);
        m_DicAudioParentObject.Remove(object);
    }
}

CParticleManager::Player CParticleManager::Find(uint32_t key) const {
    const Player* player = m_DicAllEffect.TryGet(key);
    return player ? *player : nullptr;
}

// Answers with a copy, since end callbacks ask for new effects and end others.
std::vector<CParticleManager::Player> CParticleManager::Players() const {
    std::vector<Player> players;
    players.reserve(m_DicAllEffect.Count());
    for (const auto& [key, player] : m_DicAllEffect) players.push_back(player);
    return players;
}

void CParticleManager::StopParticle(uint32_t key) {
    if (!HasEnded(key)) Find(key)->SetPlayFinishDone(true);
}

bool CParticleManager::HasEnded(uint32_t key) const {
    Player player = Find(key);
    return !player || player->PlayFinishDone();
}

void CParticleManager::RemoveAllElem() {
    for (uint32_t key : m_DicAllEffect.Keys()) StopParticle(key);
}

void CParticleManager::StopParticleByObject(const Ref<SceneObject>& object) {
    if (!object) return;
    for (const auto& [key, player] : m_DicAllEffect) {
        if (player->GetParticleObject() == object) return StopParticle(key);
    }
}

void CParticleManager::SetNewParent(uint32_t key) {
    if (Player player = Find(key)) player->Detach();
}

Ref<Transform> CParticleManager::GetCurrentEffect(uint32_t key) const {
    Player player = Find(key);
    return player ? player->TranformCurrentEffect() : nullptr;
}

void CParticleManager::LateUpdate() {
    for (const Player& player : Players()) player->LateUpdate();
    for (uint32_t key : std::exchange(m_ListInvalidIndex, {})) m_DicAllEffect.Remove(key);
    ReleaseSceneEffects(false);
}

void CParticleManager::ClearData() {
    m_Requests.End();
    for (const auto& [key, player] : std::exchange(m_DicAllEffect, {})) player->ClearData();
    ReleaseSceneEffects(true);
    for (const auto& [object, holder] : std::exchange(m_DicAudioParentObject, {})) engine::Destroy(holder);
    engine::Destroy(std::exchange(m_ObjectAudioParent, nullptr));
}
