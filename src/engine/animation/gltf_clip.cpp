#include "engine/animation/gltf_clip.h"

#include <array>

#include <nlohmann/json.hpp>

#include "engine/assets/asset_kinds.h"

namespace engine {

namespace {

// Translations and scales leave the last number alone.
using Numbers = std::array<float, 4>;

struct Key {
    float Time;
    Numbers Value{}, InSlope{}, OutSlope{};
};

// "Hips/Spine/Head" for each node, by its number.
std::vector<std::string> PathsOf(const Json& nodes) {
    std::vector<int> parents(nodes.size(), -1);
    for (size_t i = 0; i < nodes.size(); ++i) {
        for (int child : nodes[i].value("children", std::vector<int>())) parents.at(size_t(child)) = int(i);
    }
    std::vector<std::string> paths;
    for (size_t i = 0; i < nodes.size(); ++i) {
        std::string path = nodes[i].value("name", "");
        size_t depth = 0;
        for (int parent = parents[i]; parent >= 0; parent = parents[size_t(parent)]) {
            if (++depth > nodes.size()) throw std::runtime_error("A glTF node is below itself");
            path = nodes[size_t(parent)].value("name", "") + "/" + path;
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

// An animation without a name takes its file's.
Ref<AssetGroup> LoadClips(AssetFile& file) {
    GltfFile gltf(file);
    std::vector<Ref<Asset>> clips;
    auto animations = gltf.Content().find("animations");
    for (size_t i = 0; animations != gltf.Content().end() && i < animations->size(); ++i) {
        clips.push_back(MakeClip(gltf, int(i)));
        clips.back()->Name = animations->at(i).value("name", file.Name);
    }
    Ref<AssetGroup> group = new AssetGroup;
    group->Members = std::move(clips);
    return group;
}

Ref<Clip> LoadFirstClip(AssetFile& file) {
    Ref<AssetGroup> clips = file.Load<AssetGroup>(file.Path);
    return clips && !clips->Members.empty() ? As<Clip>(clips->Members.front()) : nullptr;
}

}  // namespace

Ref<Clip> MakeClip(const GltfFile& file, int animation) {
    const Json& content = file.Content();
    const Json& description = content.at("animations").at(size_t(animation));
    std::vector<std::string> paths = PathsOf(content.at("nodes"));
    Ref<Clip> clip = new Clip;
    for (const Json& channel : description.at("channels")) {
        const Json& target = channel.at("target");
        const std::string property = target.at("path");
        if (!target.contains("node") || property == "weights") continue;
        const std::string& path = paths.at(target["node"].get<size_t>());
        auto track = std::find_if(clip->Tracks.begin(), clip->Tracks.end(),
                                  [&](const ClipTrack& one) { return one.Path == path; });
        if (track == clip->Tracks.end()) track = clip->Tracks.insert(track, {path});

        std::vector<Key> keys =
            ReadKeys(file, description.at("samplers").at(channel.at("sampler").get<size_t>()), property);
        if (!keys.empty()) clip->Length = std::max(clip->Length, keys.back().Time);
        if (property == "rotation") track->Rotation = MakeCurves(keys, 4);
        if (property == "translation") track->Position = MakeCurves(keys, 3);
        if (property == "scale") track->Scale = MakeCurves(keys, 3);
    }
    return clip;
}

void AddAnimationKinds(AssetKinds& kinds) {
    kinds.Add({".gltf", ".glb"}, LoadFirstClip);
    kinds.Add({".gltf", ".glb"}, LoadClips);
}

}  // namespace engine
