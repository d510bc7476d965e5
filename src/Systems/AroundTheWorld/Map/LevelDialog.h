#pragma once
// The feature's main screen: the season's prize, the row of shops, the bag field and the tutorial.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class AtwBagField;
class AtwShopRow;
class ATW_Guide_Node;

class ATW_Level_Dialog : public AtwDialog {
public:
    explicit ATW_Level_Dialog(const Value& data);  ///< {from, fromLobby, play_plus_action}

    void loadControls() override;
    void show(double delay) override;
    void place() override;
    void hide() override;
    void onClose() override;  ///< asks first while the season's last prizes wait

private:
    void listenEvents();
    void configBtnNode();
    void configCountDowns();
    void configGuideForFullNode();

    void playOpening() override;
    void onShown() override;
    void afterShow();
    void playPlusAction();
    void offerPrizes();
    void cleanedUp() override;
    void setCoversScene(bool covers);

    void updateBgNode();
    void updateBagIcon();
    void updateSeasonPrizeNode();
    void updateLevelNode();
    void updatePointLabel();
    void updateEntrance();
    void upBagFieldNodePos();

    void onGuideIndex();
    void updateGuideNode();
    void guideFlyBag();

    void onTouchItem(int level);
    void onTouchAd();
    void onTouchWildBag();

    const bool _fromLobby;
    const bool _playPlusAction;
    bool _showEnd = false;  // the opening has finished
    bool _coversScene = false;
    NodeHandle _bg;  // the tutorial lifts it out of its path
    NodeHandle _entrance;
    AtwBagField* _bagField = nullptr;
    AtwShopRow* _row = nullptr;
    Handle<ATW_Guide_Node> _guide;
};

}
