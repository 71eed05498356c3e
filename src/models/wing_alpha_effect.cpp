#include "models/wing_alpha_effect.h"

#include "core/ioo.h"
#include "features/player_setting_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

bool HasMaterial(const Ref<engine::Renderer>& renderer) {
    return renderer && renderer->SharedMaterial();
}

// Null when the renderer has no such material.
Ref<engine::Material> FadedMaterial(engine::Renderer& renderer, const CWingAlphaEffectData& data) {
    auto materials = renderer.OwnMaterials();
    bool exists = data.materialIndex >= 0 && data.materialIndex < std::ssize(materials);
    return exists ? materials[size_t(data.materialIndex)] : nullptr;
}

void FadeProperty(engine::Material& material, const CWingAlphaEffectData& data, float alpha) {
    if (!material.HasProperty(data.propName)) return;
    if (data.propType == CWingAlphaEffectData::PropType::Float)
        return material.SetFloat(data.propName, data.defaultValue * alpha);
    engine::Color color = material.GetColor(data.propName);
    color.a = data.defaultValue * alpha;
    material.SetColor(data.propName, color);
}

}  // namespace

bool CWingAlphaEffect::isShowWing() const {
    auto scene = Ioo::SceneManager();
    if (isSelfWing || !showInScene || !scene->isAlreadyInGame) return true;
    return scene->UserInfo()->PlayerSettingManager->IsShowWing != 0;
}

void CWingAlphaEffect::InitMaterial() {
    for (const CWingAlphaEffectData& data : m_WingRenders) {
        for (const auto& renderer : data.renderer) {
            auto material = HasMaterial(renderer) ? FadedMaterial(*renderer, data) : nullptr;
            if (!material) continue;
            material->SetKeyword("_ALPHABLEND_ON", true);
            material->SetKeyword("_EMISSION", true);
        }
    }
}

void CWingAlphaEffect::ChangeAlpha() {
    if (std::exchange(m_LastAlpha, m_Alpha) == m_Alpha) return;
    for (const CWingAlphaEffectData& data : m_WingRenders) {
        for (const auto& renderer : data.renderer) {
            if (!HasMaterial(renderer)) continue;
            if (auto material = FadedMaterial(*renderer, data)) FadeProperty(*material, data, m_Alpha);
            renderer->SetEnabled(m_Alpha > 0);
        }
    }
}

void CWingAlphaEffect::Hide() {
    m_State = State::Hide;
    m_Alpha = 0;
    ChangeAlpha();
}
