#include "engine/rendering/texture.h"

#include <future>

#include <stb_image.h>
#include <stb_image_resize.h>
#include <stb_rect_pack.h>

#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/rendering/jpeg.h"

namespace engine {

namespace {

constexpr int GreatestSide = 16384;
// A copy that has missed more writes than these is written as a whole.
constexpr size_t MostParts = 1024;

// Stands in for a picture that cannot be read.
std::vector<Color32> Chequered(int width, int height) {
    std::vector<Color32> pixels;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) pixels.push_back((x ^ y) & 4 ? Color32(255, 0, 255) : Color32(0, 0, 0));
    }
    return pixels;
}

bool IsPng(const std::vector<uint8_t>& file) {
    return file.size() >= 4 && std::memcmp(file.data(), "\x89PNG", 4) == 0;
}

// Rows from the top; none when the file is damaged.
std::vector<Color32> DecodePng(const std::vector<uint8_t>& file) {
    int width, height, channels;
    std::unique_ptr<uint8_t, void (*)(void*)> rows(
        stbi_load_from_memory(file.data(), int(file.size()), &width, &height, &channels, 4), stbi_image_free);
    if (!rows) return {};
    auto* first = reinterpret_cast<const Color32*>(rows.get());
    return {first, first + size_t(width) * size_t(height)};
}

// The name of a format that models bring and the client can't read; empty for any other.
std::string_view OtherFormatOf(const std::vector<uint8_t>& file) {
    const std::string_view bytes(reinterpret_cast<const char*>(file.data()), file.size());
    constexpr struct {
        size_t At;
        std::string_view Mark, Name;
    } formats[] = {{8, "WEBP", "WebP"},     {1, "KTX 20", "KTX2"}, {0, "DDS ", "DDS"},
                   {4, "ftypavif", "AVIF"}, {0, "GIF8", "GIF"},    {0, "BM", "BMP"}};
    for (const auto& format : formats) {
        if (bytes.size() > format.At && bytes.substr(format.At).starts_with(format.Mark)) return format.Name;
    }
    return "";
}

// What is wrong with the file; empty when nothing is.
std::string ReadSize(const std::vector<uint8_t>& file, int& width, int& height) {
    // One bit for each pixel, packed as tightly as can be.
    constexpr size_t MostPixelsInAByte = 8 * 1032;
    if (file.empty()) return "there is no such file";
    int channels;
    bool known = IsPng(file) ? stbi_info_from_memory(file.data(), int(file.size()), &width, &height, &channels)
                             : ReadJpegSize(file, width, height);
    if (!known) {
        const std::string_view format = OtherFormatOf(file);
        return format.empty() ? "expected PNG or JPEG" : fmt::format("expected PNG or JPEG, found {}", format);
    }
    if (width < 1 || height < 1 || width > GreatestSide || height > GreatestSide)
        return "its sides may have " + std::to_string(GreatestSide) + " pixels";
    return size_t(width) * size_t(height) > file.size() * MostPixelsInAByte ? "it is damaged" : "";
}

// A place for each size, in a picture of these sides; false when they do not all fit.
bool Place(std::vector<stbrp_rect>& places, int width, int height) {
    std::vector<stbrp_node> nodes(static_cast<size_t>(width));
    stbrp_context context;
    stbrp_init_target(&context, width, height, nodes.data(), width);
    return stbrp_pack_rects(&context, places.data(), int(places.size()));
}

std::vector<Color32> Resized(const std::vector<Color32>& pixels, int width, int height, int newWidth, int newHeight) {
    if (width == newWidth && height == newHeight) return pixels;
    std::vector<Color32> resized(size_t(newWidth) * size_t(newHeight));
    stbir_resize_uint8(&pixels[0].r, width, height, 0, &resized[0].r, newWidth, newHeight, 0, 4);
    return resized;
}

}  // namespace

// A picture as its file holds it, for all textures that show it.
class PictureFile final : public Referable {
 public:
    // The one that holds these bytes already, if there is any.
    static std::shared_ptr<PictureFile> Share(const Texture& texture, std::vector<uint8_t> bytes);
    PictureFile(const Texture& texture, std::vector<uint8_t> bytes)
        : m_Name(texture.Name), m_Width(texture.Width()), m_Height(texture.Height()), m_Bytes(std::move(bytes)) {}

    std::vector<Color32> Pixels() { return m_Ahead.valid() ? m_Ahead.get() : Decode(); }
    bool DecodeAhead();

 private:
    std::vector<Color32> Decode() const;

    const std::string m_Name;
    const int m_Width, m_Height;
    const std::vector<uint8_t> m_Bytes;
    // The last member, since its end waits for the thread, which reads the others.
    std::future<std::vector<Color32>> m_Ahead;
};

std::shared_ptr<PictureFile> PictureFile::Share(const Texture& texture, std::vector<uint8_t> bytes) {
    struct Known {
        std::unordered_map<size_t, std::weak_ptr<PictureFile>> ByHash;
    };
    std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    std::weak_ptr<PictureFile>& known = Single<Known>().ByHash[std::hash<std::string_view>()(text)];
    std::shared_ptr<PictureFile> file = known.lock();
    if (file && file->m_Bytes == bytes) return file;
    known = file = std::make_shared<PictureFile>(texture, std::move(bytes));
    return file;
}

