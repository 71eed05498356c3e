#include "engine/rendering/png.h"

#include <stb_image_write.h>

namespace engine {

std::vector<uint8_t> EncodePng(int width, int height, const std::vector<Color32>& pixels) {
    std::vector<uint8_t> file;
    auto append = [](void* to, void* data, int size) {
        auto& file = *static_cast<std::vector<uint8_t>*>(to);
        file.insert(file.end(), static_cast<uint8_t*>(data), static_cast<uint8_t*>(data) + size);
    };
    // A file begins with the highest row.
    const Color32* highest = pixels.data() + pixels.size() - size_t(width);
    stbi_write_png_to_func(append, &file, width, height, 4, highest, -width * 4);
    return file;
}

}  // namespace engine
