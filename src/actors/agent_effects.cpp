// What the events of an actor's clips do, and how the effects on it end with their clip, their buff or its life.
#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/effect_requests.h"
#include "actors/slow_motion.h"
#include "audio/music_manage.h"
#include "behaviour/states/animator_state.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "effects/shake_manager.h"
#include "engine/base/format.h"
#include "engine/members/type_of.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_manage.h"
#include "models/animation/clip_effects.h"
#include "models/look/equip_effect_manager.h"
#include "scene/cameras/shown_cameras.h"
#include "scene/map_manager.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Value;

namespace {

// Takes the matching effects out of the list, so that ending them may change it.
template <class Matches>
Agent::EffectNodes TakeEffects(Agent::EffectNodes& effects, const Matches& matches) {
    auto taken = std::stable_partition(effects.begin(), effects.end(), [&](auto& node) { return !matches(*node); });
    Agent::EffectNodes result(taken, effects.end());
    effects.erase(taken, effects.end());
    return result;
}

}  // namespace

void Agent::ShowEffect(const std::shared_ptr<CParticleInfo>& request) const {
    SceneMng->ParticleMng->BuildParticle(request);
}

void Agent::EndEffect(uint32_t key) const {
    if (key != 0) SceneMng->ParticleMng->RemoveElem(key);
}

void Agent::OnAnimationEvent(const Value& eventObject) {
    auto fired = CAnimatorExecuteEventObject::From(eventObject.Get<Ref<engine::Object>>());
    // All figures of a model share its clips, also one whose actor was never bound.
    if (!fired || !AnimManager) return;
    const auto event = fired->AnimEvent;
    if (!event) return Logger::LogError("Invalid AnimEvent.");
    const std::string clip = fired->AnimName;
    if (!IsDue(*event, clip)) return;
    auto attacks = AttackManager;
    switch (event->EventType) {
        case CAnimatorExecuteType::PlayEffect:
            if (OnPlayBornEffect(clip)) AddEffectByAnimation(*event, clip);
            break;
        case CAnimatorExecuteType::EnterBreakPoint:
        case CAnimatorExecuteType::LeaveBreakPoint:
            attacks->SetInterruptible(event->EventType == CAnimatorExecuteType::LeaveBreakPoint);
            break;
        case CAnimatorExecuteType::BulletShootPoint:
            attacks->FireBullet(event->FireTime, clip);
            break;
        case CAnimatorExecuteType::PlaySound:
            return AddAudioAnimation(*event);
        case CAnimatorExecuteType::TypeShakeCamera:
            if (SelfMainPlayer) GoShakeCamera(event->ShakeCameraID, true);
            break;
        case CAnimatorExecuteType::TypeTimeScale:
            if (IsDungeonBoss()) SlowDown(*this, event->TimeScaleValue);
            break;
        case CAnimatorExecuteType::TypeTargetVisible:
            return ShowModelParts(event->TargetVisible);
        case CAnimatorExecuteType::TypeCameraVisible:
            if (SelfMainPlayer) ChangeView(*event);
            break;
        default:
            break;
    }
}

bool Agent::IsDue(const CAnimatorBaseEvent& event, const std::string& clip) {
    bool isCameraIn = AnimManager->IsCameraIn(clip);
    if (!AnimManager->TellsOfLeftClip()) return IsFireTimeCorrect(event.FireTime, isCameraIn);
    // Nobody would end what the clip still begins, and the current skill is another one by now.
    switch (event.EventType) {
        case CAnimatorExecuteType::PlayEffect:
        case CAnimatorExecuteType::PlaySound:
        case CAnimatorExecuteType::TypeShakeCamera:
            return !isCameraIn;  // a clip that moves the camera has told its only event
        case CAnimatorExecuteType::TypeTargetVisible:
            return event.TargetVisible;
        default:
            return false;
    }
}

bool Agent::IsDungeonBoss() {
    auto row = IsMonster() && !IsHidden() ? MonsterRow() : nullptr;
    return row && row->HpKey == MonsterInfo::EMonsterHpKeyState::TypeFuBenMonster && SceneMng->IsInFuben();
}

void Agent::ShowModelParts(bool visible) {
    if (!m_CModelResInfo) return;
    m_SelfGameObject = &Host();
    if (m_ListTargetVisible.empty()) m_ListTargetVisible = m_CModelResInfo->AddTargetVisibleList({}, m_SelfGameObject);
    CModelResInfo::ChangTargetListValue(m_ListTargetVisible, visible);
}

void Agent::ChangeView(const CAnimatorBaseEvent& event) {
    m_HasViewOfClip = !event.CameraVisible || !event.SkyMaterialPath.empty();
    ShownCameras::Get().TakeWorld(CameraUser::Clip, !event.CameraVisible);
    m_MapMng->TakeSky(SkyUser::Clip, event.SkyMaterialPath);
}

