/*
 * Builds the dialogs for gifts that reach the player from outside the game. linkGift shows a
 * refusal, or a LinkGift laid out by the first row of kGifts that fits the prize; pushedGift shows
 * coins with their VIP bonus. Both gift dialogs take a payment object out of the popup's data when
 * they are built, a GiftFlight or HeldCoins, and start it in pay().
 */
#include "src/Hosts/Gift/GiftDialogs.h"

#include "src/Common/Fonts.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/HeldCoins.h"
#include "src/Model/User.h"
#include "src/UI/CoinsDialog.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

// ---- By a link ----

enum { Collected = 1, Expired };  // `invalid_type`

constexpr Tip refusal(std::string_view layout, std::string_view reason) {
    return {.layout = layout,
            .texts = {{{"title", "COMMON_POP.title_deeplink_2"}, {"tip_label", reason, 680}}},
            .buttons = {{{"btn_collect", "COMMON_BUTTON.ok"}}}};
}

/// A kind of gift, by the field of the prize that holds it.
struct Gift {
    std::string_view field, layout, box, tip, picture;
};
// The order decides: linkGift takes the first row whose field the prize has, so coins win over a
// coupon in the same prize. The last row has no field and fits any prize, which means the search
// always finds a row; it must stay last.
constexpr Gift kGifts[] = {
    {"coins", "deeplink/ui/deeplink_with_coins", "reward_node", {}, {}},
    {"chips", "deeplink/ui/deeplink_chip", "icon_node", {}, {}},
    {"b_token", "deeplink/ui/deeplink_btoken", "icon_node", "COMMON_POP.content_deeplink_btoken", "token"},
    {"coupon", "deeplink/ui/deeplink_coupon", "coupon_node", "COMMON_POP.content_deeplink_coupon", "coupon"},
    {"deda_ve", "deeplink/ui/deeplink_collect", "reward_node", "COMMON_POP.content_deeplink_deda_ve", {}},
    {"lounge_pass", "deeplink/ui/deeplink_collect", "reward_node", "COMMON_POP.content_deeplink_lounge_pass", {}},
    {"lucky_loot", "deeplink/ui/deeplink_collect", "reward_node", "COMMON_POP.content_deeplink_lucky_loot", {}},
    {{}, "deeplink/ui/deeplink_collect", "reward_node", {}, {}},  // any other
};

class LinkGift : public CoinsDialog {
public:
    // The base is built before the members, so the coins are read from prize while it is still
    // whole; only then does it move into _prize. For other gifts than coins the base gets an empty
    // name instead of the box, which showPrize fills.
    LinkGift(const Gift& gift, Value prize, GiftFlight flight)
        : CoinsDialog(tip(gift), {{}, isCoins(gift) ? gift.box : "", "btn_collect"}, prize["coins"].asNumber()),
          _gift(gift),
          _prize(std::move(prize)),
          _flight(std::move(flight)) {}
    void loadControls() override {
        CoinsDialog::loadControls();
        if (!root()) return;
        // Rows without a tip of their own, such as coins and chips, hide the label.
        if (_gift.tip.empty()) libUI::setNodeVisible(root()->item("tip_label"), false);
        if (Node* box = root()->item(_gift.box)) showPrize(*box);
    }

protected:
    // Without a flight to begin there is nothing to start, and the result is 0.
    float pay() override { return _flight.begin ? _flight.begin(root()->item(_gift.box)) : 0; }

private:
    static bool isCoins(const Gift& gift) { return gift.field == "coins"; }
    static Tip tip(const Gift& gift) {
        return {.layout = gift.layout,
                .texts = {{{"title", "COMMON_POP.title_deeplink_1", 600}, {"tip_label", gift.tip, 630}}},
                .buttons = {{{"btn_collect", isCoins(gift) ? "COMMON_BUTTON.redeem" : "COMMON_BUTTON.collect"}}}};
    }
    /// What has no icon among the common prizes shows as a picture.
    void showPrize(Node& box) const {
        constexpr float kPanel = 620;
        const bool one = rewardItems(_prize, {"coin"}).size() == 1;
        Node* row = libUI::createNode(box);
        const float width = updateCommonReward(row, _prize, {.order = {"coin"}, .diffX = one ? 260.0f : 0.0f});
        // Fits the row into the panel and undoes the box's own scale. A single item 260 wide could
        // grow by 620 / 260 = 2.38 but stops at 1.6; a row 1000 wide shrinks to 0.62. In a box
        // scaled by 0.5 the 1.6 becomes 3.2, which looks like 1.6 again. The lower bound of 1
        // keeps a width of 0 from dividing.
        const float scale = std::min(one ? 1.6f : 1.25f, kPanel / std::max(width, 1.0f)) / box.scale().x;
        row->setScale(scale);
        // Shifts the row left by half its scaled width: 260 at a scale of 1.6 gives -208.
        row->setPosition({-width / 2 * scale, 0});
        // A width of 0 means that no icon was laid out, so the row's own picture, or else the
        // parcel, takes the place.
        if (width > 0) return;
        const std::string_view picture = _gift.picture.empty() ? "parcel" : _gift.picture;
        libUI::createSprite(box, "#deeplink/textures/system/" + std::string(picture) + ".png",
                            {.scale = 1 / box.scale().x});
    }
    // A reference is enough because the rows of kGifts last as long as the program; a temporary
    // Gift would not do.
    const Gift& _gift;
    Value _prize;
    GiftFlight _flight;
};

