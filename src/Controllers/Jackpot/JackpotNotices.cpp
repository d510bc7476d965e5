// Who has won a jackpot: other players' wins are told at once, the player's own after the show that it gets in the
// slot.

#include "src/Absent/Facebook.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/SettingControl.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/Themes.h"

namespace ravo {

namespace {

constexpr const char* kTip = "jp_notif";
constexpr double kAfterBigWin = 15;  // seconds

/// A player who is still being shown around, or on his way somewhere, is left alone.
bool canShow(const Value& block) {
    return SettingControl::getInstance().canNotifyJackPort() && !UserGuideControl::getInstance().isNewUser() &&
           LobbyFooterControl::getInstance().isEnteredLobby() &&
           !HeaderFooterControl::getInstance().isEnterThemeLoading() &&
           !themeRow(smallNumber(block["tid"])).name.empty();
}

void pushTip(const Value& notice) {
    HeaderFooterControl& header = HeaderFooterControl::getInstance();
    inTheme() ? header.pushSlotTipData(kTip, notice) : header.pushHeaderTipData(kTip, notice);
}

void pushTipLater(const Value& notice) {
    timers().addCallFunc(
        "tip", kAfterBigWin, [notice] { pushTip(notice); }, kTip);
}

}

void JackpotControl::onJackpotWon(const Value& block) {
    if (!canShow(block)) return;
    Value notice = Value::map({{"themeid", block["tid"]},
                               {"wincoins", amount(block["credits"])},
                               {"name", block["facebook_name"].asText()},
                               {"is_self", isOn(block["is_self"])}});
    for (const char* as : {"facebook", "user_icon_id", "nick_name", "like_list", "jackpot_broadcast_win"})
        notice.set(as, block[as]);
    if (!block.has("facebook")) notice.set("from", kTip);
    // The tip shows a picture that is here. Where nobody can name its address, it does without.
    const std::string picture =
        block.has("facebook") ? Facebook::getInstance().getFbIconPic(102, 102, block["facebook"].asText()) : "";
    if (picture.empty()) return tellWin(notice);
    downloads().downloadSingleFile(picture, [this, notice] { tellWin(notice); });
}

void JackpotControl::tellWin(const Value& notice) {
    if (!notice.has("is_self")) return pushTip(notice);
    _selfNotificationQueue.push_back(notice);
    showSelfJackpotNotification();
}

void JackpotControl::showSelfJackpotNotification() {
    if (_selfNotificationQueue.empty()) return;
    const Value notice = std::move(_selfNotificationQueue.front());
    _selfNotificationQueue.pop_front();
    timers().unscheduleGroup(kTip);
    if (std::exchange(_showedBigWin, false)) return pushTipLater(notice);
    constexpr const char* kObserver = "jackpotnotification";
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::STOP_BIG_WIN, kObserver, [notice] {
        pushTipLater(notice);
        EventCenter::getInstance().removeEvent(EVENTNAMES::THEME::STOP_BIG_WIN, kObserver);
    });
}

}
