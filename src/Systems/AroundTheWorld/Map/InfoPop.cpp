/*
 * Builds the rules as a row of sheets, one for each entry of a constant table, and lets a pager
 * turn them. loadControls() makes a page from every entry and remembers its pictures in the same
 * pass, so one index from 0 serves both the pages and _pictures. showPage() then brings the view,
 * the dot and the pictures to the page asked for. A pageKey that matches no entry opens the first
 * page.
 */
#include "src/Systems/AroundTheWorld/Map/InfoPop.h"

#include "engine/scene/Lists.h"
#include "src/Common/RavoState.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwViews.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/Pager.h"
#include "src/UI/RichTextLanguage.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

struct AtwRulePage {
    const char* key;       // also its layout
    const char* captions;  // the language key; of three, without their number
    int captionCount;
    std::vector<AtwGoodsId> samples;  // the goods shown on "goods_1" and so on
    Vec2 column = {305, -80};         // from the middle caption to the right one
};

const AtwRulePage kAtwRulePages[] = {
    {"info_node_how_to_play", "ATW_RICH.how_to_play", 3, {{1, 2}}},
    {"info_node_where_to_get_shopping_bags", "ATW_RICH.where_to_get_shopping_bags", 3, {}, {318, -80}},
    {"info_node_new_update", "ATW_RICH.new_update", 3, {{2, 1}}},
    {"info_node_the_rarity_of_your_bags", "ATW_RICH.rarity_of_bags", 1, {}},
    {"info_node_the_rarity_of_goods", "ATW_RICH.rarity_of_goods", 1, {{1, 1}, {2, 2}, {4, 3}, {6, 4}, {10, 7}}},
    {"info_node_wild_bag", "ATW_RICH.wild_bag", 3, {{3, 1}}, {310, -90}},
    {"info_node_unlimited_round", "ATW_RICH.unlimited_round", 1, {}},
};

void addRuleCaption(Node& root, std::string key, Vec2 position, float width) {
    auto* caption = root.addChild(std::make_unique<RichTextLanguage>(
        RichTextLanguage::Style{.color = {225, 232, 255, 255}, .fontSize = 23, .maxWidth = width, .top = true}));
    caption->setPosition(position);
    caption->setStringConfig({std::move(key)});
}

// Samples fill "spine.goods_1", "spine.goods_2" and on in the order of the list, each with its own
// stars. A single caption uses its key as it stands, in one wide block; several get their number
// appended, as in ATW_RICH.how_to_play1.
void fillRulePage(Node& root, const AtwRulePage& page) {
    int number = 0;
    for (const AtwGoodsId goods : page.samples) {
        atwView::showGoodsIcon(root.item(fmt::format("spine.goods_{}", ++number)), goods);
        atwView::showStars(root.item(fmt::format("stars_{}", number)), goods, 28);
    }
    atwView::showShopIcon(root.item("spine.shop"), 1);
    if (page.captionCount == 1) return addRuleCaption(root, page.captions, {0, -125}, 820);
    // i - 2 puts the second caption in the middle: with a column of {305, -80} the three stand at
    // x = -305, 0 and 305, all at y = -80.
    for (int i = 1; i <= page.captionCount; ++i)
        addRuleCaption(root, fmt::format("{}{}", page.captions, i),
                       {page.column.x * static_cast<float>(i - 2), page.column.y}, 270);
}

}

ATW_Info_Pop::ATW_Info_Pop(const Value& data)
    : AtwDialog("info_pop", {.closesOnWildBagQuit = true}), _pageKey(data["pageKey"]) {}

void ATW_Info_Pop::loadControls() {
    constexpr Size kPage{940, 460};
    _pages = at("root.content_view").addChild(std::make_unique<PageView>(kPage));
    _pages->setAnchor({0.5f, 0.5f});
    _pages->setTouchEnabled(false);
    int first = 0;
    for (const AtwRulePage& page : kAtwRulePages) {
        // Read before the page is added, so the count is the index that this page is about to get.
        if (_pageKey == page.key) first = _pages->pageCount();
        Node& sheet = *_pages->addPage(Node::create());
        Node& root =
            nodeAt<Node>(*libUI::createCsbNode(sheet, atwRes().getUIPath(page.key), 0, kPage.center()), "root");
        fillRulePage(root, page);
        _pictures.emplace_back(root.item("spine"));
    }
    // Turned before the pager is attached, so that a showPage() for the first page finds the view
    // already there and doesn't slide to it.
    _pages->turnTo(first);
    Pager::attach(at("root"), {.count = _pages->pageCount(),
                               .first = first,
                               .previous = &at("root.left_btn"),
                               .next = &at("root.right_btn"),
                               .show = [this](int page) { showPage(page); }});
    at("root.debug_btn").setVisible(state().appDebugMode);
    at<Button>("root.debug_btn").setOnTap([this] { onTouchDebug(); });
}

void ATW_Info_Pop::showPage(int page) {
    if (page != _pages->page()) _pages->turnTo(page, 0.3f);
    // The dots count from 1 and the pages from 0: page 0 moves the lit dot onto dot_bg_1.
    at("root.dot_node.dot_sp").setPosition(at(fmt::format("root.dot_node.dot_bg_{}", page + 1)).position());
    // Each picture starts 0.08 seconds after the one before it: 0.08, 0.16, 0.24 and so on.
    float delay = 0;
    for (const Own<Node>& picture : _pictures[page]->children()) atwView::bounceIn(picture.get(), 1, delay += 0.08f);
}

void ATW_Info_Pop::onTouchDebug() {
    // Taps 5, 10, 15 and so on clear the store; the count runs as long as the dialog lives.
    if (++_touchCount % 5 == 0) atwKeys::clearAtwLocalStore();
}

}
