#pragma once
// The tapping game's screen: intro, count-in, twenty seconds of play, the result, and the offer of the deluxe game.

#include "src/Systems/PowerBar/PowerBarGame.h"
#include "src/UI/CreatorUI/CreatorNode.h"

namespace ravo {

class CrazyClickDialog : public CreatorNode {
public:
    explicit CrazyClickDialog(const Value& data);
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void hide() override;
    void onBackKey() override;

private:
    // In the order of a game.
    void gameReady();
    void gameStart();
    void showCollectNode();
    void collect();
    void changeMainToDeluxe();
    void showBuyNode();
    void showSureNode();
    void buy(std::string_view button);
    void buySuccessful();

    void dress();  // the version's art, and the bubbles at its places
    void redraw();
    void showHit(bool critical);
    void showPanel(std::string_view name);  // and no other; none for an empty name
    void announce(LanguageText text);
    void playTrack();
    void after(float seconds, void (CrazyClickDialog::*next)());

    PowerBarGame _game;
    Value _rewards;  // by milestone
    int _paid = 0;   // milestones
    std::string _panel, _buyButton;
};

}
