/*
 * Runs the challenge's main view: show() picks between the coming-soon page, the season's end and
 * the missions, and later calls and events refresh the tabs or change the page. A season's end
 * leads from showFinish() over the collected rank prize to showNewSeason() and closeNewSeason(),
 * which returns to the missions and raises an event that lets a game or the next activity follow.
 * _finishData carries the result through these steps, and _isShowingSeason keeps show() from
 * opening the missions during them. The constructor registers the listeners and hide() drops them.
 */
#include "src/Systems/Razodod/Main/BC_Main_Dialog.h"

#include "engine/scene/Action.h"
#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/Razodod/Main/BCSeasonPages.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Adapt.h"

namespace ravo {

namespace {
constexpr std::string_view kMainDialogTag = "BC_Main_Dialog";
}

Own<BCMainView> makeBCMainDialog(const DashboardTabOptions& options) {
    return std::make_unique<BC_Main_Dialog>(options);
}

// buildLayout() must yield _root before the header and the tabs look up their nodes in it.
// _missions and _rewards receive this object while it is still being built, so their constructors
// must not rely on members declared after them.
BC_Main_Dialog::BC_Main_Dialog(const DashboardTabOptions& options)
    : _isPortrait(options.isPortrait),
      _fromActivity(options.from_fm_c),
      _missionIndex(options.index),
      _root(buildLayout()),
      _header(
          _root, _isPortrait,
          {.tabTapped = [this](MAIN_TAB_TYPE tab) { switchTab(tab); }, .boosterEnded = [] { razodod().sendInfo(); }}),
      _missions(*this, nodeAt(_root, "mission_node"), _isPortrait),
      _rewards(*this, nodeAt(_root, "reward_node"), _isPortrait),
      _leaderboard(nodeAt(_root, "leaderboard_node"), _isPortrait) {
    listenEvent();
    adapt();
    onWindowChanged(*this, [this] { adapt(); });
}

// Runs from the initializer list, so it may use _isPortrait but not the header, the tabs or the
// page handles.
Node& BC_Main_Dialog::buildLayout() {
    setName("bc_main");
    buildBCLayout(*this, "main", _isPortrait);
    nodeAt(*this, "page_swallow").setZOrder(10);
    Node& root = nodeAt(*this, "root");
    if (_isPortrait) bcView::shift(root, {0, -HeaderFooterControl::getHeaderExtraMove() / 2});
    return root;
}

void BC_Main_Dialog::adapt() {
    const float extra = _isPortrait ? razodod().getChangeHeightInPortait() : razodod().getChangeWidth();
    _header.adapt(extra);
    _missions.adapt(extra);
    _rewards.adapt(extra);
    _leaderboard.adapt(extra);
}

void BC_Main_Dialog::listenEvent() {
    namespace NAMES = EVENTNAMES::RAZODOD_UZEDEREZU;
    const auto listen = [this](std::string_view name, EventCall call) {
        EventCenter::getInstance().registerEvent(name, kMainDialogTag, std::move(call), this);
    };
    listen(NAMES::SHOW_REWARD_UNLOCK, [this] { showRewardUnlockActions(); });
    listen(NAMES::FINISH_COLLECT_RANK_PRIZE, [this] { onRankPrizeCollected(); });
    listen(NAMES::REFRESH_C_ACTIVITY, [this] { _header.updateOtherNode(); });
    listen(EVENTNAMES::ACTIVITY_C::ON_SET_ACTIVITY_DATA, [this] {
        _header.updateOtherNode();
        refreshMissions();  // some activities add a prize to them
    });
    listen(EVENTNAMES::CHRISTMAS_RAFFLE::COLLECT_TOKEN, [this] { refreshMissions(); });  // only the day's first has one
    listen(NAMES::FINISH_MINI_GAME, [this] {
        _rewards.updateRewardNode();
        forcePopNextActivity();
    });
    // closeNewSeason() has cleared _finishData by now; if it is set again, another season's end
    // has come and nothing may open over it. Otherwise a game to resume goes before the next
    // activity.
    const auto seasonClosed = [this] {
        if (!_finishData && !resumeGame()) forcePopNextActivity();
    };
    razodod().listenEvent("bc_season_new_closed", kMainDialogTag, seasonClosed, this);
}

void BC_Main_Dialog::cancelEvent() {
    EventCenter::getInstance().removeTag(kMainDialogTag);
    razodod().cancelEvent(kMainDialogTag);
}

// ---- Opening and closing ----

void BC_Main_Dialog::show() {
    razodod().setForcePopActivityTag(true);
    // Read before recordMainDialogPopTag() notes this opening; forcePopNextActivity() passes it
    // on.
    _firstPop = razodod().isFirstlyPopMainDialog();
    // While _isShowingSeason is set no branch opens a page, so the change to the new season can go
    // on.
    if (!razodod().isRunning())
        showComming();
    else if (razodod().getFinishData())
        showFinish();
    else if (!_isShowingSeason)
        openMissions();
    razodod().recordMainDialogPopTag();
    if (razodod().getNeedJumpToSpecifiedMission()) jumpToTipMission();
}

// The first case that applies wins: a resumed game, the tutorial, the automatic unlock, and only
// then the next activity with a jump to a mission. A mission index given at opening skips the
// automatic unlock. The jump uses the index up, so later openings fall back to
// dealDefaultMission().
void BC_Main_Dialog::openMissions() {
    showTab(MAIN_TAB_TYPE::MISSION);
    if (resumeGame()) return;
    if (razodod().isGuideEnable()) {
        showGuideNode();
        razodod().setForcePopActivityTag(false);
    } else if (razodod().can31006Unlock() && !_missionIndex) {
        playAuto31006Unlock();
    } else {
        forcePopNextActivity();
        if (_missionIndex)
            showMissionJumpTo(std::exchange(_missionIndex, 0), false);
        else
            dealDefaultMission();
    }
}

/// When the missions show for the first time. After a season's end that may be a game of the last season.
bool BC_Main_Dialog::resumeGame() {
    // Marked before asking, so the check runs once per dialog, whether openMissions() or the end
    // of the new season's page comes first.
    if (std::exchange(_checkedReconnect, true)) return false;
    razodod().checkHave31006Data();
    return razodod().checkBonusGameReconnect();
}

// The index from getMissionCollectIndex() goes first; the current theme's serves only if that is 0
// or less. The first call uses up the one chance, even if it finds no index.
void BC_Main_Dialog::dealDefaultMission() {
    if (std::exchange(_jumpedToDefault, true)) return;
    int index = razodod().getMissionCollectIndex();
    if (index <= 0 && inTheme()) index = razodod().getCurThemeIndex();
    if (index > 0) showMissionJumpTo(index, false);
}

void BC_Main_Dialog::jumpToTipMission() {
    // Cleared before the checks, so a tip that fails them is dropped instead of being tried again
    // at the next show().
    razodod().setNeedJumpToSpecifiedMission(false);
    const BCMissionTipData tip = razodod().getMissionTipData();
    if (razodod().getLocalGuideIndex() >= 2 && tip.state != 1 && tip.mission_index)
        showMissionJumpTo(tip.mission_index, false);
}

void BC_Main_Dialog::playAuto31006Unlock() {
    BCMissionCard* card = getMissionItem(razodod().getIndexByIdx(0));
    if (!card) return;
    // Locked only once the card is known to exist: nothing in this dialog releases the lock by
    // itself, and showGuideNode() refuses to start while it is set.
    setTouchCollectMissionLock(true);
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::c_31006}, {"from", "btn_unlock"}, {"msg", "auto_unlock"}}));
    card->play31006UnlockAction();
}

