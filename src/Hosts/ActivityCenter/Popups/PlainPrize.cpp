/*
 * Draws a prize, given as a map of values, into a node that the caller supplies. Each way in
 * passes the prize through `drawnPrize` first, so a collected prize shows what was won and not the
 * balances that came with it. Both drawing functions then let `addIcons` empty the holder and
 * build one child for each reward, and finally scale and shift that group as a whole to fit the
 * width they were given. `items` returns the same rewards as data, for a caller that has to choose
 * a layout before it draws.
 */
#include "src/Hosts/ActivityCenter/Popups/PlainPrize.h"

#include "src/Common/Fonts.h"
#include "src/UI/CreatorUI/NodeAt.h"

#include <algorithm>

namespace ravo::plainPrize {

namespace {

constexpr const char* kCoin = "coin";  // the kind that a prize shows first

/// A collected prize says `win`; its `coins` and `chips` are balances.
Value drawnPrize(Value prize) {
    // The parameter is a copy, so the caller's record keeps its fields. {win: 500, coins: 90000,
    // chips: 12} becomes {win: 500, coins: 500}; without `win` the map passes unchanged.
    if (!prize.isMap()) return {};
    if (prize.has("win")) {
        prize.set("coins", Value(prize["win"]));
        prize.erase("chips");
    }
    return prize;
}

/// Returns nullptr for an empty prize.
Node* addIcons(Node& holder, const Value& prize, RewardRow row = {}) {
    holder.removeAllChildren();
    Node* icons = holder.addChild(Node::create());
    icons->setName("icons");
    row.order = {kCoin};
    // At a count of 0 the bare `icons` node stays in the holder, whose former children are already
    // gone.
    return updateCommonReward(icons, prize, row) > 0 ? icons : nullptr;
}

/// Puts the amount beside the icon. Returns the width of both.
float placeSideBySide(Node& icon, Label& amount, float side) {
    constexpr float kGap = 4, kScaleOfAmount = 0.026f;  // for each pixel of the icon
    // The lower bound of 1 keeps an icon without height from dividing by zero.
    icon.setScale(side / std::max(icon.size().height, 1.f));
    icon.setPosition({side / 2, 0});
    amount.setScale(side * kScaleOfAmount);
    // The label's own width has to be multiplied by the scale just set. With a side of 50 the
    // scale is 1.3, so a text 80 wide takes 104, and the function returns 50 + 4 + 104 = 158.
    const float width = amount.size().width * amount.scale().x;
    amount.setPosition({side + kGap + width / 2, 0});
    return side + kGap + width;
}

}

std::vector<RewardItem> items(const Value& prize) { return rewardItems(drawnPrize(prize), {kCoin}); }

bool drawIcons(Node& holder, const Value& prize, float maxWidth, float maxScale, const RewardRow& row) {
    Node* icons = addIcons(holder, drawnPrize(prize), row);
    if (!icons) return false;
    const float width = static_cast<float>(icons->children().size()) * row.diffX;
    // Three items at a `diffX` of 120 are 360 wide; a `maxWidth` of 270 brings them to 0.75,
    // unless `maxScale` is smaller still.
    const float scale = std::min(maxScale, maxWidth / width);
    icons->setScale(scale);
    icons->setPosition({-width * scale / 2, 0});
    return true;
}

bool drawAmounts(Node& holder, const Value& prize, const AmountRow& row) {
    constexpr float kToNextItem = 16;
    const Value drawn = drawnPrize(prize);
    Node* icons = addIcons(holder, drawn);
    if (!icons) return false;
    float width = 0;
    Vec2 at;
    for (const auto& item : icons->children()) {
        Label& amount = nodeAt<Label>(*item, "count_label");
        // Only the coin amount is rewritten in short form; other rewards keep the text that
        // `updateCommonReward` gave them.
        if (row.isShort && item->name() == kCoin)
            amount.setText(FONTS::formatByCount4(drawn["coins"].asNumber(), 5, true, true));
        item->setPosition(at);
        const float right = at.x + placeSideBySide(nodeAt(*item, "icon_sp"), amount, row.icon);
        width = std::max(width, right);
        at = row.isStacked ? Vec2{0, at.y - row.icon} : Vec2{right + kToNextItem, 0};
    }
    const float scale = std::min(1.f, row.maxWidth / width);
    // After the loop `at.y` is one step below the last item. Three icons of 50 end at -150, so
    // `top` is 50 and the items lie at 50, 0 and -50, centred on the holder.
    const float top = row.isStacked ? -(at.y + row.icon) / 2 : 0;
    icons->setScale(scale);
    icons->setPosition({row.align == Align::Center ? -width * scale / 2 : 0, top * scale});
    return true;
}

}
