// The window that the client shows itself in.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/app.h"
#include "engine/rendering/color32.h"

namespace engine {

class Mesh;
class Texture;

// `Single<Window>()` draws every frame once it is open; closed, it does nothing and the run goes on all the same.
class Window final : public FrameService {
 public:
    Window();
    ~Window() override;

    enum class Display {
        Seen,  // one that somebody can look at
        Any,   // where there is none, the frames are drawn out of sight
    };
    // As large as the screen is set. False when there is no such display, or nothing to draw with.
    bool Open(const std::string& title, Display display = Display::Seen);
    bool IsOpen() const { return m_Parts != nullptr; }

    // Hands on what the user has done since the last call: touches, keys, a new size, a pause, the wish to quit.
    void TakeEvents();
    // The application is out of sight, and no frame should run.
    bool Paused() const { return m_Paused; }

    // Where the finger goes down that W, A, S and D stand for, in pixels; nothing while there is no stick to hold.
    std::function<std::optional<Vector2>()> StickPlace;

    // The last frame, as large as the screen; rows from the bottom.
    std::vector<Color32> Pixels() const;
    // The last frame as a PNG file. Throws when it cannot be written.
    void SaveScreenshot(const std::string& path) const;
    // Makes the picture black at once, and keeps its depths.
    void Clear();
    // Hand over to the GPU what would hold up the frame that draws it first.
    void Prepare(const Ref<Texture>& picture);
    void Prepare(const Ref<Mesh>& shape);
    // Whether the GPU has yet to get the picture. A closed window lacks nothing.
    bool Lacks(const Ref<Texture>& picture) const;

    void OnDrawing() override;

 private:
    struct Parts;
    // Size and full screen as the game has set them.
    void FollowScreen();

    std::unique_ptr<Parts> m_Parts;
    bool m_Paused = false;
};

}  // namespace engine
