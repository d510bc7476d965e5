/*
 * Shows the game master time that is left in a slot, as a sidebar icon with a warning bubble and
 * as a bare count-down that can hang on another node. Both read the time afresh from the activity
 * component and redraw on the events that bring more of it. In the icon, updateNode starts the
 * count, tick runs with it to set the blinking and the bubble, and onTimeUp removes the icon and
 * may offer more time. The bare one only hides itself and calls its endFunc.
 */
#include "src/Systems/ActComps/GameMaster/GameMasterIcon.h"

#include "engine/scene/Action.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/UI/PopupController.h"
#include "src/UI/UIComponent/ScaleBubble.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kReminderMinutes = 5;
constexpr double kReminderSeconds = kReminderMinutes * 60;
constexpr int kBlinkAction = 7104;
constexpr std::string_view kMasterTimeEvents[] = {EVENTNAMES::LOBBY::GAME_MASTER_CHIPS_BUY,
                                                  EVENTNAMES::LOBBY::ALL_THEME_GAME_MASTER_ACTIVATE};

// The default is evaluated at each call, so it follows the slot that is in the sidebar at that
// moment.
double masterTimeLeft(int themeId = sidebar().getThemeId()) {
    return static_cast<double>(activity<ActivityComponent_GameMaster>().getGameMasterTime(themeId));
}

/// Only the deal does so, and only in its slot. He may have time without it: won for all slots, or left from yesterday.
bool isMasterTimeSold() {
    const int themeId = sidebar().getThemeId();
    const auto dealTheme = activityCenter().getActivityThemeID("game_master_deal");
    // The deal may name the slot by its own id or by its normal one, so both are tried. If the
    // deal has no slot, the empty optional equals neither.
    const bool dealIsHere = dealTheme == themeId || dealTheme == getNormalThemeId(themeId);
    return dealIsHere && activities::canPlay("game_master_deal");
}

Value masterPopupData(const char* from) { return Value::map({{"theme_id", sidebar().getThemeId()}, {"from", from}}); }

void redrawMasterDay() { EventCenter::getInstance().pushEvent(EVENTNAMES::GAME_MASTER_DAY::UPDATE_THEME_ICON); }

}

ActivityThemeIconGameMaster::ActivityThemeIconGameMaster()
    : ActivityThemeEntryNode("game_master", sidebar().getCsbPath("icon_game_master")) {
    if (sidebar().getIsGoldTheme())
        updateSpriteWithFile(&at<Sprite>("time_bg"), "#" + sidebar().getImagePath("theme/booster_time_frame_high"));
    addTouch();
    configTimeTipNode();
    followSidebarSide(*this, [this](bool isLeft) { onChangeSide(isLeft); });
    for (const std::string_view event : kMasterTimeEvents) updateOn(event);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_THEME::C_GAME_MASTER_START, [this] { updateNode(); }, this);
    // Comes last, as the tick inside may need the bubble set up above. The class is named because
    // a virtual call in a constructor doesn't reach a derived class anyway.
    ActivityThemeIconGameMaster::updateNode();
}

void ActivityThemeIconGameMaster::configTimeTipNode() {
    _bubble = &at("time_tip").addComponent<ScaleBubble>();
    _bubble->setOptions({.hideTime = 0.2f, .autoDelay = 2, .onChange = [this](bool shown) {
                             // Emptied before the call, so that a second hide can't end the same
                             // turn twice.
                             if (!shown) std::exchange(_endTurn, {})();
                         }});
    at<Label>("time_tip.root.system_popup_fnt01")
        .setText(LanguageText{"THEME_TIP.less_than_x_mins", {kReminderMinutes}}.text());
    at<Button>("time_tip.root.btn_buy").setHandler([](Button::Event event, const Touch&) {
        if (event == Button::Event::Ended)
            popups().popupDialogDirectly("game_master_add_time_popup", masterPopupData("side_icon_tip"));
    });
}

void ActivityThemeIconGameMaster::onChangeSide(bool isLeft) {
    const float side = isLeft ? 1 : -1;
    // The offsets change sign with the side: the tip sits at x 40 on the left and -40 on the
    // right. The picture is mirrored, but the root with text and button is only moved, to keep it
    // readable.
    at("time_tip").setPosition({40 * side, -5});
    at("time_tip.bubble").setScale({side, 1});
    at("time_tip.root").setPosition({195 * side, 0});
}

void ActivityThemeIconGameMaster::updateNode() {
    redrawMasterDay();
    if (masterTimeLeft() < 0) return sidebar().removeFromBList(id());
    // This stops the blinking behind the back of _blinks. The next line therefore sets the flag
    // and the colour back; otherwise tick would take the label for blinking already and not start
    // it again.
    at("label_time").stopActions();
    playTimesReminder(false);
    // Run once by hand, so that colour and blinking are right before the count-down's first step.
    tick();
    libUI::configCountDownLabelInTime(
        &at("label_time"), [this] { return tick(); }, [this] { onTimeUp(); });
}

