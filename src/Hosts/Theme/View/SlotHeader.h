#pragma once
#include "src/Controllers/Lobby/View/Header.h"

#include <functional>

namespace ravo {

/// Adds a button to each slot's header, at that place of the gear's.
void addSlotHeaderButton(std::function<void(Node& gear, Vec2 position)> add);

/// The header in a slot: the lobby's, with the way back to it.
class SlotHeader : public Header {
public:
    SlotHeader();
    void place() override;

    void toLobbyScene() override;
    bool isBackingToLobby() const override { return _leaves; }
    void lockHeaderButtons(bool lock) override;
    void lockLobbyBtn(bool locked) override;

    void setCoins(double balance) override;
    void addCoins(double oldBalance, double delta) override;
    void loseCoinsReminder(double bet) override;

private:
    void wireLobby();
    void hideButtons(bool hidden);
    void showLocks();
    void remind(double balance);
    double _bet = 0;
    bool _upright, _leaves = false, _allLocked = false, _lobbyLocked = false, _isLow = false;
    bool _buttonsHidden = false;  // the balances stay
};

}
