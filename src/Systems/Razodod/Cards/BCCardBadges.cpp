/*
 * Pins two badges on a mission card, each built when it first has to show. The high-limit mark is
 * then only shown or hidden, while the token badge is removed when its count falls to zero.
 * playTokenCollect leaves the token's body squeezed to zero width and its button disabled; the
 * next updata21086Token with tokens left restores both.
 */
#include "src/Systems/Razodod/Cards/BCCardBadges.h"

#include "engine/scene/Action.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libSpine.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// Zero while the store isn't shown, which also makes the badge go away.
int64_t halloweenTokens() {
    const auto& festival = activity<ActivityComponent_Festival>();
    return festival.showHalloweenStore() ? festival.getHalloweenStoreBcToken() : 0;
}

void showHalloweenTokenInfo() {
    const Value info = Value::map({{"key", "halloween_token"},
                                   {"info_config", getCommonRewardInfoConfig("halloween_token")},
                                   {"coins", halloweenTokens()}});
    popups().popupDialogDirectly("common_reward_info", info);
}

}

void BCCardBadges::updateHighLimit(int themeId) {
    const bool shows = activity<ActivityComponent_Independence>().isHighLimitOpen() &&
                       LobbyThemeControl::getInstance().isHighLimitTheme(themeId);
    if (shows && !_highLimit) {
        const Vec2 place{-120, _isPortrait ? 80.f : 185.f};
        _highLimit = libUI::createCreatorNode(_card, "lobby_theme_rec/ui/high_limit_icon", 10, place);
        // If the layout can't be made, the handle stays empty and the next call tries again.
        if (!_highLimit) return;
        _highLimit->setName("high_limit_icon");
        _highLimit->setScale(0.9f);
        for (const int line : {1, 2})
            ctorUIComponent<LanguageLabel>(_highLimit->item(fmt::format("label{}", line)))
                .setStringConfig({"RAZODOD_UZEDEREZU.high_limit_logo", {line}});
    }
    libUI::setNodeVisible(_highLimit.get(), shows);
}

// The layout has one body for each orientation; buildTokenBadge hides the one that isn't returned
// here.
Node& BCCardBadges::tokenBody() const { return nodeAt(*_tokens, _isPortrait ? "node_v" : "node_h"); }

void BCCardBadges::buildTokenBadge() {
    _tokens = libUI::createCreatorNode(_card, razodod().getCreatorUIPath("bc_item"), 1);
    if (!_tokens) return;
    _tokens->setName("halloween_store");
    nodeAt(*_tokens, _isPortrait ? "node_h" : "node_v").setVisible(false);
    cardControls::onTap(nodeAt<Button>(tokenBody(), "button"), _dialog, showHalloweenTokenInfo);

    auto& flying = nodeAt<Skeleton>(*_tokens, "node_temp");
    flying.setGlobalZOrder(33);
    // The flying count hangs in the skeleton's slot so that it moves with the animation. Without
    // that slot there is no flying count.
    if (Node* slot = libSpine::getNodeForSlot(&flying, "label1"))
        _flyingCount = libUI::createFont(*slot, "commonfonts/prize_fnt01.fnt");
}

void BCCardBadges::updata21086Token(int index, bool flips) {
    // Cards of other missions count as having no tokens, so a card that changes its index loses
    // the badge.
    const int64_t tokens = index == kBCPreSaleIndex ? halloweenTokens() : 0;
    if (tokens <= 0) return libUI::removeNode(_tokens.get());
    if (!_tokens) buildTokenBadge();
    // Building may fail, so the handle is tested again.
    if (!_tokens) return;

    Node& body = tokenBody();
    // Reads the multiplier's visibility now, so the multiplier must be up to date before this
    // call. While it shows, the badge stands 55 lower.
    _tokens->setPosition(_multiplier.position() - Vec2{0, _multiplier.visible() ? 55.f : 0.f});
    for (Node* each : {body.item("num"), _flyingCount.get()}) {
        if (auto* label = dynamic_cast<Label*>(each)) label->setText(fmt::format("X{}", tokens));
        shrinkLabel(each, 43, 0.5f);
    }
    nodeAt(*_tokens, "node_temp").setVisible(false);
    nodeAt<Button>(body, "button").setEnabled(true);
    // A collect or an earlier flip may still be changing the scale, so it is stopped first. With a
    // flip the body then grows from the scale it has, which is zero width after a finished
    // collect.
    body.stopActions();
    if (flips)
        body.run(action::scaleTo(0.5f, 1));
    else
        body.setScale(1);
}

void BCCardBadges::playTokenCollect() {
    if (!_tokens) return;
    // The info can't be opened while the tokens fly. The body waits half a second and then narrows
    // to nothing at full height.
    nodeAt<Button>(tokenBody(), "button").setEnabled(false);
    auto& flying = nodeAt<Skeleton>(*_tokens, "node_temp");
    flying.setVisible(true);
    flying.play("animation");
    tokenBody().run(action::sequence(action::wait(0.5f), action::scaleTo(0.5f, Vec2{0, 1})));
}

}
