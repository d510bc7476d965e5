/*
 * Runs an activity popup from opening to closing, with its clock, its ways out and its purchases.
 * It opens as a dialog through show, or as a page through showAsPage, whose callback in
 * _pageClosed then changes how place and leaveScene act. Both go through start, which begins the
 * timeline and a clock that hides the popup once the activity's time is over. The methods that
 * lead on to a slot, the store or another dialog report the tap and then hide the popup. From
 * inside a slot, the way to another one goes through the lobby, with the target kept under
 * kEnterThemeEntry.
 */
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Common/GameScene.h"
#include "src/Common/HeaderWidget.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/Rooms.h"
#include "src/Common/Views.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"
#include "src/Include/Screen.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"
#include "src/UI/CountDown.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

namespace {

constexpr std::string_view kEnterThemeEntry = "activity_enter_theme";
constexpr double kNextDialogDelay = 0.5;

// "a.csb" becomes "a", and "a_eao" when the data comes from EAO_MARK and that layout exists.
// Without such a variant the hall gets the ordinary layout.
std::string layoutForHall(std::string_view layout, const Value& data) {
    if (layout.ends_with(".csb")) layout.remove_suffix(4);
    const std::string variant = std::string(layout) + "_eao";
    const bool isInHall = data["from"].text() == ActivityBaseDialog::EAO_MARK;
    return isInHall && isCreatorFileExist(variant) ? variant : std::string(layout);
}

bool isOpenedFromStore(std::string_view from) {
    return from == "hot_deals" || from == "out_of_chips" || from == "store_spinup" || from.find("deda_ve") != from.npos;
}

void leaveSlotForLobby() {
    if (HeaderWidget* header = User::getInstance().header.get(); header && inTheme()) header->toLobbyScene();
}

// Inside a slot the id is stored first and the player sent to the lobby; the handler registered in
// loadActivityBaseDialog then calls this again with it. Nothing happens when the player is already
// in that slot, or when there is no header to leave through. In the lobby, a slot that needs a
// newer app shows the update instead of opening.
void goToSlot(int themeId) {
    auto& lobby = LobbyThemeControl::getInstance();
    if (inTheme()) {
        if (getNormalThemeId(lobby.currentThemeId) == themeId || !User::getInstance().header) return;
        lobby.addEnterHandleData(kEnterThemeEntry, themeId);
        leaveSlotForLobby();
    } else if (lobby.isNeedAppUpdate(themeId)) {
        lobby.showUpdateForSlot(themeId);
    } else {
        lobby.clickLobbyTheme(themeId, "popup");
    }
}

}

void loadActivityBaseDialog() {
    LobbyThemeControl::getInstance().addEnterHandler(kEnterThemeEntry, [](const Value& themeId, Once<> next) {
        goToSlot(static_cast<int>(themeId.asInt()));
        // Called whatever goToSlot did, so that a slot that can't be entered does not hold up what
        // follows.
        next();
    });
}

ActivityBaseDialog::ActivityBaseDialog(std::string_view layout, const Value& data, Kind kind)
    : CreatorNode(layoutForHall(layout, data)),
      activityName(data["activity_name"].asText()),
      activityID(activityCenter().getActivityID(activityName)),
      data(data),
      _kind(kind),
      _from(data["from"].asText()) {
    showDelay = 0.5;
    // A Studio popup takes its order neither from the data nor from the store.
    if (kind == Kind::Studio) return;
    if (data.has("zoder")) zorderCount = static_cast<int>(data["zoder"].asInt());
    // Comes after "zoder" and so wins over it for a popup opened from the store.
    if (isOpenedFromStore(_from)) zorderCount = DIALOG_ORDER::STORE;
}

// A given nid takes the place of the activity's name in the record. Level-up popups report nothing
// here.
void ActivityBaseDialog::needSplunk(std::string_view nid) const {
    if (_isLevelup) return;
    Value record = Value::map({{"pid", activityID}, {"bid", BID::play}});
    if (nid.empty())
        record.set("f", activityName);
    else
        record.set("nid", nid);
    send_codeInfo(Splunk_Type::RECORD, std::move(record));
}

// ---- Opening and closing ----

