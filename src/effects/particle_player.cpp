#include "effects/particle_player.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "effects/particle_manager.h"
#include "engine/base/format.h"
#include "engine/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "models/global_fun.h"
#include "tables/records/effect_info.h"
#include "world/creation/new_spawn_pool.h"

using engine::Ref;
using engine::Vector3;

namespace {

// How far above the owner's origin a place lies, in heights of the owner.
float RiseOf(ENUM_SING_PLACE place) {
    if (place == ENUM_SING_PLACE::SING_PLACE_OVERHEAD) return 1.1f;
    return place == ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER_UP ? 0.1f : 0;
}

}  // namespace

bool CParticlePlayer::CreateParticlePlayer(const Ref<SceneObject>& object, const std::shared_ptr<CParticleInfo>& info,
                                           uint32_t key) {
    if (!info || !object) return false;
    m_SystemParticles = object->Get<engine::ParticleSystem>();
    if (!m_SystemParticles) {
        engine::Destroy(object);
        Logger::LogError(
            engine::Format("ERROR:::::CreateParticlePlayer::particle:::{0}:::no component ParticleSystem::::", object));
        return false;
    }
    m_iCurrentParticleKey = key;
    m_bPlayFinishDone = false;
    m_ObjectParticle = info->SelfObject = object;
    m_TranformCurrentEffect = &object->Placement();
    LifeTime = m_SystemParticles->Duration;
    object->SetActive(false);
    TakeRequest(*info);

    m_TranformCurrentEffect->SetPosition(info->Inipos);
    m_TranformCurrentEffect->SetRotation(info->Quaterniondir);
    if (_ower && BindToOwner(*info)) {
        GlobalFun::CombinObj(_ower, m_TranformCurrentEffect);
    } else if (_ower) {
        m_TranformCurrentEffect->SetRotation(_ower->Rotation());
        CalcEffectPos();
    }
    if (_ower) HideWithOwner();
    ModifyRotation();
    ModifyPostion();
    ModifyExpansion();
    return true;
}

void CParticlePlayer::TakeRequest(const CParticleInfo& info) {
    OnOver = info.OnOverFun;
    m_ESingPlace = info.ESingPlace;
    m_EEffectBind = info.BIsAssType;
    m_BaseEffectInfo = info.GetEffectInfo();
    m_fPlayAudioTime = m_BaseEffectInfo->GetAudioPlayDelayTime();
    m_bPlayAudio = m_BaseEffectInfo->IsPlayAudio();
    m_vecPosOffset = info.PosOffset;
    m_vecDirOffset = info.DirOffset;
    m_fScaleExpansion = info.Expansion;
    _parentObject = info.ParentObject;
    _ower = info.Ower;
}

bool CParticlePlayer::BindToOwner(const CParticleInfo& info) {
    const bool isAttached = m_EEffectBind == ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY;
    SceneObject& owner = _ower->Host();
    if (owner.Tag != "Monster" && owner.Tag != "Player") return m_IsChildOfOwner = isAttached;
    auto collider = owner.Get<engine::Collider>();
    m_fBoxCollisionHeight = collider ? collider->WorldBounds().Size().y * _ower->LocalScale().y : 1;
    if (m_ESingPlace >= ENUM_SING_PLACE::SING_PLACE_BODY_POS_MAX_NUM) return false;
    if (Ref<Transform> bone = GlobalFun::GetBoneTransformBySingPlace(&owner, m_ESingPlace)) {
        _ower = bone;
        return isAttached;
    }
    Logger::LogError("重要错误::::特效挂点查找失败:::对象:" + owner.Name + "粒子特效名称::::" + info.ParticleObjName);
    return false;
}

void CParticlePlayer::CalcEffectPos() {
    Transform& effect = *m_TranformCurrentEffect;
    if (m_EEffectBind == ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY) effect.SetRotation(_ower->Rotation());
    if (_parentObject.Identity() != 0 && !_parentObject) {
        Logger::LogError("特效父对象不存在");
        _parentObject = nullptr;
    }
    Ref<Transform> parent = _parentObject ? _parentObject : m_Manager.TransformParent();
    if (effect.Parent() != parent) effect.SetParent(parent);
    effect.SetPosition(_ower->Position() + Vector3::Up * (RiseOf(m_ESingPlace) * m_fBoxCollisionHeight));
}

void CParticlePlayer::HideWithOwner() {
    const SceneObject& owner = _ower->Host();
    if (IsOutOfSight(owner) == m_IsHidden) return;
    m_IsHidden = !m_IsHidden;
    m_ObjectParticle->SetLayerOfAll(owner.Layer());
}

