#pragma once

#include <optional>
#include <vector>

#include "engine/objects/scene_object.h"
#include "engine/rendering/color32.h"

namespace engine {
class Picture;
class Texture;
}  // namespace engine

// Lets one finger scratch a picture away, whose texture has as many pixels as the widget has units. The picture is
// whole again once the component is disabled.
class CUIEraseTexture final : public engine::Component {
    using Vector2 = engine::Vector2;

 public:
    engine::Ref<engine::Picture> m_UITextureMain;
    // The texture's size in pixels; read from the texture when zero.
    Vector2 m_vecSourceSize;
    // The brush's radius.
    int m_iBrushSize = 20;

    // Called whenever a touch ends with a greater share wiped than the target.
    float TargetProgess = 0;
    engine::Callback<> EraseMoveProgress;

    float GetProgress() const;

    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

 private:
    void Brush(Vector2 screenPosition);
    int Radius() const;
    void Stamp(Vector2 point);
    void Sweep(Vector2 start, Vector2 end);
    bool IsInside(Vector2 point) const;
    void Wipe(int column, int row);
    void PrepareSlicedMaterial() const;
    void Show(const std::vector<engine::Color32>& pixels) const;

    engine::Ref<engine::Texture> m_texCurrentMain, m_TextureAlpha;
    std::vector<engine::Color32> m_OriginColor, m_CurColor;
    int m_Width = 0, m_Height = 0;
    int m_WipedPixels = 0;
    // How many pixels the texture has to a unit.
    Vector2 m_vecRatio;
    engine::Vector4 m_vecSourceRatio;
    // Where the brush was last: on the screen, and from the widget's middle while a stroke lasts.
    Vector2 m_vecScreenPos;
    std::optional<Vector2> m_vecStartPos;
};
