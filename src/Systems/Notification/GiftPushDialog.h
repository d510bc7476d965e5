#pragma once
// The weekly reward for who allows notifications, and the panel that tells of it in an inbox list.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Systems/EventAndOffer/WeekReward.h"

namespace ravo {

/// Whole days above one day, else the clock.
LanguageText weekCountDownText(int64_t secondsLeft);

class GiftPushDialog : public ActivityBaseDialog {
public:
    explicit GiftPushDialog(const Value& data);
    void loadControls() override;
    void show(double delay) override;
    void onClose() override { hide(); }

private:
    void cancelEvent() override;
    void onClosing() override;
    void readRecord();
    void configNotice();
    void configTip();
    void tickCountDown();

    void onCollectTap();
    void showNotice();
    void collect();

    void refresh(bool animated);
    void showTips(bool animated);

    WeekReward _reward;
    bool _isPopup = false;  // else a page of the events hall
};

class GiftPushInboxNode : public Node {
public:
    GiftPushInboxNode();
    void updateInboxNode(float width);  ///< fits the landscape form to its place

private:
    const bool _isPortrait;
    NodeHandle _layout;
};

}
