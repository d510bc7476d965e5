#pragma once
// What the server's features see: requests, and the table in which each feature enters its commands.

#include "engine/net/Line.h"
#include "server/Account.h"
#include "server/Shop.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace ravo::server {

struct ActivityPlay;
struct ActivityRun;
class GameServer;

/// Whoever is at the other end of one connection.
struct Visitor {
    SessionId session = 0;
    Account* player = nullptr;  ///< once logged in
    std::string device;
    Value status;           ///< the blocks of "status_sync" as he knows them
    bool replaced = false;  ///< the player has logged in on another device since
};

struct Request {
    GameServer& server;
    Visitor& visitor;
    const std::string command;
    const Value& data;  ///< as it came: anything may be in it
    const int64_t stamp;
    std::string refusal;
    std::map<std::string, Value> records = {};  ///< those that record() has opened
    Value statusSync = {};                      ///< blocks that follow the reply in a "status_sync"
    std::optional<double> paidAt = {};          ///< while an order is booked: Sale::time

    Account& player() const { return *visitor.player; }
    bool pay(int64_t amount, Money money = Money::Coins);  ///< false: the player has less
    bool earn(int64_t amount, Money money = Money::Coins);
    /// return request.refuse("too late"): the answer is an "error", and nothing that the request did stays.
    Value refuse(std::string why);

    /// A feature's own record of this player, empty at first. The reference holds for the whole request; what has
    /// changed is saved at its end.
    Value& record(const std::string& name);
    void closeRecords();
    /// Books a prize, {coins, chips, and other kinds}, all as amounts. Returns the record for the reply: `win` is the
    /// coins won, also 0; `coins` the balance; `chips` the balance, when some were won; other kinds as they were given.
    Value grant(const Value& prize);
    /// When the day begins for which he gets a daily gift that he last had on the day `had`: the one that his screen
    /// showed (Calendar::dayShown), if he has not had that one's, else today.
    int64_t dayOfGift(const Value& had) const;
    /// Tells other features what the player has done or got outside the reels, "shares", so that missions count it.
    void did(const std::string& deed, int64_t times = 1);
    /// Adds `chips`, the balance, and `chips_at`, by which the client knows the newer of two.
    void tellChips(Value& reply) const;
    /// Adds all that the header counts: `coins`, `chips`, `experience`, `vip_points`, `vip_level`.
    void tellBalances(Value& reply) const;
};

/// A spin that was played and paid out.
struct Spin {
    int theme;
    int64_t bet;  ///< of a free game: the bet that won it
    int64_t win;  ///< of the reels, and of the bonus game that they have brought
    bool isFree;
    int levelsGained;
};

/// Of a spin with its bonus game or, when free games are collected, their sum: it holds the win of the spin that
/// brought them, too. The client celebrates the parts of a spin one by one, so that none may have had a show.
struct BigWin {
    static constexpr int kBets = 10;  ///< from so many on
    enum class Of { PaidSpin, FreeGame, FreeGames };
    Of of;
    int64_t bet, coins;
};

class Commands {
public:
    /// Gives the reply's payload; none: there is no reply.
    using Handler = std::function<Value(Request& request)>;
    using Part = std::function<void(Request& request, Value& reply)>;
    struct Command {
        Handler handler;
        bool open = false;
        std::vector<Part> parts;
    };

    void add(std::string name, Handler handler) { put(std::move(name), std::move(handler), false); }
    /// Also for who has not logged in: request.visitor.player may be null.
    void addOpen(std::string name, Handler handler) { put(std::move(name), std::move(handler), true); }
    /// For a command of several features: the first that gives a payload or refuses has answered.
    void addShared(const std::string& name, Handler handler);
    /// A feature's part in the reply to another's command: "login", "keepalive". Only for players who are logged in.
    void join(std::string name, Part part) { _commands[std::move(name)].parts.push_back(std::move(part)); }
    const Command* find(const std::string& name) const;
    std::vector<std::string> names() const;  ///< of all that are answered

    /// Hears every spin, and may add to its result.
    using SpinListener = std::function<void(Request& request, const Spin& spin, Value& result)>;
    void onSpin(SpinListener listener) { _spinListeners.push_back(std::move(listener)); }
    const std::vector<SpinListener>& spinListeners() const { return _spinListeners; }

