/*
 * Fills a dialog from its Tip row: texts, content lines and up to two buttons, each of which
 * closes the dialog before its own call runs.
 */
#include "src/UI/TipDialog.h"

#include "engine/render/View.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

void TipDialog::loadControls() {
    if (!root()) return;
    for (const auto& [node, key, width] : _tip.texts)
        if (!key.empty())
            ctorUIComponent<LanguageLabel>(root()->item(node))
                .setOriginMaxWidth(width)
                .setStringConfig({std::string(key)});
    if (!_tip.content.empty()) libUI::setSystemPopLines(root()->item("node_content"), _tip.content);
    for (const auto& [name, key, tap] : _tip.buttons) {
        // The array has two entries whatever the Tip uses, so an unnamed one is skipped.
        Node* button = name.empty() ? nullptr : root()->item(name);
        if (!button) continue;
        if (!key.empty()) libUI::setSystemPopButton(button->childByName("label"), {std::string(key)});
        addTouchEvent(button, [this, tap = tap] { close(tap); });
    }
    for (const char* name : {"btn_close", "Btnclose"}) addTouchEvent(root()->item(name), [this] { close(nullptr); });
}

void TipDialog::place() {
    constexpr float kWidth = 800;  // that a window held upright shows
    CreatorNode::place();
    // A view 720 wide gives 720 / 800 = 0.9.
    if (app().view().portrait()) node().setScale(app().view().size().width / kWidth);
}

void TipDialog::close(const std::function<void()>& then) {
    // A second tap while the dialog is going away does nothing, so `then` runs once.
    if (isHiding()) return;
    // Copied before hide(), so the call does not depend on who still holds `then`.
    const auto call = then;
    hide();
    if (call) call();
}

}
