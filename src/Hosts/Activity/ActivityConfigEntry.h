#pragma once
// All that the client knows of an activity in advance. What is constant comes from a row of
// res/config/activities/<Module>.json, what reads live state from the module's table in ActivityConfigs/.
// docs/activities.md.

#include "engine/base/Value.h"
#include "src/Common/DownloadTypes.h"
#include "src/Hosts/Activity/ActivityLook.h"
#include "src/Hosts/Activity/LobbyCardSettings.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

class LobbyCard;
class Node;

/// The questions that an entry answers. Each may be absent, is asked anew every time and never while loading. A
/// constant in the JSON row arrives here as a function too, so a reader has one place to ask.
struct ActivityRules {
    std::function<bool()> enable_func;                            ///< false: scheduled, but not offered to this player
    std::function<int64_t()> end_time;                            ///< server seconds; goes before the schedule's end
    bool hasNoEnd = false;                                        ///< `end_time` moves on with the clock
    std::function<int()> show_lock;                               ///< the level that unlocks it
    std::function<bool()> no_show_lobby;                          ///< true: no lobby card
    std::function<std::string()> popup_dialog;                    ///< a class key of its package
    std::function<std::vector<Package>()> relative_resource_key;  ///< packages that are fetched with its own

    // The lobby card. The lists hold only what is to be shown now.
    std::function<std::string()> bgFunc;
    std::function<std::vector<LobbyCardSpine>()> spineConfigFunc;  ///< in place of the default skeleton
    std::function<void(LobbyCard&)> spineSpecialFunc;              ///< runs when the skeletons are built
    std::function<std::vector<LobbyCardSprite>()> showSpriteFunc;
    std::function<std::vector<LobbyCardLabel>()> showLabel;
    std::function<std::optional<LobbyCardProgress>()> showProgress;
    std::function<void(Node&)> new_node;      ///< builds further content into the card
    std::function<std::string()> getStrFunc;  ///< the language key of the button's text
    std::function<int()> buttonTypeFunc;
    std::function<bool()> buttonShowFunc;
    std::function<bool()> buttonEnableFunc;
    std::function<void()> touchFunc;    ///< in place of the centre's showDisplayAction
    std::function<void()> refreshFunc;  ///< on the events of eventList that ask for it

    std::function<void(Node& parent)> customized_func;  ///< draws on the ad slot, after `spines`
    /// The bonus title of the store's promotion overlay.
    std::function<std::string(double percent, bool showMul, bool portrait)> ratio_handler;
};

/// The button of a popup that only announces the activity.
enum class LeadsTo { Nowhere, Store, Emeralds, EmeraldBank, Dashboard, DailyPrize, Vault, AroundTheWorld };

struct ActivityConfigEntry : ActivityRules {
    std::string name;
    std::string module;              ///< "Bingo"
    std::vector<int> activity_type;  ///< its ids, at least one; the first is its own. Negative: never sent

    std::string resource_key;  ///< of its package; empty when it has none
    int download_type = DOWNLOAD_TYPE::SYSTEM;
    std::string plain_key;  ///< without its season, once the centre has given resource_key one
    std::string game;       ///< the tag of the seasonal game that it belongs to, "BINGO"; mostly empty
    std::optional<int> default_tid;

    // Class keys and a package key; empty when absent.
    std::string levelup_dialog, eao_dialog, eao_resource;
    bool client_dialog = false;  ///< popup_dialog and levelup_dialog name classes of the client, not of the package
    bool no_eao = false;         ///< the popup's layout has no variant for the events-and-offers hall
    LeadsTo leadsTo = LeadsTo::Nowhere;
    bool isOffer = false;  ///< it sells something, or makes what the store sells better

    // A card that the client places itself.
    std::optional<int> pos;  ///< the last ad column that it may take, from 1
    bool isFront = false;
    std::string url;  ///< of its image, below the content server's address

    ActivityLook look;
    std::string lobbyNode;  ///< a class of its package that draws the card's art; it is built with the skeletons
    bool noDefaultSpine = false;
    bool spineNewPath = false;
    std::optional<int> zOrder;
    std::optional<LobbyCardButton> buttonSpriteConfig;
    std::vector<LobbyCardRefresh> eventList;
    std::vector<std::string> spines;  ///< skeletons laid over the ad slot

    Value promotion_config = Value::map();  ///< the layout of the store's promotion overlay

    int id() const { return activity_type.front(); }
    std::string title() const;  ///< its name in the player's language, for posters and notices
    std::string popupDialog() const { return popup_dialog ? popup_dialog() : std::string(); }
    std::vector<Package> relatedPackages() const {
        return relative_resource_key ? relative_resource_key() : std::vector<Package>();
    }
};

}
