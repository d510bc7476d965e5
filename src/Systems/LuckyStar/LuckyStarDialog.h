#pragma once
// The lucky star's main screen: seven boxes, today's task, the sign-in, and the flight of a boost into tomorrow's box.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Systems/LuckyStar/LuckyStarBoxes.h"
#include "src/Systems/LuckyStar/LuckyStarRecord.h"
#include "src/Systems/LuckyStar/LuckyStarTaskPanel.h"

namespace ravo {

class LuckyStarDialog : public ActivityBaseDialog {
public:
    explicit LuckyStarDialog(const Value& data) : ActivityBaseDialog("lucky_star/ui/lucky_star_main", data) {}
    void loadControls() override;
    void show(double delay) override;
    void onClose() override { hide(); }

    void refreshAllNode();

private:
    void beginDay();
    void showCurrentFunc() override { showSign(); }
    void cancelEvent() override;
    void onClosing() override;

    void loadData();
    void listen();
    void configHead();
    void configBoxes();
    void configTasks();
    void showTasks();
    LuckyStarBox& box(int day) { return _boxes[static_cast<size_t>(day - 1)]; }
    void fillBubble(int day);

    void showSign();
    void onSigned();

    void addGiftToTomorrowBox();
    void flyBoost(int day);
    void showBoostArrived(int day);

    LuckyStarRecord _week;  // a snapshot: during the flight it still holds the state before the claim
    std::vector<LuckyStarBox> _boxes;
    std::optional<LuckyStarBubble> _bubble;
    std::optional<LuckyStarTaskPanel> _tasks;
    std::optional<LuckyStarGuide> _guide;
    bool _isPopup = false;  // else a page of the events hall
    bool _isFlying = false;
};

}
