#include "src/Hosts/ActivityCenter/Popups/PlainPageView.h"

#include "engine/scene/Button.h"
#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr float kPageWidth = 580, kPageGap = 16;
constexpr float kLineStep = 94, kChoiceStep = 144, kButtonStep = 316;
constexpr size_t kChoiceColumns = 4;

/// A collected prize says `win`; its `coins` and `chips` are balances.
Value drawnPrize(Value prize) {
    if (!prize.isMap()) return {};
    if (prize.has("win")) {
        prize.set("coins", Value(prize["win"]));
        prize.erase("chips");
    }
    return prize;
}

std::vector<RewardItem> itemsOfPrize(const Value& prize) { return rewardItems(drawnPrize(prize), {"coin"}); }

/// Its icons side by side, in the middle of `holder` and at most that wide. Returns false for an empty prize.
bool drawPrizeIcons(Node& holder, const Value& prize, float maxWidth, float maxScale, RewardRow row = {}) {
    holder.removeAllChildren();
    Node* icons = holder.addChild(Node::create());
    row.order = {"coin"};
    const float width = updateCommonReward(icons, drawnPrize(prize), row);
    if (width <= 0) return false;
    const float scale = std::min(maxScale, maxWidth / width);
    icons->setScale(scale);
    icons->setPosition({-width * scale / 2, 0});
    return true;
}

bool drawProgress(Node& bar, const PlainProgress& progress) {
    const bool hasTarget = progress.target > 0;
    bar.setVisible(hasTarget);
    if (!hasTarget) return false;
    const double value = std::clamp(progress.value, 0.0, progress.target);
    nodeAt<ProgressBar>(bar, "bar").setPercentage(static_cast<float>(100 * value / progress.target));
    nodeAt<Label>(bar, "label")
        .setText(FONTS::formatByCount4(value, 5, true) + " / " + FONTS::formatByCount4(progress.target, 5, true));
    return true;
}

void dressButton(Button& node, const PlainButton& button, std::function<void()> tap) {
    nodeAt<Label>(node, "label").setText(button.text.text());
    if (button.pink) node.setImages(Button::create("#kit/textures/common/button_pink.png")->normalFrame(), {}, {});
    addTouchEvent(&node, std::move(tap));
    node.setEnabled(button.enabled);
    if (!button.enabled) nodeAt<Label>(node, "label").setOpacity(150);
}

/// The price makes room for "+ 1,200,000" below it.
void drawPurchasedCoins(Button& button, double coins) {
    Node& row = nodeAt(button, "coins");
    row.setVisible(coins > 0);
    if (coins <= 0) return;
    constexpr float kRise = 14, kPriceScale = 0.85f;
    Label& price = nodeAt<Label>(button, "label");
    price.setPosition(price.position() + Vec2{0, kRise});
    price.setScale(price.scale() * kPriceScale);
    nodeAt<Label>(row, "label").setText("+" + COIN_PARSER(coins));
    libUI::adaptForTwoElement(row.item("icon"), row.item("label"), {.maxWidth = 250, .gap = 4});
}

Node& addPagePiece(Node& parent, std::string_view layout, std::string_view name, Vec2 at) {
    Node& piece = *parent.addChild(Node::create());
    piece.setName(name);
    piece.setPosition(at);
    CreatorUITools::getInstance().createUi(layout, piece);
    return piece;
}

/// All that can be seen of a page, to tell whether it has changed.
std::string appearanceOf(const PlainPage& page) {
    std::string all;
    const auto add = [&](const auto&... parts) { ((all += fmt::format("{}|", parts)), ...); };
    const auto addButton = [&](const PlainButton& button) {
        add(button.name, button.text.text(), button.enabled, button.pink, button.coins);
    };
    add(page.headline.text(), page.text.text(), json::write(page.prize), page.progress.value, page.progress.target);
    for (const PlainChoice& choice : page.choices)
        add(choice.text.text(), json::write(choice.prize), choice.icon, choice.done, choice.locked, choice.lit);
    for (const PlainLine& line : page.lines) {
        add(line.text.text(), line.progress.value, line.progress.target, json::write(line.prize));
        add(line.done, line.locked, line.lit);
        if (line.button) addButton(*line.button);
    }
    for (const PlainButton& button : page.buttons) addButton(button);
    return all;
}

}

