#pragma once
// When the challenge's bubbles come: in the lobby once a login, in a slot on entering and after a completing spin.

#include "engine/base/Handle.h"
#include "src/Controllers/SystemController.h"

#include <vector>

namespace ravo {

class BCBetTip;
class Node;

class RazododTips : public SlotHooks, public Single<RazododTips> {
public:
    void load();
    static void queueLobbyTip();
    void showMissionOfTheme();
    int currentTheme() const;  ///< 0 outside a slot

    void actionOnEnterTheme(int themeId) override;
    void actionOnFinishSpin(int themeId, const Value& result) override;
    void updateBet(double bet, double baseBet) override;

private:
    BCBetTip* betTip();
    double minBetOfTheme() const;
    void onDataChanged();
    void showMission(int index);

    Handle<Node> _betTip;
    double _bet = 0, _minBet = 0;
    std::vector<int> _announced;  // complete missions that the player knows of
};

}