void Agent::GiveBackView() {
    m_HasViewOfClip = false;
    ShownCameras::Get().TakeWorld(CameraUser::Clip, false);
    m_MapMng->TakeSky(SkyUser::Clip, "");
}

bool Agent::OnPlayBornEffect(const std::string& animName) {
    auto state = CurrentAnimState();
    if (!m_baseAttribute || !state) return false;
    BrObjType kind = m_baseAttribute->BrObjType;
    if (kind != BrObjType::CtMonster && kind != BrObjType::CtPlayer) return true;
    if (animName != state->GetBornName()) return true;
    if (kind == BrObjType::CtPlayer) return m_baseAttribute->ChangeID >= 1 && SelfMainPlayer;
    auto row = MonsterRow();
    return row && m_baseAttribute->IsBirthAnimPlay == 1 && row->BornEffect != MonsterInfo::EPlayEffectType::TypeNotPlay;
}

void Agent::AddEffectByAnimation(const CAnimatorBaseEvent& animEvent, const std::string& animName) {
    auto model = BaseAttribute()->ModelResInfo;
    for (size_t i = 0; i < animEvent.EffectDataList.size(); ++i) {
        const CAnimatorEffectEvent& effect = animEvent.EffectDataList[i];
        if ((model && !effect.IsResourceEffect(model->ModelID)) || effect.EffectId <= 0) continue;
        auto request = ClipEffectOn(Transform, effect.GetEffectID(int(i), Ref<Agent>(this)), effect);
        if (!request)
            ReportMissingClipEffect(effect);
        else if (!request->ParticleObjName.empty())
            ShowClipEffect(request, effect, animName);
    }
}

void Agent::ShowClipEffect(const std::shared_ptr<CParticleInfo>& request, const CAnimatorEffectEvent& effect,
                           const std::string& clip) {
    bool isLeft = AnimManager->TellsOfLeftClip();
    if (effect.IsManualPoint) {
        if (IsHidden() || isLeft) return;
        request->Ower = nullptr;
        request->Inipos = SkillMng->GetManualSelectPosition();
        request->DirOffset = Rotation().EulerAngles();
        return ShowEffect(request);
    }
    auto* monster = dynamic_cast<AgentMonster*>(this);
    auto model = BaseAttribute()->ModelResInfo;
    if (monster && monster->IsBigger && model && model->ModelScale > 0)
        request->Expansion = Transform->LocalScale().x / model->ModelScale;
    request->MainPlayerTrigger = SelfMainPlayer;
    auto node =
        std::make_shared<AnimEffectNode>(AnimEffectNode{.AnimName = clip,
                                                        .DeleteObject = effect.IsDeathFollowAnmi,
                                                        .UpdateParent = effect.IsCancelRelevacneFollowAnmiFinish});
    if (!isLeft || !EndsWithClip(*node)) ShowListedEffect(request, node);
}

void Agent::ShowListedEffect(const std::shared_ptr<CParticleInfo>& request,
                             const std::shared_ptr<AnimEffectNode>& node) {
    // A request that was turned down never answers, and lets go of its node.
    std::erase_if(m_AwaitedEffects, [](const auto& awaited) { return awaited.use_count() == 1; });
    m_AwaitedEffects.push_back(node);
    auto created = [this, node](const Value&, uint32_t key, const Ref<SceneObject>& effect) {
        return std::erase(m_AwaitedEffects, node) > 0 && OnAddBuffEffect(node, key, effect);
    };
    request->HCreateAfterFun = {Ref<Agent>(this), created};
    ShowEffect(request);
}

bool Agent::OnAddAnimEffect(const Value& param, uint32_t key, const Ref<SceneObject>& effect) {
    if (auto node = param.GetRecord<AnimEffectNode>()) node->BuffId = -1;
    return OnAddBuffEffect(param, key, effect);
}

bool Agent::OnAddBuffEffect(const Value& param, uint32_t key, const Ref<SceneObject>& /*effect*/) {
    auto node = param.GetRecord<AnimEffectNode>();
    if (!node) return false;
    node->IKeyIndex = key;
    // A clip that loops adds its effects in every round, and may never be left.
    std::erase_if(m_ListAddEffect,
                  [this](const auto& shown) { return SceneMng->ParticleMng->HasEnded(shown->IKeyIndex); });
    m_ListAddEffect.push_back(node);
    return true;
}

void Agent::OnAnimationExit(const std::string& animName) {
    // A knock or a death cuts a clip short, and no event of its end comes.
    if (m_HasViewOfClip) GiveBackView();
    if (SlowingBoss() == this && IsAlive()) EndSlowMotion();
    DelEffectByAnimation(animName);
}

