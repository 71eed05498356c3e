// Bodies that are being written.
#include "audio/music_manage.h"
#include "audio/voice_manager.h"
#include "effects/effect_manager.h"
#include "effects/particle_effect_ex.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/particle_update_color.h"
#include "effects/particle_update_order.h"
#include "effects/shake_manager.h"

CParticleInfo::CParticleInfo(std::shared_ptr<EffectInfo> effect) : m_EffectBaseInfo(std::move(effect)) {}
void CParticleInfo::SetEffectExtensionInfo() {}
void CParticleManager::BuildParticle(const Request&) {}
void CParticleManager::StopParticle(uint32_t) {}
void CParticleManager::RemoveAllElem() {}
void CParticleManager::StopParticleByObject(const Ref<engine::SceneObject>&) {}
void CParticleManager::SetNewParent(uint32_t) {}
engine::Ref<engine::Transform> CParticleManager::GetCurrentEffect(uint32_t) const {
    return nullptr;
}
engine::Ref<engine::Transform> CParticleManager::TransformParent() {
    return nullptr;
}
void CParticleManager::LateUpdate() {}
void CParticleManager::ClearData() {}
void CEffectManager::Awake() {}
void CEffectManager::OnDestroy() {}
std::shared_ptr<CEffectExtensions> CEffectManager::GetEffectExtension(int, int) const {
    return nullptr;
}
void CShakeManager::InitShakeData() {}
std::shared_ptr<CShakeManager::Steps> CShakeManager::GetShakeDataByTypeID(int) const {
    return nullptr;
}
void CShakeManager::SetCameraShakeData(int, bool) {}
void CParticleEffectEx::Awake() {}
void CParticleEffectEx::OnEnable() {}
void CParticleEffectEx::Update() {}
void CParticleEffectEx::InitMaterial() {}
void CParticleUpdateColor::Start() {}
void CParticleUpdateColor::OnEnable() {}
void CParticleUpdateColor::UpdateColor(int) {}
void CParticleUpdateColor::UpdateColor() {}
void CParticleUpdateColor::UpdateModelColor() {}
void CParticleUpdateOrder::Awake() {}
void CParticleUpdateOrder::Start() {}
void CParticleUpdateOrder::SetStartSortingOrder(int) {}
void CMusicManage::Start() {}
void CMusicManage::LoadMusic(int, const Ref<SceneObject>&, const ResCallBackHandle&) {}
void CMusicManage::OnLoadPlayNpcMusic(int, int) {}
void CMusicManage::StopMusicToId(int) {}
void CMusicManage::StopInstanceAllMusicByInstanceID(const Ref<SceneObject>&) {}
void CMusicManage::AddAudioClip(const std::string&, const Ref<engine::Object>&) {}
void CMusicManage::SetMusicIsOpen(int) {}
void CMusicManage::SetMusicEffectIsOpen(int) {}
void CMusicManage::SetMusicVolume(float) {}
void CMusicManage::SetMusicEffectVolume(float) {}
void CMusicManage::SetListenerPosition(const engine::Vector3&) {}
void CMusicManage::Pause(float) {}
void CMusicManage::Restore(float) {}
void CMusicManage::Pause() {}
void CMusicManage::Restore() {}
void CMusicManage::ClearData() {}
CVoiceConfig::CVoiceConfig() {}
void CVoiceManager::Awake() {
    engine::Single<engine::Ref<CVoiceManager>>() = this;
    config = std::make_shared<CVoiceConfig>();
}
void CVoiceManager::Update() {}
void CVoiceManager::OnPause(bool) {}
void CVoiceManager::OnQuit() {}
void CVoiceManager::Quit() {}
bool CVoiceManager::engineInited() const {
    return false;
}
bool CVoiceManager::InOfflineMode() const {
    return false;
}
int CVoiceManager::StartRecording() {
    return -1;
}
int CVoiceManager::StopRecording() {
    return -1;
}
int CVoiceManager::CancelRecording() {
    return 0;
}
int CVoiceManager::GetMicLevel() {
    return 0;
}
