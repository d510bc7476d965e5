/*
 * Books a prize, shows it and makes sure that it is paid once. BookedPrize::State holds the coins
 * and chips back from the balance until they fly into the header or are credited. show() picks the
 * way: no dialog, a flight from where the player has tapped, or CommonRewardDialog when its turn
 * comes. After a collect follow the popups of single items and then the VIP points. The callbacks
 * share the state, and its destructor pays what is still held when the last of them lets go.
 */
#include "engine/base/Guard.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Nodes.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/HeldCoins.h"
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

}

// Each part is emptied or marked as it is paid, so credit() may be called on every way out, also
// after a flight.
struct BookedPrize::State {
    State(const Value& prize, const CollectReward& options) : prize(prize), options(options) {
        User& user = User::getInstance();
        account = user.account();
        coins = amount(prize["win"]);
        if (prize.has("coins") && !prize.has("win"))
            reportFault("collectCommonReward", "a prize with coins lacks its win");
        chips = options.update_chips ? user.holdChips(prize) : user.chipsWon(prize);
        if (options.update_chips) _chips = chips;
        // Coins that the caller has added already are not held, or they would be paid twice.
        if (!options.coinsAdded && !options.tapped) _coins = HeldCoins(coins);
        if (!options.tapped) return;
        // For a tapped prize the chips are paid at once, and the amounts become 0 so that show()
        // doesn't present them again.
        creditMoney(true);
        coins = chips = 0;
    }
    // Runs under guard(), since an exception must not leave a destructor.
    ~State() {
        guard("booked prize", [this] { credit(); });
    }

    void creditMoney(bool headerCounts) {
        _coins.release(headerCounts);
        const double held = std::exchange(_chips, 0);
        if (held > 0 && account) User::getInstance().payChips(held, headerCounts);
    }
    /// Both fly into the header from a world position. Answers the seconds it takes.
    float fly(Vec2 from, Node* layer = nullptr) {
        if (!layer) layer = scene();
        const User& user = User::getInstance();
        HeaderWidget* header = user.header.get();
        const double won = _coins.due();
        float seconds = 0;
        const double added = options.coinsAdded ? coins : 0;  // by the caller: the balance holds them already
        // The header counts up from the balance before the prize. With 500 coins already added and
        // a balance of 1500, it starts at 1000 and gains 500.
        if (header && won + added > 0) seconds = header->flyCoins(from, user.getCoins() - added, won + added, layer);
        // Coins and chips fly at the same time, so the longer flight counts.
        if (header && _chips > 0) seconds = std::max(seconds, header->flyChips(from, user.getChips(), _chips, layer));
        // The flight does the counting in the header; without a header the release has to ask for
        // it.
        creditMoney(!header);
        return std::min(seconds, kLongestFlight);
    }
    /// False when a later reply has brought higher totals, or the bar has shown them.
    bool hasVipNews() const {
        // A prize that brings the total to 300 is no news when the player already has 350. One
        // that gives only the delta always is, until it has been told.
        if (_isVipTold || !account || !prize.has("vip_points_delta")) return false;
        return !prize.has("vip_points") || amount(prize["vip_points"]) > User::getInstance().vip_points;
    }
    void showVip(Once<> done) {
        const bool isNews = hasVipNews();
        // Marked before the screen opens, so a credit() in the meantime doesn't refresh the VIP
        // points a second time.
        _isVipTold = true;
        if (!isNews) return done();
        rewardScreens().showVipPoints(prize, std::move(done));
    }
    void credit() {
        creditMoney(true);
        if (hasVipNews()) User::getInstance().refreshVip(prize);
        _isVipTold = true;
    }

    const Value prize;
    const CollectReward options;
    Owner account;
    double coins, chips;  ///< what was won, for showing

private:
    HeldCoins _coins;
    double _chips = 0;  // still held
    bool _isVipTold = false;
};