bool Agent::EndsWithClip(const AnimEffectNode& node) const {
    return node.DeleteObject || SkillMng->IsHitBreak;
}

void Agent::DelEffectByAnimation(const std::string& animName) {
    auto isOfClip = [&](const AnimEffectNode& node) { return node.BuffId < 0 && node.AnimName == animName; };
    TakeEffects(m_AwaitedEffects, [&](const AnimEffectNode& node) { return isOfClip(node) && EndsWithClip(node); });
    for (const auto& node : TakeEffects(m_ListAddEffect, isOfClip)) {
        if (EndsWithClip(*node))
            EndEffect(node->IKeyIndex);
        else if (node->UpdateParent)
            SceneMng->ParticleMng->SetNewParent(node->IKeyIndex);
    }
}

void Agent::AddAudioAnimation(const CAnimatorBaseEvent& animEvent) {
    auto model = BaseAttribute()->ModelResInfo;
    for (size_t i = 0; i < animEvent.AudioDataList.size() && m_MusicMng; ++i) {
        const CAnimatorAudioEvent& sound = animEvent.AudioDataList[i];
        if (!model || sound.IsResourceEffect(model->ModelID))
            m_MusicMng->LoadMusic(sound.GetAudioID(int(i), this), &Host());
    }
}

void Agent::SetBuffEffect(const std::shared_ptr<CBaseBufferProperty>& buff, bool IsAdd) {
    auto row = buff ? buff->BuffInfo() : nullptr;
    if (!row) return;
    int buffId = buff->BuffId();
    bool silences = row->BuffType == EBaseBufferType::BT_Stn || row->BuffType == EBaseBufferType::BT_CannotAttack;
    if (silences) SkillMng->IsReticent = IsAdd;
    if (!IsAdd) return DelEffectByBuff(buffId);
    if (IsHidden()) return;

    auto request =
        EffectOnActor(*this, row->EffectId, ENUM_SING_PLACE(row->EffectPlace), ENUM_ASS_OBJ_TYPE(row->EffectRelevance));
    if (!request) return Logger::Log(engine::Format("特效ID{0} 不存在！！！！", row->EffectId));
    // A buff that silences is shown over the head.
    request->PosOffset = {0, silences ? BoundHeight : 0, 0};
    FitEffectToModel(*request, *this);
    auto node = std::make_shared<AnimEffectNode>();
    node->BuffId = buffId;
    ShowListedEffect(request, node);
}

void Agent::DelEffectByBuff(int nBuffId) {
    if (nBuffId <= 0) return;
    auto isOfBuff = [nBuffId](const AnimEffectNode& node) { return node.BuffId == nBuffId; };
    TakeEffects(m_AwaitedEffects, isOfBuff);
    for (const auto& node : TakeEffects(m_ListAddEffect, isOfBuff)) EndEffect(node->IKeyIndex);
}

bool Agent::OnAddAirBulletEffect(const Value& /*param*/, uint32_t key, const Ref<SceneObject>& effect) {
    if (!effect) return false;
    std::erase_if(m_ListAirBullet, [this](uint32_t shown) { return SceneMng->ParticleMng->HasEnded(shown); });
    m_ListAirBullet.push_back(key);
    return true;
}

void Agent::ClearAirBulletEffect() {
    for (uint32_t key : std::exchange(m_ListAirBullet, {})) EndEffect(key);
}

void Agent::DelAllBuffEffect() {
    m_AwaitedEffects.clear();
    for (const auto& node : std::exchange(m_ListAddEffect, {})) EndEffect(node->IKeyIndex);
    ClearAirBulletEffect();
    SetShadowState(false);
    EffectComplete();
    SceneMng->EquipEffectMng->ClearEffect(&Host());
}

void Agent::ShowLastingEffects() {
    SetShadowState(true);
    AttributeEffect->BuffManager->ShowBuffEffects();
    auto role = std::dynamic_pointer_cast<RoleAttribute>(m_baseAttribute);
    if (role && !IsOtherShape) role->ShowGlow(&Host(), "Effect");
}

void Agent::SetEquipEffect(int equipType, int lvl, int itemID) {
    SceneMng->EquipEffectMng->SetEquipEffect(equipType, itemID, lvl, &Host(), "Effect");
}

void Agent::ObjectPlayEffectByID(int typeEffectID) {
    auto request = EffectUnderActor(*this, typeEffectID, ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE);
    if (!request) return;
    // The mission manager is told, since this body may have been replaced by then.
    if (SelfMainPlayer)
        request->OnOverFun = {SceneMng->UserInfo()->MissionManager.get(), &MissionManager::TraceMissionAfterDialog};
    ShowEffect(request);
}