void ActivityBaseDialog::place() {
    // A page keeps the position, scale and rotation that it was given from outside.
    if (_pageClosed) return;
    CreatorNode::place();
    const bool isTurned = app().view().portrait() && forceLandscape && !forceHorizontalScreen;
    // Set in both cases, so that a later call clears the 90 degrees once the view is no longer
    // portrait.
    node().setRotation(isTurned ? 90 : 0);
    if (isTurned) node().setScale(SHRINKSCALE_H());
}

void ActivityBaseDialog::show(double delay) {
    if (!root())
        libDebug::reportClientError(REPORT_CLIENT_ERROR::MISS_FILE,
                                    Value::map({{"msg", "CreatorNode csb not exist:"}, {"path", layout()}}));
    // A missing layout has been reported by now. It closes just as an activity whose time is over
    // does, before anything is shown.
    if (!root() || isOver()) return hide();

    showActions();
    if (isPortrait && forceHorizontalScreen) ScreenControl::getInstance().setScreenOrientation(false);
    const auto open = [this] {
        if (isHiding()) return;
        setVisible(true);
        popWin_4(root(), {.duration = 0.36f});
        showMask(app().view().portrait(), 0.2);
        showCurrentFunc();
    };
    // With a delay of 0.5, the popup opens at 0.5 s and showAfterFunc follows at 1.0 s, when the
    // pop of 0.36 s has ended. Both calls check isHiding, since the clock, which start sets going
    // without waiting for the delay, may have closed the popup in between.
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call(open), action::wait(0.5f),
                         action::call([this] {
                             if (!isHiding()) showAfterFunc();
                         })));
    start();
}

void ActivityBaseDialog::showAsPage(std::function<void()> closed) {
    // Set before start, since the clock may hide the popup and leaveScene must then find the
    // callback. An empty function would leave it a dialog for place and leaveScene.
    _pageClosed = std::move(closed);
    if (Node* button = item("root.btn_close")) button->setVisible(false);
    start();
    showCurrentFunc();
}

void ActivityBaseDialog::start() {
    runTimeLine(getCsbFrame());
    if (!_isLevelup) send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", activityID}, {"f", data["from"]}}));
    configBaseTimeNode();
}

void ActivityBaseDialog::onClosing() {
    cancelEvent();
    // Clears the record data, of which buy sets the page part, before RECOVER_RECORTD_DATA goes
    // out.
    if (_kind == Kind::Creator) {
        RecordControl::getInstance().setRecordFpidData({});
        RecordControl::getInstance().setRecordFpageData({});
        EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::RECOVER_RECORTD_DATA);
    }
    activityCenter().cancelEvent("keepalive" + activityName);
    // The popup's own onHide comes before AFTER_POPUP_CLOSE, so listeners find its work done.
    // Making way for other popups comes last.
    guard("popup close", [&] { onHide(); });
    EventCenter::getInstance().pushEvent(EVENTNAMES::AFTER_POPUP_CLOSE, Value::map({{"acName", activityName}}));
    popups().makeWay(*this);
}

void ActivityBaseDialog::leaveScene() { _pageClosed ? _pageClosed() : CreatorNode::leaveScene(); }

float ActivityBaseDialog::playLeaveSpine() {
    constexpr float kSeconds = 0.4f;
    if (root() && endNode) {
        // moveTo works in the parent's coordinates, so the world position of endNode is converted
        // to them first.
        const Vec2 target = root()->parent()->localPoint(getWorldPos(endNode.get()));
        root()->run(action::spawn(action::moveTo(kSeconds, target), action::scaleTo(kSeconds, 0)));
    }
    return 1;
}

// ---- Time ----

std::optional<int64_t> ActivityBaseDialog::timeLeft() const { return activityCenter().getShownLeftTime(activityName); }

// Without a time, timeLeft is empty, which does not equal 0, so such a popup does not run out.
// ignoreLeftTime keeps one open at 0 as well.
bool ActivityBaseDialog::isOver() const { return !ignoreLeftTime && timeLeft() == 0; }

void ActivityBaseDialog::showTime(std::optional<int64_t> left) {
    if (labelTime) labelTime->setText(left ? preCountDownLabel + clockText(static_cast<double>(*left)) : "");
}

