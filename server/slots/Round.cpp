/*
 * Changes the round's own data and puts it into the account only on save, so a caller has to save
 * after a change. Saving a round that was ended erases its entry there.
 */
#include "server/slots/Round.h"

namespace ravo::server {

int64_t Round::owed() const {
    return _data["total_win"].asInt() + bonus()["win"].asInt() + bonus()["base_win"].asInt();
}

void Round::addFreeGames(int count) {
    _data.set("free_spins", freeGames() + count);
    // Used games lower free_spins but not this total, so report can tell from equal numbers that
    // no free game was played yet.
    _data.set("free_spin_total", _data["free_spin_total"].asInt() + count);
}

void Round::endBonus() {
    if (!bonus()) return;
    // Summed before the erase, since owed reads the bonus too: 100 in the round, a bonus win of 50
    // and a base_win of 20 make 170.
    const int64_t all = owed();
    _data.erase("bonus_game");
    _data.set("total_win", all);
}

void Round::save() {
    if (isOpen())
        _player.edit("rounds").set(_theme, _data);
    else if (_player["rounds"].has(_theme))
        _player.edit("rounds").erase(std::to_string(_theme));
}

void Round::report(Value& reply) const {
    if (!isOpen()) return;
    if (bonus()) reply.set("bonus_game", Value(bonus()).set("bet", bet()));
    if (!hasFreeGames()) return;
    Value games = _data;
    games.erase("bonus_game");
    games.set("total_win", _data["total_win"].asInt());
    // Bonus and free games out of one spin: the bonus comes first, and the free games begin after it.
    const bool isFirst = bonus() && freeGames() == _data["free_spin_total"].asInt();
    reply.set(isFirst ? "first_free_game" : "free_game", games);
}

}
