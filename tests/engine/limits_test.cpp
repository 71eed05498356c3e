// Numbers and files from outside may be absurd; the engine bears them.
#include <gtest/gtest.h>

#include <cstdio>

// jpeglib.h needs the headers above.
#include <jpeglib.h>

#include "engine/base/json.h"
#include "engine/log/log.h"
#include "engine/navigation/walk_mesh_builder.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/rendering/png.h"
#include "engine/rendering/texture.h"

using namespace engine;

TEST(Limits, PhysicsBearsAnyPlacement) {
    App app;
    auto box = [](Vector3 place, float size) {
        auto collider = SceneObject::Create("Box")->Add<BoxCollider>();
        collider->Placement().SetPosition(place);
        collider->SetSize(Vector3::One * size);
        return collider;
    };
    auto near = box({0, 0, 5}, 1);
    for (int i = 0; i < 500; ++i) {
        auto absurd = i % 3 == 0 ? box({1e20f, 0, 1e20f}, 1) : i % 3 == 1 ? box({}, INFINITY) : box({NAN, 0, 0}, 1);
        auto plain = box({float(i + 5), 0, 0}, 1);
        app.Step();
        if (i % 2) Destroy(&(i % 4 == 1 ? absurd : plain)->Host());
    }
    auto hit = Single<Physics>().Raycast({{}, {0, 0, 1}});
    EXPECT_TRUE(hit && hit->Collider == near);
}

TEST(Limits, AShapeMayHaveMillionsOfTriangles) {
    constexpr uint32_t Columns = 1100, Rows = 1000;
    std::vector<Vector3> vertices;
    std::vector<uint32_t> triangles;
    for (uint32_t corner = 0; corner < (Columns + 1) * (Rows + 1); ++corner) {
        uint32_t x = corner % (Columns + 1), z = corner / (Columns + 1), above = corner + Columns + 1;
        vertices.emplace_back(float(x), 0, float(z));
        if (x < Columns && z < Rows)
            triangles.insert(triangles.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
    }
    Shape ground;
    ground.Triangles = std::make_shared<TriangleMesh>(std::move(vertices), std::move(triangles));
    for (float place : {0.5f, 500.5f, 999.5f}) {
        EXPECT_EQ(ground.Meet({{place, 3, place}, Vector3::Down}, 10), 3) << place;
    }
}

TEST(Limits, JsonIsNotNestedWithoutMeasure) {
    EXPECT_THROW(ParseJson(std::string(30000, '[') + std::string(30000, ']')), std::invalid_argument);
    EXPECT_TRUE(ParseJson("\"\\\"" + std::string(30000, '[') + "\"").is_string());
}

TEST(Limits, GroundWithoutWidthOrBoundsGivesNoMesh) {
    for (float far : {1e6f, INFINITY, NAN}) {
        Ground ground{{{0, 0, 0}, {0, 0, 10}, {far, 0, 0}}, {0, 1, 2}, {0}};
        EXPECT_THROW(BuildWalkMesh(ground, 0.25f), std::runtime_error) << far;
    }
}

TEST(Limits, PicturesAreReadOrReplaced) {
    App app;
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    jpeg_mem_dest(&encoder, &bytes, &length);
    encoder.image_width = 1, encoder.image_height = 16, encoder.input_components = 1,
    encoder.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&encoder);
    jpeg_start_compress(&encoder, TRUE);
    for (int y = 0; y < 16; ++y) {
        JSAMPLE grey = y < 8 ? 255 : 0, *row = &grey;
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    const std::vector<uint8_t> jpeg(bytes, bytes + length);
    std::free(bytes);
    EXPECT_GT(Ref(new Texture("Whole", jpeg))->Pixels().back().r, 240);

    app.Log().Enabled = false;
    for (size_t i = 0; i < jpeg.size(); ++i) {
        auto damaged = jpeg;
        damaged[i] ^= 0x5B;
        Ref<Texture> texture = new Texture("Damaged", damaged);
        EXPECT_EQ(texture->Pixels().size(), size_t(texture->Width() * texture->Height())) << i;
    }
    // The file says that it has 16,384 by 16,384 pixels.
    auto png = EncodePng(1, 1, {Color32()});
    png[18] = png[22] = 0x40, png[19] = png[23] = 0;
    EXPECT_EQ(Ref(new Texture("Boastful", png))->Width(), 8);
}

TEST(Limits, ATinyPeriodCallsOnceInAFrame) {
    struct Counter : Component {
        void Count() { ++Calls; }
        int Calls = 0;
    };
    App app;
    auto counter = SceneObject::Create("Counter")->Add<Counter>();
    counter->CallRepeating(&Counter::Count, 0, 1e-30f);
    app.Step();
    EXPECT_EQ(counter->Calls, 1);
}
