#pragma once

#include <memory>
#include <vector>

#include "engine/base/value.h"
#include "engine/maths/curve.h"
#include "engine/objects/component.h"
#include "engine/widgets/bitmap_font.h"
#include "engine/widgets/label.h"

// Short texts over an object, such as damage: each one grows, stays, then drifts and fades. Their labels are used
// again.
class UIHUDFloat final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    struct Entry {
        // When the text began, in real time, and how long it stays before it moves.
        float time = 0, stay = 0;
        float offsetX = 0, offsetY = 0;
        // 0 for a text that is no number.
        float val = 0;
        // The number, the word to its left, and the bonus above it.
        Ref<engine::Label> label, strlabel, teamExpLabel;
        float scale = 0;
        // How far the number is moved to the left.
        float txtoffsetX = 0;

        float movementStart() const { return time + stay; }
    };
    using EntryPointer = std::shared_ptr<Entry>;

    // Older templates set this font; it becomes one of the other two.
    Ref<engine::BitmapFont> font;
    // The number prefers the bitmap font, the bonus the other one.
    Ref<engine::BitmapFont> bitmapFont;
    Ref<engine::OutlineFont> trueTypeFont;
    int fontSize = 20;
    engine::FontStyle fontStyle = engine::FontStyle::Normal;
    bool applyGradient = false;
    engine::Color gradientTop = engine::Color::White, gradienBottom{0.7f, 0.7f, 0.7f};
    engine::Color labelColor = engine::Color::Red;
    float stayDuration = 0;
    // How the bonus is drawn.
    engine::TextEffect effect = engine::TextEffect::None;
    engine::Color effectColor = engine::Color::Black;
    // The offsets run over the time since the movement began; the scale runs over the text's age.
    engine::Curve offsetCurveX{{{0, 0}, {1, 50}}};
    engine::Curve offsetCurveY{{{0, 0}, {0.5f, 100}, {1, 0}}};
    engine::Curve alphaCurve{{{0.5f, 1}, {1, 0}}};
    engine::Curve scaleCurve{{{0, 0}, {0.25f, 1}}};

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

    // A float or a 32-bit integer is shown rounded, anything else as its text.
    void Add(const engine::Value& numobj, const engine::Value& strobj, const engine::Value& teamExpObj);
    void Add(const engine::Value& obj, const engine::Value& strobj, const engine::Color& c, float stay,
             const engine::Value& teamExpObj);
    EntryPointer Create();
    void Delete(EntryPointer ent);
    // Ends all texts.
    void Clear();
    static int Comparison(const EntryPointer& a, const EntryPointer& b);
    bool isVisible() const { return !mList.empty(); }

    // The font that the template has, of whichever kind.
    Ref<engine::Object> ambigiousFont() const;
    void SetAmbigiousFont(const Ref<engine::Object>& value);
    void OnLoadFont(const Ref<engine::Object>& atlas, const engine::Value& obj);

 private:
    EntryPointer Build();
    Ref<engine::Label> AddLabel(engine::Pivot pivot, engine::TextAlignment alignment, bool prefersBitmap);
    void Move(Entry& entry, float now) const;

    std::vector<EntryPointer> mList, mUnused;
    // How many entries were ever built; it gives their labels their names.
    int counter = 0;
    // A text ends so many seconds after it has begun to move: the length of the longest curve.
    float m_Life = 0;
};
