#pragma once
// A feature of the server that can be switched: off in tests and journeys until they order "on badge", on for players.
//
//   void loadBadge(Commands& commands) {
//       Feature badge(commands, "badge");
//       badge.add("collect_badge", collectBadge);
//       badge.join("login", addBadgeInfo);
//       badge.addOrder("grant", grantBadge);  // a journey's "server badge grant 3"
//   }

#include "server/Request.h"

namespace ravo::server {

class Feature {
public:
    Feature(Commands& commands, std::string name);  ///< several files may share a name, and with it the switch

    /// The command is refused while the feature is off.
    void add(std::string command, Commands::Handler handler);
    /// A part in the reply to another feature's command; left out while the feature is off.
    void join(std::string command, Commands::Part part);
    void join(std::initializer_list<const char*> commands, const Commands::Part& part);
    /// Hears each spin while the feature is on, and may add its blocks to the result.
    void onSpin(Commands::SpinListener listener);
    void onPaidSpin(Commands::SpinListener listener);  ///< the same without the free games
    void addEnding(Commands::Ending ending);           ///< asked while the feature is on; see Commands::addEnding
    /// Books this field of every prize that is granted while the feature is on.
    void addPrizeKind(std::string field, Commands::PrizeKind book);
    void addStatus(Commands::Part part);       ///< blocks that "status_sync" pushes when a request has changed them
    void addDailyConfig(Commands::Part part);  ///< its part of `daily_config`; a change comes with the next keep-alive
    /// Names a message that the feature sends unasked, so that the client may have a route for it.
    void addPush(std::string command);

    // The store: server/Shop.h.
    /// Says what the items of an offer give; see offerItem. While the feature is off they give coins.
    void sell(int offer, Shop::Seller seller);
    /// Hears every purchase when it is collected, and may add to its bonus and to the "collect_store" reply.
    void onPurchase(Shop::Listener listener);
    /// A part of `store_info`, which comes at the login, with keep-alives and after a purchase.
    void addStoreInfo(Commands::Part part);
    /// Answers "consume_chips" of this type. The handler takes the chips itself; the reply gets the balance.
    void addChipSpend(std::string type, Commands::Handler handler);

    /// Changes a player for a test. `arguments` lists the words after the verb; see parseArguments.
    using PlayerOrder = std::function<void(GameServer& server, Account& player, const Value& arguments)>;
    /// The order "<feature> <verb> ...". It applies to every player; before the first login, to the first who comes.
    void addOrder(const std::string& verb, PlayerOrder order);

private:
    Commands& _commands;
    std::string _name;
};

/// Whether the feature is on for this player. With the calendar, one that res/config/feature_levels.json lists keeps
/// its parts out of his replies until he has that level.
bool isOpenToPlayer(Request& request, const std::string& feature);

/// Splits at blanks into a list. A word is JSON where it reads as such, else a text; "{" or "[" takes the whole rest.
/// Returns none when that rest is not JSON.
Value parseArguments(std::string_view text);

}
