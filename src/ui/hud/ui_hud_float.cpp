/*
 * Shows texts that move, fade and change size along curves, each made of three labels: a number, a
 * word and a bonus. Add takes an Entry from Create, fills it and sorts it into mList; Update then
 * moves the entries and hands those past m_Life to Delete. Deleted entries wait in mUnused, and
 * Create prefers them to building new labels. OnEnable must have run before, since it derives
 * m_Life from the curves and settles the fonts.
 */
#include "ui/hud/ui_hud_float.h"

#include "engine/base/integers.h"
#include "engine/base/text.h"
#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/widgets/widget_tools.h"

using engine::Label;
using engine::Ref;
using engine::Value;
using engine::Vector3;

namespace {

// Lower bound for the curve, so that no label gets a scale of zero. New labels also start with it
// and are practically unseen until Move sizes them.
constexpr float SmallestScale = 0.001f;
// Width reckoned for one character when a number without a word is centred.
constexpr int DigitWidth = 43;
constexpr int BonusFontSize = 34;

// Skips labels that are gone, so callers need no checks of their own.
template <class Visit>
void ForEachLabel(const UIHUDFloat::Entry& entry, const Visit& visit) {
    for (const Ref<Label>& label : {entry.label, entry.strlabel, entry.teamExpLabel}) {
        if (label) visit(*label);
    }
}

}  // namespace

void UIHUDFloat::OnEnable() {
    m_Life = 0;
    for (const engine::Curve* curve : {&offsetCurveX, &offsetCurveY, &alphaCurve, &scaleCurve}) {
        // The last key of the longest curve sets the life: curves ending at 1.0 and 1.5 give 1.5.
        // This expects the keys in order of time.
        if (!curve->Keys().empty()) m_Life = std::max(m_Life, curve->Keys().back().Time);
    }
    // Moves the general font into the field for its kind, then empties it. A wrapped font replaces
    // the outline font and its style, while a bitmap font already chosen is kept.
    if (font && font->Wrapped) {
        trueTypeFont = font->Wrapped;
        fontStyle = font->WrappedStyle;
    } else if (font && !bitmapFont) {
        bitmapFont = font;
    }
    font = nullptr;
}

void UIHUDFloat::OnDisable() {
    // Entries whose number label is gone are dropped for good; the others are switched off and
    // come back with the next Update.
    std::erase_if(mList, [](const EntryPointer& entry) { return !entry->label; });
    for (const auto& entry : mList) ForEachLabel(*entry, [](Label& label) { label.SetEnabled(false); });
}

void UIHUDFloat::Update() {
    if (mList.empty()) return;
    float now = engine::App::Get().Clock.RealTime();
    // Runs backwards because Delete removes the entry from mList; the indices still to be visited
    // stay valid.
    for (size_t i = mList.size(); i-- > 0;) {
        Move(*mList[i], now);
        if (now - mList[i]->movementStart() > m_Life)
            Delete(mList[i]);
        else
            ForEachLabel(*mList[i], [](Label& label) { label.SetEnabled(true); });
    }
}

void UIHUDFloat::Move(Entry& entry, float now) const {
    float moved = now - entry.movementStart();
    entry.offsetX = offsetCurveX.Evaluate(moved);
    entry.offsetY = offsetCurveY.Evaluate(moved);
    // The scale runs from the moment the text was made, the other curves from movementStart.
    entry.scale = std::max(SmallestScale, scaleCurve.Evaluate(now - entry.time));
    float alpha = alphaCurve.Evaluate(moved);
    ForEachLabel(entry, [&](Label& label) {
        label.SetAlpha(alpha);
        label.Placement().SetLocalScale(Vector3::One * entry.scale);
    });
    // Only the number is shifted for centring. The bonus gets no place here because it is anchored
    // to the number.
    if (entry.label) entry.label->Placement().SetLocalPosition({entry.offsetX - entry.txtoffsetX, entry.offsetY, 0});
    if (entry.strlabel) entry.strlabel->Placement().SetLocalPosition({entry.offsetX, entry.offsetY, 0});
}

void UIHUDFloat::Add(const Value& numobj, const Value& strobj, const Value& teamExpObj) {
    Add(numobj, strobj, labelColor, stayDuration, teamExpObj);
}

void UIHUDFloat::Add(const Value& obj, const Value& strobj, const engine::Color& c, float stay,
                     const Value& teamExpObj) {
    // While a panel hides the displays no text ends, and a fight would pile them up.
    if (!Running()) return;
    // Other types, wider integers among them, are shown as their own text and leave val at 0.
    bool isNumeric = obj.Is<float>() || obj.Is<int32_t>();
    EntryPointer entry = Create();
    entry->stay = stay;
    entry->val = isNumeric ? obj.ToFloat() : 0;
    ForEachLabel(*entry, [&](Label& label) { label.SetColor(c); });
    // Keeps the number unseen until the first Move sets its alpha from the curve.
    entry->label->SetAlpha(0);

    // Adding 0 takes the sign from a negative zero.
    std::string number = isNumeric ? fmt::format("{:.0f}", std::nearbyint(entry->val) + 0.0f) : obj.ToText();
    std::string word = strobj.ToText();
    entry->label->SetText(number);
    entry->strlabel->SetText(word);
    entry->teamExpLabel->SetText(teamExpObj.ToText());
    // The number starts at the anchor point and the word ends there, so together they meet in the
    // middle. Alone, the number is moved left by half its characters: "1234" gives 2 * 43 = 86,
    // and "12345" also 86, as the division drops the rest.
    entry->txtoffsetX = word.empty() ? float(engine::Utf16Length(number) / 2) * DigitWidth : 0;
    // Has to come after stay is set. Equal starts keep the order in which they were added.
    std::ranges::stable_sort(mList, [](const auto& a, const auto& b) { return Comparison(a, b) < 0; });
}

