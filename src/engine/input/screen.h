// The screen that the client draws on.
#pragma once

#include <algorithm>

namespace engine {

// Plain data: the window follows what is written here, and writes what the user does to the window.
class Screen {
 public:
    // Pixels.
    int Width = 1920, Height = 1080;
    bool FullScreen = false;
    void SetSize(int width, int height, bool fullScreen) { Width = width, Height = height, FullScreen = fullScreen; }
    // 1 while there is nothing to see, as when the window is minimised.
    float Aspect() const { return Width > 0 && Height > 0 ? float(Width) / float(Height) : 1; }

    int DisplayWidth = 1920, DisplayHeight = 1080;
    // Nobody could reach what a window shows beyond its display.
    void FitDisplay() { Width = std::min(Width, DisplayWidth), Height = std::min(Height, DisplayHeight); }
    // How many of the display's pixels a pixel covers on each side.
    float PixelSize() const { return FullScreen && Height > 0 ? float(DisplayHeight) / float(Height) : 1; }
    int RefreshRate = 60;
    // The display stays on while nobody touches it.
    bool NeverSleeps = false;
};

}  // namespace engine
