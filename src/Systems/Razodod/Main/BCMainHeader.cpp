/*
 * Keeps the top of the dialog in step with the controller and passes taps on. The constructor
 * finds the nodes, wires the buttons and fills everything in once; later the owner calls the
 * update methods for whatever has changed. A tap on a tab is only reported through _calls, and the
 * look changes when updateTabState() is called. That method, the coins to collect and the
 * entrance's presence all meet in updateCollectAll(), which shares out the room between collect
 * button, locked look and entrance.
 */
#include "src/Systems/Razodod/Main/BCMainHeader.h"

#include "src/Common/Music.h"
#include "src/Event/EventNames.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"
#include "src/Systems/Razodod/Main/BCLayoutNode.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr float kTabBarWidth = 1240;

// Pairs each tab with its node, both for wiring the taps and for marking the selected tab.
constexpr std::pair<MAIN_TAB_TYPE, std::string_view> kTabButtons[] = {
    {MAIN_TAB_TYPE::MISSION, "btn_node.mission_node"},
    {MAIN_TAB_TYPE::REWARD, "btn_node.reward_node"},
    {MAIN_TAB_TYPE::LEADERBOARD, "btn_node.leaderboard_node"},
};

/// The icon of the activity that counts the player's flames.
class BCEntranceNode : public BCLayoutNode {
public:
    explicit BCEntranceNode(const std::string& activityName) : BCLayoutNode("entrance", false) {
        setName(activityName);
        bcView::onTap(at<Button>("btn"), [activityName] { popups().popupDialogDirectly(activityName + "_popup"); });
        // The dot is also set once below, since the event tells only of later changes.
        EventCenter::getInstance().registerObjectEvent(
            EVENTNAMES::RAZODOD_UZEDEREZU_PVE::UPDATE_DATA, [this] { updateDot(); }, this);
        updateDot();
    }

private:
    void updateDot() { at("dot").setVisible(activity<ActivityComponent_BC>().canCollectRazododUzederezuPVE()); }
};

}

// Both limits are inclusive: 259,200 seconds are exactly 3 days and give the end tip, as does a
// time of zero or less. 27 days or more give the display tip, and 10 days give nothing.
std::string_view seasonTipActivity(double secondsLeft) {
    constexpr double kSeasonDays = 30, kTipDays = 3;
    const double days = secondsLeft / 86'400;
    if (days <= kTipDays) return "razodod_uzederezu_end";
    return days >= kSeasonDays - kTipDays ? "razodod_uzederezu_display" : "";
}

BCMainHeader::BCMainHeader(Node& root, bool isPortrait, Calls calls)
    : _title(nodeAt(root, "title_node")),
      _header(nodeAt(root, "bg_node")),
      _other(nodeAt(_header, "other_node")),
      _isPortrait(isPortrait),
      _calls(std::move(calls)),
      _levelBar(_header, isPortrait) {
    configTitleNode();
    configBgNode();
}

void BCMainHeader::configTitleNode() {
    Button& info = nodeAt<Button>(_title, "btn_info");
    bcView::onTap(info, [] {
        playMusic("click_btn");
        razodod().showInfoDialog();
    });
    addTouchEventDark(&nodeAt(_title, "btn_title"), [] { razodod().showInfoDialog(); },
                      {&nodeAt(_title, "title_sp"), &info});
    updateSeasonClock();
}

// The clock asks for the time left through its callback, but the tip is chosen once per call. The
// button therefore changes its target or visibility only when this runs again.
void BCMainHeader::updateSeasonClock() {
    libUI::configFooterCountDownLabelInTime(&nodeAt(_title, "clock.left_label"),
                                            [] { return razodod().getSeasonLeftTime(); });
    const std::string tip(seasonTipActivity(razodod().getSeasonLeftTime()));
    Button& button = nodeAt<Button>(_title, "btn_season_tip");
    button.setVisible(!tip.empty());
    button.setOnTap([tip] { popups().popupDialogDirectly(tip + "_popup"); });
}

void BCMainHeader::configBgNode() {
    Node& booster = nodeAt(_header, "booster_node");
    addTouchEventDark(&nodeAt(booster, "btn_booster"), [] { razodod().showFlameBoosterDialog(); }, {&booster});
    for (const auto& [tab, path] : kTabButtons) {
        Node& record = nodeAt(_header, path);
        Button& button = nodeAt<Button>(record, "btn");
        // The touch effect gets no action of its own, because the tap is wired separately on the
        // next line.
        addTouchEventDark(&button, {}, {&nodeAt(record, "bg"), &nodeAt(record, "select")});
        bcView::onTap(button, [this, tab = tab] { _calls.tabTapped(tab); });
    }
    bcView::onTap(nodeAt<Button>(_header, "btn_collectall"), [] { razodod().showCollectAllDialog(); });
    updateBgNode();
    updateCount();
}

