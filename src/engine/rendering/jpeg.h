// Reads JPEG files.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/rendering/color32.h"

namespace engine {

// False for what is no JPEG.
bool ReadJpegSize(std::span<const uint8_t> file, int& width, int& height);
// Rows from the top; none when the file is damaged.
std::vector<Color32> ReadJpeg(std::span<const uint8_t> file);

}  // namespace engine
