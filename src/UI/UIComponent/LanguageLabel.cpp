/*
 * Builds a text for the current language and writes it on a label, shrunk to the width allowed.
 * The scale found when the component is attached is the origin from which each fit starts. The
 * first setStringConfig registers with the LanguageController, and from then on a change of
 * language, text or letter case goes through show(), which sets font version and text and then
 * fits. Setters that need a Label do nothing on another kind of node.
 */
#include "src/UI/UIComponent/LanguageLabel.h"

#include "src/Common/FormatText.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

namespace {

/// Only Latin letters have capitals: ASCII, and the accented ones, which are two bytes from C3 A0 on.
std::string upperCase(std::string text) {
    for (size_t i = 0; i < text.size(); ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        // These small letters lie 0x20 above their capitals: C3 A9 (é) becomes C3 89 (É). B7 is
        // the division sign and no letter. BF (ÿ) is left out because its capital isn't 0x20 below
        // it.
        const bool accented = i > 0 && text[i - 1] == '\xC3' && byte >= 0xA0 && byte <= 0xBE && byte != 0xB7;
        if (accented || (byte >= 'a' && byte <= 'z')) text[i] = static_cast<char>(byte - 0x20);
    }
    return text;
}

}

std::string LanguageText::text() const {
    auto& languages = LanguageController::getInstance();
    if (!string_key.empty()) {
        // A copy, because the keys in string_value must survive: each change of language looks
        // them up anew.
        std::vector<Value> values = string_value;
        // There may be fewer flags than values; a value without a flag goes in as it is.
        for (size_t i = 0; i < std::min(values.size(), string_value_language.size()); ++i)
            if (string_value_language[i]) values[i] = languages.getLanguageString(values[i].text());
        std::string text = languages.getLanguageString(string_key, values);
        return string_format.empty() ? text : formatText(string_format, std::vector<Value>{text});
    }
    // string_base is reached only when the list has neither the current language nor English.
    for (const std::string_view language : {std::string_view(languages.getLanguageKey()), LANGUAGE::ENGLISH})
        if (const auto own = string_list.find(language); own != string_list.end()) return own->second;
    return string_base;
}

void LanguageLabel::attached() { _scale = node().scale(); }

// Only the first call registers a callback; later ones just redraw, so callbacks don't pile up on
// the node.
LanguageLabel& LanguageLabel::setStringConfig(LanguageText text) {
    _text = std::move(text);
    // Asked for a text for the first time, it follows the language from now on.
    if (!std::exchange(_follows, true))
        LanguageController::getInstance().updateLanguageByFunc(node(), [this](std::string_view) { show(); });
    else
        show();
    return *this;
}

LanguageLabel& LanguageLabel::setStringCase(LANGUAGE_STRING_CASE letters) {
    _case = letters;
    // Before the first setStringConfig, _text is empty, and showing it would wipe the words that
    // the layout put there.
    if (_follows) show();
    return *this;
}

void LanguageLabel::show() {
    Label* label = this->label();
    if (!label) return;
    const std::string& language = LanguageController::getInstance().getLanguageKey();
    // Must come before fit(), since the font version changes how wide the letters are.
    label->setFontVersion(language == LANGUAGE::GERMAN && _wideIn != language ? 1 : 0);
    const std::string text = _text.text();
    label->setText(_case == LANGUAGE_STRING_CASE::UPPER ? upperCase(text) : text);
    fit();
}

void LanguageLabel::fit() {
    const float width = node().size().width;
    // The limit is compared with the width at origin scale: 200 wide at 0.72 is 144, so a limit of
    // 140 gives 140 / 144, about 0.97. Starting from _scale and not from the current scale keeps
    // repeated fits from adding up. Without a limit or a width the factor is 1.
    const float fits = _maxWidth > 0 && width > 0 ? std::min(1.0f, _maxWidth / (width * _scale.x)) : 1;
    node().setScale({_scale.x * fits, _scale.y * fits});
}

LanguageLabel& LanguageLabel::setOriginMaxWidth(float width) { return _maxWidth = width, fit(), *this; }

LanguageLabel& LanguageLabel::setOriginMaxScale(float scale) { return _scale = {scale, scale}, fit(), *this; }

LanguageLabel& LanguageLabel::setOriginLineHeight(float height) {
    if (label()) label()->setLineHeight(height);
    return *this;
}

LanguageLabel& LanguageLabel::setOriginHAlignment(Align align) {
    if (label()) label()->setAlign(align);
    return *this;
}

LanguageLabel& LanguageLabel::setOriginOffset(Vec2 offset) {
    // Takes the previous offset back in the same step: from y 50 an offset of -10 gives 40, and
    // the same offset again leaves it at 40.
    node().setPosition(node().position() + offset - std::exchange(_offset, offset));
    return *this;
}

LanguageLabel& LanguageLabel::setOriginFntColor(Color color) {
    if (label()) label()->setTextColor(color);
    return *this;
}

LanguageLabel& LanguageLabel::setTTFStroke(Color color, float width) {
    // A bitmap font has its outline painted in.
    if (label() && label()->fontFile().ends_with(".ttf")) label()->setOutline(color, width);
    return *this;
}

LanguageLabel& LanguageLabel::setIgnoreTTFVersion(std::string_view language, int version) {
    // Holds one language: a second call replaces the first, and a version other than 1 clears it.
    _wideIn = version == 1 ? language : "";
    if (_follows) show();
    return *this;
}

Size LanguageLabel::getLanguageSize() const {
    const Size size = node().size();
    return {size.width * node().scale().x, size.height * node().scale().y};
}

void LanguageLabel::setLetterColor(size_t index, Color color) {
    if (label()) label()->setLetterColor(index, color);
}

}