void BC_Main_Dialog::forcePopNextActivity() { razodod().forcePopNextActivity(_fromActivity, _firstPop); }

void BC_Main_Dialog::onShow() { razodod().checkGetRankingInfo(); }

void BC_Main_Dialog::hide() {
    if (_guide) _guide->hide();
    cancelEvent();
}

// ---- Tabs and pages ----

void BC_Main_Dialog::switchTab(MAIN_TAB_TYPE tab, bool fadesIn) {
    // The header holds the current tab, which isOnMissionTab() and getRewardScrollView() read.
    // Pages in front of the tabs are left to showTab().
    _header.updateTabState(tab);
    _missions.updateMissionShow(tab == MAIN_TAB_TYPE::MISSION, fadesIn);
    _rewards.updateRewardShow(tab == MAIN_TAB_TYPE::REWARD);
    _leaderboard.updateLeaderBoardShow(tab == MAIN_TAB_TYPE::LEADERBOARD);
}

/// Leaves any page for that tab.
void BC_Main_Dialog::showTab(MAIN_TAB_TYPE tab, bool fadesIn) {
    if (tab == MAIN_TAB_TYPE::MISSION) removeNewSeason();
    _header.updateBgShow(true, fadesIn);
    switchTab(tab, fadesIn);
    hideFinish();
    if (_commingPage) _commingPage->setVisible(false);
    _header.updateTitleShow(true);
}