// ---- With a message ----

constexpr Tip kPushed{.layout = "deeplink/ui/broadcast",
                      .texts = {{{"title", "COMMON_POP.title_deeplink_1", 600}}},
                      .buttons = {{{"btn_collect", "COMMON_BUTTON.collect"}}}};

class PushedGift : public CoinsDialog {
public:
    explicit PushedGift(const PopupData& gift)
        : CoinsDialog(kPushed, {"coin_node.img_coin", "coin_node.lb_total1", "btn_collect", 460},
                      gift["coins"].asNumber()),
          _won(gift.take<HeldCoins>()),
          _bonus(gift["vip_bonus"].asNumber()) {}
    void loadControls() override {
        CoinsDialog::loadControls();
        if (!root()) return;
        // A touch on the mask takes the same way out as the back key.
        addTouchEvent(root()->item("mask"), [this] { onBackKey(); });
        constexpr int kTiers = 7;
        // The tier is held within 1 to 7 so that the name stays in that range of pictures: tier 0
        // shows emblem 1, and tier 9 shows emblem 7.
        if (auto* emblem = root()->item<Sprite>("img_vip_head"))
            emblem->setImage("commonpics/ico_common_vip" +
                             std::to_string(std::clamp(User::getInstance().vip_level, 1, kTiers)) + "_1.png");
        // Without a bonus the whole group goes, not just the number, so no "0%" shows.
        libUI::setNodeVisible(root()->item("percent_node"), _bonus > 0);
        auto* percent = root()->item<Label>("percent_node.lb_mutipier");
        if (percent) percent->setText(COIN_PARSER(_bonus) + "%");
        libUI::adaptForTwoElement(percent, root()->item("percent_node.img_mul"), {.maxWidth = 460, .gap = 12});
    }

protected:
    float pay() override { return _won.flyFrom(root()->item("coin_node.lb_total1")); }

private:
    HeldCoins _won;
    double _bonus;
};

}

Own<Dialog> linkGift(const PopupData& reply) {
    static constexpr Tip kCollected = refusal("deeplink/ui/reward_collected", "COMMON_POP.content_deeplink_collected");
    static constexpr Tip kExpired = refusal("deeplink/ui/reward_out_of_time", "COMMON_POP.content_deeplink_out");
    // Refusals are settled before the prize is read. Any other value of invalid_type goes on to
    // the gift.
    const int64_t refused = reply["invalid_type"].asInt();
    if (refused == Collected || refused == Expired)
        return makeCreatorNode<TipDialog>(refused == Collected ? kCollected : kExpired);

    Value prize = reply["prize"];
    // Has to come before the search, as it can change the row: gift_coins of 5000 beside a coupon
    // makes the prize fit the coins row, which stands first. It also replaces coins that the prize
    // already names.
    if (reply.has("gift_coins")) prize.set("coins", reply["gift_coins"]);
    const auto holds = [&prize](const Gift& gift) { return gift.field.empty() || prize.has(gift.field); };
    return makeCreatorNode<LinkGift>(*std::ranges::find_if(kGifts, holds), prize, reply.take<GiftFlight>());
}

Own<Dialog> pushedGift(const PopupData& gift) { return makeCreatorNode<PushedGift>(gift); }

}
