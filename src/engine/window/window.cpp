#include "engine/window/window.h"

#include <SDL.h>

#include "engine/files/file.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/log/log.h"
#include "engine/rendering/png.h"
#include "engine/widgets/outline_font.h"
#include "engine/window/scene_painter.h"
#include "engine/window/screen_effect_painter.h"
#include "engine/window/widget_painter.h"
#include "engine/window/window_events.h"

namespace engine {

namespace {

struct Video {
    Video() {
        // Input methods show themselves what is still being composed.
        SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
        // The click that brings the window to the front counts, too.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
    }
    ~Video() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }

    bool CanBeSeen() const {
        std::string_view driver = SDL_GetCurrentVideoDriver();
        return driver != "offscreen" && driver != "dummy";
    }
};

template <class T>
T* Checked(T* made) {
    return made ? made : throw std::runtime_error(SDL_GetError());
}

using SdlWindow = std::unique_ptr<SDL_Window, void (*)(SDL_Window*)>;
using GlContext = std::unique_ptr<void, void (*)(void*)>;

void ReadDisplay(Screen& screen) {
    SDL_DisplayMode mode;
    if (SDL_GetDesktopDisplayMode(0, &mode) != 0) return;
    screen.DisplayWidth = mode.w;
    screen.DisplayHeight = mode.h;
    if (mode.refresh_rate > 0) screen.RefreshRate = mode.refresh_rate;
}

SdlWindow MakeWindow(const std::string& title, int width, int height) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    constexpr int anywhere = SDL_WINDOWPOS_CENTERED;
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE;
    return {Checked(SDL_CreateWindow(title.c_str(), anywhere, anywhere, width, height, flags)), SDL_DestroyWindow};
}

}  // namespace

// The members stand in the order in which they need each other.
struct Window::Parts {
    Parts(const std::string& title, Display display) {
        if (display == Display::Seen && !Sdl.CanBeSeen()) throw std::runtime_error("there is no display");
        Screen& screen = Single<Screen>();
        ReadDisplay(screen);
        if (Sdl.CanBeSeen()) screen.FitDisplay();
        Shown = MakeWindow(title, screen.Width, screen.Height);
        Context = GlContext(Checked(SDL_GL_CreateContext(Shown.get())), SDL_GL_DeleteContext);
        // The frame loop keeps the time.
        SDL_GL_SetSwapInterval(0);
        Textures = std::make_unique<GpuTextures>();
        Scene = std::make_unique<ScenePainter>(*Textures);
        Widgets = std::make_unique<WidgetPainter>(*Textures);
        Effects = std::make_unique<ScreenEffectPainter>();
    }

    void Draw(const Ref<Camera>& camera) {
        Scene->DrawSolids(*camera, *Canvas);
        // On the screen effects lie among the panels; in the world, panels lie over everything.
        if (!camera->Orthographic) Scene->DrawTransparent();
        glm::mat4 toScreen = View(*camera).ToScreen();
        for (const Ref<Panel>& panel : WidgetPainter::PanelsOf(*camera)) {
            Scene->DrawTransparent(panel->Depth());
            Widgets->Draw(*panel, toScreen);
        }
        Scene->DrawTransparent();
        Effects->Draw(camera, *Canvas);
    }

    Video Sdl;
    SdlWindow Shown{nullptr, SDL_DestroyWindow};
    GlContext Context{nullptr, SDL_GL_DeleteContext};
    std::unique_ptr<GpuTextures> Textures;
    std::unique_ptr<ScenePainter> Scene;
    std::unique_ptr<WidgetPainter> Widgets;
    std::unique_ptr<ScreenEffectPainter> Effects;
    std::unique_ptr<GpuCanvas> Canvas;
    WindowEvents Events;
    bool FullScreen = false, NeverSleeps = false;
};

Window::Window() = default;
Window::~Window() = default;

bool Window::Open(const std::string& title, Display display) {
    try {
        m_Parts = std::make_unique<Parts>(title, display);
    } catch (const std::exception& error) {
        LogText(std::string("Nothing is drawn: ") + error.what());
        return false;
    }
    Single<Fonts>().UseSystemFont();
    return true;
}

void Window::TakeEvents() {
    if (!m_Parts) return;
    bool paused = m_Parts->Events.Take(*m_Parts->Shown);
    m_Parts->Events.MoveStickFinger(StickPlace);
    if (paused != m_Paused) App::Get().Pause(m_Paused = paused);
}

void Window::FollowScreen() {
    Screen& screen = Single<Screen>();
    Parts& parts = *m_Parts;
    SDL_Window* shown = parts.Shown.get();
    // On a phone every resolution is full screen. A desktop is taken over only when its key asks for it.
    if (screen.FullScreen && !parts.FullScreen && !Single<Input>().WentDown(Key::F5)) {
        SDL_GetWindowSize(shown, &screen.Width, &screen.Height);
        screen.FullScreen = false;
    }
    if (screen.FullScreen != parts.FullScreen) {
        parts.FullScreen = screen.FullScreen;
        SDL_SetWindowFullscreen(shown, parts.FullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }
    if (screen.NeverSleeps != parts.NeverSleeps) {
        parts.NeverSleeps = screen.NeverSleeps;
        parts.NeverSleeps ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }
    int width = std::max(1, screen.Width), height = std::max(1, screen.Height);
    if (parts.Canvas && parts.Canvas->Width == width && parts.Canvas->Height == height) return;
    parts.Canvas = std::make_unique<GpuCanvas>(width, height);
    if (!parts.FullScreen) SDL_SetWindowSize(shown, width, height);
}

void Window::OnDrawing() {
    if (!m_Parts) return;
    FollowScreen();
    Parts& parts = *m_Parts;
    Single<GpuTraffic>() = {};
    std::vector<Ref<Camera>> cameras = Camera::InDrawingOrder();
    // The main camera brings its own background.
    if (cameras.empty() || cameras.front() != Camera::Main()) Clear();
    for (const Ref<Camera>& camera : cameras) parts.Draw(camera);
    parts.Widgets->DrawOverlay(parts.Canvas->Width, parts.Canvas->Height);
    parts.Scene->DropUnused();
    parts.Textures->DropUnused();

    int width, height;
    SDL_GL_GetDrawableSize(parts.Shown.get(), &width, &height);
    parts.Canvas->Show(width, height);
    SDL_GL_SwapWindow(parts.Shown.get());
}

void Window::Clear() {
    if (!m_Parts || !m_Parts->Canvas) return;
    m_Parts->Canvas->Use();
    GpuCanvas::ClearColors(Color::Black);
}

void Window::Prepare(const Ref<Texture>& picture) {
    if (m_Parts) m_Parts->Textures->Use(picture, GpuTextures::Edge::Repeat);
}

void Window::Prepare(const Ref<Mesh>& shape) {
    if (m_Parts) m_Parts->Scene->Prepare(shape);
}

bool Window::Lacks(const Ref<Texture>& picture) const {
    return m_Parts && m_Parts->Textures->Lacks(picture);
}

std::vector<Color32> Window::Pixels() const {
    if (!m_Parts || !m_Parts->Canvas) throw std::logic_error("The window has drawn nothing yet");
    return m_Parts->Canvas->Pixels();
}

void Window::SaveScreenshot(const std::string& path) const {
    std::vector<Color32> pixels = Pixels();
    for (Color32& pixel : pixels) pixel.a = 255;
    File::WriteBytes(path, EncodePng(m_Parts->Canvas->Width, m_Parts->Canvas->Height, pixels));
}

}  // namespace engine
