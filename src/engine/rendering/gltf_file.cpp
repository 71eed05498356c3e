#include "engine/rendering/gltf_file.h"

#include <cstring>

#include <glm/gtc/type_ptr.hpp>

#include "engine/assets/asset_kinds.h"
#include "engine/assets/text_asset.h"
#include "engine/base/codecs.h"
#include "engine/base/integers.h"
#include "engine/base/json.h"
#include "engine/base/text.h"

namespace engine {

namespace {

uint32_t ReadWord(std::span<const uint8_t> bytes, size_t at) {
    uint32_t word = 0;
    if (at + 4 > bytes.size()) throw std::runtime_error("The glTF file ends too early");
    std::memcpy(&word, &bytes[at], 4);
    return word;
}

// The content of a chunk, which follows a word with its length and a word with its kind.
std::span<const uint8_t> ReadChunk(std::span<const uint8_t> file, size_t at) {
    size_t length = ReadWord(file, at);
    if (length > file.size() - at - 4 || file.size() - at - 4 - length < 4) {
        throw std::runtime_error("The glTF file ends too early");
    }
    return file.subspan(at + 8, length);
}

size_t Number(const Json& object, const char* name, size_t otherwise) {
    auto found = object.find(name);
    return found == object.end() ? otherwise : found->get<size_t>();
}

// One stored number. Whole numbers may stand for fractions: their greatest stands for 1.
template <class Stored, class Number>
Number Convert(const uint8_t* at, bool fraction) {
    Stored stored;
    std::memcpy(&stored, at, sizeof stored);
    if constexpr (std::is_integral_v<Stored> && std::is_floating_point_v<Number>) {
        if (fraction) return std::max(Number(stored) / Number(std::numeric_limits<Stored>::max()), Number(-1));
    }
    if constexpr (std::is_floating_point_v<Stored> && std::is_integral_v<Number>) return Number(ToInt32(stored));
    return Number(stored);
}

std::vector<uint8_t> DecodeData(const std::string& address) {
    std::string bytes = DecodeBase64(std::string_view(address).substr(address.find(',') + 1));
    return {bytes.begin(), bytes.end()};
}

std::vector<uint8_t> ReadAddress(const std::string& address, const AssetFile& file) {
    if (address.starts_with("data:")) return DecodeData(address);
    Ref<TextAsset> beside = file.Load<TextAsset>(DecodeAddress(address));
    if (!beside) throw std::runtime_error("expected the data of the file in " + address);
    return *beside->Bytes;
}

// Whether the client reads the extension, or shows the model without what it tells: lamps, surfaces, pictures of other
// formats, copies.
bool IsKnown(const std::string& extension) {
    return extension == "KHR_mesh_quantization" || extension == "KHR_lights_punctual" ||
           extension == "EXT_mesh_gpu_instancing" || extension.starts_with("KHR_materials_") ||
           extension.find("_texture_") != extension.npos;
}

void RefuseUnknownExtensions(const Json& content) {
    std::vector<std::string> needed = content.value("extensionsRequired", std::vector<std::string>());
    std::erase_if(needed, IsKnown);
    if (needed.empty()) return;
    throw std::runtime_error("The model needs " + Join(needed, ", ") + ", which the client lacks: save it without");
}

}  // namespace

GltfFile::GltfFile(const AssetFile& file) {
    constexpr uint32_t binaryMark = 0x46546C67;  // "glTF"
    std::span<const uint8_t> bytes = file.Bytes, text = bytes, binary;
    if (bytes.size() >= 20 && ReadWord(bytes, 0) == binaryMark) {
        text = ReadChunk(bytes, 12);
        size_t next = 20 + text.size();
        if (next < bytes.size()) binary = ReadChunk(bytes, next);
    }
    m_Content = std::make_shared<Json>(ParseJson({reinterpret_cast<const char*>(text.data()), text.size()}));
    if (Content().is_null()) throw std::runtime_error("expected a glTF file, found an empty one");
    const std::string version = Content().at("asset").at("version");
    if (!version.starts_with("2.")) throw std::runtime_error("expected glTF 2, found glTF " + version);
    RefuseUnknownExtensions(Content());

    for (const Json& buffer : List("buffers")) {
        auto address = buffer.find("uri");
        m_Buffers.push_back(address == buffer.end() ? std::vector<uint8_t>(binary.begin(), binary.end())
                                                    : ReadAddress(address->get<std::string>(), file));
    }
}

const Json& GltfFile::List(const char* name) const {
    static const Json none = Json::array();
    auto found = Content().find(name);
    return found == Content().end() ? none : *found;
}

std::span<const uint8_t> GltfFile::View(int bufferView) const {
    const Json& view = List("bufferViews").at(size_t(bufferView));
    const std::vector<uint8_t>& buffer = m_Buffers.at(view.at("buffer").get<size_t>());
    size_t offset = Number(view, "byteOffset", 0), length = Number(view, "byteLength", 0);
    if (offset > buffer.size() || length > buffer.size() - offset) {
        throw std::runtime_error(fmt::format("glTF buffer view {} leads out of its buffer", bufferView));
    }
    return std::span(buffer).subspan(offset, length);
}

int GltfFile::Width(int accessor) const {
    const std::string type = List("accessors").at(size_t(accessor)).at("type");
    for (auto [name, width] : {std::pair("SCALAR", 1), {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}}) {
        if (type == name) return width;
    }
    throw std::runtime_error("glTF accessors of type " + type + " are not in use");
}

template <class T>
std::vector<T> GltfFile::Read(const Json& place, const Elements& elements) const {
    static const std::map<int, std::pair<size_t, T (*)(const uint8_t*, bool)>> kinds = {
        {5120, {1, Convert<int8_t, T>}},   {5121, {1, Convert<uint8_t, T>}},  {5122, {2, Convert<int16_t, T>}},
        {5123, {2, Convert<uint16_t, T>}}, {5125, {4, Convert<uint32_t, T>}}, {5126, {4, Convert<float, T>}}};

    auto [size, convert] = kinds.at(elements.Component);
    int viewNumber = place.at("bufferView").get<int>();
    std::span<const uint8_t> view = View(viewNumber);
    size_t element = size * elements.Width, start = Number(place, "byteOffset", 0);
    size_t stride = Number(Content()["bufferViews"][size_t(viewNumber)], "byteStride", element);
    if (elements.Count && (stride < element || start > view.size() || view.size() - start < element ||
                           (view.size() - start - element) / stride < elements.Count - 1)) {
        throw std::runtime_error(fmt::format("glTF numbers lead out of their buffer view {}", viewNumber));
    }

    std::vector<T> numbers;
    numbers.reserve(elements.Count * elements.Width);
    for (size_t i = 0; i < elements.Count; ++i) {
        for (size_t j = 0; j < elements.Width; ++j) {
            numbers.push_back(convert(&view[start + i * stride + j * size], elements.Fraction));
        }
    }
    return numbers;
}

template <class T>
std::vector<T> GltfFile::Read(int accessor, int width) const {
    const Json& description = List("accessors").at(size_t(accessor));
    const Elements all{description.at("componentType"), size_t(width), Number(description, "count", 0),
                       description.value("normalized", false)};
    auto sparse = description.find("sparse");
    bool isSparse = sparse != description.end(), hasData = description.contains("bufferView");
    constexpr size_t mostZeros = 1'000'000;
    if (Width(accessor) != width || (!hasData && (!isSparse || all.Count > mostZeros))) {
        throw std::runtime_error(fmt::format("glTF accessor {} should have data of {} numbers each", accessor, width));
    }
    std::vector<T> numbers = hasData ? Read<T>(description, all) : std::vector<T>(all.Count * all.Width);
    if (!isSparse) return numbers;

    // Some elements stand elsewhere, with a list of their numbers.
    Elements some = all;
    some.Count = Number(*sparse, "count", 0);
    const Json& indices = sparse->at("indices");
    std::vector<T> values = Read<T>(sparse->at("values"), some);
    auto value = values.begin();
    for (uint32_t index : Read<uint32_t>(indices, {indices.at("componentType"), 1, some.Count})) {
        if (index >= all.Count) throw std::runtime_error(fmt::format("glTF accessor {} changes too much", accessor));
        std::copy_n(value, width, numbers.begin() + ptrdiff_t(index * all.Width));
        value += width;
    }
    return numbers;
}

template std::vector<float> GltfFile::Read(int accessor, int width) const;
template std::vector<uint32_t> GltfFile::Read(int accessor, int width) const;

std::vector<Vector3> GltfFile::Points(int accessor) const {
    std::vector<float> numbers = Floats(accessor, 3);
    std::vector<Vector3> points;
    for (size_t i = 0; i < numbers.size(); i += 3) {
        points.push_back(Mirrored(Vector3(numbers[i], numbers[i + 1], numbers[i + 2])));
    }
    return points;
}

std::vector<Quaternion> GltfFile::Rotations(int accessor) const {
    std::vector<float> numbers = Floats(accessor, 4);
    std::vector<Quaternion> rotations;
    for (size_t i = 0; i < numbers.size(); i += 4) {
        rotations.push_back(Mirrored(Quaternion(numbers[i], numbers[i + 1], numbers[i + 2], numbers[i + 3])));
    }
    return rotations;
}

std::vector<glm::mat4> GltfFile::Matrices(int accessor) const {
    std::vector<float> numbers = Floats(accessor, 16);
    std::vector<glm::mat4> matrices;
    for (size_t i = 0; i < numbers.size(); i += 16) matrices.push_back(Mirrored(glm::make_mat4(&numbers[i])));
    return matrices;
}

glm::mat4 GltfFile::Mirrored(const glm::mat4& matrix) {
    glm::mat4 mirror(1);
    mirror[0][0] = -1;
    return mirror * matrix * mirror;
}

Color GltfFile::Seen(const Color& light) {
    auto see = [](float part) {
        return part <= 0.0031308f ? part * 12.92f : 1.055f * std::pow(part, 1 / 2.4f) - 0.055f;
    };
    return {see(light.r), see(light.g), see(light.b), light.a};
}

std::vector<uint8_t> GltfFile::Picture(int image) const {
    const Json& description = List("images").at(size_t(image));
    if (auto address = description.find("uri"); address != description.end()) {
        return DecodeData(address->get<std::string>());
    }
    std::span<const uint8_t> view = View(description.at("bufferView").get<int>());
    return {view.begin(), view.end()};
}

Json GltfFile::SurfaceOf(const Json& material) {
    const Json older = material.value(Json::json_pointer("/extensions/KHR_materials_pbrSpecularGlossiness"), Json());
    if (older.is_null()) return material.value("pbrMetallicRoughness", Json::object());
    Json surface = Json::object();
    for (auto [name, oldName] : {std::pair("baseColorFactor", "diffuseFactor"), {"baseColorTexture", "diffuseTexture"}})
        if (auto found = older.find(oldName); found != older.end()) surface[name] = *found;
    return surface;
}

void GltfFile::CheckDepth(int depth) {
    if (depth > 200) throw std::runtime_error("expected glTF nodes of at most 200 levels, found deeper ones");
}

std::string GltfFile::NameOf(size_t node) const {
    std::string name = List("nodes").at(node).value("name", "");
    // A clip would take a node without a name for the figure itself.
    return name.empty() ? fmt::format("Node {}", node) : name;
}

GltfFile::Placement GltfFile::PlacementOf(size_t node) const {
    const Json& description = List("nodes").at(node);
    auto numbers = [&](const char* name) { return description.value(name, std::vector<float>()); };
    Placement placement;
    if (std::vector<float> matrix = numbers("matrix"); matrix.size() == 16) {
        const glm::mat4 axes = Mirrored(glm::make_mat4(matrix.data()));
        const Quaternion turn = Quaternion::OfAxes(axes);
        // A mirrored node has a width below 0.
        const float width = Dot(glm::vec3(axes[0]), turn * Vector3::Right);
        placement = {glm::vec3(axes[3]), turn, {width, glm::length(axes[1]), glm::length(axes[2])}};
    }
    if (std::vector<float> at = numbers("translation"); at.size() == 3)
        placement.Position = Mirrored(Vector3(at[0], at[1], at[2]));
    if (std::vector<float> turn = numbers("rotation"); turn.size() == 4)
        placement.Rotation = Mirrored(Quaternion(turn[0], turn[1], turn[2], turn[3]));
    if (std::vector<float> scale = numbers("scale"); scale.size() == 3)
        placement.Scale = {scale[0], scale[1], scale[2]};
    return placement;
}

}  // namespace engine
