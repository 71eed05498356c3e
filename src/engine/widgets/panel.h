// A layer of widgets that is drawn, clipped and faded as one.
#pragma once

#include <memory>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/widgets/anchored_rect.h"
#include "engine/widgets/draw_call.h"

namespace engine {

class Widget;

// ConstrainOnly gives scroll views a region and cuts nothing off; Soft fades out over the panel's softness.
NAMED_ENUM(Clipping, None, ConstrainOnly, Hard, Soft);

class Panel final : public AnchoredRect {
 public:
    // All panels that live, in order of creation.
    static const std::vector<Ref<Panel>>& All();

    // Panels with a higher depth are drawn over others and touched before them.
    int Depth() const { return m_Depth; }
    void SetDepth(int depth) { m_Depth = depth; }
    float Alpha() const override { return m_Alpha; }
    void SetAlpha(float alpha) override;

    engine::Clipping Clipping() const { return m_Clipping; }
    void SetClipping(engine::Clipping clipping);
    // Cuts something off: hard or soft.
    bool Clips() const { return m_Clipping >= Clipping::Hard; }
    // Centre x and y, width and height; the offset is added to the centre. A scroll view moves the panel one way and
    // the offset the other, so that the content slides below a window that stays.
    const Vector4& BaseRegion() const { return m_BaseRegion; }
    void SetBaseRegion(const Vector4& region);
    Vector2 ClipOffset() const { return m_ClipOffset; }
    void SetClipOffset(Vector2 offset);
    // The base region with the offset; the whole screen without clipping.
    Vector4 FinalRegion() const;
    float Width() const { return FinalRegion().z; }
    float Height() const { return FinalRegion().w; }
    // Width of the soft border at the left and right, and at the bottom and top.
    Vector2 Softness{4, 4};
    // Content is kept inside the soft border too.
    bool SoftBorderInside = true;

    // Called at once whenever the offset or the panel's place in the world changes.
    Multicast<Ref<Panel>> ClipMoved;
    // Whether the panel is still on the content or above it. Content that follows the window of a panel that a script
    // has hung below it would move the panel along, for ever.
    bool Holds(const Transform& content) const { return content.IsChildOf(&Placement()); }

    // The smallest move that keeps a smaller box inside the region, and a larger one covering it.
    Vector2 ConstrainOffset(Vector2 min, Vector2 max) const;
    // Whether the point of the world is cut off by this panel or one above it.
    bool CutsOff(const Vector3& worldPoint) const;

    // A panel that is still being prepared is laid out as usual, but neither drawn nor touched, like all below it.
    bool IsUnseen = false;

    // Shows all widgets in grey; their own colour amounts stay stored.
    bool IsGrayScale() const { return m_IsGrayScale; }
    void SetIsGrayScale(bool isGrayScale);
    // Normals are written in any case, since they carry the colour amounts.
    bool GeneratesNormals = false;
    // Writes the second coordinates: x and y in the widget's own space.
    bool GeneratesSecondCoordinates() const { return m_GeneratesSecondCoordinates; }
    void SetGeneratesSecondCoordinates(bool generates);

    // Redraws all widgets below, those of other panels too.
    void InvalidateAll();

    // In drawing order; up to date once the frame is drawn, or after Refresh.
    const std::vector<std::unique_ptr<DrawCall>>& DrawCalls() const { return m_DrawCalls; }
    std::vector<Ref<Widget>> Widgets() const;
    // Draws what has changed since the last time.
    void Refresh();
    bool IsOutdated() const { return !m_Sorted || m_WidgetChanged; }

    Vector4 Sides() const override;
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

 protected:
    void TakeSides(const Vector4& sides) override;
    Vector4 SidesInParent() const override;

 private:
    friend class Widget;

    struct Entry {
        Widget* Drawn;
        const Transform* Placement;
        uint32_t SeenVersion;
    };

    void Add(Widget& widget);
    void Remove(Widget& widget);
    void OnMoved();
    // Gives the widgets below the object to the panel that is nearest to each of them now.
    void HandOverWidgets();
    void UpdateWidgets();
    void Draw(Widget& widget);
    // Sorts the widgets and deals them out to draw calls.
    void Arrange();
    void Write();

    std::vector<Entry> m_Widgets;  // in drawing order, once m_Sorted
    std::vector<std::unique_ptr<DrawCall>> m_DrawCalls;
    Vector4 m_BaseRegion{0, 0, 300, 200};
    Vector2 m_ClipOffset;
    int m_Depth = 0;
    float m_Alpha = 1;
    engine::Clipping m_Clipping = Clipping::None;
    bool m_IsGrayScale = false;
    bool m_GeneratesSecondCoordinates = false;
    bool m_Sorted = true;          // the widgets stand in drawing order
    bool m_Arranged = true;        // the draw calls hold the right widgets
    bool m_WidgetChanged = false;  // some widget waits to be filled again
    bool m_CallChanged = false;    // some draw call waits to be written again
};

}  // namespace engine