void CParticlePlayer::ModifyPostion() {
    if (m_vecPosOffset == Vector3::Zero || !_ower) return;
    m_TranformCurrentEffect->SetPosition(m_TranformCurrentEffect->Position() + _ower->Rotation() * m_vecPosOffset);
}

void CParticlePlayer::ModifyRotation() {
    if (m_vecDirOffset != Vector3::Zero) m_TranformCurrentEffect->Rotate(m_vecDirOffset);
}

void CParticlePlayer::ModifyExpansion() {
    m_TranformCurrentEffect->SetLocalScale(m_TranformCurrentEffect->LocalScale() * m_fScaleExpansion);
}

void CParticlePlayer::Play() {
    // The create callback may have ended the effect already.
    if (!m_SystemParticles || !m_ObjectParticle) return;
    m_ObjectParticle->SetActive(true);
    if (m_SystemParticles) m_SystemParticles->Play();
}

void CParticlePlayer::Stop() {
    if (m_SystemParticles) m_SystemParticles->Stop();
    SetPlayFinishDone(true);
}

bool CParticlePlayer::IsOver() const {
    return !m_SystemParticles || (!m_SystemParticles->Loops && !m_SystemParticles->IsAlive());
}

bool CParticlePlayer::IsFollowing() const {
    if (m_EEffectBind == ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY) return true;
    return m_EEffectBind == ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY && !m_IsChildOfOwner &&
           m_ESingPlace > ENUM_SING_PLACE::SING_PLACE_BODY_POS_MAX_NUM;
}

bool CParticlePlayer::IsLeftBehind() const {
    bool isEndless = m_SystemParticles && m_SystemParticles->Loops;
    return isEndless && _ower.Identity() != 0 && !_ower && IsFollowing();
}

void CParticlePlayer::Detach() {
    _ower = nullptr;
    // The object of an effect that has ended may be another effect by now.
    if (m_ObjectParticle) m_ObjectParticle->Placement().SetParent(m_Manager.TransformParent());
}

void CParticlePlayer::LateUpdate() {
    // The object of an effect that has ended may be another effect by now.
    if (m_bPlayFinishDone) return;
    if (IsLeftBehind()) return Stop();
    if (m_SystemParticles && LifeTime > 0 && !m_SystemParticles->Loops)
        CountDown();
    else if (IsOver())
        Stop();
    if (!_ower || !IsFollowing()) return;
    HideWithOwner();
    CalcEffectPos();
    ModifyPostion();
}

void CParticlePlayer::CountDown() {
    float delta = engine::App::Get().Clock.Delta();
    LifeTime -= delta;
    m_fPlayAudioTime -= delta;
    // The sound first, while the effect still stands where it is to be heard.
    if (m_bPlayAudio && m_fPlayAudioTime < 0) PlayAudio();
    if (LifeTime <= 0) Stop();
}

void CParticlePlayer::PlayAudio() {
    m_bPlayAudio = false;
    if (!ObjectAudioParent) {
        return Logger::LogError(
            engine::Format("LateUpdate::::LoadMusic ERROR:::::m_ObjectParticle:::{0}::::("
                           "m_BaseEffectInfo != null)::True:::::(ObjectAudioParent != null):::::False",
                           m_ObjectParticle));
    }
    auto moveToEffect = [effect = m_TranformCurrentEffect](const Ref<engine::Object>& created, const engine::Value&) {
        auto sound = engine::As<SceneObject>(created);
        if (sound && effect) sound->Placement().SetPosition(effect->Position());
    };
    Ioo::MusicManager()->LoadMusic(m_BaseEffectInfo->PlayMusic, ObjectAudioParent, moveToEffect);
}

void CParticlePlayer::SetPlayFinishDone(bool isDone) {
    m_bPlayFinishDone = isDone;
    if (!isDone) return;
    _ower = nullptr;
    // The object goes back to the pool even if the callback fails.
    engine::Guarded([this] { std::exchange(OnOver, nullptr)(); });
    DestoryPlayer();
    m_Manager.SetInvalidKeIndex(m_iCurrentParticleKey);
}

void CParticlePlayer::DestoryPlayer() {
    if (m_ObjectParticle) m_Manager.ParticlePoolMng()->ReleaseObj(std::exchange(m_ObjectParticle, nullptr));
}

void CParticlePlayer::ClearData() {
    m_bPlayFinishDone = true;
    _ower = nullptr;
    DestoryPlayer();
    m_TranformCurrentEffect = nullptr;
}
