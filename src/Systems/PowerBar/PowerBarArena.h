#pragma once
// The scene of the tapping game: the hero who attacks the slime, the clock, and the running totals.

#include "engine/scene/Skeleton.h"

namespace ravo {

class PowerBarArena {
public:
    explicit PowerBarArena(Node& root);

    void changeImgStatus(bool is_normal);  ///< the art of the normal or of the deluxe game
    void showClock(double secondsLeft) const;
    void resetTotals();
    void rollTotals(double coins, double chips);  ///< when the coins have grown

    // In the order of a game.
    void showRules(std::function<void()> onReady);
    void countIn(std::function<void()> then) const;  ///< 4.7 s; the mask fades at its end
    void dimForCountIn() const;
    void startTaps(std::function<void()> onTap);
    void showAttack(bool critical);  ///< of a tick with taps
    void endTaps() const;

private:
    Node& at(std::string_view path) const;
    void hideRules();
    void showFirstAttack();
    void flyAttack(bool critical) const;
    void lightWeapon();
    void hitSlime() const;

    Node& _root;
    Handle<Skeleton> _hero, _slime, _weaponLight;
    double _coinsShown = 0;
    bool _hasAttacked = false;
    bool _slimeHold = false, _weaponHold = false;  // each reacts to one of several quick ticks only
};

}
