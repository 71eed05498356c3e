// Plain texts and buttons over everything else, for whoever builds and tests the game.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/input/input.h"
#include "engine/maths/shapes.h"
#include "engine/objects/live.h"
#include "engine/widgets/draw_call.h"

namespace engine {

class DebugOverlay;

// A component that derives from this is asked in every frame what it shows on the overlay.
class OverlayComponent : public Component {
 public:
    virtual void OnOverlay(DebugOverlay& overlay) = 0;

    void OnEnable() override { Single<Live<OverlayComponent>>().Enter(*this); }
    void OnDisable() override { Single<Live<OverlayComponent>>().Leave(*this); }
};

// Nothing stays: what is to be seen is said again in each frame. Places are in pixels from the top left corner of the
// screen; without a place, things of one component stand below each other at the left.
class DebugOverlay final : public FrameService {
 public:
    void Label(const std::string& text, std::optional<Rect> place = {});
    // A text on a dark ground.
    void Box(const std::string& text, std::optional<Rect> place = {});
    // True in the frame in which a touch that began on the button ends on it.
    bool Button(const std::string& text, std::optional<Rect> place = {});
    void Gap(float pixels) { m_NextY += pixels; }

    // What the last frame showed.
    struct Item {
        std::string Text;
        Rect Place;
    };
    const std::vector<Item>& Items() const { return m_Items; }
    // The grounds, then the letters. In pixels from the bottom left corner.
    const std::array<DrawCall, 2>& DrawCalls() const { return m_DrawCalls; }

    void OnDrawing() override;

 private:
    Rect Enter(const std::string& text, std::optional<Rect> place);
    void WriteLetters();

    std::vector<Item> m_Items;
    std::array<DrawCall, 2> m_DrawCalls;
    std::vector<Touch> m_Starts;  // as each touch began
    float m_NextY = 0;
};

}  // namespace engine
