#pragma once
// What a player is offered when he has run out of coins: the offers that apply, one at a time, in a fixed order. Each
// gets the chain's next step as its popup's callback.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

namespace ravo {

/// The bet of the slot in which it happened.
struct LowestFreeData {
    bool isMinBet = false;
    std::optional<double> minBet;
    bool isHigh = false;  ///< a high-limit room
};

class DialogControl : public Single<DialogControl> {
public:
    /// In the default order.
    enum class Offer {
        lowest_free,
        welcome_back_bundle,
        welcome_back_upgrade,
        piggy,
        special_grade_bundle,
        promotion,
        store,
        turn_on_notification,
        collect_user_email,
        multi_share_invite_popup,
        show_reward_ad,
        open_rwc,
    };
    struct Source {
        std::function<bool()> applies;  ///< asked when a chain starts; left out: the chain's own rules decide
        std::function<void(Once<> next)> show;
    };
    /// A feature gives its offer when it loads. One that nobody has given is passed over.
    void setSource(Offer offer, Source source) { _sources[offer] = std::move(source); }
    /// Whether the player is in the test group that sees the returning player's upgrade after the deal.
    std::function<bool()> is30304ABtest;

    virtual ~DialogControl() = default;
    virtual void reset();

    virtual void outofcoins(bool isPortrait, const LowestFreeData& bet);  ///< starts a chain
    void runHandleAction();                                               ///< one step of it
    void stopHandleAction();                                              ///< drops what is pending
    std::vector<Offer> getHandleProcess() const;

    bool isLowestFreeSpin() const;
    void clearLowestFreeSpinCoinsData() { _lowestFreeData = {}; }
    int oocCount() const { return static_cast<int>(_oocData.size()); }  ///< the `from_supply` of the store's dialogs

private:
    bool applies(Offer offer) const;
    bool markIfDue(Offer offer);
    void takeStoreEntry();
    void markRotatingPopup();
    void handleOutOfCoins();

    std::map<Offer, Source> _sources;
    std::set<Offer> _due;   // the start conditions that are not used up
    std::set<Offer> _rets;  // marked, and not shown yet
    Value _oocData;         // the store's list
    size_t _oocIndex = 0;   // entries taken
    size_t _flag = 0;       // the place of the next extra popup; kept from chain to chain
    bool _showOoc = false;  // the chain's first step is still to come
    LowestFreeData _lowestFreeData;
};

}
