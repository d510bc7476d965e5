#pragma once
// "Reach the top": the dice takes the player up a ladder of multipliers. After a fall he may start over for chips.

#include "src/Systems/Razodod/Games/BCLadderView.h"
#include "src/Systems/Razodod/Games/BC_Minigame_Dialog.h"

namespace ravo {

class BC_Minigame_ReachTheTop_Dialog : public BC_Minigame_Dialog {
public:
    using Game = BCLadderGame;
    explicit BC_Minigame_ReachTheTop_Dialog(const Value& record);

private:
    void loadGame() override;
    void updateGameState() override;
    double sendCollect() override;

    void configTipLanguage();
    void showPanel(std::string_view name, bool show);  // with the mask, for as long as one of them shows
    void updateDiceNode();
    void setDiceReady(bool ready);
    void showDice(const std::string& animation, bool loop);

    void onTouchDice();
    void onClimbed();
    void checkResult();
    void updateWinNode();
    void updateChipNode();
    void onTakeStartPrize();
    void onTouchChip();
    void onStartAgain(const Value& record);

    Game _game;
    std::optional<BCLadderView> _ladder;
    bool disableBtn = false;  // a restart is being confirmed or paid for
};

}
