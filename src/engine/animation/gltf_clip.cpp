// Clips in glTF files.
#include <array>

#include <nlohmann/json.hpp>

#include "engine/animation/clip.h"
#include "engine/assets/asset_kinds.h"
#include "engine/rendering/gltf_file.h"

namespace engine {

namespace {

// Translations and scales leave the last number alone.
using Numbers = std::array<float, 4>;

struct Key {
    float Time;
    Numbers Value{}, InSlope{}, OutSlope{};
};

// "Hips/Spine/Head" for each node, by its number.
std::vector<std::string> PathsOf(const GltfFile& file) {
    const Json& nodes = file.List("nodes");
    std::vector<int> parents(nodes.size(), -1);
    for (size_t i = 0; i < nodes.size(); ++i) {
        for (int child : nodes[i].value("children", std::vector<int>())) parents.at(size_t(child)) = int(i);
    }
    std::vector<std::string> paths;
    for (size_t i = 0; i < nodes.size(); ++i) {
        std::string path = file.NameOf(i);
        int depth = 0;
        for (int parent = parents[i]; parent >= 0; parent = parents[size_t(parent)]) {
            GltfFile::CheckDepth(++depth);
            path = file.NameOf(size_t(parent)) + "/" + path;
        }
        paths.push_back(path);
    }
    return paths;
}

std::vector<Numbers> ValuesOf(const GltfFile& file, const std::string& property, int accessor) {
    std::vector<Numbers> values;
    if (property == "rotation") {
        for (const Quaternion& q : file.Rotations(accessor)) values.push_back({q.x, q.y, q.z, q.w});
    } else if (property == "translation") {
        for (const Vector3& point : file.Points(accessor)) values.push_back({point.x, point.y, point.z});
    } else {
        std::vector<float> scales = file.Floats(accessor, 3);
        for (size_t i = 0; i < scales.size(); i += 3) values.push_back({scales[i], scales[i + 1], scales[i + 2]});
    }
    return values;
}

// A rotation and its negative are the same, but the way between them is a long one.
void TakeShortWay(const Key& from, Key& to) {
    float dot = 0;
    for (size_t i = 0; i < 4; ++i) dot += from.Value[i] * to.Value[i];
    if (dot >= 0) return;
    for (Numbers* numbers : {&to.Value, &to.InSlope, &to.OutSlope}) {
        for (float& number : *numbers) number = -number;
    }
}

std::vector<Key> ReadKeys(const GltfFile& file, const Json& sampler, const std::string& property) {
    std::vector<float> times = file.Floats(sampler.at("input"), 1);
    std::vector<Numbers> values = ValuesOf(file, property, sampler.at("output"));
    const std::string way = sampler.value("interpolation", "LINEAR");
    bool curved = way == "CUBICSPLINE";
    if (values.size() != times.size() * (curved ? 3 : 1)) {
        throw std::runtime_error("A glTF animation has another number of values than of times");
    }

    std::vector<Key> keys;
    for (size_t i = 0; i < times.size(); ++i) {
        Key key =
            curved ? Key{times[i], values[3 * i + 1], values[3 * i], values[3 * i + 2]} : Key{times[i], values[i]};
        if (i > 0) {
            if (property == "rotation") TakeShortWay(keys.back(), key);
            // The value stays as it was until the very moment of the next key.
            if (way == "STEP") keys.push_back({times[i], keys.back().Value});
            for (size_t j = 0; j < 4 && way == "LINEAR"; ++j) {
                float slope = (key.Value[j] - keys.back().Value[j]) / (key.Time - keys.back().Time);
                keys.back().OutSlope[j] = key.InSlope[j] = slope;
            }
        }
        keys.push_back(key);
    }
    return keys;
}

std::vector<Curve> MakeCurves(const std::vector<Key>& keys, size_t count) {
    std::vector<Curve> curves;
    for (size_t i = 0; i < count; ++i) {
        std::vector<Curve::Key> parts;
        for (const Key& key : keys) parts.push_back({key.Time, key.Value[i], key.InSlope[i], key.OutSlope[i]});
        curves.emplace_back(std::move(parts));
    }
    return curves;
}

// What a channel of a clip moves.
struct Movement {
    std::vector<Curve> ClipTrack::*Curves;
    size_t Count;  // of numbers
    Numbers (*AtRest)(const GltfFile::Placement& node);
};

// Null for what the client can't move, such as the shape of a face.
const Movement* FindMovement(const std::string& name) {
    using Node = GltfFile::Placement;
    static const std::map<std::string, Movement> movements = {
        {"translation",
         {&ClipTrack::Position, 3,
          [](const Node& node) -> Numbers {
              return {node.Position.x, node.Position.y, node.Position.z};
          }}},
        {"rotation",
         {&ClipTrack::Rotation, 4,
          [](const Node& node) -> Numbers {
              return {node.Rotation.x, node.Rotation.y, node.Rotation.z, node.Rotation.w};
          }}},
        {"scale", {&ClipTrack::Scale, 3, [](const Node& node) -> Numbers {
                       return {node.Scale.x, node.Scale.y, node.Scale.z};
                   }}}};
    auto found = movements.find(name);
    return found == movements.end() ? nullptr : &found->second;
}

// Reads the clips of one file. Their tracks lead from the file's scene down to the nodes.
class ClipReader {
 public:
    explicit ClipReader(const GltfFile& file) : m_File(file) {
        const std::vector<std::string> paths = PathsOf(file);
        for (const Json& animation : file.List("animations")) {
            ForEachChannel(animation, [&](size_t node, const Movement& movement, const Json&) {
                ClipTrack& track = m_AtRest.try_emplace(node, ClipTrack{paths.at(node)}).first->second;
                std::vector<Curve>& curves = track.*movement.Curves;
                if (!curves.empty()) return;
                curves = MakeCurves({{0, movement.AtRest(file.PlacementOf(node))}}, movement.Count);
            });
        }
    }

