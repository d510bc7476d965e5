/*
 * Loads a layout into a dialog and wires its texts and buttons. The constructor settles the
 * layout's name from the window's orientation; build then creates the nodes, applies the language
 * table, wires the close button and hands over to loadControls. The other methods are helpers that
 * work on the nodes build has created.
 */
#include "src/UI/CreatorNode.h"

#include "engine/render/View.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

namespace {

constexpr std::string_view kUprightSuffix = "_v";

std::string layoutForWindow(std::string_view layout) {
    if (layout.ends_with(".csb")) layout.remove_suffix(4);
    // In a portrait window "badge/ui/badge_get.csb" becomes "badge/ui/badge_get_v", provided that
    // a portrait layout is known for the plain name.
    const std::string upright = std::string(layout).append(kUprightSuffix);
    return app().view().portrait() && hasPortraitLayout(layout) ? upright : std::string(layout);
}

}

CreatorNode::CreatorNode(std::string_view layout) : Dialog(layoutForWindow(layout)) {}

void CreatorNode::build() {
    // The flag is set before any work, so entered() after makeCreatorNode, or a nested call from
    // loadControls, does not build twice.
    if (std::exchange(_built, true)) return;
    if (!layout().empty()) {
        CreatorUITools::getInstance().createUi(layout(), node());
        applyLanguageTable();
        if (item("root.btn_close")) onTap("root.btn_close", [this] { onClose(); });
    }
    loadControls();
}

/// An upright layout without a table of its own shares that of the landscape one.
void CreatorNode::applyLanguageTable() {
    auto& languages = LanguageController::getInstance();
    std::string_view name = layout();
    if (languages.updateLanguageByLayout(node(), name) || !name.ends_with(kUprightSuffix)) return;
    name.remove_suffix(kUprightSuffix.size());
    languages.updateLanguageByLayout(node(), name);
}

void CreatorNode::onTap(std::string_view path, std::function<void()> call) {
    // Hiding is checked at the time of the tap, not when the handler is set.
    addTouchEvent(&at(path), [this, call = std::move(call)] {
        if (!isHiding()) call();
    });
}

LanguageLabel& CreatorNode::setText(std::string_view path, LanguageText text, float maxWidth) {
    auto& label = ctorUIComponent<LanguageLabel>(&at<Label>(path));
    if (maxWidth > 0) label.setOriginMaxWidth(maxWidth);
    return label.setStringConfig(std::move(text));
}

void CreatorNode::addTouchEvent(Node* button, std::function<void()> tap) {
    ravo::addTouchEvent(button, std::move(tap));
}

void CreatorNode::runTimeLine(int frame) {
    // A missing root or one without an Animation leaves everything as it is.
    if (auto* timeline = getController<Animation>(root())) timeline->showFrame(frame);
}

}