PlainPageView::PlainPageView(Node& body, float maxHeight, Taps taps)
    : _body(body), _maxHeight(maxHeight), _taps(std::move(taps)) {}

bool PlainPageView::draw(const PlainPage& page) {
    const std::string appearance = appearanceOf(page);
    if (std::exchange(_shown, appearance) == appearance) return false;

    struct Block {
        std::string_view name;
        float height;
    };
    const bool hasList = !page.lines.empty() || !page.choices.empty();
    Block blocks[] = {{"headline", drawText("headline", page.headline)},
                      {"text", drawText("text", page.text)},
                      {"prize", drawPrize(page.prize, hasList)},
                      {"progress", drawProgress(nodeAt(_body, "progress"), page.progress) ? 42.f : 0.f},
                      {"list", 0},
                      {"extra", nodeAt(_body, "extra").children().empty() ? 0.f : 70.f},
                      {"buttons", drawButtons(page.buttons)}};
    const float gap = hasList ? kPageGap / 2 : kPageGap * 1.5f;
    const auto total = [&] {
        float sum = -gap;
        for (const Block& block : blocks) sum += block.height > 0 ? block.height + gap : 0;
        return std::max(sum, 1.f);
    };
    std::ranges::find(blocks, "list", &Block::name)->height = drawList(page, _maxHeight - total() - gap);

    float top = total() / 2;
    for (const Block& block : blocks) {
        Node& node = nodeAt(_body, block.name);
        node.setVisible(block.height > 0);
        node.setPosition({0, top - block.height / 2});
        if (block.height > 0) top -= block.height + gap;
    }
    _height = std::min(total(), _maxHeight);
    _body.setScale(_height / total());
    return true;
}

float PlainPageView::drawText(std::string_view name, const LanguageText& text) {
    const std::string words = text.text();
    Label& label = nodeAt<Label>(_body, name);
    label.setText(words);
    return words.empty() ? 0 : label.size().height;
}

float PlainPageView::drawPrize(const Value& prize, bool isCompact) {
    const float height = isCompact ? 104 : 190, scale = isCompact ? 0.8f : 1.45f;
    Node& items = nodeAt(_body, "prize.items");
    items.setPosition({0, 4 * scale});
    nodeAt(_body, "prize.plate").setSize({kPageWidth - 4, height});
    return drawPrizeIcons(items, prize, kPageWidth - 40, scale, {.diffX = 140, .countScale = 0.7f}) ? height : 0;
}

float PlainPageView::drawButtons(const std::vector<PlainButton>& buttons) {
    Node& row = nodeAt(_body, "buttons");
    row.removeAllChildren();
    if (buttons.empty()) return 0;
    const auto count = static_cast<float>(buttons.size());
    for (size_t i = 0; i < buttons.size(); ++i) {
        const Vec2 at{(static_cast<float>(i) - (count - 1) / 2) * kButtonStep, 0};
        Button& button = nodeAt<Button>(addPagePiece(row, "poster/ui/plain_button", {}, at), "btn");
        button.setName(buttons[i].name);
        dressButton(button, buttons[i], [this, i] { _taps.button(i); });
        drawPurchasedCoins(button, buttons[i].coins);
    }
    const float scale = std::min(1.f, kPageWidth / (count * kButtonStep));
    row.setScale(scale);
    return 88 * scale;
}

