#pragma once
// The rules of the line that an e-mail address is typed into: what gets in, what is valid, and where a touch puts the
// cursor.

#include "engine/scene/Node.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

bool checkRightEmail(std::string_view text);
std::string refreshStringToAdapt(std::string_view text);  ///< keeps the characters that an address may hold

/// `aimPos` is the box's corner; on a screen that is turned by 180 degrees the box extends from it the other way.
bool isTouchPosInInputBox(Vec2 touchPos, Vec2 aimPos, Size areaSize, bool hasRotated);
bool isSliding(Vec2 start, Vec2 stop);

/// Where the characters of a text end, by a table of widths. Characters count from 1.
class TextFieldHelper {
public:
    static constexpr int kInset = 9;  ///< before the first character
    using Edges = std::map<size_t, int>;
    enum class Mode {
        Extend,   ///< needs the edge before the change, and keeps the edges beyond the text's end
        Rewrite,  ///< starts anywhere, and drops them
    };

    void InitTextFieldHelper() { *this = {}; }
    /// Recomputes from the first changed character on. After an empty text only the first edge is computed.
    void refreshRenderArray(std::string_view text, Mode mode);
    const Edges& getTextFieldHelperArray() const { return _edges; }
    std::optional<int> getTextFieldHelperArrayLastOne() const;
    /// The character after which the cursor goes; nothing inside the first character and exactly on an edge.
    std::optional<size_t> getCursorJumpPos(float x) const;

private:
    Edges _edges;
    std::string _lastString;
};

}
