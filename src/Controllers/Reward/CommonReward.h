#pragma once
// Prizes: how they are drawn, added up, shown and credited.
//
// A prize record names what it holds: {coins = 500000, vip_point = 20, double_xp = 7200}. Screens draw it from such a
// record. In the reply to a collect command `win` says what was won in coins; `coins` and `chips` are balances there,
// and `vip_level`, `vip_points` and `vip_points_delta` tell what its VIP points have made of the player.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/UI/UIComponent/LanguageLabel.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ravo {

/// One kind of prize. A feature that hands out a new kind adds it when it loads.
struct RewardKind {
    std::string name;   ///< of the item in a row, and of its icon
    std::string field;  ///< in the prize record; left out: the name
    enum class Amount {
        Count,   ///< "X3"; of a list the sum of its numbers
        Number,  ///< "500,000"
        Time,    ///< of seconds: "2 HOURS"
        Items,   ///< "X3": how many entries a list has
    } amount = Amount::Count;
    std::string icon;        ///< an image file; left out: the common one of that name
    bool onRequest = false;  ///< shows only where `order` names it: many screens write the coins themselves
    bool merges = true;      ///< false: mergeCommonReward leaves it to its caller
    std::string info;        ///< key of the lines that tell what it is for; left out: "COMMON_REWARD.content_<name>"
    /// Adds it to its feature's stock when it is collected. `amount` is the prize's field, whatever the peer sent.
    std::function<void(const Value& amount, const Value& prize)> credit;
    std::function<Value()> infoValue;  ///< for a description that names another number than the count: a least bet
};
void addRewardKinds(std::vector<RewardKind> kinds);
const std::vector<RewardKind>& rewardKinds();
/// For a kind that is known already: it keeps its icon and its text.
void setRewardCredit(std::string_view kind, std::function<void(const Value& amount, const Value& prize)> credit);
void creditRewardKinds(const Value& prize);  ///< those that credit themselves; collectCommonReward calls it

struct RewardItem {
    const RewardKind* kind;
    std::string text;  ///< its amount
};
/// What a prize holds, in the order in which it is shown.
std::vector<RewardItem> rewardItems(const Value& prize, const std::vector<std::string>& order = {});

struct RewardRow {
    std::vector<std::string> order;  ///< these kinds first
    float diffX = 0;                 ///< the room of an item; left out: 126
    float scale = 1;                 ///< at which the caller shows it; below 0.8 long amounts are written short: "1.2M"
    bool hideLabel = false;
    bool hideOne = false;       ///< no label for a single one
    bool can_show_info = true;  ///< a tap on an icon tells what it is
    struct Scaled {
        std::string kind;
        float scale;  ///< of its icon; the amount on it follows
    };
    std::vector<Scaled> reward;  ///< these kinds next
};
/// Draws a prize as children of `node`, named after their kinds, side by side from x = 0. Answers the width, 0 for an
/// empty prize. Called again it moves and relabels what is there.
float updateCommonReward(Node* node, const Value& prize, const RewardRow& row = {});
void stackCommonReward(Node* node, float diffY);  ///< the same items, one under another
/// Of the amount on an icon: most rows are shown at half their size or less, and it must be read there too.
constexpr float getCommonRewardCountBaseScale() { return 1; }
std::string getCommonTimeIconDescLanguage(double seconds);  ///< "2 HOURS", "90 MINS", in the player's language

/// For the popup "common_reward_info", which tells what a kind is good for: {key, info_config, <key> = its amount}.
/// A `value` in that data fills the description in the count's place. None for an unknown kind.
Value getCommonRewardInfoConfig(std::string_view kind);

/// Adds what one prize holds to another, so that several show as one.
void mergeCommonReward(const Value& from, Value& into);

struct CollectReward {
    bool update_chips = false;  ///< takes the new balance of chips
    bool coinsAdded = false;    ///< the caller has added them: they only show
    bool tapped = false;        ///< collectAtTap has flown them from the prize's button: only other items still show
    bool mute_dialog = false;   ///< credits all, without a popup
    bool show_lounge_points = false;
    bool force_landscape = false;                   ///< turns an upright screen while the popups show
    LanguageText title{"COMMON_REWARD_POP.title"};  ///< where he hasn't asked for it: what it is for
};
void loadCommonRewards();  ///< offers that popup

/// The player has tapped a button that collects a prize which he sees. Coins and emeralds of the answer fly from this
/// place in the world, and boosters show what they are good for: no popup asks him for a second tap.
void awaitTappedReward(Vec2 from);

/// What follows the collect. Who shows it puts himself here when he loads.
struct RewardScreens : Single<RewardScreens> {
    /// The data of "collect_common_reward_dialog" for each item that has such a popup.
    std::function<std::vector<Value>(const Value& prize)> receivedItems = [](const Value&) {
        return std::vector<Value>();
    };
    /// Takes the VIP totals, and runs the points into their bar.
    std::function<void(const Value& prize, Once<> done)> showVipPoints;
    RewardScreens();
};
inline RewardScreens& rewardScreens() { return RewardScreens::getInstance(); }

/// A prize that the server has booked: made in the reply's route, shown there or later.
///
///   activities::openPopup("stage_complete", true, reply, [prize = BookedPrize(reply)] { prize.show(); });
///
/// Its items count at once. Its coins and chips are held back from the header until the player sees them, and so are
/// its VIP points. Copies are the same prize, which is credited once: by who shows it, or else when the last copy goes,
/// but never to another account.
class BookedPrize {
public:
    BookedPrize() = default;  ///< none: it shows nothing
    explicit BookedPrize(const Value& prize, const CollectReward& options = {});
    explicit operator bool() const { return static_cast<bool>(_state); }

    /// The popup for what was won. Once it is collected, each booster has its own popup and VIP points run into their
    /// bar. The callback comes after all that; at once when there is nothing to show.
    void show(Once<> callback = {}) const;
    void credit() const;  ///< without a popup: another one has shown it
    /// Coins and chips fly from that node into the header; the rest is credited. Returns the seconds.
    float flyFrom(const Node* node, Node* layer = nullptr) const;

private:
    struct State;
    std::shared_ptr<State> _state;
};

/// For a reply that is shown as it comes.
void collectCommonReward(const Value& prize, const CollectReward& options = {}, Once<> callback = {});

}