    Ref<Clip> Read(const Json& animation) const {
        Ref<Clip> clip = new Clip;
        std::map<size_t, ClipTrack> tracks = m_AtRest;
        ForEachChannel(animation, [&](size_t node, const Movement& movement, const Json& channel) {
            const Json& sampler = animation.at("samplers").at(channel.at("sampler").get<size_t>());
            std::vector<Key> keys = ReadKeys(m_File, sampler, channel["target"]["path"]);
            if (!keys.empty()) clip->Length = std::max(clip->Length, keys.back().Time);
            tracks.at(node).*movement.Curves = MakeCurves(keys, movement.Count);
        });
        for (auto& [node, track] : tracks) clip->Tracks.push_back(std::move(track));
        return clip;
    }

 private:
    template <class Visit>
    static void ForEachChannel(const Json& animation, const Visit& visit) {
        for (const Json& channel : animation.at("channels")) {
            const Json& target = channel.at("target");
            const Movement* movement = FindMovement(target.at("path"));
            if (movement && target.contains("node")) visit(target["node"].get<size_t>(), *movement, channel);
        }
    }

    const GltfFile& m_File;
    // All that any clip of the file moves, where it is at rest. Clips leave out what stands still in them, but the last
    // clip may have moved it.
    std::map<size_t, ClipTrack> m_AtRest;
};

// An animation without a name takes its file's.
Ref<AssetGroup> LoadClips(AssetFile& file) {
    GltfFile gltf(file);
    ClipReader reader(gltf);
    Ref<AssetGroup> group = new AssetGroup;
    for (const Json& animation : gltf.List("animations")) {
        Ref<Clip> clip = reader.Read(animation);
        clip->Name = animation.value("name", file.Name);
        group->Members.push_back(clip);
    }
    return group;
}

Ref<Clip> LoadFirstClip(AssetFile& file) {
    Ref<AssetGroup> clips = file.Load<AssetGroup>(file.Path);
    return clips && !clips->Members.empty() ? As<Clip>(clips->Members.front()) : nullptr;
}

}  // namespace

void AddAnimationKinds(AssetKinds& kinds) {
    kinds.Add({".gltf", ".glb"}, LoadFirstClip);
    kinds.Add({".gltf", ".glb"}, LoadClips);
}

}  // namespace engine