namespace {

class CommonRewardDialog : public CreatorNode {
public:
    /// `fly` takes the winnings into the header from a world position, and answers the seconds.
    using Fly = std::function<float(Vec2 from)>;
    CommonRewardDialog(LanguageText title, Value shown, std::vector<std::string> order, double coins, Fly fly)
        : CreatorNode("commonpops/ui/common_reward"),
          _title(std::move(title)),
          _shown(std::move(shown)),
          _order(std::move(order)),
          _coins(coins),
          _fly(std::move(fly)) {
        hasPortraitRes = true;
        setMark("holdsPopups", true);
    }
    void loadControls() override {
        if (!root()) return;
        ctorUIComponent<LanguageLabel>(root()->item("label_title")).setStringConfig(_title);
        Node* button = root()->item("btn");
        ctorUIComponent<CommonButton>(button).languageLabel({.languageConfig = {"COMMON_BUTTON.collect"}});
        addTouchEvent(button, [this] { collect(); });
        fillRow(root()->item("node_prize"));
    }
    void onBackKey() override { collect(); }
    bool showsPrize() const override { return true; }

private:
    /// The coins large, all else in a row below them; one alone takes the middle.
    void fillRow(Node* row) {
        Node* coins = root()->item("node_coins");
        if (!row || !coins) return;
        const float width = updateCommonReward(row, _shown, {.order = _order});
        // A row 400 wide would fit at 1.55 but stops at 1.4; one of 800 shrinks to 0.775.
        const float scale = width > 0 ? std::min(kRowScale, kRowWidth / width) : 1;
        const bool hasCoins = _coins > 0;
        row->setScale(scale);
        // The row starts at its left edge, so half its scaled width to the left centres it.
        row->setPosition({-width * scale / 2, hasCoins ? row->position().y : kMiddle});
        coins->setVisible(hasCoins);
        if (width <= 0) coins->setPosition({0, kMiddle});
        if (auto* label = coins->item<Label>("label")) label->setText(COIN_PARSER(_coins));
        libUI::adaptChildrenHorizontally(coins, {.maxWidth = kRowWidth, .gap = 10});
    }
    void collect() {
        // The button and the back key both lead here, and the winnings may fly only once.
        if (std::exchange(_collected, true)) return;
        Node* button = root()->item("btn");
        ctorUIComponent<CommonButton>(button).setTouchEnableWithoutGray(false);
        // The dialog stays open until the flight is over, because hiding it goes on to the next
        // popups.
        const float wait = _fly(root()->worldPoint({0, kMiddle}));
        run(action::sequence(action::wait(wait), action::call([this] { hide(); })));
    }
    const LanguageText _title;
    Value _shown;
    std::vector<std::string> _order;
    const double _coins;
    const Fly _fly;
    bool _collected = false;
};

/// Where the player has tapped for a prize that has not come yet.
struct TappedReward : Single<TappedReward> {
    static constexpr double kPatience = 5;  // seconds
    std::optional<Vec2> take() {
        // A tap counts for 5 seconds and only in the scene where it was made. It is used up by
        // this call even when it has expired.
        const bool isFresh = where && where.get() == scene() && app().clock().monotonic() < until;
        where = {};
        return isFresh ? std::optional(from) : std::nullopt;
    }
    Vec2 from;
    NodeHandle where;
    double until = 0;
};

/// What follows the collect: each item's popup, then `done`. They don't follow into another scene.
void showReceived(std::vector<Value> items, Once<bool> done) {
    // Shows one item at a time: the callback of each popup calls this again with the rest. `done`
    // gets false as soon as the scene has changed.
    if (items.empty()) return done(true);
    const Value item = items.front();
    items.erase(items.begin());
    popups().popupDialogDirectly("collect_common_reward_dialog", item,
                                 [items, where = NodeHandle(scene()), done = std::move(done)]() mutable {
                                     if (where.get() != scene()) return done(false);
                                     showReceived(std::move(items), std::move(done));
                                 });
}

/// Turns an upright screen. The returned callback turns it back, unless its scene has gone.
Once<> inLandscape(Once<> callback) {
    // In landscape already, the callback comes back as it is and nothing is turned later.
    if (!ScreenControl::getInstance().isPortrait) return callback;
    ScreenControl::getInstance().setScreenOrientation(false);
    return [turned = NodeHandle(scene()), callback = std::move(callback)] {
        if (turned) ScreenControl::getInstance().setScreenOrientation(true);
        callback();
    };
}

}

// Remembers one tap only; a newer one replaces it.
void awaitTappedReward(Vec2 from) {
    TappedReward& tapped = TappedReward::getInstance();
    tapped.from = from;
    tapped.where = NodeHandle(scene());
    tapped.until = app().clock().monotonic() + TappedReward::kPatience;
}

