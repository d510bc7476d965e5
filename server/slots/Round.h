#pragma once
// What a player has begun in a slot and was not paid for yet: free games, a bonus game. It lies in his account, so that
// it outlives the connection and the server.

#include "server/Account.h"
#include "server/slots/Machine.h"

namespace ravo::server {

class Round {
public:
    Round(Account& player, int theme) : _player(player), _theme(theme), _data(player["rounds"][theme]) {}

    bool isOpen() const { return _data.isMap(); }
    int64_t bet() const { return _data["bet"].asInt(); }
    int64_t freeGames() const { return _data["free_spins"].asInt(); }  ///< left
    bool hasFreeGames() const { return _data.has("free_spins"); }      ///< or had: their win is collected as one
    const Value& bonus() const { return _data["bonus_game"]; }
    int64_t owed() const;  ///< all that was won in it

    void begin(int64_t bet, const Value& board) { _data = Value::map({{"bet", bet}, {"item_list", board}}); }
    void useFreeGame() { _data.set("free_spins", freeGames() - 1); }
    void addFreeGames(int count);
    void markGameMaster() { _data.set("game_master", 1); }
    bool isGameMaster() const { return _data.has("game_master"); }  ///< its bet was paid in game-master time
    void markAdFeature() { _data.set("ad_feature", 1); }            ///< a video has won it
    void addWin(int64_t coins) { _data.set("total_win", _data["total_win"].asInt() + coins); }
    /// The win of the spin that brought the bonus waits beside it.
    void addBonus(Value bonus, int64_t spinWin) { _data.set("bonus_game", bonus.set("base_win", spinWin)); }
    void endBonus();  ///< what it brought joins the round's win
    void end() { _data = {}; }
    void save();  ///< into the account

    void report(Value& reply) const;  ///< what the client has to go on with when he enters the slot

private:
    Account& _player;
    const int _theme;
    Value _data;
};

}
