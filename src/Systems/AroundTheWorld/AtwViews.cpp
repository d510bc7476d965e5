/*
 * Fills the nodes of the feature's dialogs with names, pictures, stars, progress and prizes. Names
 * and round pictures follow the current season, through language keys built from its number and
 * through atwRes(). The functions change the nodes they are given in place and keep none of them.
 */
#include "src/Systems/AroundTheWorld/AtwViews.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/SeasonLook.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo::atwView {

namespace {

/// A season without names of its own has those of season 15.
LanguageText seasonName(const std::string& name) {
    // In season 12 the name "shop_name_3" is tried as "ATW.s12_shop_name_3", then as
    // "ATW.s15_shop_name_3". If neither exists, the text is empty.
    for (const int season : {atwModel().getCurrentSeason(), 15}) {
        std::string key = fmt::format("ATW.s{}_{}", season, name);
        if (LanguageController::getInstance().hasLanguageString(key)) return {std::move(key)};
    }
    return {};
}

}

LanguageText goodsName(AtwGoodsId goods) {
    return seasonName(fmt::format("commodity_name_{}_{}", goods.level, goods.index));
}

LanguageText shopName(int level) { return seasonName(fmt::format("shop_name_{}", level)); }

LanguageText getBagNameLanguage(int kind, int count) {
    const std::string name = getBagBaseName(kind, count);
    if (name.empty()) return {};
    // The flags pair with the values by position: the count is a plain number, the name is marked
    // as language text.
    return {
        .string_key = "ATW.bag_name_language", .string_value = {count, name}, .string_value_language = {false, true}};
}

void showGoodsName(Node* label, AtwGoodsId goods, float maxWidth) {
    if (label) ctorUIComponent<LanguageLabel>(label).setOriginMaxWidth(maxWidth).setStringConfig(goodsName(goods));
}

void showGoodsIcon(Node* sprite, AtwGoodsId goods) {
    atwRes().updateRes(sprite, atwRes().getRoundRes("commodity_icon", goods.level, goods.index));
}

void showShopIcon(Node* sprite, int level) { atwRes().updateRes(sprite, atwRes().getRoundRes("level_icon", level)); }

void showBagIcon(Node* sprite, int kind) {
    // The cast gives null both for a missing node and for one that is not a sprite, so either is
    // left alone.
    if (auto* image = dynamic_cast<Sprite*>(sprite)) image->setImage(SeasonResources::getBagIcon(kind));
}

void showBackdrop(Node* sprite) {
    if (!sprite) return;
    // The size is saved and put back because a new picture may bring its own, while the layout
    // needs the old one.
    const Size size = sprite->size();
    atwRes().updateRes(sprite, atwRes().getRoundRes("level_dialog_bg"));
    sprite->setSize(size);
}

void showStars(Node* holder, AtwGoodsId goods, float spacing) {
    if (!holder) return;
    const int stars = atwRes().getCommodityStars(goods.level, goods.index);
    for (int i = 1; i <= 5; ++i) {
        Node* star = holder->childByName(fmt::format("star_sp_{}", i));
        if (!star) continue;
        star->setVisible(i <= stars);
        // Centres the visible stars on the holder's origin. With 3 stars and spacing 40 they stand
        // at -40, 0 and 40; with 4 at -60, -20, 20 and 60, where the float division keeps the half
        // step.
        star->setPosition({spacing * (i - (stars + 1) / 2.f), star->position().y});
    }
}

std::string progressText(AtwProgress progress) {
    const auto [current, target] = progress.capped();
    // Seasons whose look does not group digits print the bare numbers; the rest pass both through
    // COIN_PARSER.
    if (!seasonLook(atwModel().getCurrentSeason()).groupsDigits) return fmt::format("{}/{}", current, target);
    return COIN_PARSER(static_cast<double>(current)) + "/" + COIN_PARSER(static_cast<double>(target));
}

void showProgress(Node* bar, Node* label, AtwProgress progress) {
    if (auto* fill = dynamic_cast<ProgressBar*>(bar)) fill->setPercentage(progress.percent());
    if (auto* text = dynamic_cast<Label*>(label)) text->setText(progressText(progress));
}

float showPrizeRow(Node* row, double coins, float maxWidth) {
    auto* label = row ? row->item<Label>("coin_label") : nullptr;
    if (!label) return 1;
    constexpr float kGap = 8;
    // Must come before the measuring below, as the label's width depends on its text.
    label->setText(COIN_PARSER(coins));
    Node* coin = row->item("coin_sp");
    const float coinWidth = coin ? coin->boundingBox().width + kGap : 0;
    const float labelWidth = label->boundingBox().width;
    const float width = coinWidth + labelWidth;
    // Coin and label are centred together. A coin of 40 plus the gap of 8 and a label of 152 make
    // 200, so the coin's centre goes to (48 - 8 - 200) / 2 = -80 and the label's right edge to
    // 100.
    if (coin) coin->setPosition({(coinWidth - kGap - width) / 2, coin->position().y});
    // The anchor term makes this hold for any anchor: at 0.5 the label sits at 100 - 76 = 24, at 1
    // it sits at 100.
    label->setPosition({width / 2 - labelWidth * (1 - label->anchor().x), label->position().y});
    // The row shrinks but never grows: 200 in a maximum of 160 gives 0.8, while a narrower row
    // keeps 1.
    const float scale = width > maxWidth ? maxWidth / width : 1;
    row->setScale(scale);
    return scale;
}

void bounceIn(Node* node, float scale, float delay) {
    if (!node) return;
    // Ends a bounce still running, which would otherwise fight the new one over the scale. It
    // stops the node's other actions too.
    node->stopActions();
    node->setScale(0);
    // After the delay the bounce takes 45/60 = 0.75 seconds. For a scale of 0.8 it passes 0.856,
    // 0.76 and 0.824 before it settles at exactly 0.8.
    node->run(action::sequence(action::wait(delay), action::scaleTo(15 / 60.f, 1.07f * scale),
                               action::scaleTo(10 / 60.f, 0.95f * scale), action::scaleTo(10 / 60.f, 1.03f * scale),
                               action::scaleTo(10 / 60.f, scale)));
}

}
