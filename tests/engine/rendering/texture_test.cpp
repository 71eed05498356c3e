/*
 * Checks that textures decode image files with the lowest row first, and that packing puts several
 * textures into one atlas without overlap. Pixels are compared in memory, so nothing is drawn.
 */
#include <gtest/gtest.h>
#include <stb_image.h>

#include "engine/objects/app.h"
#include "engine/rendering/png.h"
#include "engine/rendering/texture.h"

namespace engine {
namespace {

class Textures : public ::testing::Test {
 protected:
    static Ref<Texture> Plain(int width, int height, Color32 color) {
        Ref<Texture> texture = new Texture(width, height);
        texture->SetPixels(std::vector<Color32>(size_t(width) * size_t(height), color));
        return texture;
    }
    App m_App;
};

TEST_F(Textures, AreReadFromFilesWithTheirLowestRowFirst) {
    const std::vector<Color32> pixels{{0, 0, 255, 128}, {255, 0, 0}};
    std::vector<uint8_t> file = EncodePng(1, 2, pixels);
    int width, height, channels;
    uint8_t* rows = stbi_load_from_memory(file.data(), int(file.size()), &width, &height, &channels, 4);
    // Byte 0 is the red of the first decoded pixel. It is 255 because the file starts with the
    // second entry of pixels, which is therefore the upper row.
    EXPECT_EQ(rows[0], 255) << "The file begins with the highest row";
    stbi_image_free(rows);
    Ref<Texture> texture = new Texture("picture", file);
    EXPECT_EQ(texture->Height(), 2);
    EXPECT_EQ(texture->Pixels(), pixels);
    texture->DecodeAhead();
    EXPECT_EQ(texture->Pixels(), pixels);

    file.resize(file.size() / 2);
    // A file cut in half still gives 1 x 2 = 2 pixels, and bytes that are no picture still give a
    // texture with a width.
    EXPECT_EQ((new Texture("half a picture", file))->Pixels().size(), 2u);
    EXPECT_GT((new Texture("no picture", {1, 2, 3}))->Width(), 0);
}

TEST_F(Textures, ArePackedInTheirOrderWithoutOverlap) {
    const struct {
        // Four sides of 1024 keep their size, so the atlas has to outgrow the 1024 x 1024 it
        // starts with. A fifth halves them all to 512.
        int Side, Count;
        float Share;  // of a side that is left of each
    } cases[] = {{256, 4, 1}, {512, 8, 1}, {1024, 4, 1}, {1024, 5, 0.5f}};
    for (const auto& c : cases) {
        std::vector<Ref<Texture>> parts;
        for (int i = 0; i < c.Count; ++i) parts.push_back(Plain(c.Side, c.Side, Color32(uint8_t(i + 1), 0, 0)));
        Ref<Texture> atlas = new Texture(1024, 1024);
        std::vector<Rect> places = atlas->Pack(parts);
        ASSERT_EQ(places.size(), parts.size());
        std::vector<Color32> pixels = atlas->Pixels();
        int64_t area = std::count_if(pixels.begin(), pixels.end(), [](Color32 pixel) { return pixel.a != 0; });
        float side = float(c.Side) * c.Share;
        // Parts are opaque and the rest of the atlas is clear, so the count matches only if no
        // part covers another: 5 parts of 512 x 512 give 1310720.
        EXPECT_EQ(area, int64_t(side * side) * c.Count) << c.Side << " x " << c.Count;
        for (int i = 0; i < c.Count; ++i) {
            const Rect& place = places[size_t(i)];
            EXPECT_EQ(place.width * float(atlas->Width()), side);
            // The middle of the place is sampled. Red is i + 1, so it tells which part lies there
            // and differs from blank pixels.
            size_t x = size_t((place.x + place.width / 2) * float(atlas->Width()));
            size_t y = size_t((place.y + place.height / 2) * float(atlas->Height()));
            EXPECT_EQ(pixels[y * size_t(atlas->Width()) + x], Color32(uint8_t(i + 1), 0, 0));
        }
        // The places do not depend on the size the atlas had before packing.
        EXPECT_EQ((new Texture(1, 1))->Pack(parts), places);
    }
}

}  // namespace
}  // namespace engine
