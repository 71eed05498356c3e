// Pictures.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/maths/shapes.h"
#include "engine/rendering/color32.h"

namespace engine {

class PictureFile;

// A picture that surfaces and widgets are drawn with. A texture from a file stays packed: its pixels are decoded
// whenever they are asked for. Textures from equal files share one, since many models bring the same picture.
class Texture final : public Asset {
 public:
    // Blank: fully transparent.
    Texture(int width, int height);
    // From a PNG or JPEG file. A file that cannot be read is logged, and shows as a small chequered square.
    Texture(const std::string& name, std::vector<uint8_t> file);

    int Width() const { return m_Width; }
    int Height() const { return m_Height; }

    // Rows from the bottom, each from the left.
    std::vector<Color32> Pixels() const;
    // Has the file decoded on a thread of its own, for whoever asks for all pixels next. True once they are there.
    bool DecodeAhead();
    // Where the pixels are: with the texture itself, or in a file that it shares until it is written.
    Ref<const Referable> Source() const;
    // There must be one pixel for each point; what is drawn changes by the next Upload.
    void SetPixels(std::vector<Color32> pixels);
    // Writes only a part, with this lower left corner and width.
    void SetPart(int left, int bottom, int width, const std::vector<Color32>& pixels);
    void Upload() { ++m_Version; }
    // Grows with every upload.
    uint32_t Version() const { return m_Version; }

    struct Part {
        int Left = 0, Bottom = 0, Width = 0, Height = 0;
    };
    // All that the uploads after this version have changed; the whole picture where that is no longer known.
    std::vector<Part> ChangedSince(uint32_t version) const;
    std::vector<Color32> Pixels(const Part& part) const;

    // Becomes a picture of all the given ones, side by side without gaps, with sides of 1024 to 2048 pixels. Gives the
    // place of each, in their order, as fractions of the whole. Pictures that would not fit are all made smaller.
    std::vector<Rect> Pack(const std::vector<Ref<Texture>>& textures);

 private:
    void ForgetParts();

    int m_Width, m_Height;
    std::shared_ptr<PictureFile> m_File;
    std::vector<Color32> m_Pixels;  // empty while the file holds them
    uint32_t m_Version = 1;
    // The parts written after the version below, each with the version that shows it first.
    std::deque<std::pair<uint32_t, Part>> m_Parts;
    uint32_t m_WholeVersion = 1;
};

}  // namespace engine
