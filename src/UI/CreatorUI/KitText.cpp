/*
 * Builds labels from a fixed table of styles, fills them with words and keeps them inside a box. A
 * style asked for by a record is checked first and reported when unknown; the plain overload
 * throws instead, so a wrong name in code shows at once. Words that differ by language and the
 * size limit are attached to the finished label as components, and the limit is measured again on
 * each update, so it also holds for text set later.
 */
#include "src/UI/CreatorUI/KitText.h"

#include "src/Common/DataFile.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace ravo {

namespace {

struct TextStyle {
    std::string_view name, font;
    float size;
    Color color = {};
    bool shadow = false;
};

constexpr TextStyle kTextStyles[] = {
    {"title", "kit/fonts/gold.fnt", 54},
    {"amount", "kit/fonts/gold.fnt", 40},
    {"heading", "kit/fonts/white.fnt", 34},
    {"number", "kit/fonts/white.fnt", 26},
    {"body", "fonts/text.ttf", 26, {}, true},
    {"note", "fonts/text.ttf", 20, {255, 236, 190, 255}, true},
    {"ink", "fonts/text.ttf", 24, {74, 34, 20, 255}},
    {"green", "commonButtons/btn_fonts_v2/common_btn_green_fnt.fnt", 40},
    {"blue", "commonButtons/btn_fonts_v2/common_btn_blue_fnt.fnt", 40},
    {"pink", "commonButtons/btn_fonts_v2/common_btn_pink_fnt.fnt", 40},
    {"yellow", "commonButtons/btn_fonts_v2/common_btn_yellow_fnt.fnt", 40},
    {"red", "commonButtons/btn_fonts_v2/common_btn_red_fnt.fnt", 40},
    {"purple", "commonButtons/btn_fonts_v2/common_btn_purple_fnt.fnt", 40},
    {"gray", "kit/fonts/white.fnt", 40},
};

/// Shrinks a label that is too large. A scale that code gives it counts as its full one.
class SizeKeeper : public Component {
public:
    explicit SizeKeeper(Size most) : _most(most) {}

    // A scale other than the one set here last came from other code and becomes the new full
    // scale. Measuring from the full scale lets the label grow back: at most 200 wide, a text of
    // 400 gets 200 / 400 = 0.5, and a later text of 100 gets 1 again.
    void update(double) override {
        if (node().scale() != _shrunk) _full = node().scale();
        const Size size = node().size();
        const auto share = [](float most, float length) { return length > most ? most / length : 1; };
        const float fits =
            std::min(share(_most.width, size.width * _full.x), share(_most.height, size.height * _full.y));
        // One factor for both axes, the smaller of the two, keeps the proportions of the letters.
        _shrunk = {_full.x * fits, _full.y * fits};
        if (node().scale() != _shrunk) node().setScale(_shrunk);
    }

private:
    Size _most;
    Vec2 _full{1, 1}, _shrunk{1, 1};
};

}

Own<Label> makeStyledLabel(const Fields& fields, std::string_view style, float size) {
    const bool isKnown = std::ranges::count(kTextStyles, style, &TextStyle::name) > 0;
    if (!isKnown) fields.place().fault("unknown text style \"{}\"", style);
    // An unknown name falls back to the first row, "title", so the overload below can't throw
    // here.
    return makeStyledLabel(isKnown ? style : kTextStyles[0].name, size);
}

Own<Label> makeStyledLabel(std::string_view name, float size) {
    const TextStyle* style = std::ranges::find(kTextStyles, name, &TextStyle::name);
    if (style == std::end(kTextStyles)) throw std::invalid_argument(fmt::format("no text style \"{}\"", name));
    if (size <= 0) size = style->size;
    auto label = style->font.ends_with(".fnt") ? Label::bitmap(style->font) : Label::ttf(style->font, size);
    label->setFontSize(size);
    label->setTextColor(style->color);
    if (style->shadow) label->setShadow({10, 4, 30, 200}, {0, -2}, 1);
    label->setAlign(Align::Center);
    label->setAnchor({0.5f, 0.5f});
    return label;
}

void setLabelWords(Label& label, Fields& fields, std::string_view key) {
    const Value& words = fields.any(key);
    // Anything but a map is taken as the words themselves.
    if (!words.isMap()) return label.setText(words.asText());
    Fields given(words, fields.place());
    LanguageText text{.string_key = given.text("key")};
    // Only the languages that the record has are entered.
    for (const std::string_view language : LANGUAGE::ALL)
        if (given.has(language)) text.string_list.emplace(language, given.text(language));
    given.done();
    ctorUIComponent<LanguageLabel>(&label).setStringConfig(std::move(text));
}

// A width of 0 or less would scale the label to nothing or mirror it, so it counts as 1. An
// infinite height never shrinks anything, since no length exceeds it.
void keepLabelWithin(Label& label, float width, float height) {
    label.addComponent<SizeKeeper>(Size{std::max(width, 1.f), height});
}

}