void BC_Main_Dialog::hideTabs() {
    _header.updateBgShow(false);
    _missions.updateMissionShow(false);
    _rewards.updateRewardShow(false);
    _leaderboard.updateLeaderBoardShow(false);
}

void BC_Main_Dialog::showComming() {
    hideTabs();
    hideFinish();
    if (!_commingPage) _commingPage = _root.addChild(std::make_unique<BCLayoutNode>("comming", _isPortrait));
    _commingPage->setVisible(true);
    _header.updateTitleShow(false);
}

void BC_Main_Dialog::showFinish() {
    if (_guide) _guide->hide();
    hideTabs();
    // Must come before _finishData is filled, because removing a new season's page clears it.
    removeNewSeason();
    const BCSeasonFinishData* finish = razodod().getFinishData();
    _finishData = finish ? *finish : BCSeasonFinishData{};
    if (!_finishPage)
        _finishPage = _root.addChild(std::make_unique<BC_Season_End_Pop>(BCSeasonResult(*_finishData), _isPortrait));
    static_cast<BC_Season_End_Pop&>(*_finishPage.get()).show();
    if (_commingPage) _commingPage->setVisible(false);
    _header.updateTitleShow(true);
    _header.updateSeasonClock();
}

void BC_Main_Dialog::hideFinish() {
    // The handle is emptied before hide() starts, so a showFinish() meanwhile builds a new page
    // instead of reusing the one that is leaving.
    if (auto* page = static_cast<BC_Season_End_Pop*>(std::exchange(_finishPage, {}).get())) page->hide();
}

void BC_Main_Dialog::onRankPrizeCollected() {
    if (!_finishPage) return;
    // Set before the wait of 50 / 60, about 0.83 seconds: the old page is going and the new one is
    // not there yet, and a show() in that gap could otherwise open the missions.
    _isShowingSeason = true;
    hideFinish();
    run(action::sequence(action::wait(50 / 60.f), action::call([this] { showNewSeason(); })));
}

void BC_Main_Dialog::showNewSeason() {
    if (!_newSeasonPage) {
        const BCSeasonResult result(_finishData.value_or(BCSeasonFinishData{}));
        _newSeasonPage =
            _root.addChild(std::make_unique<BC_Season_New_Pop>(result, _isPortrait, [this] { closeNewSeason(); }));
    }
    static_cast<BC_Season_New_Pop&>(*_newSeasonPage.get()).show();
}

// The season's state is cleared before the page moves out, because the listener of the event
// raised below tests _finishData. The tab is shown before that event, so what follows opens over
// the missions.
void BC_Main_Dialog::closeNewSeason() {
    _isShowingSeason = false;
    _finishData.reset();
    static_cast<BC_Season_New_Pop&>(*_newSeasonPage.get()).hide([this] {
        showTab(MAIN_TAB_TYPE::MISSION, true);
        razodod().updateEvent("bc_season_new_closed");
    });
}

void BC_Main_Dialog::removeNewSeason() {
    // Without the page the state is left alone, so a showTab() between the two season pages keeps
    // the result for showNewSeason().
    if (!_newSeasonPage) return;
    _isShowingSeason = false;
    _finishData.reset();
    _newSeasonPage->removeFromParent();
}

