/*
 * Builds labels by font name and fills them with numbers or language-specific words. NumberFont
 * creates its label once through FONTS::create and afterwards changes only the text, so the look
 * given at construction governs each later setString. localize instead swaps a whole label for a
 * new one in the same parent, and callers must go on with the pointer it returns.
 */
#include "src/UI/NumberFont.h"

#include "engine/App.h"
#include "engine/render/Fonts.h"
#include "src/Common/Fonts.h"
#include "src/Common/RavoState.h"
#include "src/Common/ScriptErrorMsg.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

Own<Label> FONTS::create(std::string_view font, std::string_view text, float size) {
    if (font == "sys") return size > 0 ? Label::system(text, size) : Label::system(text);
    const bool bitmap = font.find(".fnt") != std::string_view::npos;
    if (!app().fonts().has(font)) {
        if (state().appDebugMode)
            scriptError((bitmap ? "[error]: not find fnt " : "[error]: not find ttf ") + std::string(font));
        // The requested size is dropped here, so the fallback is 30 whatever the caller asked for.
        return Label::system(text, 30);
    }
    return bitmap ? Label::bitmap(font, text) : Label::ttf(font, size, text);
}

NumberFont::NumberFont(std::string_view font, NumberLook look, const Value& value) : _look(std::move(look)) {
    _label = addChild(FONTS::create(font, {}, _look.fontSize));
    if (value) setString(value);
}

std::string NumberFont::setString(const Value& value) {
    std::string text = int2String(value);
    if (_look.formatCount) {
        // An empty text stays empty instead of being formatted as a number. This branch comes
        // first, so formatCount also wins over isNormal.
        if (!text.empty()) text = FONTS::formatByCount4(value.asNumber(), *_look.formatCount, true);
    } else if (!_look.isNormal) {
        text = _look.prev + FONTS::format(value.asNumber(), _look.showAll);
    }
    _label->setText(text);
    return text;
}

namespace {

struct FixedLabel {
    std::string_view language;
    int index;
    std::string_view text;
    Vec2 offset;
};
constexpr FixedLabel kFixedLabels[] = {
    {LANGUAGE::GERMAN, 1, "spin_german", {10, 0}},
    {LANGUAGE::GERMAN, 2, "buy_german", {}},
};

}

Label* localize(Label& english, int index) {
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    const auto* found = std::ranges::find_if(
        kFixedLabels, [&](const FixedLabel& each) { return each.language == language && each.index == index; });
    // Without a parent there is nowhere to put a replacement, so the English label stays.
    if (found == std::end(kFixedLabels) || !english.parent()) return &english;

    auto label = FONTS::create(english.fontFile().empty() ? "sys" : english.fontFile(), found->text);
    label->setPosition(english.position() + found->offset);
    label->setName(english.name());
    label->setTag(english.tag());
    Label* shown = english.parent()->addChild(std::move(label));
    // This comes last because english may not outlive its removal: its font, position, name, tag
    // and parent are read before.
    english.removeFromParent();
    return shown;
}

}
