#pragma once
// The grid of either variant, with a chest beside each row and below each column, and a panel for the chosen mission.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

namespace ravo {

class FiveThreeChallenge;

class FiveThreeDialog : public ActivityBaseDialog {
public:
    explicit FiveThreeDialog(const Value& data);
    void loadControls() override;

private:
    void showTime(std::optional<int64_t> left) override;
    void showAfterFunc() override;
    void cancelEvent() override;

    void addArt();
    void refresh();
    void drawCell(int cell);
    void drawChest(bool isGold, int chest);
    void drawMission();
    LanguageText missionState(int cell) const;  ///< why it has no buttons; empty while it can be played

    void choose(int cell);
    void skip();
    void openChest(bool isGold, int chest);
    void openFinalPrize();
    bool beginTapPause();  ///< false while the last request may still be on its way

    FiveThreeChallenge& _challenge;
    int _chosen = 1;
    bool _hasOpened = false;  // what was finished in the meantime is ticked off once the grid shows
};

}