UIHUDFloat::EntryPointer UIHUDFloat::Create() {
    EntryPointer entry;
    if (mUnused.empty()) {
        entry = Build();
    } else {
        entry = mUnused.back();
        mUnused.pop_back();
        // A fresh depth for the reused labels, as their old one dates from an earlier text.
        int depth = engine::NextDepth(&Host());
        ForEachLabel(*entry, [&](Label& label) {
            label.SetDepth(depth);
            // The label may be a used one: its last size and place must not show for a frame.
            label.Placement().SetLocalScale(Vector3::One * SmallestScale);
            label.Host().SetActive(true);
        });
        entry->txtoffsetX = entry->offsetX = entry->offsetY = 0;
    }
    // Set for new and reused entries alike; a reused one would otherwise count as expired at once.
    entry->time = engine::App::Get().Clock.RealTime();
    mList.push_back(entry);
    return entry;
}

UIHUDFloat::EntryPointer UIHUDFloat::Build() {
    auto entry = std::make_shared<Entry>();
    entry->label = AddLabel(engine::Pivot::Left, engine::TextAlignment::Left, true);
    entry->strlabel = AddLabel(engine::Pivot::Right, engine::TextAlignment::Right, true);
    Ref<Label> bonus = entry->teamExpLabel = AddLabel(engine::Pivot::Center, engine::TextAlignment::Automatic, false);
    bonus->SetFontSize(BonusFontSize);
    bonus->SetFontStyle(engine::FontStyle::Italic);
    bonus->SetAppliesGradient(true);
    bonus->SetEffect(effect);
    // Ties the right and bottom edges of the bonus to the number's label, so it follows wherever
    // Move puts that.
    bonus->RightAnchor = bonus->BottomAnchor = {&entry->label->Placement(), 1, 0};
    bonus->ResetAnchors();
    // Raised once per entry, so its three labels carry the same object name.
    ++counter;
    return entry;
}

Ref<Label> UIHUDFloat::AddLabel(engine::Pivot pivot, engine::TextAlignment alignment, bool prefersBitmap) {
    int depth = engine::NextDepth(&Host());
    Ref<Label> label = engine::SceneObject::Create(std::to_string(counter), &Placement())->Add<Label>();
    label->SetDepth(depth);
    // The bonus prefers the outline font and takes the bitmap font just when there is no other.
    if (bitmapFont && (prefersBitmap || !trueTypeFont))
        label->SetBitmapFont(bitmapFont);
    else
        label->SetOutlineFont(trueTypeFont);
    label->SetFontSize(fontSize);
    label->SetFontStyle(fontStyle);
    label->SetAppliesGradient(applyGradient);
    label->SetGradientTop(gradientTop);
    label->SetGradientBottom(gradienBottom);
    label->SetEffectColor(effectColor);
    label->SetOverflow(engine::Overflow::ResizeFreely);
    label->SetAlignment(alignment);
    label->SetPivot(pivot);
    label->Placement().SetLocalScale(Vector3::One * SmallestScale);
    return label;
}

// The pointer is taken by value on purpose: Update and Clear pass an element of mList itself, and
// a reference to it would change or dangle during the erase.
void UIHUDFloat::Delete(EntryPointer ent) {
    // An entry no longer in the list is ignored, so it cannot get into mUnused twice.
    if (std::erase(mList, ent) == 0) return;
    ForEachLabel(*ent, [](Label& label) { label.Host().SetActive(false); });
    // Incomplete entries are not reused, because Add writes to all three labels without checking
    // them.
    if (ent->label && ent->strlabel && ent->teamExpLabel) mUnused.push_back(ent);
}

void UIHUDFloat::Clear() {
    while (!mList.empty()) Delete(mList.back());
}

// Earlier starts come first. A null entry compares as equal to anything.
int UIHUDFloat::Comparison(const EntryPointer& a, const EntryPointer& b) {
    if (!a || !b) return 0;
    return (a->movementStart() > b->movementStart()) - (a->movementStart() < b->movementStart());
}

// The outline font wins over the bitmap font; the general one is the last resort.
Ref<engine::Object> UIHUDFloat::ambigiousFont() const {
    if (trueTypeFont) return trueTypeFont;
    return bitmapFont ? bitmapFont : font;
}

// Sets the field for the font's kind and leaves the other kind in place, so an outline font set
// earlier still wins in ambigiousFont. An object that is neither changes nothing.
void UIHUDFloat::SetAmbigiousFont(const Ref<engine::Object>& value) {
    if (auto outline = engine::As<engine::OutlineFont>(value))
        trueTypeFont = outline;
    else if (auto bitmap = engine::As<engine::BitmapFont>(value))
        bitmapFont = bitmap;
    else
        return;
    font = nullptr;
}

// A failed load is logged and keeps the present fonts.
void UIHUDFloat::OnLoadFont(const Ref<engine::Object>& atlas, const Value&) {
    if (!atlas) return engine::LogText("当前字体不存在！！！");
    SetAmbigiousFont(atlas);
}