float PlainPageView::drawList(const PlainPage& page, float room) {
    const std::optional<float> scrolled =
        _scroll ? std::optional(_scroll->offset().y - _scroll->minOffset().y) : std::nullopt;
    Node& list = nodeAt(_body, "list");
    list.removeAllChildren();
    const size_t choiceRows = (page.choices.size() + kChoiceColumns - 1) / kChoiceColumns;
    const float choicesHeight = static_cast<float>(choiceRows) * kChoiceStep;
    const float whole = choicesHeight + static_cast<float>(page.lines.size()) * kLineStep;
    if (whole <= 0) return 0;

    const float height = std::min(whole, std::max(room, 2.4f * kLineStep));
    _scroll = list.addChild(std::make_unique<ScrollView>(Size{kPageWidth, height}, Direction::Vertical));
    _scroll->setAnchor({0.5f, 0.5f});
    _scroll->setInnerSize({kPageWidth, whole});
    _scroll->setTouchEnabled(whole > height);
    for (size_t i = 0; i < page.choices.size(); ++i) {
        const size_t row = i / kChoiceColumns;
        const size_t inRow = std::min(kChoiceColumns, page.choices.size() - row * kChoiceColumns);
        const float column = static_cast<float>(i % kChoiceColumns) - static_cast<float>(inRow - 1) / 2;
        addChoice(_scroll->inner(), page.choices[i], i,
                  {kPageWidth / 2 + column * kChoiceStep, whole - (static_cast<float>(row) + 0.5f) * kChoiceStep});
    }
    for (size_t i = 0; i < page.lines.size(); ++i)
        addLine(_scroll->inner(), page.lines[i], i,
                {kPageWidth / 2, whole - choicesHeight - (static_cast<float>(i) + 0.5f) * kLineStep});

    // It opens at the first line that is not done.
    const auto doneAtTop = std::ranges::find(page.lines, false, &PlainLine::done) - page.lines.begin();
    const float start = page.choices.empty() ? static_cast<float>(doneAtTop) * kLineStep : 0;
    _scroll->setOffset({0, _scroll->minOffset().y + scrolled.value_or(start)});
    return height;
}

void PlainPageView::addLine(Node& list, const PlainLine& line, size_t index, Vec2 at) {
    Node& node = addPagePiece(list, "poster/ui/plain_line", fmt::format("line{}", index + 1), at);
    nodeAt(node, "lit").setVisible(line.lit);
    nodeAt(node, "done").setVisible(line.done);
    nodeAt(node, "locked").setVisible(line.locked && !line.done);
    Button& button = nodeAt<Button>(node, "btn");
    button.setVisible(line.button && !line.done && !line.locked);
    if (line.button) dressButton(button, *line.button, [this, index] { _taps.line(index); });

    const bool hasPrize = drawPrizeIcons(nodeAt(node, "prize"), line.prize, 164, 0.68f, {.countScale = 0.8f});
    const bool hasBar = drawProgress(nodeAt(node, "progress"), line.progress);
    Label& text = nodeAt<Label>(node, "text");
    const float motifWidth = line.look ? 76 : 0;
    if (line.look) {
        node.addChild(poster::makeMotif(*line.look, motifWidth))
            ->setPosition(text.position() + Vec2{motifWidth / 2, 0});
        text.setPosition({text.position().x + motifWidth + 8, text.position().y});
    }
    text.setBox({(hasPrize ? 244.f : 400.f) - motifWidth, 0});
    text.setText(line.text.text());
    text.setScale(std::min(1.f, (hasBar ? 46.f : 76.f) / std::max(text.size().height, 1.f)));
    if (hasBar) text.setPosition({text.position().x, 16});
}

void PlainPageView::addChoice(Node& list, const PlainChoice& choice, size_t index, Vec2 at) {
    Button& cell = nodeAt<Button>(addPagePiece(list, "poster/ui/plain_choice", {}, at), "btn");
    cell.setName(fmt::format("choice{}", index + 1));
    addTouchEvent(&cell, [this, index] { _taps.choice(index); });
    nodeAt(cell, "lit").setVisible(choice.lit);
    nodeAt(cell, "done").setVisible(choice.done);
    nodeAt(cell, "locked").setVisible(choice.locked && !choice.done);

    // A single item without a text has its amount in the text's place.
    const std::vector<RewardItem> items = itemsOfPrize(choice.prize);
    const bool isBare = items.size() == 1 && choice.text.text().empty();
    drawPrizeIcons(nodeAt(cell, "prize"), choice.prize, 126, 0.78f,
                   {.countScale = 0.7f, .hideLabel = isBare || choice.textIsAmount, .can_show_info = false});
    nodeAt<Label>(cell, "text").setText(isBare ? items.front().text : choice.text.text());
    Sprite& icon = nodeAt<Sprite>(cell, "icon");
    icon.setVisible(items.empty());
    const Size iconSize = icon.size();
    if (!choice.icon.empty() && icon.setImage("#kit/textures/icons/" + choice.icon + ".png")) icon.setSize(iconSize);
}

}
