/*
 * Links an actor, wing or mount to the CMotionManager on its model. The constructor finds that
 * manager, applies the extension of a wing or mount, and subscribes to the beginnings and ends of
 * clips; an actor's extension waits for Initialize. Requests to play go down to the manager, while
 * its news comes back through TellModel, which calls the model by message name. One facade at a
 * time is subscribed to a manager.
 */
#include "models/animation/animator_manage.h"

#include "actors/agent.h"
#include "core/logger.h"
#include "engine/animation/state_machine.h"
#include "engine/objects/app.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "world/base_attribute.h"

namespace {

constexpr float FramesPerSecond = 30;

// The first model that plays a clip gives it its events, for all models that play it.
struct ClipsOfTheWorld {
    CAnimatorExtendData::Clips WithEvents;
};

}  // namespace

CAnimatorManage::CAnimatorManage(CDynamicObject& owner)
    : MotionManager(owner.Host().Get<CMotionManager>()), m_Agent(dynamic_cast<Agent*>(&owner)) {
    if (auto* companion = dynamic_cast<CompanionModel*>(&owner)) {
        auto* wing = dynamic_cast<CPlayerWing*>(companion);
        if (!MotionManager) Logger::LogError(owner.Name() + " does not Component CMotionManager");
        if (MotionManager && wing) MotionManager->CPlayerWingObject = wing;
        // Runs even without a manager: Find then returns null for each clip, and nothing is
        // installed.
        InitAnimExtension(companion->AnimExtensionFiles, wing ? "OnWingAnimationEvent" : "OnRideAnimationEvent");
    }
    // Subscribe uses the manager without a check, so an owner that lacks one has to leave here.
    if (!MotionManager) return;
    if (m_Agent) MotionManager->AgentObject = m_Agent;
    MotionManager->CDynamicBaseObject = &owner;
    Subscribe();
}

CAnimatorManage::~CAnimatorManage() {
    Unsubscribe();
}

void CAnimatorManage::Subscribe() {
    // The model lives on from binding to binding, and a script may still hold the facade of the last one.
    if (MotionManager->Facade) MotionManager->Facade->Unsubscribe();
    // Set only after the older facade has let go. Its Unsubscribe does nothing once Facade names
    // another, so its callbacks would stay and the model would be told everything twice.
    MotionManager->Facade = this;
    MotionManager->OnAnimationBegin += {this, &CAnimatorManage::OnAnimationBegin};
    MotionManager->OnAnimationEnd += {this, &CAnimatorManage::OnAnimationEnd};
}

void CAnimatorManage::Unsubscribe() {
    // A facade that has been replaced may be destroyed later; it must not clear the link of its
    // successor.
    if (!MotionManager || MotionManager->Facade != this) return;
    MotionManager->Facade = nullptr;
    MotionManager->OnAnimationBegin -= {this, &CAnimatorManage::OnAnimationBegin};
    MotionManager->OnAnimationEnd -= {this, &CAnimatorManage::OnAnimationEnd};
}

void CAnimatorManage::Initialize() {
    if (m_Agent) InitAnimExtension(m_Agent->AnimExtensionFile, "OnAnimationEvent");
}

void CAnimatorManage::InitAnimExtension(const std::string& fileName, const std::string& handler) {
    _animExtension = CAnimatorExtendManage::Instance().GetExtension(fileName);
    if (!_animExtension) return;
    for (const CAnimatorExtendData& data : _animExtension->ExtensionDataList) {
        auto animation = Find(data.AnimName);
        // An extension serves a family of models, so it may name clips that this one lacks.
        if (!animation) continue;
        data.InstallOnce(animation->clip, handler, engine::Single<ClipsOfTheWorld>().WithEvents);
        // Set for each model, also when the clip already has its events. The speed is just noted
        // here; PlayAnimator hands it to the state machine when the clip next starts.
        animation->speed = data.Speed;
        animation->skinnedMeshRemoveRootBone = data.SkinnedMeshRemoveRootBone;
    }
}

CMotionManager::Animation CAnimatorManage::Find(const std::string& name) const {
    return MotionManager ? MotionManager->GetAnimationData(name) : nullptr;
}

bool CAnimatorManage::CrossFade(const std::string& name, float fadeLength, float start, bool mirror) {
    // The mount gets the name alone, and plays without the rider's fade, start and mirror. It is
    // asked even when the rider's own model has no manager.
    if (m_Agent && m_Agent->BaseAttribute()->IsOnRide) m_Agent->RideMountManager->PlayAnimation(name);
    return MotionManager && MotionManager->CrossFade(name, fadeLength, start, mirror);
}

float CAnimatorManage::GetAnimationLength(const std::string& name) const {
    auto animation = Find(name);
    return animation ? animation->Duration() : 0;
}

float CAnimatorManage::GetAnimationLength(const std::string& name, float frame) const {
    auto animation = Find(name);
    // Frame 45 of a clip at speed 1.5 comes after 45 / 30 / 1.5 = 1 second. The frame is not held
    // to the clip's length.
    return animation ? frame / FramesPerSecond / animation->Pace() : 0;
}

bool CAnimatorManage::IsCameraIn(const std::string& name) const {
    auto animation = Find(name);
    return animation && animation->skinnedMeshRemoveRootBone;
}

bool CAnimatorManage::IsPlaying(const std::string& name) const {
    return MotionManager && MotionManager->IsPlaying(name);
}

bool CAnimatorManage::TellsOfLeftClip() const {
    auto machine = MotionManager ? MotionManager->PlayerAnimator : nullptr;
    return machine && machine->TellsOfLeftClip();
}

void CAnimatorManage::OnAnimationBegin(const CMotionManager::Animation& animation) {
    TellModel("OnAnimationEnter", animation);
}

void CAnimatorManage::OnAnimationEnd(const CMotionManager::Animation& animation) {
    TellModel("OnAnimationExit", animation);
}

void CAnimatorManage::TellModel(const std::string& message, const CMotionManager::Animation& animation) const {
    // A model without an extension is told nothing, even though its facade is subscribed.
    if (_animExtension && MotionManager) engine::CallByName(&MotionManager->Host(), message, animation->clipName);
}