void ActivityBaseDialog::configBaseTimeNode() {
    const auto tick = [this] {
        // The action may still run while the popup is closing; without this check it would call
        // hide again.
        if (isHiding()) return;
        if (!isOver()) return showTime(timeLeft());
        activityCenter().updateEvent("keepalive_" + activityName);
        hide();
    };
    run(action::forever(action::sequence(action::call(tick), action::wait(1))));
}

// ---- Buttons ----

Value ActivityBaseDialog::source() const { return Value::map({{"from", activityID}, {"from_supply", data["from"]}}); }

// Without an id the activity's own slot is taken. If it has none, or the player is already there,
// the tap just closes the popup.
void ActivityBaseDialog::enterTheme(std::optional<int> themeId) {
    needSplunk();
    if (!themeId) themeId = activityCenter().getActivityThemeID(activityName);
    if (themeId) goToSlot(*themeId);
    hide();
}

void ActivityBaseDialog::close() {
    playMusic("05_layer_close");
    hide();
}

void ActivityBaseDialog::openStore(const Value& show_coins) {
    playMusic("04_shop_open");
    Value options = source().set("is_coins", show_coins).set("delay", kNextDialogDelay);
    // A number serves as the page too: 2 gives is_coins 2 and page_index 2, while true sets
    // is_coins alone.
    if (show_coins.isNumber()) options.set("page_index", show_coins);
    activityLobby().setEnterStoreActivity(activityName);
    activityWays().openStore(options);
    needSplunk();
    hide();
}

void ActivityBaseDialog::openStamp() {
    AmazingStampController::getInstance().showStampsDialog(
        Value::map({{"from", activityID}, {"delay", kNextDialogDelay}}));
    needSplunk();
    close();
}

void ActivityBaseDialog::openPiggy() {
    needSplunk();
    activityWays().openMoneyBank(source());
    hide();
}

void ActivityBaseDialog::openDashboard(const Value& from_fm_c, const Value& from_data) {
    needSplunk();
    // Below the dashboard's level the tap is still reported and the popup closes, but nothing
    // opens.
    if (User::getInstance().getLevel() >= LobbyControl::getInstance().getDashboardLevel())
        activityWays().openDashboard(Value::map({{"show_daily_mission", true},
                                                 {"delay", kNextDialogDelay},
                                                 {"from_fm_c", from_fm_c},
                                                 {"from", from_data["from"]},
                                                 {"msg", from_data["msg"]}}));
    hide();
}

// In a slot this leads to the lobby; in the lobby it just closes the popup.
void ActivityBaseDialog::openQuest() {
    needSplunk("quest");
    leaveSlotForLobby();
    hide();
}

// A purchase from "hot_deals" also closes the store behind the popup; startSpecialPurchase leaves
// the store open.
void ActivityBaseDialog::startPurchase(PopupPurchase purchase) { buy(std::move(purchase), _from == "hot_deals"); }
void ActivityBaseDialog::startSpecialPurchase(PopupPurchase purchase) { buy(std::move(purchase), false); }

void ActivityBaseDialog::buy(PopupPurchase purchase, bool closesStore) {
    needSplunk();
    RecordControl::getInstance().setRecordFpageData(source());
    playMusic("04_shop_open");
    // The popup may be gone when the purchase is verified. Kind, closesStore and the callback are
    // therefore copied, and the handle is tested before the popup is used. The callback runs
    // either way, but the store and the popup are closed just while the popup still exists.
    const auto verified = [self = Handle<ActivityBaseDialog>(this), kind = _kind, closesStore,
                           callback = purchase.callback] {
        const auto closeStore = [&] {
            if (self && closesStore) EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::HIDE);
        };
        // The store closes before the callback for Creator and after it for Studio, so what a
        // callback opens or sends meets a different state in each kind.
        if (kind == Kind::Creator) closeStore();
        if (callback) callback();
        if (kind == Kind::Studio) closeStore();
        // buyHideFlag keeps the popup open after a purchase.
        if (self && !self->buyHideFlag) self->hide();
    };
    PurchaseControl::getInstance().buy({.storeId = purchase.storeId,
                                        .callback = verified,
                                        .buy_no_dialog_callback = std::move(purchase.buy_no_dialog_callback),
                                        .buyTag = purchase.tag.empty() ? TAG_BUY_BLAST : purchase.tag,
                                        .optArgs = std::move(purchase.param)});
}

}
