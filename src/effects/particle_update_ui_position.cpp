#include "effects/particle_update_ui_position.h"

#include "engine/rendering/renderer.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"

// Values of "_bClipState".
static constexpr float EffectIsClipped = 0, EffectIsWhole = 1.5f;

void CParticleUpdateUIPosition::Start() {
    m_Started = true;
    Init();
}

void CParticleUpdateUIPosition::OnEnable() {
    if (m_Started) Init();
}

void CParticleUpdateUIPosition::OnDisable() {
    StopListening();
}

void CParticleUpdateUIPosition::Init() {
    FindPanel();
    if (!m_PanelMain) return CancelClip();
    m_PanelMain->ClipMoved += {this, &CParticleUpdateUIPosition::OnClipMove};
    UpdateClipArea();
}

void CParticleUpdateUIPosition::StopListening() {
    if (m_PanelMain) m_PanelMain->ClipMoved -= {this, &CParticleUpdateUIPosition::OnClipMove};
}

void CParticleUpdateUIPosition::FindPanel() {
    StopListening();
    m_PanelMain = Host().GetInParents<engine::Panel>();
    while (m_PanelMain && m_PanelMain->Clipping() != engine::Clipping::Soft) {
        auto above = m_PanelMain->Placement().Parent();
        m_PanelMain = above ? above->Host().GetInParents<engine::Panel>() : nullptr;
    }
}

std::vector<engine::Ref<engine::Material>> CParticleUpdateUIPosition::MaterialsWith(const char* property) const {
    std::vector<engine::Ref<engine::Material>> found;
    for (const auto& object : m_ListParticleSystem) {
        auto renderer = object ? object->Get<engine::Renderer>() : nullptr;
        if (!renderer) continue;
        for (const auto& material : renderer->OwnMaterials()) {
            if (material && material->HasProperty(property)) found.push_back(material);
        }
    }
    return found;
}

void CParticleUpdateUIPosition::CancelClip() {
    for (const auto& material : MaterialsWith("_bClipState")) material->SetFloat("_bClipState", EffectIsWhole);
}

void CParticleUpdateUIPosition::OnClipMove(engine::Ref<engine::Panel> /*panel*/) {
    UpdateClipArea();
}

// The area is left, bottom, right and top, in units of the world and counted from the root.
void CParticleUpdateUIPosition::UpdateClipArea() {
    if (!m_UIRoot) m_UIRoot = Host().GetInParents<engine::WidgetRoot>();
    if (!m_UIRoot || !m_PanelMain) return;
    float unit = 2.0f / float(m_UIRoot->ActiveHeight());
    engine::Vector4 region = m_PanelMain->FinalRegion();
    engine::Vector3 offset = m_PanelMain->Placement().Position() - m_UIRoot->Placement().Position();
    engine::Vector4 area{(region.x - region.z / 2) * unit + offset.x, (region.y - region.w / 2) * unit + offset.y,
                         (region.x + region.z / 2) * unit + offset.x, (region.y + region.w / 2) * unit + offset.y};
    for (const auto& material : MaterialsWith("_Area")) material->SetVector("_Area", area);
    for (const auto& material : MaterialsWith("_bClipState")) material->SetFloat("_bClipState", EffectIsClipped);
}
