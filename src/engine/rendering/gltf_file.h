// Models in files.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/base/json_fwd.h"
#include "engine/maths/vectors.h"

namespace engine {

struct AssetFile;

// A glTF 2 file, as text (.gltf) or binary (.glb): its JSON, and the numbers that the JSON leads to by their accessor.
// glTF is right-handed: points, directions, rotations and matrices come mirrored along x, which makes them left-handed.
class GltfFile {
 public:
    // The data may lie in files of their own beside the given one. Throws for what is not glTF 2, and for a file that
    // can't be read without an extension that the client lacks.
    explicit GltfFile(const AssetFile& file);

    const Json& Content() const { return *m_Content; }
    // "nodes", "meshes" and the like; empty where the file has none.
    const Json& List(const char* name) const;

    // All elements one after the other, each with so many numbers. Throws when the accessor's elements have another
    // width, or lead out of its data.
    std::vector<float> Floats(int accessor, int width) const { return Read<float>(accessor, width); }
    std::vector<uint32_t> Integers(int accessor, int width) const { return Read<uint32_t>(accessor, width); }
    // How many numbers each element has.
    int Width(int accessor) const;
    std::vector<Vector3> Points(int accessor) const;
    std::vector<Quaternion> Rotations(int accessor) const;
    std::vector<glm::mat4> Matrices(int accessor) const;

    // The file of a picture that lies inside this one, by its number.
    std::vector<uint8_t> Picture(int image) const;

    // The material's "baseColorFactor" and "baseColorTexture". Older files call them otherwise.
    static Json SurfaceOf(const Json& material);

    // Throws for a node that has more nodes above it than any sound file.
    static void CheckDepth(int depth);
    // The name of a node's object: a clip finds it by that.
    std::string NameOf(size_t node) const;
    struct Placement {
        Vector3 Position;
        Quaternion Rotation;
        Vector3 Scale = Vector3::One;
    };
    // Where the node lies in its parent while no clip moves it.
    Placement PlacementOf(size_t node) const;

    static Vector3 Mirrored(const Vector3& point) { return {-point.x, point.y, point.z}; }
    static Quaternion Mirrored(const Quaternion& rotation) {
        return {rotation.x, -rotation.y, -rotation.z, rotation.w};
    }
    static glm::mat4 Mirrored(const glm::mat4& matrix);
    // glTF counts the light of a colour, and the client how bright it looks: half as bright is a fifth of the light.
    static Color Seen(const Color& light);

 private:
    struct Elements {
        int Component;  // the kind of the stored numbers
        size_t Width, Count;
        bool Fraction = false;
    };
    template <class Number>
    std::vector<Number> Read(int accessor, int width) const;
    // The place names a buffer view and an offset.
    template <class Number>
    std::vector<Number> Read(const Json& place, const Elements& elements) const;
    std::span<const uint8_t> View(int bufferView) const;

    std::shared_ptr<const Json> m_Content;
    std::vector<std::vector<uint8_t>> m_Buffers;
};

}  // namespace engine
