/*
 * Gives a companion model its clip manager and sends the events of its clips on to effects,
 * sounds, camera shake or visibility. BindClips needs ModelResInfo to be set for the extension
 * name. HandleClipEvent leaves effects to the subclass through AddEffectByAnimation, and
 * PlayClipEffect is there to build them.
 */
#include "models/companion_model.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "effects/particle_manager.h"
#include "effects/shake_manager.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_manage.h"
#include "models/animation/clip_effects.h"
#include "tables/records/model_res_info.h"
#include "world/scene_manager.h"

void CompanionModel::BindClips(BrObjType kind) {
    BrType = kind;
    if (ModelResInfo) AnimExtensionFiles = ModelResInfo->AnimationName;
    AnimManager = std::make_shared<CAnimatorManage>(*this);
}

void CompanionModel::HandleClipEvent(const engine::Ref<engine::Object>& eventObject) {
    auto fired = CAnimatorExecuteEventObject::From(eventObject);
    auto event = fired ? fired->AnimEvent : nullptr;
    if (!event) return;
    switch (event->EventType) {
        case CAnimatorExecuteType::PlayEffect:
            return AddEffectByAnimation(*event, fired->AnimName);
        case CAnimatorExecuteType::PlaySound:
            return AddAudioAnimation(*event);
        case CAnimatorExecuteType::TypeShakeCamera:
            // The camera is shared by the whole screen, so the companions of other players must
            // not shake it.
            if (IsMainPlayers()) GoShakeCamera(event->ShakeCameraID, true);
            return;
        case CAnimatorExecuteType::TypeTargetVisible:
            return Host().SetActive(event->TargetVisible);
        default:
            return;
    }
}

void CompanionModel::PlayClipEffect(const CAnimatorEffectEvent& entry) {
    // An id below 1 is reported, whereas an id for which no request comes back ends silently two
    // lines on.
    if (entry.EffectId < 1) return ReportMissingClipEffect(entry);
    auto request = ClipEffectOn(&Placement(), entry.EffectId, entry);
    if (!request) return;
    // Set before BuildParticle, which takes the request as it stands then.
    request->MainPlayerTrigger = IsMainPlayers();
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

void CompanionModel::AddAudioAnimation(const CAnimatorBaseEvent& event) {
    for (const CAnimatorAudioEvent& sound : event.AudioDataList) Ioo::MusicManager()->LoadMusic(sound.AudioId, &Host());
}
