/*
 * A single-line text field drawn from a label and a caret. `_text` and `_cursor` hold the state,
 * and `_helper` keeps a matching array of letter edges by which a tap finds its place. Typing,
 * erasing and clearing must change text, cursor and helper together, then call redraw to bring
 * label and caret into line.
 */
#include "src/Systems/ActComps/Operation/TextField.h"

#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/Typing.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Journey/ShownNodes.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr Size kTextFieldSize{520, 60};
constexpr Size kCaretSize{3, 38};
constexpr float kTextFieldMargin = 16;
constexpr size_t kLongestTypedText = 64;

// Two boxes make a frame: inset 0 fills 520 by 60, and inset 2 lays 516 by 56 over it at (2, 2),
// leaving an edge 2 wide.
void addFieldBox(Node& field, Color color, float inset) {
    const Size size{kTextFieldSize.width - 2 * inset, kTextFieldSize.height - 2 * inset};
    Node* box = field.addChild(std::make_unique<ColorLayer>(color, size));
    box->setAnchor({0, 0});
    box->setPosition({inset, inset});
}

}

TextField::TextField(Kind kind) : _kind(kind) {
    setName("field");
    setSize(kTextFieldSize);
    setAnchor({0.5f, 0.5f});
    addFieldBox(*this, {255, 214, 110, 255}, 0);
    addFieldBox(*this, {20, 10, 50, 255}, 2);
    _label = addChild(Label::ttf("fonts/text.ttf", 32));
    _label->setAnchor({0, 0.5f});
    _label->setPosition({kTextFieldMargin, kTextFieldSize.height / 2});
    _caret = addChild(std::make_unique<ColorLayer>(Color{255, 255, 255, 255}, kCaretSize));
    _caret->setName("caret");
    _caret->setAnchor({0, 0});
    _caret->run(action::forever(action::sequence(action::fadeIn(0.1f), action::wait(0.5f), action::fadeOut(0.4f))));

    const auto isInside = [this](const Touch& touch) {
        return isTouchPosInInputBox(localPoint(touch.at), {0, 0}, kTextFieldSize, false);
    };
    // A touch that slid is not a tap and leaves the cursor alone.
    addTouchListener(*this, {.began = isInside, .ended = [this](const Touch& touch) {
                                 if (!isSliding(touch.start, touch.at)) onTap(touch.at);
                             }});
    // Both calls come last because redraw needs the label and the caret.
    focus();
    redraw();
}

void TextField::focus() {
    takeKeyboard(*this, [this](std::string_view typed) { type(typed); });
}

void TextField::type(std::string_view typed) {
    for (const char letter : typed) {
        if (letter == kBackspace)
            eraseBeforeCursor();
        else
            insert(letter);
    }
    redraw();
}

void TextField::clear() {
    _text.clear();
    _cursor = 0;
    // Without this reset the next tap would be measured against the edges of the old text.
    _helper.InitTextFieldHelper();
    redraw();
}

void TextField::insert(char letter) {
    // Digits are checked directly; for an address a letter fits if the helper's filter leaves
    // something of it. Once 64 characters are in, further ones are dropped.
    const bool fits =
        _kind == Kind::Digits ? letter >= '0' && letter <= '9' : !refreshStringToAdapt({&letter, 1}).empty();
    if (!fits || _text.size() >= kLongestTypedText) return;
    // Taken before the insert, which changes both cursor and length. In "abc", a cursor at 3
    // extends the helper's array, while one at 1 has it rewritten.
    const bool isAtEnd = _cursor == _text.size();
    _text.insert(_cursor++, 1, letter);
    _helper.refreshRenderArray(_text, isAtEnd ? TextFieldHelper::Mode::Extend : TextFieldHelper::Mode::Rewrite);
}

void TextField::eraseBeforeCursor() {
    // The cursor is unsigned, so decrementing it at 0 would wrap around.
    if (_cursor == 0) return;
    _text.erase(--_cursor, 1);
    _helper.refreshRenderArray(_text, TextFieldHelper::Mode::Rewrite);
}

void TextField::onTap(Vec2 world) {
    focus();
    const std::optional<int> end = _helper.getTextFieldHelperArrayLastOne();
    if (!end) return;
    // The helper's widths are not the font's: the touch is scaled to them.
    const float share = _label->localPoint(world).x / std::max(1.f, _label->size().width);
    // On a label 200 wide, a touch at 50 gives a share of 0.25, hence a quarter of the helper's
    // width without its inset.
    const float x = share * static_cast<float>(*end - TextFieldHelper::kInset);
    const bool isBeforeFirstEdge = x + TextFieldHelper::kInset < _helper.getTextFieldHelperArray().begin()->second;
    // If the helper finds no place, a touch before the first edge goes to the start and another
    // one leaves the cursor where it was.
    _cursor = _helper.getCursorJumpPos(x).value_or(isBeforeFirstEdge ? 0 : _cursor);
    redraw();
}

void TextField::redraw() {
    _label->setText(_text);
    const float room = kTextFieldSize.width - 2 * kTextFieldMargin;
    // The room is 520 - 2 * 16 = 488, so a label 976 wide is halved, while a short one keeps its
    // size. The inner max keeps an empty label from dividing by zero.
    const float scale = std::min(1.f, room / std::max(1.f, _label->size().width));
    _label->setScale(scale);
    // At cursor 0 the empty box puts the caret on the left margin. Otherwise it stands at the
    // right edge of the letter before it: an edge at 100 and a scale of 0.5 give 16 + 50 = 66.
    const Rect letter = _cursor == 0 ? Rect{} : _label->letterBox(_cursor - 1);
    _caret->setPosition(
        {kTextFieldMargin + (letter.x + letter.width) * scale, (kTextFieldSize.height - kCaretSize.height) / 2});
}

std::string typedInto(const ActivityBaseDialog& popup) {
    const TextField* field = popup.item<TextField>("root.body.extra.field");
    return field ? field->text() : std::string();
}

// The step replaces the old text, since it clears the field first. An empty answer means success.
// The text goes through typeText to whichever node has the keyboard, not straight to the field.
void loadTextField() {
    addJourneyStep("type", [](const StepWords& words) -> std::string {
        auto* field = words.size() == 3 ? dynamic_cast<TextField*>(findShown(words[1])) : nullptr;
        if (!field) return "no such text field shows";
        field->clear();
        return typeText(words.back()) ? "" : "no text field has the keyboard";
    });
}

}
