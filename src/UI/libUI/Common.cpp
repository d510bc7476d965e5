/*
 * Writes badges, fills the texts of the generic popups and covers the screen while the game waits.
 * Both badge functions go through writeOnBadge, which adds what the node lacks and reuses it
 * later. The popup functions hang a LanguageLabel on each label, so its text follows the language.
 * The waiting cover is a single node behind a shared handle: showLoading does nothing while it
 * stands, and one hideLoading removes it, however often it was asked for.
 */
#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Input.h"
#include "engine/scene/Skeleton.h"
#include "src/UI/Adapt.h"
#include "src/UI/UIComponent/CommonHead.h"
#include "src/UI/UIComponent/OwnHead.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>

namespace ravo::libUI {

// ---- Badges ----

namespace {

// Looks at direct children only; the first label in their order wins.
Label* firstLabel(const Node& node) {
    for (const auto& each : node.children())
        if (auto* label = dynamic_cast<Label*>(each.get())) return label;
    return nullptr;
}

void fillBadge(Node& badge) {
    // A node with children, or one that is itself a Sprite, keeps the look that its layout gave
    // it.
    if (!badge.children().empty() || dynamic_cast<Sprite*>(&badge)) return;
    createSprite(badge, "commonImages/red_point.png");
}

void writeOnBadge(Node& badge, const std::string& text) {
    // Must come before the label is added: with a label as its child the node would no longer
    // count as empty and would get no red point.
    fillBadge(badge);
    Label* label = firstLabel(badge);
    if (!label) {
        label = badge.addChild(createFontTTF("fonts/text.ttf", 22));
        label->setPosition(badge.size().center());
    }
    label->setText(text);
    shrinkLabel(label, 30, 1);
}

}

void updateCommonRedCount(Node* badge, int count) {
    if (!badge) return;
    badge->setVisible(count > 0);
    // 99 still shows as a number, 100 as "99+". A hidden badge keeps its old text until the next
    // positive count.
    if (count > 0) writeOnBadge(*badge, count > 99 ? "99+" : std::to_string(count));
}

void updateCommonRedSpine(Node* node, bool show) {
    if (!node) return;
    node->setVisible(show);
    if (!show) return;
    writeOnBadge(*node, "!");
    runBreathAction(node, 0.15f);
}

void updateCommonHeadSelf(Node* node, float head_size, bool is_frame) {
    if (node) OwnHead::getInstance().show(*node, head_size, is_frame);
}

// ---- The generic popups ----

namespace {

constexpr float kTitleScale = 0.72f, kBesideTitle = 140;
constexpr Vec2 kTitleOffset{0, -10};  // smaller than the layout draws it, it stands in the middle of its band
const Color kCaptionStroke{7, 65, 6, 255};

// The panel is looked for among the label's siblings; without a parent or such a panel, the given
// width stands in.
float widthBeside(const Node& label, std::string_view panel, float otherwise) {
    const Node* found = label.parent() ? label.parent()->childByName(panel) : nullptr;
    return found ? found->size().width : otherwise;
}

}

void setSystemPopTitle(Node* label, LanguageText text) {
    if (!label) return;
    // Scale and offset both count from fixed origins, so setting a title again neither shrinks nor
    // lowers it further. Without a "bg" the limit is 760 - 140 = 620.
    ctorUIComponent<LanguageLabel>(label)
        .setOriginMaxScale(kTitleScale)
        .setOriginOffset(kTitleOffset)
        .setOriginMaxWidth(widthBeside(*label, "bg", 760) - kBesideTitle)
        .setStringConfig(std::move(text));
}

void setSystemPopButton(Node* label, LanguageText text) {
    if (!label) return;
    // A parent 250 wide leaves the caption 180.
    ctorUIComponent<LanguageLabel>(label)
        .setTTFStroke(kCaptionStroke, 4)
        .setOriginMaxWidth(label->parent() ? label->parent()->size().width - 70 : 300)
        .setStringConfig(std::move(text));
}

std::vector<LanguageLabel*> setSystemPopContent(Node* node, const SystemPopContent& content) {
    std::vector<LanguageLabel*> lines;
    if (!node) return lines;
    // A second call replaces the lines of the first, so pointers that the first one returned must
    // not be used any more.
    node->removeAllChildren();
    const float width = content.width > 0 ? content.width : widthBeside(*node, "bg2", 720) - 60;
    for (int i = 0; i < content.num; ++i) {
        Label* label = node->addChild(createFontTTF("fonts/text.ttf", content.font_size));
        label->setAlign(Align::Center);
        label->setLineHeight(content.font_height);
        label->setTextColor(content.color);
        // Only a lone text gets a box; several lines rely on the width limit below, which shrinks
        // them.
        if (content.num == 1) label->setBox({width, 0});
        lines.push_back(&ctorUIComponent<LanguageLabel>(label).setOriginMaxWidth(width));
    }
    return lines;
}

void setSystemPopLines(Node* node, std::string_view key) {
    constexpr int kMost = 12;
    const auto lines = setSystemPopContent(node, {.num = kMost});
    // Pieces count from 1, the index from 0. All twelve labels are made however many pieces the
    // text has; placeLines passes over those that stay empty.
    for (size_t i = 0; i < lines.size(); ++i) lines[i]->setStringConfig({std::string(key), {int(i) + 1}});
    placeLines(lines);
}

// Call it after the texts are set, as it reads their letters and fitted scales. A later change of
// text fits that line from its own origin scale again, so the lines then need placing anew.
void placeLines(const std::vector<LanguageLabel*>& lines, float distance) {
    std::vector<Node*> shown;
    float scale = INFINITY;  // one text in one size: that of its longest line
    for (const LanguageLabel* each : lines) {
        if (!each || !each->getStringLength()) continue;
        shown.push_back(&each->node());
        scale = std::min(scale, each->node().scale().x);
    }
    // Centres the block on y 0: three lines at distance 36 stand at 36, 0 and -36, a single one at
    // 0. With none shown, y goes unused.
    float y = distance * static_cast<float>(shown.size() - 1) / 2;
    for (Node* each : shown) {
        each->setScale(scale);
        each->setPosition({0, std::exchange(y, y - distance)});
    }
}

// ---- Waiting ----

namespace {

constexpr float kLongestWait = 30;

struct Loading : Single<Loading> {
    // Reads as null once the cover is gone, so nobody has to reset it.
    NodeHandle shown;
};

}

void showLoading() {
    NodeHandle& shown = Loading::getInstance().shown;
    if (shown) return;
    Node* cover = app().overlay().addChild(Node::create());
    shown = cover;
    // Answering true takes the touch, and the key below, so that nothing under the cover reacts.
    addTouchListener(*cover, {.began = [](const Touch&) { return true; }});
    addKeyListener(*cover, [](Key) { return true; });
    Node* shade = cover->addChild(std::make_unique<ColorLayer>(Color{0, 0, 0, 255}, Size{}));
    shade->setOpacity(140);
    // Stays null when the spine can't be loaded; the cover then works without a spinner.
    NodeHandle spinner;
    if (auto made = Skeleton::create("commonpics/spines/loading/spine")) {
        made->play("animation", true);
        spinner = cover->addChild(std::move(made));
    }
    // Captures copies, because it runs again at window changes, after showLoading has returned.
    const auto place = [shade, spinner] {
        const Size window = app().view().size();
        shade->setSize(window);
        if (spinner) spinner->setPosition(window.center());
    };
    place();
    onWindowChanged(*cover, place);
    // A quick answer shows no flicker: the screen dims only when the wait is felt.
    cover->setOpacity(0);
    // Touches are blocked from the first moment, but the cover starts to show after 0.3 s and is
    // fully there at 0.5 s.
    cover->run(action::sequence(action::wait(0.3f), action::fadeIn(0.2f)));
    // Keeps an answer that never comes from locking the player out: after 30 s the cover goes by
    // itself.
    cover->run(action::sequence(action::wait(kLongestWait), action::call([] {
                                    log::warning("waited {} s for an answer that didn't come", kLongestWait);
                                    hideLoading();
                                })));
}

void hideLoading() {
    if (NodeHandle& shown = Loading::getInstance().shown) shown->removeFromParent();
}

}
