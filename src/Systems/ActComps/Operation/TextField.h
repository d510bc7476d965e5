#pragma once
// One line to type into, for a plain popup's `extra`. It takes the keyboard when it is made, and when it is tapped.

#include "engine/scene/Node.h"
#include "src/Systems/ActComps/Operation/AddressInput.h"

#include <string>

namespace ravo {

class ActivityBaseDialog;
class Label;

class TextField : public Node {
public:
    enum class Kind { Address, Digits };
    explicit TextField(Kind kind);

    const std::string& text() const { return _text; }
    void type(std::string_view typed);  ///< at the cursor; a backspace deletes before it
    void clear();

private:
    void insert(char letter);
    void eraseBeforeCursor();
    void onTap(Vec2 world);
    void focus();
    void redraw();

    const Kind _kind;
    std::string _text;
    size_t _cursor = 0;  // characters before it
    TextFieldHelper _helper;
    Label* _label = nullptr;
    Node* _caret = nullptr;
};

std::string typedInto(const ActivityBaseDialog& popup);  ///< the text of its field
void loadTextField();                                    ///< the journey step: type PATH "TEXT"

}