void BC_Main_Dialog::showRewardUnlockActions() {
    if (_finishData) return;  // the season has ended meanwhile
    const int level = razodod().getPlayerLevel().level;
    const auto end = [this] {
        _rewards.setRewardPageTouchSwallow(false);
        _rewards.scrollToCollectBeside(0.5f);
        EventCenter::getInstance().pushEvent(EVENTNAMES::RAZODOD_UZEDEREZU::SHOW_MISSION_PASS_CALLBACK);
    };
    // The swallow lasts until `end` runs. The scroll starts at 0.2 seconds, the unlock at 0.7 and
    // `end` at 1.7; the 0.5 between the first two matches the value given to the scroll, so change
    // them together.
    _rewards.setRewardPageTouchSwallow(true);
    showTab(MAIN_TAB_TYPE::REWARD);
    run(action::sequence(action::wait(0.2f), action::call([this, level] { _rewards.scrollToLevel(level, 0.5f); }),
                         action::wait(0.5f), action::call([this, level] { _rewards.playLevelUnlock(level); }),
                         action::wait(1), action::call(end)));
}

// ---- The controller's news ----

/// Leaves the cards alone: one of them may just have begun to flip.
void BC_Main_Dialog::onDataPlayerState() {
    _header.updateBgNode();
    onDataRewardState();
}

void BC_Main_Dialog::onDataMissionState() {
    _missions.updateMissionNode();
    _header.updateCount();
}

void BC_Main_Dialog::onDataRewardState() {
    _rewards.updateRewardNode();
    _header.updateCount();
}

/// A reload would cut a card's collect short, or take the tutorial's cards away, so it waits for the end of that.
void BC_Main_Dialog::refreshMissions() {
    if (!razodod().getDelayCollectMissionFlag() && !_guide) return _missions.updateMissionNode();
    run(action::sequence(action::wait(2), action::call([this] { refreshMissions(); })));
}

void BC_Main_Dialog::onDataUpdateRank() {
    _leaderboard.updateLeaderBoardNode();
    _rewards.updateRewardRank();
}

// A collect must not take the full reload of onDataMissionState(), which would cut the card's
// motion short.
void BC_Main_Dialog::updateMissionNode(const Value& options) {
    if (options["from"] != "collect") return onDataMissionState();
    _missions.updateCollectedMission();
    _header.updateCount();
}

// ---- For the cards and the tutorial ----

void BC_Main_Dialog::isShowPageSwallow(bool visible) { nodeAt(*this, "page_swallow").setVisible(visible); }

void BC_Main_Dialog::onAllowQuitTheme(const Value& request) {
    if (request["from"] != "razodod_uzederezu") return;
    LobbyThemeControl::getInstance().clickLobbyTheme(smallNumber(request["theme_id"]), "bc");
}

// May be asked for repeatedly: it starts a guide only if this challenge is in front on the
// dashboard, its mission tab is chosen, the tutorial is enabled, collecting is not locked and no
// guide exists.
void BC_Main_Dialog::showGuideNode() {
    const bool isInFront = DashboardNewController::getInstance().getMissionShowKey() == "razodod_uzederezu";
    if (isInFront && isOnMissionTab() && razodod().isGuideEnable() && !getTouchCollectMissionLock() && !_guide)
        _guide = showBCGuide(*this, _isPortrait);
}

// Without a list nothing happens, not even the change of tab.
void BC_Main_Dialog::showMissionJumpTo(int index, bool animated) {
    if (!_missions.hasList()) return;
    if (!isOnMissionTab()) showTab(MAIN_TAB_TYPE::MISSION);
    _missions.jumpTo(index, animated);
}

void BC_Main_Dialog::playCollectExpSpine(double start, double change) {
    _header.levelBar().playCollectExpSpine(start, change);
}

ScrollView* BC_Main_Dialog::getRewardScrollView() {
    if (_header.tab() != MAIN_TAB_TYPE::REWARD) showTab(MAIN_TAB_TYPE::REWARD);
    return _rewards.scrollView();
}

}
