#pragma once
// The feature's main screen: the season's prize, the row of shops and the bag field. Its buttons, the tutorial and the
// prizes that are offered when it opens are classes of their own.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class AtwBagField;
class AtwShopRow;
class AtwMapButtons;
class AtwMapTutorial;

class ATW_Level_Dialog : public AtwDialog {
public:
    explicit ATW_Level_Dialog(const Value& data);  ///< {from, fromLobby, play_plus_action}

    void loadControls() override;
    void show(double delay) override;
    void place() override;
    void onClose() override;  ///< asks first while the season's last prizes wait

private:
    void listenEvents();
    void configTouches();
    void configCountDowns();
    void configGuideForFullNode();

    void playOpening() override;
    void onShown() override;
    void afterShow();
    void playPlusAction();
    void offerPrizes();
    void onClosing() override;
    void cleanedUp() override;
    void setCoversScene(bool covers);

    void updateBgNode();
    void updateBagIcon();
    void updateSeasonPrizeNode();
    void updateLevelNode();
    void upBagFieldNodePos(bool forVideo);  ///< whose button takes room from them

    void onGuideIndex();

    void onTouchItem(int level);

    const bool _fromLobby;
    const bool _playPlusAction;
    bool _showEnd = false;  // the opening has finished
    bool _coversScene = false;
    NodeHandle _bg;  // the tutorial lifts it out of its path
    AtwBagField* _bagField = nullptr;
    AtwShopRow* _row = nullptr;
    AtwMapButtons* _buttons = nullptr;
    AtwMapTutorial* _tutorial = nullptr;  // until he has been through it once
};

}
