#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <memory>
#include <optional>

namespace ravo {

namespace {

constexpr float kRowWidth = 620, kRowScale = 1.4f, kMiddle = 20, kLongestFlight = 2;

/// What a prize adds to the balances; paid once.
class Winnings {
public:
    Winnings(const Value& prize, const CollectReward& options) {
        User& user = User::getInstance();
        coins = amount(prize["win"]);
        if (prize.has("coins") && !prize.has("win"))
            reportFault("collectCommonReward", "a prize with coins lacks its win");
        chips = options.update_chips ? user.holdChips(prize) : user.chipsWon(prize);
        if (options.update_chips) _chips = chips;
        _callerAdds = options.coinsAdded;
        if (!options.coinsAdded && !options.tapped) _coins = coins;
        if (!options.tapped) return;
        pay(true);
        coins = chips = 0;
    }
    void pay(bool headerCounts) {
        User& user = User::getInstance();
        dropCoinsInBalance();
        if (const double won = std::exchange(_coins, 0); won > 0) user.addCoins(won, headerCounts ? 0 : 1);
        if (const double won = std::exchange(_chips, 0); won > 0) user.payChips(won, headerCounts);
    }
    /// Both fly into the header from a world position. Answers the seconds it takes.
    float fly(Vec2 from) {
        const User& user = User::getInstance();
        dropCoinsInBalance();
        HeaderWidget* header = user.header.get();
        float seconds = 0;
        const double added = _callerAdds ? coins : 0;  // the balance holds them already
        if (header && _coins + added > 0)
            seconds = header->flyCoins(from, user.getCoins() - added, _coins + added, scene());
        if (header && _chips > 0) seconds = std::max(seconds, header->flyChips(from, user.getChips(), _chips, scene()));
        pay(!header);
        return std::min(seconds, kLongestFlight);
    }
    double coins, chips;  ///< what was won, for showing

private:
    /// The server may have sent its balance while the popup was open.
    void dropCoinsInBalance() {
        if (serverBalancesTaken() != _balancesTaken) _coins = 0;
    }
    const int _balancesTaken = serverBalancesTaken();
    double _coins = 0, _chips = 0;  // still to be paid
    bool _callerAdds = false;
};

class CommonRewardDialog : public CreatorNode {
public:
    CommonRewardDialog(Value shown, std::vector<std::string> order, std::shared_ptr<Winnings> winnings)
        : CreatorNode("commonpops/ui/common_reward"),
          _shown(std::move(shown)),
          _order(std::move(order)),
          _winnings(std::move(winnings)) {
        hasPortraitRes = true;
    }
    void loadControls() override {
        if (!root()) return;
        ctorUIComponent<LanguageLabel>(root()->item("label_title")).setStringConfig({"COMMON_REWARD_POP.title"});
        Node* button = root()->item("btn");
        ctorUIComponent<CommonButton>(button).languageLabel({.languageConfig = {"COMMON_BUTTON.collect"}});
        addTouchEvent(button, [this] { collect(); });
        fillRow(root()->item("node_prize"));
    }
    void onBackKey() override { collect(); }

private:
    /// The coins large, all else in a row below them; one alone takes the middle.
    void fillRow(Node* row) {
        Node* coins = root()->item("node_coins");
        if (!row || !coins) return;
        const float width = updateCommonReward(row, _shown, {.order = _order});
        const float scale = width > 0 ? std::min(kRowScale, kRowWidth / width) : 1;
        const bool hasCoins = _winnings->coins > 0;
        row->setScale(scale);
        row->setPosition({-width * scale / 2, hasCoins ? row->position().y : kMiddle});
        coins->setVisible(hasCoins);
        if (width <= 0) coins->setPosition({0, kMiddle});
        if (auto* label = coins->item<Label>("label")) label->setText(COIN_PARSER(_winnings->coins));
        libUI::adaptChildrenHorizontally(coins, {.maxWidth = kRowWidth, .gap = 10});
    }
    void collect() {
        if (std::exchange(_collected, true)) return;
        Node* button = root()->item("btn");
        ctorUIComponent<CommonButton>(button).setTouchEnableWithoutGray(false);
        const float wait = _winnings->fly(root()->worldPoint({0, kMiddle}));
        run(action::sequence(action::wait(wait), action::call([this] { hide(); })));
    }
    Value _shown;
    std::vector<std::string> _order;
    std::shared_ptr<Winnings> _winnings;
    bool _collected = false;
};

/// Where the player has tapped for a prize that has not come yet.
struct TappedReward : Single<TappedReward> {
    static constexpr double kPatience = 5;  // seconds
    std::optional<Vec2> take() {
        const bool isFresh = where && where.get() == scene() && app().clock().monotonic() < until;
        where = {};
        return isFresh ? std::optional(from) : std::nullopt;
    }
    Vec2 from;
    NodeHandle where;
    double until = 0;
};

/// False when a later reply has brought higher totals while the popups were open.
bool hasVipNews(const Value& prize) {
    if (!prize.has("vip_points_delta")) return false;
    return !prize.has("vip_points") || amount(prize["vip_points"]) > User::getInstance().vip_points;
}

void creditVipUnseen(const Value& prize) {
    if (hasVipNews(prize)) User::getInstance().refreshVip(prize);
}

void creditUnseen(const Value& prize, Winnings& winnings) {
    winnings.pay(true);
    creditVipUnseen(prize);
}

/// What follows the collect: each item's popup, then the VIP points. They don't follow into another scene.
void showReceived(const Value& prize, std::vector<Value> items, Once<> done) {
    if (items.empty()) {
        if (!hasVipNews(prize)) return done();
        return rewardScreens().showVipPoints(prize, std::move(done));
    }
    const Value item = items.front();
    items.erase(items.begin());
    popups().popupDialogDirectly("collect_common_reward_dialog", item,
                                 [prize, items, where = NodeHandle(scene()), done = std::move(done)]() mutable {
                                     if (where.get() == scene())
                                         return showReceived(prize, std::move(items), std::move(done));
                                     creditVipUnseen(prize);
                                     done();
                                 });
}

/// Turns an upright screen. The returned callback turns it back, unless its scene has gone.
Once<> inLandscape(Once<> callback) {
    if (!ScreenControl::getInstance().isPortrait) return callback;
    ScreenControl::getInstance().setScreenOrientation(false);
    return [turned = NodeHandle(scene()), callback = std::move(callback)] {
        if (turned) ScreenControl::getInstance().setScreenOrientation(true);
        callback();
    };
}

}

void awaitTappedReward(Vec2 from) {
    TappedReward& tapped = TappedReward::getInstance();
    tapped.from = from;
    tapped.where = NodeHandle(scene());
    tapped.until = app().clock().monotonic() + TappedReward::kPatience;
}

RewardScreens::RewardScreens()
    : showVipPoints([](const Value& prize, Once<> done) {
          User::getInstance().refreshVip(prize);
          done();
      }) {}

void collectCommonReward(const Value& prize, const CollectReward& options, Once<> callback) {
    const auto winnings = std::make_shared<Winnings>(prize, options);
    creditRewardKinds(prize);
    Value shown = prize;
    shown.set("chips", winnings->chips);
    std::vector<std::string> order;
    if (options.show_lounge_points) order.emplace_back("lounge_point");
    if (options.mute_dialog || (winnings->coins <= 0 && rewardItems(shown, order).empty())) {
        creditUnseen(prize, *winnings);
        return callback();
    }
    if (const auto from = TappedReward::getInstance().take();
        from && rewardItems(Value(shown).set("chips", 0), order).empty()) {
        winnings->fly(*from);
        return showReceived(prize, {}, std::move(callback));
    }

    if (options.force_landscape) callback = inLandscape(std::move(callback));
    auto dialog = makeCreatorNode<CommonRewardDialog>(std::move(shown), std::move(order), winnings);
    if (!dialog->root()) dialog = nullptr;
    const Handle<Dialog> opened(dialog.get());
    openDialog(std::move(dialog), 0, [prize, winnings, opened, callback = std::move(callback)]() mutable {
        if (!opened) {  // it has gone with its scene, or never showed
            creditUnseen(prize, *winnings);
            return callback();
        }
        winnings->pay(true);  // nothing is left when the player has collected
        showReceived(prize, rewardScreens().receivedItems(prize), std::move(callback));
    });
}

}