bool PictureFile::DecodeAhead() {
    if (!m_Ahead.valid()) m_Ahead = std::async(std::launch::async, [this] { return Decode(); });
    return m_Ahead.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

std::vector<Color32> PictureFile::Decode() const {
    std::vector<Color32> pixels = IsPng(m_Bytes) ? DecodePng(m_Bytes) : ReadJpeg(m_Bytes);
    if (pixels.empty()) {
        LogError("Picture \"" + m_Name + "\" cannot be read: it is damaged");
        return Chequered(m_Width, m_Height);
    }
    auto row = [&](int y) { return pixels.begin() + y * m_Width; };
    for (int y = 0; y < m_Height / 2; ++y) std::swap_ranges(row(y), row(y + 1), row(m_Height - 1 - y));
    return pixels;
}

Texture::Texture(int width, int height)
    : m_Width(width), m_Height(height), m_Pixels(size_t(width) * size_t(height), Color32()) {}

Texture::Texture(const std::string& name, std::vector<uint8_t> file) {
    Name = name;
    std::string reason = ReadSize(file, m_Width, m_Height);
    if (reason.empty()) {
        m_File = PictureFile::Share(*this, std::move(file));
        return;
    }
    LogError("Picture \"" + name + "\" cannot be read: " + reason);
    m_Width = m_Height = 8;
    m_Pixels = Chequered(m_Width, m_Height);
}

std::vector<Color32> Texture::Pixels() const {
    return m_File ? m_File->Pixels() : m_Pixels;
}

bool Texture::DecodeAhead() {
    return !m_File || m_File->DecodeAhead();
}

Ref<const Referable> Texture::Source() const {
    if (m_File) return m_File.get();
    return this;
}

void Texture::SetPixels(std::vector<Color32> pixels) {
    if (pixels.size() != size_t(m_Width) * size_t(m_Height)) {
        throw std::invalid_argument(
            fmt::format("Texture \"{}\" has {} x {} pixels, not {}", Name, m_Width, m_Height, pixels.size()));
    }
    m_Pixels = std::move(pixels);
    m_File = nullptr;
    ForgetParts();
}

void Texture::SetPart(int left, int bottom, int width, const std::vector<Color32>& pixels) {
    int height = width > 0 ? int(pixels.size()) / width : 0;
    if (left < 0 || bottom < 0 || left + width > m_Width || bottom + height > m_Height) {
        throw std::out_of_range(fmt::format("Texture \"{}\" has {} x {} pixels: {} x {} at ({}, {}) lie beyond", Name,
                                            m_Width, m_Height, width, height, left, bottom));
    }
    if (m_File) SetPixels(Pixels());
    for (int row = 0; row < height; ++row) {
        std::copy_n(pixels.begin() + row * width, width, m_Pixels.begin() + (bottom + row) * m_Width + left);
    }
    m_Parts.push_back({m_Version + 1, {left, bottom, width, height}});
    if (m_Parts.size() <= MostParts) return;
    m_WholeVersion = m_Parts.front().first;
    m_Parts.pop_front();
}

void Texture::ForgetParts() {
    m_Parts.clear();
    m_WholeVersion = m_Version + 1;
}

std::vector<Texture::Part> Texture::ChangedSince(uint32_t version) const {
    if (version < m_WholeVersion) return {{0, 0, m_Width, m_Height}};
    std::vector<Part> parts;
    for (const auto& [shown, part] : m_Parts) {
        if (shown > version) parts.push_back(part);
    }
    return parts;
}

std::vector<Color32> Texture::Pixels(const Part& part) const {
    if (part.Width == m_Width && part.Height == m_Height) return Pixels();
    const std::vector<Color32> decoded = m_File ? Pixels() : std::vector<Color32>();
    const std::vector<Color32>& all = m_File ? decoded : m_Pixels;
    std::vector<Color32> pixels;
    for (int row = part.Bottom; row < part.Bottom + part.Height; ++row) {
        auto first = all.begin() + row * m_Width + part.Left;
        pixels.insert(pixels.end(), first, first + part.Width);
    }
    return pixels;
}

std::vector<Rect> Texture::Pack(const std::vector<Ref<Texture>>& textures) {
    constexpr struct { int Width, Height; } sizes[] = {{1024, 1024}, {2048, 1024}, {2048, 2048}};

    // The smallest size that takes them all; when none does, again with everything half as large.
    std::vector<stbrp_rect> places(textures.size());
    auto fits = [&](int divisor) {
        for (const auto& size : sizes) {
            for (size_t i = 0; i < textures.size(); ++i) {
                auto side = [&](int whole) { return stbrp_coord(whole ? std::max(1, whole / divisor) : 0); };
                const Texture* texture = textures[i].get();
                places[i] = {int(i), texture ? side(texture->m_Width) : 0, texture ? side(texture->m_Height) : 0, 0, 0,
                             0};
            }
            m_Width = size.Width;
            m_Height = size.Height;
            if (Place(places, m_Width, m_Height)) return true;
        }
        return false;
    };
    for (int divisor = 1; !fits(divisor); divisor *= 2) {
    }

    // The blank picture that an atlas begins with is as large: its memory serves again.
    std::vector<Color32> pixels = std::exchange(m_Pixels, {});
    pixels.assign(size_t(m_Width) * size_t(m_Height), Color32());
    std::vector<Rect> shares;
    for (const stbrp_rect& place : places) {
        int x = int(place.x), y = int(place.y), width = int(place.w), height = int(place.h);
        shares.push_back({float(x) / float(m_Width), float(y) / float(m_Height), float(width) / float(m_Width),
                          float(height) / float(m_Height)});
        if (!width || !height) continue;
        const Texture& texture = *textures[size_t(place.id)];
        std::vector<Color32> part = Resized(texture.Pixels(), texture.m_Width, texture.m_Height, width, height);
        for (int row = 0; row < height; ++row) {
            std::copy_n(&part[size_t(row) * size_t(width)], width,
                        &pixels[size_t(y + row) * size_t(m_Width) + size_t(x)]);
        }
    }
    SetPixels(std::move(pixels));
    Upload();
    return shares;
}

}  // namespace engine
