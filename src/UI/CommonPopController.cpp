/*
 * Shows messages in the common frame, with one or two buttons. The frame size and the second label
 * choose the layout, then loadControls fills in title, content and handlers. Buttons, close button
 * and back key all go through close with the matching callback. The controller builds the dialog
 * and hands it to openDialog.
 */
#include "src/UI/CommonPopController.h"

#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kPanelBorder = 30;

std::string layoutOf(CommonPopDialog::Frame frame, const CommonPop& pop) {
    // In the order of Frame, which serves as the index. Middle with a second label gives
    // "commonpops/ui/common_pop_middle_2".
    constexpr std::string_view kSizes[] = {"small", "middle", "big"};
    const bool two = !pop.btnLabel2.string_key.empty() || !pop.btnLabel2.string_base.empty();
    return "commonpops/ui/common_pop_" + std::string(kSizes[static_cast<int>(frame)]) + (two ? "_2" : "_1");
}

}

// The layout is chosen before pop is moved away, because the base is initialised before _pop.
CommonPopDialog::CommonPopDialog(Frame frame, CommonPop pop) : TipDialog(layoutOf(frame, pop)), _pop(std::move(pop)) {}

void CommonPopDialog::loadControls() {
    Node* window = root();
    if (!window) return;
    libUI::setSystemPopTitle(window->item("label_title"), _pop.title);
    fillContent(window->item("node_content"));
    const auto wire = [&](Node* button, const LanguageText& label, const std::function<void()>& call) {
        // A button that the chosen layout lacks is skipped, so all three names can be wired
        // without asking which layout it is.
        if (!button) return;
        ctorUIComponent<CommonButton>(button);
        libUI::setSystemPopButton(button->childByName("label"), label);
        addTouchEvent(button, [this, call] { close(call); });
    };
    wire(window->item("btn"), _pop.btnLabel, _pop.btnFunc);
    wire(window->item("btn1"), _pop.btnLabel, _pop.btnFunc);
    wire(window->item("btn2"), _pop.btnLabel2, _pop.btnFunc2);
    Node* closing = window->item("btn_close");
    libUI::setNodeVisible(closing, !_pop.noClose);
    ctorUIComponent<CommonButton>(closing);
    addTouchEvent(closing, [this] { close(_pop.onClose); });
}

void CommonPopDialog::fillContent(Node* holder) {
    if (!holder) return;
    if (_pop.content.text().empty()) return libUI::setSystemPopLines(holder, _pop.content.string_key);
    const Node* panel = root()->item("bg2");
    // The border counts above and below: a panel 300 high leaves 240. Without a panel the room is
    // endless and the first size stays.
    const float room = panel ? panel->size().height - 2 * kPanelBorder : INFINITY;
    // Tries 30, 28 and so on down to 16 until the text fits. At 16 it stays, even if it is still
    // too high.
    for (float size = 30; size >= 16; size -= 2) {
        const auto text = libUI::setSystemPopContent(holder, {.font_size = size, .font_height = size * 1.2f}).front();
        text->setStringConfig(_pop.content);
        if (text->getLanguageSize().height <= room) break;
    }
}

void CommonPopDialog::onBackKey() {
    // With noClose the back key does nothing, so the player has to choose a button.
    if (!_pop.noClose) close(_pop.onClose);
}

CommonPopDialog* CommonPopController::showCommonPop(CommonPopDialog::Frame frame, CommonPop pop, Once<> callback) {
    return openDialog(makeCreatorNode<CommonPopDialog>(frame, std::move(pop)), 0, std::move(callback));
}

}
