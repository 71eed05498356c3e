#include "engine/widgets/outline_font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/assets/asset_kinds.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/rendering/texture.h"

namespace engine {

namespace {

constexpr int FirstSide = 512, GreatestSide = 4096;

// FreeType counts in 64ths of a pixel.
float Pixels(FT_Pos value) {
    return float(value) / 64;
}

struct Library {
    Library() { FT_Init_FreeType(&Handle); }
    ~Library() { FT_Done_FreeType(Handle); }
    FT_Library Handle = nullptr;
};
// The library is shared by the fonts, which outlive the singletons of the run.
std::shared_ptr<Library> OpenLibrary() {
    auto& library = Single<std::shared_ptr<Library>>();
    if (!library) library = std::make_shared<Library>();
    return library;
}

bool HasNoInk(char32_t letter) {
    return letter <= U' ' || letter == 0xA0 || letter == 0x3000;
}

}  // namespace

struct OutlineFont::Face {
    std::shared_ptr<engine::Library> Library = OpenLibrary();
    std::vector<uint8_t> File;  // the face reads from it as long as it lives
    FT_Face Handle = nullptr;

    ~Face() {
        if (Handle) FT_Done_Face(Handle);
    }

    // The outline of the letter, in its style, is in the face's slot afterwards.
    FT_GlyphSlot Load(char32_t letter, float size, FontStyle style) {
        FT_Set_Char_Size(Handle, 0, FT_F26Dot6(size * 64), 0, 0);
        if (FT_Load_Char(Handle, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return nullptr;
        FT_GlyphSlot slot = Handle->glyph;
        if (style == FontStyle::Bold || style == FontStyle::BoldAndItalic) {
            FT_Pos strength = FT_Pos(size * 64 / 24);
            FT_Outline_Embolden(&slot->outline, strength);
            if (slot->advance.x) slot->advance.x += strength;
        }
        if (style == FontStyle::Italic || style == FontStyle::BoldAndItalic) {
            FT_Matrix slant{0x10000, 0x3333, 0, 0x10000};
            FT_Outline_Transform(&slot->outline, &slant);
        }
        return slot;
    }

    // From the bottom of the line up to the baseline, so that the letters lie in the middle of the line.
    int Baseline(float size) const {
        const FT_Size_Metrics& metrics = Handle->size->metrics;
        return int(std::lround((size - Pixels(metrics.ascender + metrics.descender)) / 2));
    }
};

OutlineFont::OutlineFont() = default;
OutlineFont::~OutlineFont() = default;

OutlineFont::OutlineFont(const std::string& name, std::vector<uint8_t> file) {
    Name = name;
    auto face = std::make_unique<Face>();
    face->File = std::move(file);
    FT_Error error =
        FT_New_Memory_Face(face->Library->Handle, face->File.data(), FT_Long(face->File.size()), 0, &face->Handle);
    if (error)
        LogError("Font \"" + name + "\" cannot be read: expected a TrueType or OpenType font");
    else
        m_Face = std::move(face);
}

OutlineFont::Letter& OutlineFont::Find(char32_t letter, int size, FontStyle style) {
    uint64_t key = uint64_t(letter) << 32 | uint64_t(size) << 2 | uint64_t(style);
    auto [found, isNew] = m_Letters.try_emplace(key);
    Letter& entry = found->second;
    if (!isNew) return entry;
    if (m_Face) {
        if (FT_GlyphSlot slot = m_Face->Load(letter, float(size), style)) entry.Glyph.Advance = Pixels(slot->advance.x);
    } else {
        entry.Glyph.Advance = float(size) / 2;
        if (!HasNoInk(letter)) {
            entry.Glyph.Sides = {0, 0, float(size) / 2, float(size)};
            entry.Glyph.Coordinates = {0, 0, 1, 1};
        }
        entry.Drawn = true;
    }
    return entry;
}

float OutlineFont::Advance(char32_t letter, int size, FontStyle style) {
    return Find(letter, size, style).Glyph.Advance;
}

const Glyph& OutlineFont::Draw(char32_t letter, int size, FontStyle style) {
    const float fineness = Single<Fonts>().Fineness();
    if (std::exchange(m_Fineness, fineness) != fineness && m_Texture) BeginTexture(m_Texture->Width());
    Letter& found = Find(letter, size, style);
    if (!found.Drawn) Paint(letter, size, style, found);
    return found.Glyph;
}

void OutlineFont::Paint(char32_t letter, int size, FontStyle style, Letter& drawn) {
    const float fineSize = float(size) * m_Fineness;
    FT_GlyphSlot slot = m_Face->Load(letter, fineSize, style);
    if (!slot || FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return;
    const FT_Bitmap& bitmap = slot->bitmap;
    int width = int(bitmap.width), height = int(bitmap.rows);
    bool fits = width > 0 && height > 0 && std::max(width, height) < GreatestSide;
    auto [x, y] = fits ? TakePlace(width, height) : std::pair(0, 0);
    drawn.Drawn = true;
    if (!fits) return;

    std::vector<Color32> pixels;
    for (int row = height - 1; row >= 0; --row) {
        const uint8_t* line = bitmap.buffer + row * bitmap.pitch;
        for (int column = 0; column < width; ++column) pixels.emplace_back(255, 255, 255, line[column]);
    }
    m_Texture->SetPart(x, y, width, pixels);
    m_Texture->Upload();

    float left = float(slot->bitmap_left), top = float(m_Face->Baseline(fineSize) + slot->bitmap_top);
    float side = float(m_Texture->Width());
    drawn.Glyph.Sides = Vector4(left, top - float(height), left + float(width), top) * (1 / m_Fineness);
    drawn.Glyph.Coordinates = {float(x) / side, float(y) / side, float(x + width) / side, float(y + height) / side};
}

std::pair<int, int> OutlineFont::TakePlace(int width, int height) {
    // Letters stand in rows, with a pixel between them so that they do not run into each other.
    while (true) {
        int side = m_Texture ? m_Texture->Width() : 0;
        if (m_NextX + width >= side) {
            m_RowY += m_RowHeight;
            m_NextX = m_RowHeight = 0;
        }
        if (width < side && m_RowY + height < side) break;
        EnlargeTexture();
    }
    std::pair place(m_NextX, m_RowY);
    m_NextX += width + 1;
    m_RowHeight = std::max(m_RowHeight, height + 1);
    return place;
}

void OutlineFont::EnlargeTexture() {
    if (m_Texture) ++Single<Fonts>().TextureVersion;
    BeginTexture(m_Texture ? std::min(m_Texture->Width() * 2, GreatestSide) : FirstSide);
}

void OutlineFont::BeginTexture(int side) {
    Destroy(m_Texture);
    m_Texture = new engine::Texture(side, side);
    m_Texture->Name = Name;
    for (auto& [key, letter] : m_Letters) letter.Drawn = false;
    m_NextX = m_RowY = m_RowHeight = 0;
}

void AddFontKinds(AssetKinds& kinds) {
    kinds.Add<OutlineFont>({".ttf", ".ttc", ".otf"}, [](AssetFile& file) -> Ref<OutlineFont> {
        return new OutlineFont(file.Name, std::move(file.Bytes));
    });
}

Ref<OutlineFont> Fonts::BuiltIn() {
    if (!m_BuiltIn) m_BuiltIn = new OutlineFont;
    return m_BuiltIn;
}

void Fonts::SetFineness(float fineness) {
    if (std::exchange(m_Fineness, fineness) != fineness) ++TextureVersion;
}

void Fonts::UseSystemFont(const std::string& file) {
    std::vector<std::string> places = {
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
        "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc",
        "/system/fonts/NotoSansCJK-Regular.ttc",
        "/system/fonts/DroidSansFallback.ttf",
    };
    if (!file.empty()) places = {file};
    for (const std::string& place : places) {
        auto bytes = File::TryReadBytes(place);
        if (!bytes) continue;
        m_BuiltIn = new OutlineFont(place, std::move(*bytes));
        return;
    }
    LogWarning("There is no font at " + fmt::format("{}", fmt::join(places, ", ")) +
               ": letters show as blocks. On Debian the package fonts-wqy-microhei has one");
}

}  // namespace engine
