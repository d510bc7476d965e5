/*
 * Declares the dialog that puts a BCPickGame on screen: the game object holds the picks and the
 * choice, and the dialog adds only the nodes and a tap lock.
 */
#pragma once
// The pick bonus: the player turns a cell, and takes its prize or leaves it for another pick.

#include "src/Systems/Razodod/Games/BC_Minigame_Dialog.h"

namespace ravo {

class BC_Minigame_PickBonus_Dialog : public BC_Minigame_Dialog {
public:
    using Game = BCPickGame;
    explicit BC_Minigame_PickBonus_Dialog(const Value& record);

private:
    void loadGame() override;
    void updateGameState() override;
    double sendCollect() override;

    void addCell(int index, Vec2 position);
    Node& cell(int index) const;
    Node& cellEffect(int index) const;
    Node& prizeLight(int level) const;
    void updatePrizeNode();
    void updateItemItem(int index);
    void updateItemNew(Node& picture, std::optional<BCPrize> prize);
    void updateLeftTimes();
    void updateEffectPrize(int level);
    void showPickNodeAction();

    void onTouchItem(int index);
    void showResult();
    void updateTipNode();
    void onTakeIt();
    void onLeaveIt();
    void updateWinNode();

    Game _game;
    // Set when a reveal starts and cleared only when the player leaves the prize, so no cell can
    // be turned behind a panel.
    bool touch_item_lock = false;
};

}
