#pragma once
// Text. A label that changes its text makes no texture: glyphs come from an atlas.

#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace ravo {

enum class Align : uint8_t { Left, Center, Right };  ///< across; down it reads Top, Center, Bottom

class Label : public Node {
public:
    /// A bitmap font (".fnt"); a missing file gives the stand-in font and one line in the log.
    static Own<Label> bitmap(std::string_view fontFile, std::string_view text = {});
    /// A TrueType font. Without a size 18, and 30 where a missing file gives the stand-in. Characters that the file
    /// lacks come from the font of their script.
    static Own<Label> ttf(std::string_view fontFile, float size = 0, std::string_view text = {});
    static Own<Label> system(std::string_view text, float size = 18);
    ~Label() override;

    const std::string& text() const { return _text; }
    void setText(std::string_view text);  ///< UTF-8; bad bytes show as a box
    void setFontSize(float size);         ///< of a bitmap font too: its glyphs are scaled
    void setFont(std::string_view fontFile);
    const std::string& fontFile() const { return _fontFile; }
    void setFontVersion(int version);  ///< 1: a slightly narrower setting, for long German words
    void setLineHeight(float height);  ///< 0: the font's own
    void setAlign(Align across, Align down = Align::Center);
    /// A width wraps the text there (a word that is too long breaks); a height of 0 follows the text.
    void setBox(Size box);
    void setTextColor(Color color);  ///< setColor tints on top of it
    void setOutline(Color color, float width);
    Color outlineColor() const;
    float outlineWidth() const;
    void setShadow(Color color, Vec2 offset, float blur);

    Size size() const override;  ///< right after a change of text too
    size_t letterCount() const;
    /// A letter's box in this node's space, without spaces and line breaks; an empty one past the end.
    Rect letterBox(size_t index) const;
    void setLetterColor(size_t index, Color color);  ///< until the next change of text

protected:
    void draw(Renderer& renderer, const Affine& world, Color tint) override;

private:
    Label(std::string_view fontFile, float size, std::string_view text);
    struct Layout;
    const Layout& layout() const;
    void changed();
    std::string _text, _fontFile;
    std::unique_ptr<Layout> _layout;
};

}
