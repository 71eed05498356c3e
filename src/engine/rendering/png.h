// Pictures as files.
#pragma once

#include <vector>

#include "engine/rendering/color32.h"

namespace engine {

// A PNG file of pixels whose rows come from the bottom.
std::vector<uint8_t> EncodePng(int width, int height, const std::vector<Color32>& pixels);

}  // namespace engine