// By default the VIP points are refreshed without a screen, and `done` still runs, so the chain of
// callbacks goes on.
RewardScreens::RewardScreens()
    : showVipPoints([](const Value& prize, Once<> done) {
          User::getInstance().refreshVip(prize);
          done();
      }) {}

BookedPrize::BookedPrize(const Value& prize, const CollectReward& options)
    : _state(std::make_shared<State>(prize, options)) {
    creditRewardKinds(prize);
}

void BookedPrize::credit() const {
    if (!_state) return;
    // Another popup has shown it. A tap on that one's button was for this prize, not for the next.
    const auto from = TappedReward::getInstance().take();
    // Coins that the caller has added are in the balance already, so they don't fly here; the tap
    // is used up all the same.
    if (from && !_state->options.coinsAdded) _state->fly(*from);
    _state->credit();
}

float BookedPrize::flyFrom(const Node* node, Node* layer) const {
    if (!_state) return 0;
    // Without a node nothing flies and the answer is 0 seconds, but the prize is still credited
    // below.
    const float seconds = node ? _state->fly(getWorldPos(node), layer) : 0;
    _state->credit();
    return seconds;
}

void BookedPrize::show(Once<> callback) const {
    if (!_state || !_state->account) return callback();
    const CollectReward& options = _state->options;
    Value shown = _state->prize;
    // The dialog shows the chips as the state has worked them out, which is 0 for a tapped prize.
    shown.set("chips", _state->chips);
    std::vector<std::string> order;
    if (options.show_lounge_points) order.emplace_back("lounge_point");
    if (options.mute_dialog) {
        // Unlike the state's own credit(), this one lets the money fly from a fresh tap.
        credit();
        return callback();
    }
    // With no coins and no items a dialog would be empty, so the prize is credited silently.
    if (_state->coins <= 0 && rewardItems(shown, order).empty()) {
        _state->credit();
        return callback();
    }
    // Holds the state by value, which keeps it alive through the item popups until the VIP points
    // are told.
    const auto goOn = [state = _state](Once<> callback) {
        showReceived(rewardScreens().receivedItems(state->prize),
                     [state, callback = std::move(callback)](bool isSameScene) mutable {
                         // In another scene the VIP points are credited without their screen.
                         if (isSameScene) return state->showVip(std::move(callback));
                         state->credit();
                         callback();
                     });
    };
    const size_t withOwnPopup = rewardScreens().receivedItems(_state->prize).size();
    // The dialog is left out when the items besides chips all fit into popups of their own. One
    // item with one popup flies from the tap; two items with one popup still need the dialog.
    if (const auto from = TappedReward::getInstance().take();
        from && rewardItems(Value(shown).set("chips", 0), order).size() <= withOwnPopup) {
        _state->fly(*from);
        return goOn(std::move(callback));
    }

    // The turn may come much later, so the account is tested again inside.
    popups().takeTurn([state = _state, shown, order, goOn, callback = std::move(callback)](bool mayShow) mutable {
        if (!mayShow || !state->account) {
            state->credit();
            return callback();
        }
        // Turned only now that the dialog may show, and before it is built.
        if (state->options.force_landscape) callback = inLandscape(std::move(callback));
        auto dialog =
            makeCreatorNode<CommonRewardDialog>(state->options.title, std::move(shown), std::move(order), state->coins,
                                                [state](Vec2 from) { return state->fly(from); });
        if (!dialog->root()) dialog = nullptr;
        // Taken before the dialog is moved away; it tells the closing callback whether the dialog
        // still exists.
        const Handle<Dialog> opened(dialog.get());
        openDialog(std::move(dialog), 0, [state, opened, goOn, callback = std::move(callback)]() mutable {
            if (!opened) {  // it has gone with its scene, or never showed
                state->credit();
                return callback();
            }
            state->creditMoney(true);  // nothing is left when the player has collected
            goOn(std::move(callback));
        });
    });
}

void collectCommonReward(const Value& prize, const CollectReward& options, Once<> callback) {
    // The temporary ends with this statement, but callbacks that are still waiting share its
    // state. If none is left, the destructor pays.
    BookedPrize(prize, options).show(std::move(callback));
}

}
