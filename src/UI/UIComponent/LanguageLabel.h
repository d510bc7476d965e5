#pragma once
#include "engine/scene/Label.h"
#include "src/UI/UIComponent/Attach.h"

#include <map>

namespace ravo {

/// What a label says in each language. Mostly a key alone: {"COMMON_BUTTON.ok"}, or a key and what fills its
/// placeholders: {"LOBBY.header_level", {level}}. Of a text in pieces the first value picks the piece, from 1.
struct LanguageText {
    std::string string_key;
    std::vector<Value> string_value;
    std::string string_format;  ///< "3 %s": the key's text takes the place of its "%s"
    std::string string_base;    ///< without a key: this text, in every language
    std::map<std::string, std::string, std::less<>> string_list;  ///< without a key: by LANGUAGE, else the English one
    std::vector<bool> string_value_language;  ///< beside string_value: true marks a language key, whose text is put in

    std::string text() const;  ///< in the current language; empty when there is none
};

enum class LANGUAGE_STRING_CASE { NORMAL, UPPER };

/// Makes a label follow the player's language, and keeps the text inside its place. Origin values are those of the
/// layout: what a longer text changes is taken back when a shorter one comes.
class LanguageLabel : public Component {
public:
    LanguageLabel& setStringConfig(LanguageText text);
    void resetString() { setStringConfig({}); }
    LanguageLabel& setStringCase(LANGUAGE_STRING_CASE letters);

    LanguageLabel& setOriginMaxWidth(float width);  ///< a wider text shrinks
    LanguageLabel& setOriginMaxScale(float scale);  ///< left out: the scale that the layout gave
    LanguageLabel& setLanguageScale(float scale) { return setOriginMaxScale(scale); }
    LanguageLabel& setOriginLineHeight(float height);
    LanguageLabel& setOriginHAlignment(Align align);
    LanguageLabel& setOriginOffset(Vec2 offset);  ///< from where the layout put it
    LanguageLabel& setOriginFntColor(Color color);
    LanguageLabel& setTextColor(Color color) { return setOriginFntColor(color); }
    LanguageLabel& setTTFStroke(Color color, float width);
    /// In this language the letters keep their width: long German words are set a little narrower otherwise.
    LanguageLabel& setIgnoreTTFVersion(std::string_view language, int version = 1);

    Size getLanguageSize() const;  ///< as it shows, scaled
    size_t getStringLength() const { return label() ? label()->letterCount() : 0; }
    Rect getLetter(size_t index) const { return label() ? label()->letterBox(index) : Rect{}; }
    void setLetterColor(size_t index, Color color);

    void attached() override;

private:
    void show();
    void fit();
    Label* label() const { return dynamic_cast<Label*>(&node()); }  // a layout may have drawn the words as an image
    LanguageText _text;
    LANGUAGE_STRING_CASE _case = LANGUAGE_STRING_CASE::NORMAL;
    float _maxWidth = 0;
    Vec2 _scale{1, 1}, _offset;
    std::string _wideIn;
    bool _follows = false;
};

}
