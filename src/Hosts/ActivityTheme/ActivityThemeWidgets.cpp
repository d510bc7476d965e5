/*
 * Builds the badge and the countdown from layouts of the sidebar's package. Without the package
 * both stay bare nodes, and their updates skip the label or frame that is not there.
 */
#include "src/Hosts/ActivityTheme/ActivityThemeWidgets.h"

#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

/// A feature may make its icon while the sidebar's package is missing; no list takes that icon.
void buildWidget(Node& widget, std::string_view layout) {
    if (!sidebar().hasDownloaded()) return;
    if (Node* built = libUI::createCsbNode(widget, sidebar().getCsbPath(layout))) built->setNoStep(true);
}

}

ActivityThemeCommonCountNode::ActivityThemeCommonCountNode() {
    setName("count");
    buildWidget(*this, "common_count_node");
    setPosition({30, 30});
    setVisible(false);
}

void ActivityThemeCommonCountNode::updateCount(int64_t count) {
    setVisible(count > 0);
    if (auto* label = item<Label>("count_sp.count_label")) label->setText(count >= 100 ? "..." : std::to_string(count));
}

ActivityThemeCommonTimeNode::ActivityThemeCommonTimeNode() {
    setName("time");
    buildWidget(*this, "common_time_node");
    setPosition({40, 35});
    if (sidebar().getIsGoldTheme()) updateTimeSp(sidebar().getImagePath("theme/booster_time_frame_high"));
}

void ActivityThemeCommonTimeNode::updateTime(TimeLeft left, Function<void()> end) {
    // An empty function counts as no time left.
    setVisible(left && left() > 0);
    Node* label = item("time_label");
    if (!label) return;
    // Cleared even when no time is left, so that an earlier countdown does not run on in the
    // hidden node.
    cleanAction(label);
    if (visible()) libUI::configCountDownLabelInTime(label, std::move(left), std::move(end));
}

void ActivityThemeCommonTimeNode::updateTimeSp(std::string_view frameName, std::optional<float> y) {
    auto* frame = item<Sprite>("time_sp");
    if (!frame) return;
    // A frame that is not loaded leaves the old picture, yet a given y still applies, with x kept.
    if (app().frames().find(frameName)) updateSpriteWithFile(frame, "#" + std::string(frameName));
    if (y) frame->setPosition({frame->position().x, *y});
}

}
