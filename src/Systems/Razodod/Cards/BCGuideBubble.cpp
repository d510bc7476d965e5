/*
 * Lays out the tutorial's bubble in two passes. fitGuideBubble writes the texts, measures the rows
 * for the step and language, sizes the background, and then puts each piece in its place.
 * keepGuideBubbleInWindow relies on that size, so it runs after the fitting; it shifts the bubble
 * and moves the arrow the opposite way.
 */
#include "src/Systems/Razodod/Cards/BCGuideBubble.h"

#include "engine/render/View.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

using GuideRows = std::vector<std::vector<std::string_view>>;
constexpr float kGuideGap = 8, kGuideMargin = 40;

// Each inner list is a row, read from left to right. Languages without a case of their own take
// the last return of their step.
GuideRows guideTextConfig(int step, std::string_view language) {
    if (step == 1) {
        if (language == LANGUAGE::JAPANESE) return {{"label1"}, {"img_fire", "label2"}, {"label3"}};
        return {{"label1"}, {"label2", "img_fire", "label3"}, {"label4"}};
    }
    if (language == LANGUAGE::CHINESE) return {{"label1", "img_fire", "label2", "img_star", "label3"}};
    if (language == LANGUAGE::GERMAN) return {{"label1", "img_fire", "label2"}, {"label3", "img_star", "label4"}};
    return {{"label1"}, {"img_fire", "label2", "img_star", "label3"}};
}

Vec2 extraArrowMove(int step, std::string_view language, const GuideRows& rows) {
    if (step == 2) return {0, rows.size() == 1 ? -1.5f : 0};
    return {language == LANGUAGE::GERMAN ? 35.f : language == LANGUAGE::JAPANESE ? 20.f : 0.f, 0};
}

void nudge(Node& node, Vec2 by) { node.setPosition(node.position() + by); }

}

void fitGuideBubble(Node& tip, int step) {
    Node& words = nodeAt(tip, "speak_node");
    const char* key = step == 1 ? "RAZODOD_UZEDEREZU.guide_1" : "RAZODOD_UZEDEREZU.guide_2_new";
    // The texts must be in place before measuring, since the width of a label depends on them.
    for (int piece = 1; piece <= 4; ++piece)
        ctorUIComponent<LanguageLabel>(words.item(fmt::format("label{}", piece))).setStringConfig({key, {piece}});

    const std::string& language = LanguageController::getInstance().getLanguageKey();
    const GuideRows rows = guideTextConfig(step, language);
    float widest = 0, rowHeight = 0;
    for (const auto& row : rows) {
        float width = 0;
        for (const std::string_view name : row) {
            const Rect box = nodeAt(words, name).boundingBox();
            // A gap follows each piece, the last one too: pieces 100 and 50 wide make 100 + 8 + 50
            // + 8 = 166.
            width += box.width + kGuideGap;
            rowHeight = std::max(rowHeight, box.height);
        }
        widest = std::max(widest, width);
    }

    Node& ground = nodeAt(tip, "bg");
    // The height has gaps only between rows: two rows of 30 give 38 * 2 - 8 + 80 = 148.
    const Size size{widest + 2 * kGuideMargin,
                    (rowHeight + kGuideGap) * static_cast<float>(rows.size()) - kGuideGap + 2 * kGuideMargin};
    const Vec2 growth = size.center() - ground.size().center();  // on each side
    ground.setSize(size);
    // The arrow follows the lower edge as the bubble grows or shrinks. Sideways it moves right
    // only when the bubble gets narrower, by half of the lost width.
    nudge(nodeAt(tip, "top"), Vec2{std::max(0.f, -growth.x), -growth.y} + extraArrowMove(step, language, rows));

    // Positions count from the bubble's middle. At a height of 148 with rows of 30, the first row
    // lies at 74 - 40 - 15 = 19 and the second at 19 - 38 = -19.
    float y = size.height / 2 - kGuideMargin - rowHeight / 2;
    for (const auto& row : rows) {
        float x = kGuideMargin - size.width / 2;
        for (const std::string_view name : row) {
            Node& item = nodeAt(words, name);
            item.setVisible(true);
            // With the anchor at the left middle, x is the piece's left edge and y the middle of
            // its row.
            item.setAnchor({0, 0.5f});
            item.setPosition({x, name.starts_with("img_") ? y + 1 : y});
            x += item.boundingBox().width + kGuideGap;
        }
        y -= rowHeight + kGuideGap;
    }

    Node& hint = nodeAt(words, "label_continue");
    ctorUIComponent<LanguageLabel>(&hint).setStringConfig({"RAZODOD_UZEDEREZU.tap_to_continue"});
    nudge(hint, {0, -growth.y});
}

void keepGuideBubbleInWindow(Node& tip) {
    const Node& space = *tip.parent();
    const Size window = app().view().size();
    // The window's corners are brought into the parent's space, where the bubble's position is
    // measured.
    const Vec2 low = space.localPoint({}), high = space.localPoint({window.width, window.height});
    const Node& ground = nodeAt(tip, "bg");
    const Vec2 half = ground.size().center(), middle = tip.position() + ground.position();
    // Sideways both edges are checked, vertically only the upper one. With the window's left edge
    // at 0, half a width of 200 and a middle at 150, the bubble moves right by 50.
    const Vec2 shift{std::max(0.f, low.x + half.x - middle.x) - std::max(0.f, middle.x + half.x - high.x),
                     -std::max(0.f, middle.y + half.y - high.y)};
    nudge(tip, shift);

    Node& arrow = nodeAt(tip, "top");
    // The arrow stops a margin short of the bubble's sides. The clamp needs a reach that isn't
    // negative, which holds after fitGuideBubble, as the width includes both margins.
    const float reach = half.x - kGuideMargin;
    arrow.setPosition({std::clamp(arrow.position().x - shift.x, -reach, reach), arrow.position().y});
}

}
