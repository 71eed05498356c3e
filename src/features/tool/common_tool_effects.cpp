/*
 * Starts particle effects in the scene or in a panel, and switches effects and controls of the
 * cameras. Both kinds of particle effect begin with a request filled from the effect's table row,
 * which goes to the particle manager. For a panel the request also carries a callback, which hands
 * the finished effect to the panel manager before the script hears of it. The camera effects are
 * put on the main camera when first asked for and are only switched after that.
 */
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "effects/particle_update_order.h"
#include "engine/cameras/camera.h"
#include "engine/cameras/screen_effects.h"
#include "engine/lua/lua_value.h"
#include "engine/rendering/shader.h"
#include "features/tool/common_tool.h"
#include "scene/cameras/login_camera_controller.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// Null without a row.
std::shared_ptr<CParticleInfo> RequestFor(int effectId, CParticleInfo::CREATETYPE type) {
    auto row = Row<EffectInfo>(effectId);
    // An unknown id ends the request without an error; both callers test for null and build
    // nothing.
    if (!row) return nullptr;
    auto request = std::make_shared<CParticleInfo>(row);
    request->ParticleObjName = row->EffectName;
    request->createType = type;
    return request;
}

void PlayInPanel(const Ref<engine::Transform>& parent, int effectId, int startOrder, int panelId,
                 const engine::Callback<Ref<SceneObject>, uint32_t>& created) {
    auto request = RequestFor(effectId, CParticleInfo::CREATETYPE::UIEFFECT);
    if (!request) return;
    request->Ower = parent;
    parent->Host().SetLayer(engine::App::Get().LayerNumber("UI(2D)"));
    // Asked for before the build starts, but tested in the callback, when the effect is there.
    auto mine = Ioo::PanelManager()->AwaitPanelEffect(panelId);
    // Captures copies, since the parameters are references that may be gone when the callback
    // runs.
    request->HCreateAfterFun = [=](const engine::Value&, uint32_t key, const Ref<SceneObject>& effect) {
        // An effect that no longer has a place in the panel is stopped by its key, and false is
        // returned instead of true. The script is not told of it.
        if (!mine) return Ioo::SceneManager()->ParticleMng->StopParticle(key), false;
        Ioo::PanelManager()->AddPanelEffect(panelId, key);
        effect->GetOrAdd<CParticleUpdateOrder>()->SetStartSortingOrder(startOrder);
        // Comes last, so that the script gets an effect that is already registered with its panel
        // and sorted.
        created(effect, key);
        return true;
    };
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

}  // namespace

void CCommonTool::CreateSceneEffect(int effectId, float x, float y, float z) {
    auto request = RequestFor(effectId, CParticleInfo::CREATETYPE::SCENEEFFECT);
    if (!request) return;
    request->Inipos = {x, y, z};
    Ioo::SceneManager()->ParticleMng->BuildParticle(request);
}

void CCommonTool::CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, Function func,
                                 int panelId) {
    // The lambda holds its own share of the function, which keeps it alive until the effect has
    // been created.
    PlayInPanel(parent, effectId, startOrder, panelId,
                [func, startOrder](const Ref<SceneObject>& effect, uint32_t key) {
                    Logger::Log(fmt::format("StartOrder:::{}", startOrder));
                    if (func) func->Call({effect, key});
                });
}

void CCommonTool::CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, int panelId) {
    PlayInPanel(parent, effectId, startOrder, panelId, nullptr);
}

void CCommonTool::HandleMotionBlur(int option) {
    auto camera = Ioo::SceneManager()->GetMainCamera();
    if (!camera) return;
    auto blur = camera->Host().Get<engine::MotionBlur>();
    // The component is added even when the option is off. Its amount and shader are set only here,
    // so switching it later leaves them alone.
    if (!blur) {
        blur = camera->Host().Add<engine::MotionBlur>();
        blur->BlurAmount = 0.92f;
        blur->Shader = engine::Shader::Find("Hidden/MotionBlur");
    }
    // Any option but 1 turns off both the extra blur and the component.
    blur->ExtraBlur = option == 1;
    blur->SetEnabled(option == 1);
}

void CCommonTool::HandleGrayscale(int option) {
    auto camera = Ioo::SceneManager()->GetMainCamera();
    if (!camera) return;
    auto grey = camera->Host().Get<engine::GreyScale>();
    // Works as in HandleMotionBlur: added once, then only switched.
    if (!grey) {
        grey = camera->Host().Add<engine::GreyScale>();
        grey->Shader = engine::Shader::Find("Hidden/Grayscale Effect");
    }
    grey->SetEnabled(option == 1);
}

void CCommonTool::SetCameraControlState(Object obj, bool state, Text componentName) {
    // A name that finds nothing, or a component that can't be switched, is passed over silently.
    if (auto component = obj->Get(componentName); component && component->Switchable()) component->SetEnabled(state);
}

void CCommonTool::SetCameraControlMaxY(Object obj, float maxY) {
    if (auto controller = obj->Get<LoginCameraController>()) controller->MaxYDistance = maxY;
}