// Upright, title and header just move by half the extra length. Otherwise the title goes left, the
// right-hand nodes go right, and the bars grow between them: an extra of 200 moves each side by
// 100 and makes the tab bar 1440 wide.
void BCMainHeader::adapt(float extra) {
    if (_isPortrait) {
        bcView::shift(_title, {0, extra / 2});
        bcView::shift(_header, {0, extra / 2});
        return;
    }
    bcView::shift(_title, {-extra / 2, 0});
    _levelBar.adapt(extra);
    for (const char* name : {"booster_node", "btn_collectall", "btn_collectall_lock", "other_node"})
        bcView::shift(nodeAt(_header, name), {extra / 2, 0});
    Node& tabBar = nodeAt(_header, "btn_node.bg");
    tabBar.setSize({kTabBarWidth + extra, tabBar.size().height});
}

void BCMainHeader::updateBgShow(bool show, bool fadesIn) {
    if (show && fadesIn) bcView::opacityShowAction(_header);
    _header.setVisible(show);
}

void BCMainHeader::updateBgNode() {
    _levelBar.update();
    updateBooster();
    updateOtherNode();
}

void BCMainHeader::updateCount() {
    libUI::updateCommonRedCount(&nodeAt(_header, "btn_node.reward_count_node"), razodod().getRewardFinishCount());
    libUI::updateCommonRedCount(&nodeAt(_header, "btn_node.mission_count_node"), razodod().getMissionFinishCount());
    EventCenter::getInstance().pushEvent(EVENTNAMES::DAILY_MISSION::REFRESH_FOOTER_RED_NODE);
}

// The old countdown is stopped before anything else, so it can't write into the label again. When
// a countdown ends, this method runs once more to ask for the booster's state, and only then is
// the owner told.
void BCMainHeader::updateBooster() {
    const bool isActive = razodod().activateBooster();
    Label& time = nodeAt<Label>(_header, "booster_node.time_label");
    time.stopActions();
    time.setVisible(isActive);
    Node& caption = nodeAt(_header, "booster_node.label_booster");
    // The caption moves to 12.5 to leave room for the time, and back to 3 when no time shows.
    caption.setPosition({caption.position().x, isActive ? 12.5f : 3});
    if (!isActive) return time.setText(clockText(0));

    const auto ended = [this] {
        updateBooster();
        _calls.boosterEnded();
    };
    libUI::configCountDownLabel(
        &time, [] { return razodod().getBoosterLeftTime(); }, ended);
}

/// A mini-game alone is begun with its own button. Upright, this one, its locked look and the entrance share one place.
void BCMainHeader::updateCollectAll() {
    const bool onRewards = _tab == MAIN_TAB_TYPE::REWARD;
    const bool showsButton = onRewards && razodod().getRewardCanCollectTotalCoins() > 0;
    nodeAt(_header, "btn_collectall").setVisible(showsButton);
    // Example for the upright reward tab with an entrance: with coins to collect only the button
    // shows, without them only the entrance. In the other orientation the entrance stands beside
    // either look.
    nodeAt(_header, "btn_collectall_lock").setVisible(onRewards && !showsButton && !(_isPortrait && hasEntrance()));
    _other.setVisible(hasEntrance() && !(_isPortrait && showsButton));
}

// hasEntrance() looks at the children, so the old icon must be gone and the new one added before
// updateCollectAll() decides what shows.
void BCMainHeader::updateOtherNode() {
    _other.removeAllChildren();
    if (const std::string name = razodod().getCurrentRelativeCActivity(); !name.empty())
        _other.addChild(std::make_unique<BCEntranceNode>(name));
    updateCollectAll();
}

std::optional<Vec2> BCMainHeader::getOtherNodePos() const {
    if (!_other.visible()) return {};
    return getWorldPos(&_other);
}

void BCMainHeader::updateTabState(MAIN_TAB_TYPE tab) {
    // The tab is stored first because updateCollectAll() reads it at the end. Until the first call
    // it is empty, which counts as not being on the rewards.
    _tab = tab;
    for (const auto& [each, path] : kTabButtons) {
        const Node& record = nodeAt(_header, path);
        nodeAt(record, "select").setVisible(each == tab);
        nodeAt(record, "arrow").setVisible(each == tab);
        nodeAt(record, "bg").setVisible(each != tab);
    }
    updateCollectAll();
}

}
