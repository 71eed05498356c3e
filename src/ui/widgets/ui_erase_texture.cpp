#include "ui/widgets/ui_erase_texture.h"

#include "engine/base/integers.h"
#include "engine/input/input.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/rendering/material.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/picture.h"

using engine::ToInt32;

void CUIEraseTexture::OnEnable() {
    m_texCurrentMain = m_UITextureMain ? m_UITextureMain->Texture() : nullptr;
    if (!m_texCurrentMain) return;
    m_CurColor = m_OriginColor = m_texCurrentMain->Pixels();
    m_Width = std::max(1, m_UITextureMain->Width());
    m_Height = std::max(1, m_UITextureMain->Height());
    m_vecStartPos.reset();

    Vector2 source = m_vecSourceSize;
    if (source == Vector2()) source = {float(m_texCurrentMain->Width()), float(m_texCurrentMain->Height())};
    engine::Vector4 border = m_UITextureMain->Border();
    m_vecSourceRatio = {border.x / source.x, border.y / source.y, border.z / source.x, border.w / source.y};
    m_vecRatio = {source.x / float(m_Width), source.y / float(m_Height)};
    m_TextureAlpha = new engine::Texture(m_Width, m_Height);
}

void CUIEraseTexture::OnDisable() {
    m_WipedPixels = 0;
    if (m_TextureAlpha) engine::Destroy(m_TextureAlpha);
    if (!m_texCurrentMain) return engine::LogError("m_texCurrentMain is null:::reading panel");
    Show(m_OriginColor);
}

float CUIEraseTexture::GetProgress() const {
    return m_WipedPixels == 0 ? 0 : float(m_WipedPixels) / (float(m_Width) * float(m_Height));
}

void CUIEraseTexture::Update() {
    const auto& input = engine::Single<engine::Input>();
    if (input.Touches().size() != 1) return m_vecStartPos.reset();
    if (input.Touches().front().Over() && TargetProgess < GetProgress()) EraseMoveProgress();
    // The callback may have put the card away.
    if (Running()) Brush(input.PointerPosition());
}

void CUIEraseTexture::Brush(Vector2 screenPosition) {
    auto camera = engine::EventCamera::Main();
    if (!camera || !m_UITextureMain || !m_texCurrentMain) return;
    if (std::exchange(m_vecScreenPos, screenPosition) == screenPosition) return;

    Vector2 point(m_UITextureMain->Placement().ToLocal(camera->View()->ScreenToWorld(screenPosition)));
    int wipedBefore = m_WipedPixels;
    if (IsInside(point)) Stamp(point);
    if (m_UITextureMain->Type() == engine::SpriteType::Sliced) PrepareSlicedMaterial();
    if (m_vecStartPos) Sweep(*m_vecStartPos, point);
    m_vecStartPos = point;
    if (m_WipedPixels != wipedBefore) Show(m_CurColor);
}

bool CUIEraseTexture::IsInside(Vector2 point) const {
    return std::abs(point.x) < float(m_Width) / 2 && std::abs(point.y) < float(m_Height) / 2;
}

int CUIEraseTexture::Radius() const {
    // The greatest radius, in units: it wipes half of the screen at once.
    constexpr int Greatest = 500;
    return std::clamp(m_iBrushSize, 0, Greatest);
}

void CUIEraseTexture::Stamp(Vector2 point) {
    int radius = Radius();
    for (int i = int(point.x) - radius; i < int(point.x) + radius; ++i) {
        for (int j = int(point.y) - radius; j < int(point.y) + radius; ++j) {
            Vector2 cell{float(i), float(j)};
            if ((cell - point).SquaredLength() > float(radius * radius) || !IsInside(cell)) continue;
            Wipe(ToInt32(m_vecRatio.x * (cell.x + float(m_Width) / 2)),
                 ToInt32(m_vecRatio.y * (cell.y + float(m_Height) / 2)));
        }
    }
}

// Wipes the strip between two places of the brush.
void CUIEraseTexture::Sweep(Vector2 start, Vector2 end) {
    // A widget that is scaled down to almost nothing makes any move endless.
    constexpr float LongestSweep = 10000;
    int radius = Radius(), steps = ToInt32(std::min((end - start).Length(), LongestSweep));
    Vector2 along = (end - start).Normalized(), across(-along.y, along.x);
    Vector2 size{float(m_Width), float(m_Height)};
    for (int i = 0; i < steps; ++i) {
        for (int j = -radius; j < radius; ++j) {
            Vector2 point = start + size / 2 + along * float(i) + across * float(j);
            if (point.x >= 0 && point.x < size.x && point.y >= 0 && point.y < size.y) Wipe(int(point.x), int(point.y));
        }
    }
}

void CUIEraseTexture::Wipe(int column, int row) {
    auto index = size_t(column + int64_t(m_Width) * row);
    if (index < m_CurColor.size() && std::exchange(m_CurColor[index], {}) != engine::Color32()) ++m_WipedPixels;
}

void CUIEraseTexture::PrepareSlicedMaterial() const {
    const auto& material = m_UITextureMain->Material();
    if (!material) return;
    material->SetTexture("_AlphaTex", m_TextureAlpha);
    material->SetVector("_Pos", m_vecSourceRatio);
    material->SetVector("_Ratio", {m_vecRatio.x, m_vecRatio.y});
    m_UITextureMain->Invalidate();
}

void CUIEraseTexture::Show(const std::vector<engine::Color32>& pixels) const {
    m_texCurrentMain->SetPixels(pixels);
    m_texCurrentMain->Upload();
}
