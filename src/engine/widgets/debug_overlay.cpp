/*
 * Rebuilds the whole overlay in each frame from what the running components ask for. OnDrawing
 * first brings the remembered touch starts up to date, since Button compares against them, then
 * lets the components add items. Grounds are written while the items are added, letters at the end
 * for all items together, and WriteLetters uploads both draw calls.
 */
#include "engine/widgets/debug_overlay.h"

#include "engine/input/screen.h"
#include "engine/widgets/text_measures.h"

namespace engine {

namespace {

constexpr float LineWidth = 250, LineHeight = 40;

bool Holds(const Rect& place, Vector2 position) {
    // Touches count from the bottom of the screen, places from the top.
    float y = float(Single<Screen>().Height) - position.y;
    // The far edges are left out, so a touch on the border of two stacked buttons hits only one.
    return position.x >= place.x && position.x < place.x + place.width && y >= place.y && y < place.y + place.height;
}

}  // namespace

void DebugOverlay::OnDrawing() {
    const std::vector<Touch>& touches = Single<Input>().Touches();
    // A touch that has ended is still listed in that frame, so its start survives until Button has
    // seen it. A start whose finger begins anew is dropped before the new one is added.
    std::erase_if(m_Starts, [&](const Touch& start) {
        return std::none_of(touches.begin(), touches.end(), [&](const Touch& touch) {
            return touch.FingerId == start.FingerId && touch.Phase != TouchPhase::Began;
        });
    });
    for (const Touch& touch : touches) {
        if (touch.Phase == TouchPhase::Began) m_Starts.push_back(touch);
    }

    bool wasEmpty = m_Items.empty();
    m_Items.clear();
    for (const Ref<OverlayComponent>& component : Single<Live<OverlayComponent>>().Snapshot()) {
        // Each component starts again at the top.
        m_NextY = 0;
        if (component && component->Running()) Guarded([&] { component->OnOverlay(*this); });
    }
    // One more write after the last item has gone uploads empty meshes, or the old picture would
    // stay.
    if (!wasEmpty || !m_Items.empty()) WriteLetters();
}

Rect DebugOverlay::Enter(const std::string& text, std::optional<Rect> place) {
    if (!place) {
        place = Rect{0, m_NextY, LineWidth, LineHeight};
        m_NextY += LineHeight;
    }
    m_Items.push_back({text, *place});
    return *place;
}

void DebugOverlay::Label(const std::string& text, std::optional<Rect> place) {
    Enter(text, place);
}

void DebugOverlay::Box(const std::string& text, std::optional<Rect> place) {
    Rect ground = Enter(text, place);
    // On a screen 720 high, a place at y = 40 with height 40 reaches from 640 up to 680.
    float top = float(Single<Screen>().Height) - ground.y;
    WidgetGeometry geometry;
    geometry.AddRectangle({ground.x, top - ground.height, ground.x + ground.width, top}, {0, 0, 1, 1}, {0, 0, 0, 0.6f});
    geometry.ApplyTransform(glm::mat4(1));
    geometry.Write(m_DrawCalls[0].Lists, false);
}

bool DebugOverlay::Button(const std::string& text, std::optional<Rect> place) {
    Box(text, place);
    // Box has settled the place by now, also where the caller gave none.
    Rect ground = m_Items.back().Place;
    for (const Touch& touch : Single<Input>().Touches()) {
        if (touch.Phase != TouchPhase::Ended || !Holds(ground, touch.Position)) continue;
        for (const Touch& start : m_Starts) {
            if (start.FingerId == touch.FingerId && Holds(ground, start.Position)) return true;
        }
    }
    return false;
}

void DebugOverlay::WriteLetters() {
    WidgetGeometry geometry;
    TextMeasures measures;
    measures.Size = 24;
    measures.ReadsMarks = false;
    for (const Item& item : m_Items) {
        constexpr float Margin = 6;
        // Places narrower than both margins still get a positive width.
        measures.MostWidth = std::max(1.0f, item.Place.width - 2 * Margin);
        float left = item.Place.x + Margin, top = float(Single<Screen>().Height) - item.Place.y - Margin;
        for (const PrintedLetter& letter : measures.Print(item.Text).Letters) {
            Glyph glyph = measures.Font.Draw(letter.Character, measures.Size);
            if (glyph.Sides.z <= glyph.Sides.x) continue;
            float x = left + letter.Sides.x, y = top + letter.Sides.y;
            geometry.AddRectangle(glyph.Sides + Vector4(x, y, x, y), glyph.Coordinates, Color::White);
        }
    }
    geometry.ApplyTransform(glm::mat4(1));
    geometry.Write(m_DrawCalls[1].Lists, false);
    m_DrawCalls[1].Source = measures.Font.Source();
    for (DrawCall& call : m_DrawCalls) call.Upload();
}

}  // namespace engine
