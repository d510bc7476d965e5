/*
 * Draws a PlainPage into a prepared body node: blocks stacked from top to bottom, with a scrolling
 * list of choices and lines among them. draw() first compares what the page looks like with what
 * was shown last, and leaves the nodes alone if nothing has changed. Otherwise each block is drawn
 * and gives its height, the list gets the room that is left, and the whole is scaled down if it is
 * still too high. Taps are passed on by index, so the owner has to look them up in the same page
 * that was drawn.
 */
#include "src/Hosts/ActivityCenter/Popups/PlainPageView.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Lists.h"
#include "src/Common/Fonts.h"
#include "src/Common/Nodes.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPrize.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

#include <algorithm>

namespace ravo {

namespace {

constexpr float kPageWidth = 580, kPageGap = 16;
// Distances between the centres of neighbours. Four choices take 4 * 144 = 576, which just fits
// the page width of 580.
constexpr float kLineStep = 94, kChoiceStep = 144, kButtonStep = 316, kNarrowButtonStep = 194;
constexpr float kScrollBarRoom = 14;  // on both sides of the list
constexpr float kLineTextWidth = 392;
constexpr size_t kChoiceColumns = 4;

bool drawProgress(Node& bar, const PlainProgress& progress) {
    // A target of zero or less means that there is no progress to show, and it keeps the division
    // below from dividing by zero.
    const bool hasTarget = progress.target > 0;
    bar.setVisible(hasTarget);
    if (!hasTarget) return false;
    // Progress beyond the target is cut: 12 of 10 shows as 10 / 10 and a full bar.
    const double value = std::clamp(progress.value, 0.0, progress.target);
    nodeAt<ProgressBar>(bar, "bar").setPercentage(static_cast<float>(100 * value / progress.target));
    const std::string done = FONTS::formatByCount4(value, 5, true),
                      target = FONTS::formatByCount4(progress.target, 5, true);
    nodeAt<Label>(bar, "label")
        .setText(progress.unit ? LanguageText{progress.unit, {done, target}}.text() : done + " / " + target);
    return true;
}

void dressButton(Button& node, const PlainButton& button, bool isSmall, std::function<void()> tap) {
    // Small buttons have a shorter word for collecting. Other texts are used as they are.
    const bool isShort = isSmall && button.text.string_key == "COMMON_BUTTON.collect";
    nodeAt<Label>(node, "label").setText(isShort ? LanguageText{"PLAIN_POPUP.collect"}.text() : button.text.text());
    if (button.pink) node.setImages(Button::create("#kit/textures/common/button_pink.png")->normalFrame(), {}, {});
    addTouchEvent(&node, std::move(tap));
    node.setEnabled(button.enabled);
    if (!button.enabled) nodeAt<Label>(node, "label").setOpacity(150);
}

/// The price makes room for what else the purchase brings.
void drawBelowPrice(Button& button, const Value& brings, bool isNarrow) {
    constexpr float kRise = 14, kPriceScale = 0.85f;
    const plainPrize::AmountRow row{
        .maxWidth = button.size().width - 40, .icon = 28, .align = Align::Center, .isShort = isNarrow};
    // If the purchase brings nothing that can be drawn, the price keeps its place and size.
    if (!plainPrize::drawAmounts(nodeAt(button, "brings"), brings, row)) return;
    Label& price = nodeAt<Label>(button, "label");
    // Moves and scales from the present state, so it may run only once per button. drawButtons
    // keeps to that by building its buttons anew.
    price.setPosition(price.position() + Vec2{0, kRise});
    price.setScale(price.scale() * kPriceScale);
}

Node& addPagePiece(Node& parent, std::string_view layout, std::string_view name, Vec2 at) {
    Node& piece = *parent.addChild(Node::create());
    piece.setName(name);
    piece.setPosition(at);
    CreatorUITools::getInstance().createUi(layout, piece);
    return piece;
}

/// A list that is a little too long is shown whole, and the page a little smaller. A longer one ends in the middle of a
/// row, so that nobody takes it for the end.
float heightOfView(size_t choiceRows, size_t lines, float room, float allowance) {
    // With five lines and a room of 300, the last half row that fits ends at 2.5 * 94 = 235. The
    // whole list needs 470, so with an allowance of 135 the result is 235. Four lines need 376,
    // which is within 435, and are shown whole.
    float top = 0, height = 0;
    for (size_t row = 0; row < choiceRows + lines; ++row) {
        const float step = row < choiceRows ? kChoiceStep : kLineStep;
        if (top + step / 2 <= room) height = top + step / 2;
        top += step;
    }
    return top <= room + allowance ? top : height;
}

/// It opens at the first line that is not done. Where that leaves it out of sight, it opens at the first prize to
/// collect, or else at the one that he is working on.
size_t firstLineToShow(const std::vector<PlainLine>& lines, float height) {
    const auto isUnderWay = [](const PlainLine& line) { return line.prize && !line.done && !line.locked; };
    const auto isDue = [&](const PlainLine& line) {
        // A line is due when its button can be pressed and does not ask for money.
        return isUnderWay(line) && line.button && line.button->enabled && line.button->then != PlainButton::Then::Buy;
    };
    const auto open = std::ranges::find(lines, false, &PlainLine::done);
    auto next = std::ranges::find_if(lines, isDue);
    if (next == lines.end()) next = std::ranges::find_if(lines, isUnderWay);
    // With a height of 235 and the first open line at index 0, a prize at index 2 needs 3 * 94 =
    // 282 and is out of sight, so the list opens there. At index 1 it needs 188, and the list
    // opens at 0. `next` cannot come before `open`, as both are not done.
    const bool isHidden = next != lines.end() && static_cast<float>(next + 1 - open) * kLineStep > height;
    // When every line is done, this is the number of lines.
    return static_cast<size_t>((isHidden ? next : open) - lines.begin());
}

std::string onOneLine(std::string text) {
    constexpr std::string_view kSeparator = " \u00B7 ";
    // The separator holds no line break, so searching on from the same place comes to an end.
    for (size_t at = text.find('\n'); at != text.npos; at = text.find('\n', at)) text.replace(at, 1, kSeparator);
    return text;
}

/// All that can be seen of a page, to tell whether it has changed.
std::string appearanceOf(const PlainPage& page) {
    // draw() compares only this string. A new field that changes the look has to be added here, or
    // a change in it alone will not be drawn.
    std::string all;
    // The bar after each part keeps neighbours apart, so that "1" and "23" differ from "12" and
    // "3".
    const auto add = [&](const auto&... parts) { ((all += fmt::format("{}|", parts)), ...); };
    const auto addButton = [&](const PlainButton& button) {
        add(button.name, button.text.text(), button.enabled, button.pink, json::write(button.brings));
    };
    add(page.headline.text(), page.text.text(), json::write(page.prize), page.progress.value, page.progress.target);
    for (const PlainChoice& choice : page.choices)
        add(choice.text.text(), json::write(choice.prize), choice.icon, choice.done, choice.locked, choice.lit);
    for (const PlainLine& line : page.lines) {
        add(line.text.text(), line.progress.value, line.progress.target, json::write(line.prize));
        add(line.done, line.locked, line.lit, line.score);
        if (line.button) addButton(*line.button);
    }
    for (const PlainButton& button : page.buttons) addButton(button);
    return all;
}

}

PlainPageView::PlainPageView(Node& body, float maxHeight, Taps taps)
    : _body(body), _maxHeight(maxHeight), _taps(std::move(taps)) {}

bool PlainPageView::draw(const PlainPage& page) {
    const float boardHeight = heightOfBoard();
    // The board is not part of the page, so its height is added to notice when it appears, goes or
    // grows.
    const std::string appearance = fmt::format("{}|{}", appearanceOf(page), boardHeight);
    // Stores the new appearance and compares the old one in a single step. On false the nodes and
    // the scroll position stay untouched.
    if (std::exchange(_shown, appearance) == appearance) return false;

    struct Block {
        std::string_view name;
        float height;
    };
    // A board counts as a list too: the prize becomes compact and the gaps go from 24 down to 8.
    const bool hasList = !page.lines.empty() || !page.choices.empty() || boardHeight > 0;
    // The pieces are drawn while this array is built, and its order is their order on the page. A
    // height of 0 hides a block and takes away its gap. The list starts at 0 because its room
    // depends on all the others.
    Block blocks[] = {{"headline", drawText("headline", poster::inCapitals(page.headline.text()))},
                      {"text", drawText("text", page.text.text())},
                      {"prize", drawPrize(page.prize, hasList)},
                      {"progress", drawProgress(nodeAt(_body, "progress"), page.progress) ? 42.f : 0.f},
                      {"board", boardHeight},
                      {"list", 0},
                      {"extra", nodeAt(_body, "extra").children().empty() ? 0.f : 70.f},
                      {"buttons", drawButtons(page.buttons)}};
    const float gap = hasList ? kPageGap / 2 : kPageGap * 1.5f;
    const auto total = [&] {
        // Starts one gap below zero, as there is one gap fewer than blocks. Heights of 84 and 88
        // with a gap of 8 give -8 + 92 + 96 = 180. The lower limit of 1 keeps an empty page from a
        // division by zero in the scale below.
        float sum = -gap;
        for (const Block& block : blocks) sum += block.height > 0 ? block.height + gap : 0;
        return std::max(sum, 1.f);
    };
    // total() does not count the list yet, so its own gap is taken off as well.
    std::ranges::find(blocks, "list", &Block::name)->height = drawList(page, _maxHeight - total() - gap);

    // A list that grows shorter keeps its place, or its buttons would move under the finger.
    _leastHeight = page.lines.empty() ? 0 : std::max(total(), _leastHeight);
    const float whole = std::max(total(), _leastHeight);

    // The body's origin is its middle and y grows upwards. For a whole of 180, a first block of 84
    // is centred at 90 - 42 = 48. Room kept from a longer list stays empty at the bottom.
    float top = whole / 2;
    for (const Block& block : blocks) {
        Node& node = nodeAt(_body, block.name);
        node.setVisible(block.height > 0);
        node.setPosition({0, top - block.height / 2});
        if (block.height > 0) top -= block.height + gap;
    }
    _height = std::min(whole, _maxHeight);
    // A page of 1000 where 900 is allowed is drawn at 0.9, and _height then holds the 900 that it
    // really takes.
    _body.setScale(_height / whole);
    return true;
}

float PlainPageView::heightOfBoard() const {
    const auto& boards = nodeAt(_body, "board").children();
    // Only the first child counts as the board. A hidden one takes no room.
    return boards.empty() || !boards.front()->visible() ? 0 : boards.front()->size().height;
}

float PlainPageView::drawText(std::string_view name, const std::string& words) {
    Label& label = nodeAt<Label>(_body, name);
    label.setText(words);
    // An empty text reports 0 whatever the label measures, so that no gap is left for it.
    return words.empty() ? 0 : label.size().height;
}

float PlainPageView::drawPrize(const Value& prize, bool isCompact) {
    const float height = isCompact ? 84 : 190;
    Node& items = nodeAt(_body, "prize.items");
    items.setPosition({0, isCompact ? 0.f : 6.f});
    nodeAt(_body, "prize.plate").setSize({kPageWidth - 4, height});
    // One item gets a width of 360, two get 180 each, three or more 120. The lower limit of 1
    // avoids dividing by zero when there is no prize.
    const float itemWidth = 360.f / static_cast<float>(std::clamp<size_t>(plainPrize::items(prize).size(), 1, 3));
    const bool hasPrize =
        isCompact
            ? plainPrize::drawAmounts(items, prize, {.maxWidth = kPageWidth - 40, .icon = 64, .align = Align::Center})
            : plainPrize::drawIcons(items, prize, kPageWidth - 40, 1.45f, {.diffX = itemWidth});
    return hasPrize ? height : 0;
}

float PlainPageView::drawButtons(const std::vector<PlainButton>& buttons) {
    Node& row = nodeAt(_body, "buttons");
    row.removeAllChildren();
    if (buttons.empty()) return 0;
    const auto count = static_cast<float>(buttons.size());
    const bool areNarrow = buttons.size() > 2;
    const char* layout = areNarrow ? "poster/ui/plain_button_narrow" : "poster/ui/plain_button";
    const float step = areNarrow ? kNarrowButtonStep : kButtonStep;
    for (size_t i = 0; i < buttons.size(); ++i) {
        // Places the buttons evenly around the middle: two of the wide kind stand at -158 and 158.
        const Vec2 at{(static_cast<float>(i) - (count - 1) / 2) * step, 0};
        Button& button = nodeAt<Button>(addPagePiece(row, layout, {}, at), "btn");
        button.setName(buttons[i].name);
        // The tap holds `this` and the index, so this view must stay alive and in place for as
        // long as the buttons can be pressed.
        dressButton(button, buttons[i], areNarrow, [this, i] { _taps.button(i); });
        drawBelowPrice(button, buttons[i].brings, areNarrow);
    }
    // Two wide buttons need 632 and shrink to about 0.92. A single one keeps its size.
    const float scale = std::min(1.f, kPageWidth / (count * step));
    row.setScale(scale);
    return 88 * scale;
}

float PlainPageView::drawList(const PlainPage& page, float room) {
    // The distance from the top has to be read before the old scroll view is removed with the
    // list's children. It is put back at the end, so a redraw does not jump away from where the
    // player was.
    const std::optional<float> scrolled =
        _scroll ? std::optional(_scroll->offset().y - _scroll->minOffset().y) : std::nullopt;
    Node& list = nodeAt(_body, "list");
    list.removeAllChildren();
    // Rounds up, so five choices take two rows.
    const size_t choiceRows = (page.choices.size() + kChoiceColumns - 1) / kChoiceColumns;
    const float choicesHeight = static_cast<float>(choiceRows) * kChoiceStep;
    const float whole = choicesHeight + static_cast<float>(page.lines.size()) * kLineStep;
    if (whole <= 0) return 0;

    // The list gets at least two and a half lines, 235, even if the other blocks leave less.
    // draw() then shrinks the whole page to fit.
    const float height =
        heightOfView(choiceRows, page.lines.size(), std::max(room, 2.5f * kLineStep), 0.15f * _maxHeight);
    const float width = kPageWidth + 2 * kScrollBarRoom, middle = width / 2;
    _scroll = list.addChild(std::make_unique<ScrollView>(Size{width, height}, Direction::Vertical));
    _scroll->setAnchor({0.5f, 0.5f});
    _scroll->setInnerSize({width, whole});
    _scroll->setTouchEnabled(whole > height);
    _scroll->setScrollBar(whole > height);
    for (size_t i = 0; i < page.choices.size(); ++i) {
        const size_t row = i / kChoiceColumns;
        // A last row that is not full is centred by its own count. With six choices, the two of
        // the second row stand half a step to either side of the middle.
        const size_t inRow = std::min(kChoiceColumns, page.choices.size() - row * kChoiceColumns);
        const float column = static_cast<float>(i % kChoiceColumns) - static_cast<float>(inRow - 1) / 2;
        addChoice(_scroll->inner(), page.choices[i], i,
                  {middle + column * kChoiceStep, whole - (static_cast<float>(row) + 0.5f) * kChoiceStep});
    }
    // Lines follow below the choices. Positions count down from `whole`, since y grows upwards
    // inside the scroll view.
    for (size_t i = 0; i < page.lines.size(); ++i)
        addLine(_scroll->inner(), page.lines[i], i,
                {middle, whole - choicesHeight - (static_cast<float>(i) + 0.5f) * kLineStep});

    // A list with choices opens at the top. Otherwise line index 3 gives a start of 282. It is
    // used only when no earlier scroll position was read.
    const float start = page.choices.empty() ? static_cast<float>(firstLineToShow(page.lines, height)) * kLineStep : 0;
    _scroll->setOffset({0, _scroll->minOffset().y + scrolled.value_or(start)});
    return height;
}

void PlainPageView::addLine(Node& list, const PlainLine& line, size_t index, Vec2 at) {
    // Node names count from 1, while the tap below passes the index from 0.
    Node& node = addPagePiece(list, "poster/ui/plain_line", fmt::format("line{}", index + 1), at);
    nodeAt(node, "lit").setVisible(line.lit);
    Node& prize = nodeAt(node, "prize");
    Label& text = nodeAt<Label>(node, "text");
    // If nothing stands on the right, the line may use 544 of the page's width instead of 392.
    const bool hasRightSide =
        line.button || line.done || line.locked || line.progress.target > 0 || !line.score.empty();
    float width = hasRightSide ? kLineTextWidth : kPageWidth - 36;
    if (line.look) {
        constexpr float kMotif = 76, kGap = 8;
        node.addChild(poster::makeMotif(*line.look, kMotif))->setPosition({prize.position().x + kMotif / 2, 0});
        // Prize and text make room for the motif by moving 84 to the right, and the width left for
        // them shrinks by as much.
        for (Node* each : {&prize, static_cast<Node*>(&text)})
            each->setPosition(each->position() + Vec2{kMotif + kGap, 0});
        width -= kMotif + kGap;
    }
    const bool hasPrize = plainPrize::drawAmounts(prize, line.prize, {.maxWidth = width, .icon = 46});
    if (hasPrize) {
        text.setText(onOneLine(line.text.text()));
        shrinkLabel(&text, width, 1);
        // Without words the prize moves to the middle of the line's height.
        if (text.text().empty()) prize.setPosition({prize.position().x, 0});
    } else {
        constexpr float kFontSize = 28;  // it is all that the line says
        text.setFontSize(kFontSize);
        text.setBox({width, 0});
        text.setText(line.text.text());
        // A text higher than 76 is scaled to fit the line: one of 95 gets 0.8. The lower limit of
        // 1 guards the division when the label is empty.
        text.setScale(std::min(1.f, 76 / std::max(text.size().height, 1.f)));
        text.setPosition({text.position().x, 0});
    }

    // To the right stands how far he is, and then what he can do.
    const bool isOpen = !line.done && !line.locked;
    const bool isUnderWay = line.progress.target > 0 && line.progress.value < line.progress.target;
    // A button that cannot be pressed is hidden, unless it is marked as paid for.
    const bool hasButton = isOpen && line.button && (line.button->enabled || line.button->paidFor);
    // A target of 0 makes drawProgress hide the bar. At 3 of 10 the bar is shown with or without a
    // button. At 10 of 10 it gives way to the button and stays only if there is none.
    const PlainProgress progress{line.progress.value,
                                 isOpen && (isUnderWay || !line.button) ? line.progress.target : 0};
    const bool hasBar = drawProgress(nodeAt(node, "progress"), progress);
    nodeAt(node, "done").setVisible(line.done);
    nodeAt(node, "locked").setVisible(line.locked && !line.done);
    Button& button = nodeAt<Button>(node, "btn");
    button.setVisible(hasButton);
    if (line.button) dressButton(button, *line.button, true, [this, index] { _taps.line(index); });
    // Bar and button share the same place on the right, so both shrink to 0.8 and stand one above
    // the other.
    if (hasBar && hasButton) {
        constexpr float kButtonAbove = 16, kBarBelow = -25, kScale = 0.8f;
        button.setPosition({button.position().x, kButtonAbove});
        nodeAt(node, "progress").setPosition({button.position().x, kBarBelow});
        for (Node* each : {static_cast<Node*>(&button), &nodeAt(node, "progress")}) each->setScale(kScale);
    }

    // A locked line has no visible button, so the price of what it sells is written beside the
    // lock, which moves up for it.
    const bool hasPrice = line.locked && !line.done && line.button && line.button->then == PlainButton::Then::Buy &&
                          line.button->number != 0;
    nodeAt<Label>(node, "price").setText(hasPrice ? line.button->text.text() : "");
    nodeAt<Label>(node, "score").setText(line.score);
    if (hasPrice) {
        constexpr float kLockAbove = 16;
        nodeAt(node, "locked").setPosition({button.position().x, kLockAbove});
        nodeAt(node, "locked").setScale(0.8f);
    }
}

void PlainPageView::addChoice(Node& list, const PlainChoice& choice, size_t index, Vec2 at) {
    Button& cell = nodeAt<Button>(addPagePiece(list, "poster/ui/plain_choice", {}, at), "btn");
    cell.setName(fmt::format("choice{}", index + 1));
    addTouchEvent(&cell, [this, index] { _taps.choice(index); });
    nodeAt(cell, "lit").setVisible(choice.lit || choice.won > 0);
    nodeAt(cell, "done").setVisible(choice.done);
    nodeAt(cell, "locked").setVisible(choice.locked && !choice.done);

    // The amount of a single item stands below its icon, those of several beside them.
    const std::string words = choice.text.text();
    const Vec2 middle = cell.size().center();
    const std::vector<RewardItem> items = plainPrize::items(choice.prize);
    // The amount is left out when the choice's own text already says it.
    const bool isSingle = items.size() == 1, hasAmount = isSingle && !choice.textIsAmount;
    Node& prize = nodeAt(cell, "prize");
    if (items.size() > 1) {
        // Stacked icons share the height that the words leave. Three items with words get 84 / 3 =
        // 28 each, while two without words would get 58 and are held at 50.
        const float most = words.empty() ? 50 : 40, room = words.empty() ? 116 : 84;
        if (words.empty()) prize.setPosition(middle);
        plainPrize::drawAmounts(prize, choice.prize,
                                {.maxWidth = 122,
                                 .icon = std::min(most, room / static_cast<float>(items.size())),
                                 .align = Align::Center,
                                 .isStacked = true});
    } else {
        // The icon is smaller only when both words and an amount have to fit below it.
        plainPrize::drawIcons(prize, choice.prize, 126, words.empty() || !hasAmount ? 0.78f : 0.62f,
                              {.diffX = 126, .hideLabel = true, .can_show_info = false});
    }
    nodeAt<Label>(cell, "text").setText(words);
    Label& amount = nodeAt<Label>(cell, "amount");
    amount.setText(hasAmount ? items.front().text : "");
    // Without words the amount takes their place. With words, the line below lifts the prize by 14
    // so that both fit.
    if (hasAmount && words.empty()) amount.setPosition(nodeAt(cell, "text").position());
    if (hasAmount && !words.empty()) prize.setPosition({prize.position().x, prize.position().y + 14});
    constexpr float kBehindCheckMark = 110;
    if (items.size() > 1 && choice.done) prize.setOpacity(kBehindCheckMark);

    Sprite& icon = nodeAt<Sprite>(cell, "icon");
    // The icon stands in for a prize, so it shows only when the choice has no items.
    icon.setVisible(items.empty());
    const Size iconSize = icon.size();
    if (words.empty()) icon.setPosition(middle);
    // The size from the layout was read before the image changes and is put back after, so that
    // icons of any size fill the same space.
    if (!choice.icon.empty() && icon.setImage("#kit/textures/icons/" + choice.icon + ".png")) icon.setSize(iconSize);
}

}
