#pragma once
// The gift box bonus: the player's chances remove boxes and the lowest prizes, then he opens one box.

#include "src/Systems/Razodod/Games/BC_Minigame_Dialog.h"

namespace ravo {

class BC_Minigame_GiftBox_Dialog : public BC_Minigame_Dialog {
public:
    using Game = BCGiftBoxGame;
    explicit BC_Minigame_GiftBox_Dialog(const Value& record);

private:
    void loadGame() override;
    void updateGameState() override;
    double sendCollect() override;

    void addBox(int number, Vec2 position);
    Node& box(int number) const;
    Node* prizeRow(int row) const;  // from 1, the highest; nullptr when there is none
    void updateEffectTitle();
    bool refreshLanguageSpine(const Value& download);
    void updateBoxNode();
    void updatePrizeNode();
    void updatePrizeBg();

    void checkResult();
    void updatePopNode();
    void onTouchGo();
    void updateTipNode();
    void onTouchBox(int number);
    void showResult();
    void openBox(Node& picked);
    void updateWinNode();

    Game _game;
};

}