    /// Hears every big win, after the spin's other listeners, and may add to the spin's result or the reply to
    /// "collect_coins".
    using BigWinListener = std::function<void(Request& request, const BigWin& win, Value& reply)>;
    void onBigWin(BigWinListener listener) { _bigWinListeners.push_back(std::move(listener)); }
    const std::vector<BigWinListener>& bigWinListeners() const { return _bigWinListeners; }

    /// Hears what Request::did tells.
    using DeedListener = std::function<void(Request& request, const std::string& deed, int64_t times)>;
    void onDeed(DeedListener listener) { _deedListeners.push_back(std::move(listener)); }
    const std::vector<DeedListener>& deedListeners() const { return _deedListeners; }

    /// Books one field of every prize that Request::grant is given; it may add to the reply's record.
    using PrizeKind = std::function<void(Request& request, const Value& amount, Value& granted)>;
    void addPrizeKind(std::string field, PrizeKind book) { _prizeKinds[std::move(field)] = std::move(book); }
    const std::map<std::string, PrizeKind>& prizeKinds() const { return _prizeKinds; }

    /// Sets blocks of "status_sync". It is asked after each request of a player; what has changed is pushed to him.
    void addStatus(Part part) { _statusParts.push_back(std::move(part)); }
    const std::vector<Part>& statusParts() const { return _statusParts; }
    void addDailyConfig(Part part) { _dailyConfigParts.push_back(std::move(part)); }
    const std::vector<Part>& dailyConfigParts() const { return _dailyConfigParts; }

    /// Parts that one feature offers to the rules of another, under a name that no client can send.
    void addHook(const std::string& name, Part part) { _hooks[name].push_back(std::move(part)); }
    bool runHook(const std::string& name, Request& request, Value& record) const;  ///< false when it has no parts

    /// Asked at the login and with each keep-alive, before the reply's other parts: ends the season or the day that is
    /// over, and adds what it owes (server/Owed.h).
    using Ending = std::function<void(Request& request)>;
    void addEnding(Ending ending) { _endings.push_back(std::move(ending)); }
    const std::vector<Ending>& endings() const { return _endings; }

    /// An activity that can be played here. Its members are described at ActivityFeature.
    struct Activity {
        std::vector<std::string> skins;
        std::vector<std::function<Value(ActivityPlay&)>> debts;
        std::vector<std::string> lasting;  ///< the fields of its record that a run's end does not empty
        std::function<Value(ActivityPlay&)> worthOfKept;
        bool showsResults = false;
        std::function<bool(Request&, ActivityRun&)> admits;
        bool hasOrders = false;  ///< it sells something, or hears of purchases
    };
    Activity& addActivity(const std::vector<std::string>& skins);  ///< the same one for the same first skin
    const std::map<std::string, Activity, std::less<>>& activities() const { return _activities; }

    Shop& shop() { return _shop; }

    /// Messages that the server sends unasked.
    void addPush(std::string name) { _pushes.insert(std::move(name)); }
    bool isPush(const std::string& name) const { return _pushes.contains(name); }

    // The switches of the features: server/Feature.h. Each begins off.
    void addSwitch(std::string name) { _switches.try_emplace(std::move(name), false); }
    bool setSwitch(const std::string& name, bool on);  ///< "all" names every one; false when there is no such switch
    bool isOn(const std::string& name) const;          ///< false when there is no such switch

    /// What a test or a journey orders with texts that begin with this word, or these two. False: it does not know the
    /// rest.
    using Order = std::function<bool(GameServer& server, const std::string& rest)>;
    void addOrder(const std::string& words, Order order);
    bool order(GameServer& server, const std::string& text) const;

private:
    void put(std::string name, Handler handler, bool open);
    std::map<std::string, Command> _commands;
    std::map<std::string, std::vector<Handler>> _shared;
    std::vector<Part> _statusParts, _dailyConfigParts;
    std::vector<SpinListener> _spinListeners;
    std::vector<BigWinListener> _bigWinListeners;
    std::vector<DeedListener> _deedListeners;
    std::map<std::string, PrizeKind> _prizeKinds;
    std::map<std::string, Order> _orders;
    std::map<std::string, bool> _switches;
    std::set<std::string> _pushes;
    std::map<std::string, std::vector<Part>> _hooks;
    std::vector<Ending> _endings;
    std::map<std::string, Activity, std::less<>> _activities;  // by the first skin
    Shop _shop;
};

void loadFeatures(Commands& commands);

}