double ActivityThemeIconGameMaster::tick() {
    const double left = masterTimeLeft();
    const bool above = left > kReminderSeconds;
    playTimesReminder(!above);
    // The bubble comes only on the step across the limit of 300 seconds. At 301 the flag is true;
    // at 300 it turns false, the blinking starts and the bubble shows; at 299 only the blinking
    // goes on. More time bought lifts it over the limit and arms it again. At 0 or below there is
    // no bubble.
    if (std::exchange(_wasAboveReminder, above) && !above && left > 0) playTimeTips();
    return left;
}

void ActivityThemeIconGameMaster::onTimeUp() {
    // Only the first call goes on, so the popup isn't queued twice.
    if (std::exchange(_ended, true)) return;
    redrawMasterDay();
    // The lines after this use no member, as the icon has just been dropped from its list.
    sidebar().removeFromBList(id());
    if (isMasterTimeSold())
        popups().addDialogToPopupTail("game_master_add_time_popup", masterPopupData("side_icon_tip_time_up"));
}

void ActivityThemeIconGameMaster::playTimesReminder(bool play) {
    // Called on every tick, so an unchanged state has to return here, or the blinking would start
    // over each time.
    if (std::exchange(_blinks, play) == play) return;
    constexpr Color kWhite{255, 255, 255, 255}, kRed{219, 20, 18, 255};
    Node& label = at("label_time");
    label.stopAction(kBlinkAction);
    // The action may be stopped halfway to red, so the colour is set back by hand.
    label.setColor(kWhite);
    if (play)
        label.run(action::forever(action::sequence(action::tintTo(0.7f, kRed), action::tintTo(0.7f, kWhite))),
                  kBlinkAction);
}

void ActivityThemeIconGameMaster::playTimeTips() {
    constexpr float kAboveButton = 30;
    // Without a deal to sell, the button is hidden and the text moves down from 30 to 0 to fill
    // its place.
    const bool isSold = isMasterTimeSold();
    at("time_tip.root.btn_buy").setVisible(isSold);
    at("time_tip.root.system_popup_fnt01").setPosition({0, isSold ? kAboveButton : 0});
    sidebar().showThemeTipList({.key = id(),
                                .pop_func =
                                    [this](Once<> done) {
                                        // Stored before the bubble is shown, since the bubble's
                                        // onChange looks for it there when it hides.
                                        _endTurn = SharedCallback(std::move(done));
                                        _bubble->updateShow({.show = true});
                                    },
                                .retract_func = [this] { _bubble->updateShow({.show = false}); },
                                .node = this});
}

void ActivityThemeIconGameMaster::onTouchIcon() {
    UserGuideControl::getInstance().hideOutside();
    // With no time left and the deal on sale here, a touch leads to the deal; otherwise to the
    // info popup, put in front of those that wait.
    if (masterTimeLeft() < 0 && isMasterTimeSold()) return activityPopups().showActivityDialog("game_master_deal");
    popups().addDialogToPopupFront("game_master_info_popup", masterPopupData("side_icon"));
}

// ---- The bare count-down ----

ActivityThemeCountDownGameMaster::ActivityThemeCountDownGameMaster(GameMasterCountDownData data)
    : _data(std::move(data)), _layout(libUI::createCsbNode(*this, sidebar().getCsbPath("count_down_game_master"))) {
    if (_layout) _layout->setNoStep(true);
    for (const std::string_view event : kMasterTimeEvents)
        EventCenter::getInstance().registerObjectEvent(
            event, [this] { updateNode(); }, this);
    updateNode();
}

void ActivityThemeCountDownGameMaster::show(const GameMasterCountDownData& data) {
    // Only what is given replaces the old value, so the slot can change without the position. An
    // endFunc in the new data is not taken over.
    if (data.themeId) _data.themeId = data.themeId;
    if (data.pos) _data.pos = data.pos;
    updateNode();
}

double ActivityThemeCountDownGameMaster::getLeftTime() const {
    return masterTimeLeft(_data.themeId.value_or(sidebar().getThemeId()));
}

void ActivityThemeCountDownGameMaster::updateNode() {
    if (!_layout) return;
    _layout->setVisible(getLeftTime() > 0);
    _layout->setPosition(_data.pos.value_or(Vec2{0, -10}));
    // The layout is hidden first, so endFunc already finds it gone.
    const auto end = [this] {
        _layout->setVisible(false);
        if (_data.endFunc) _data.endFunc();
    };
    // The time is asked for through getLeftTime and not captured, so the count follows a deal that
    // is extended meanwhile.
    libUI::configCountDownLabelInTime(
        _layout->item("label_time"), [this] { return getLeftTime(); }, end);
}

ActivityThemeCountDownGameMaster& attachGameMasterCountDown(Node& parent, GameMasterCountDownData data) {
    // The parent owns the node; the reference holds only as long as the parent keeps it.
    return *parent.addChild(std::make_unique<ActivityThemeCountDownGameMaster>(std::move(data)));
}

}
