#pragma once
// The tapping game's dialog: intro, count-in, twenty seconds of play, the result, and the deluxe game after it.

#include "src/Systems/PowerBar/DeluxeOffer.h"
#include "src/Systems/PowerBar/PowerBarArena.h"
#include "src/Systems/PowerBar/PowerBarGame.h"
#include "src/Systems/PowerBar/PowerBarTrack.h"

namespace ravo {

class Crazy_Click_Dialog : public CreatorNode {
public:
    Crazy_Click_Dialog();
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void onBackKey() override { _offer->onBackKey(); }  // there is no way out before the offer

private:
    void onClosing() override;

    // In the order of a game.
    void loadData();
    void gameReady();
    void gameStart();
    void playOn(double seconds);
    void showTimeUpNode();
    void showCollectNode();
    void showResultPrizes();
    void collect();
    void onCollected();
    void hideCollectNode();
    void changeMainToDeluxe();
    void showBuyNode();
    void buySuccessful();

    void playTrack();

    PowerBarGame _game;
    Value _reward_list;             // by milestone
    int _normal_reach_stage = 0;    // the milestones that are paid
    bool _isPaid = false;           // what the server has answered to the result
    std::optional<double> _played;  // seconds of the running game; none while it is counted in
    std::optional<PowerBarArena> _arena;
    std::optional<PowerBarTrack> _track;
    std::optional<DeluxeOffer> _offer;
};

}
