/*
 * Builds and fills the three kinds of cell in the reward track: a level's header, a single reward,
 * and the jackpot with the best three players. Cells are refilled for other entries, so each
 * update sets every look anew and ends what an earlier entry left running. Collecting a reward
 * goes from the tap through a lock shared with the dialog and an animation to release(), which
 * gives the lock back. Since a cell may be refilled before the answer arrives, a reward without
 * coins leaves a tag in the controller, and updateRewardItem() uses it to play the closing fade.
 */
#include "src/Systems/Razodod/Main/BCRewardCells.h"

#include "engine/scene/Action.h"
#include "src/Common/Flights.h"
#include "src/Common/Fonts.h"
#include "src/Common/Native.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Systems/Razodod/Main/BC_Leaderboard_Item_Node.h"
#include "src/Systems/Razodod/Main/BC_Main_Dialog.h"
#include "src/Systems/Razodod/MissionGo.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/UIComponent/ScaleBubble.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kPreviewRows = 3;
constexpr float kPreviewRowHeight = 80;

/// Ends the fade that an earlier entry may have left on a node.
void restoreNode(Node& node, bool visible, float opacity = 255) {
    // Actions are stopped first, or a fade still running would change the opacity set here.
    node.stopActions();
    node.setOpacity(opacity);
    node.setVisible(visible);
}

}

// Any type other than LEVEL and ITEM gets the rank cell.
Own<BCRewardCell> makeBCRewardCell(BCRewardTrack::ITEMTYPE type, BC_Main_Dialog& dialog, bool isPortrait) {
    if (type == BCRewardTrack::ITEMTYPE::LEVEL) return std::make_unique<BC_Reward_Level_Item_Node>(isPortrait);
    if (type == BCRewardTrack::ITEMTYPE::ITEM) return std::make_unique<BC_Reward_Item_Node>(dialog, isPortrait);
    return std::make_unique<BC_Reward_Rank_Item_Node>(dialog, isPortrait);
}

// ---- A level's header ----

void BC_Reward_Level_Item_Node::updateRewardLevel(int levelIndex, bool playsUnlock) {
    // Level 1 has a look of its own; the others show their number on the upgrade look.
    at("normal").setVisible(levelIndex == 1);
    at("upgrade").setVisible(levelIndex != 1);
    at<Label>("upgrade.value_label").setText(std::to_string(levelIndex));

    // An unlock is played when the level has already been reached, so the lock has to be shown
    // once more before it can open.
    const bool showsLock = playsUnlock || razodod().getPlayerLevel().level < levelIndex;
    Node& shade = at("lock_bg");
    Skeleton& lock = at<Skeleton>("spine_lock");
    restoreNode(shade, showsLock, 180);
    restoreNode(lock, showsLock);
    spChangeAnimation(&lock, playsUnlock ? "animation2" : "animation1", !playsUnlock);
    if (!playsUnlock) return;
    // The shade starts to fade after a third of a second and is gone at about 0.53 seconds; the
    // lock stays until two thirds of a second, over the cleared cell.
    shade.run(action::sequence(action::wait(10 / 30.f), action::fadeOut(0.2f), action::hide()));
    lock.run(action::sequence(action::wait(20 / 30.f), action::hide()));
}

// ---- A reward ----

BC_Reward_Item_Node::BC_Reward_Item_Node(BC_Main_Dialog& dialog, bool isPortrait)
    : BCRewardCell("reward_item", isPortrait), _dialog(dialog) {
    bcView::configLockTip(at("lock_tip"));
    at<Button>("btn_play").setOnTap([this] { collect(); });
    at<Button>("btn_play_lock").setOnTap([this] { bcView::toggleLockTip(at("lock_tip")); });
}

// An unknown reward leaves the cell as it was. Otherwise the number and coins are kept, because
// collect() works from them when the button is tapped.
void BC_Reward_Item_Node::updateRewardItem(int levelIndex, int itemIndex) {
    const BCRewardItem* reward = razodod().getRewardState(levelIndex, itemIndex);
    if (!reward) return;
    _number = {levelIndex, itemIndex};
    _coins = reward->coins;

    Label& threshold = at<Label>("exp_node.exp_label");
    threshold.setText(int2String(reward->exp));
    shrinkLabel(&threshold, isPortrait ? 194 : 116, 1);
    libUI::adaptForTwoElement(&at("exp_node.exp_sp"), &threshold, {.gap = 3, .ownScales = true});

    const bool isCollectable = razodod().canCollectReward(*reward);
    restoreNode(at("done_sp"), reward->collected);
    // Closes a tip that was left open when the cell showed another reward.
    ctorUIComponent<ScaleBubble>(&at("lock_tip")).updateShow({.show = false, .quiet = true});
    updatePrize(*reward, isCollectable);
    updateButtons(*reward, isCollectable);

    // The tag is cleared before the check, so the fade plays at most once. If the reward turns out
    // not to be collected, the tag is used up without a fade.
    if (razodod().getCollectRewardTag() != _number) return;
    razodod().setCollectRewardTag();
    if (reward->collected) showCollected();
}

// A reward shows either coins or the icon of its mini-game, and neither once it is collected.
void BC_Reward_Item_Node::updatePrize(const BCRewardItem& reward, bool isCollectable) {
    const bool showsCoins = !reward.collected && !reward.bonus_game;
    at("coin_spine_1").setVisible(isCollectable);
    at("coin_sp").setVisible(showsCoins);
    at("coin_node").setVisible(showsCoins);
    Label& value = at<Label>("coin_node.value_label");
    value.setText(FONTS::formatByCount4(reward.coins, 5, true));
    shrinkLabel(&value, 170, 0.6f);

    Node& game = at("bonus_sp");
    game.setVisible(!reward.collected && reward.bonus_game);
    // Stopped before the early return, so that shaking begun for a mini-game doesn't carry over to
    // a coin reward.
    bcView::stopShakeActions(game);
    if (!reward.bonus_game) return;
    const int type = static_cast<int>(reward.bonus_game->type);
    razodod().updateResByConfig(&game, "minigame_icon", "icon" + std::to_string(type));
    if (isCollectable) bcView::playShakeActions(game);
}

// A collectable reward shows the live button, one not yet within reach the locked button, and a
// collected one neither. Touch is set again here because playActionCollectRewardItem() switches it
// off.
void BC_Reward_Item_Node::updateButtons(const BCRewardItem& reward, bool isCollectable) {
    const LanguageText caption{reward.bonus_game ? "RAZODOD_UZEDEREZU.play" : "RAZODOD_UZEDEREZU.collect"};
    bcView::setText(at("btn_play.label"), caption);
    bcView::setText(at("btn_play_lock.label"), caption);
    restoreNode(at("btn_play"), isCollectable);
    bcView::setTouchable(at("btn_play"), isCollectable);
    at("btn_play_lock").setVisible(!reward.collected && !isCollectable);
    at("btn_spine").setVisible(isCollectable);
    at("collect_spine").setVisible(isCollectable);
}

// updateButtons() hides the live button of a collected reward, so it is brought back at full
// opacity to fade out while the done mark fades in.
void BC_Reward_Item_Node::showCollected() {
    for (const char* name : {"btn_play_lock", "coin_spine_1", "coin_sp", "coin_node"}) at(name).setVisible(false);
    restoreNode(at("done_sp"), true, 0);
    at("done_sp").run(action::fadeIn(0.2f));
    restoreNode(at("btn_play"), true);
    at("btn_play").run(action::sequence(action::fadeOut(0.2f), action::hide()));
}

// The lock lets one reward be collected at a time. Lock and delay are set before the animation,
// because its release() may take them back at once, and the request is sent last.
void BC_Reward_Item_Node::collect() {
    if (_dialog.rewards().getTouchCollectRewardLock()) return;
    razodod().playMusic("click");
    _dialog.rewards().setTouchCollectRewardLock(true);
    razodod().setDelayCollectReward(true, this);
    playActionCollectRewardItem();
    razodod().sendCollectReward(_number.level, _number.cnt);
}

void BC_Reward_Item_Node::playActionCollectRewardItem() {
    _isCollecting = true;
    at("coin_spine_2").removeAllChildren();
    addSpineAnimation(&at("coin_spine_2"), razodod().getSpinePath("reward_coin_2"));
    bcView::setTouchable(at("btn_play"), false);
    at("collect_spine").setVisible(false);
    at("btn_spine").setVisible(false);

    const auto end = [this] { release(); };
    // Without coins nothing flies, and the tag leaves the collected look to the next
    // updateRewardItem(). On iOS the lock is given back before the request goes out, elsewhere
    // after one second.
    if (_coins <= 0) {
        razodod().setCollectRewardTag(_number.level, _number.cnt);
        if (isIOS()) return release();
        return run(action::sequence(action::wait(1), action::call(end)));
    }
    _dialog.rewards().setRewardPageTouchSwallow(true);
    const float flight = flyCoinsOnButton(&at("btn_play"), _coins, false, _dialog.getRootNode());
    const auto landed = [this] {
        showCollected();
        _dialog.rewards().setRewardPageTouchSwallow(false);
    };
    // The half second after landing leaves time for the 0.2-second fades. A flight of 1.5 seconds
    // thus keeps the lock for 2 seconds, while page touches return on landing.
    run(action::sequence(action::wait(flight), action::call(landed), action::wait(0.5f), action::call(end)));
}

void BC_Reward_Item_Node::release() {
    _isCollecting = false;
    _dialog.rewards().setTouchCollectRewardLock(false);
    razodod().setDelayCollectReward(false);
}

// Stopping the actions also drops the steps that would have given touches and lock back, so both
// are done here. A cell that isn't collecting returns early, because the lock may belong to
// another cell.
void BC_Reward_Item_Node::stopActionCollectRewardItem() {
    if (!_isCollecting) return;
    stopActions();
    _dialog.rewards().setRewardPageTouchSwallow(false);
    release();
}

// ---- The jackpot and the best three ----

BC_Reward_Rank_Item_Node::BC_Reward_Rank_Item_Node(BC_Main_Dialog& dialog, bool isPortrait)
    : BCRewardCell("jackpot_item", isPortrait), _dialog(dialog) {
    Node& rows = at("rank_node.rank_item_node");
    for (int number = 1; number <= kPreviewRows; ++number) {
        auto* row = rows.addChild(std::make_unique<BC_Leaderboard_Item_Node>(BCRowType::Preview, isPortrait));
        row->setName("rank_node_" + std::to_string(number));
        // The rows stand at 0, -80 and -160, numbered from 1 in the order in which
        // updateRewardRank() walks them.
        row->setPosition({0, -kPreviewRowHeight * static_cast<float>(number - 1)});
    }
    bcView::onTap(at<Button>("rank_node.more_btn"), [this] { _dialog.switchTab(MAIN_TAB_TYPE::LEADERBOARD); });

    const auto& jackpot = razodod().getJackpotConfig();
    JackpotMeter& meter = ctorUIComponent<JackpotMeter>(&at("jackpot_node.jackpot_label"));
    meter.maxWidth = isPortrait ? jackpot.maxWidth_v : jackpot.maxWidth_h;
    meter.baseScale = 0.5f;
    bcView::configLockTip(at("jackpot_node.lock_tip"));
    bcView::onTap(at<Button>("jackpot_node.btn_jackpot"), [this] { enterJackpotTheme(); });
    bcView::onTap(at<Button>("jackpot_node.btn_jackpot_lock"),
                  [this] { bcView::toggleLockTip(at("jackpot_node.lock_tip")); });
}

void BC_Reward_Rank_Item_Node::updateRewardRank() {
    const int shown = std::min(kPreviewRows, static_cast<int>(razodod().getRankList().size()));
    for (int number = 1; const auto& child : at("rank_node.rank_item_node").children()) {
        child->setVisible(number <= shown);
        // The cast holds only while nothing but leaderboard rows is put under this node.
        static_cast<BC_Leaderboard_Item_Node&>(*child).displayLeaderBoardItem(number++);
    }
    at("rank_node.label_no").setVisible(shown == 0);

    // The hint stands in the middle of the room that the missing rows leave.
    Node& hint = at("rank_node.label_rank");
    hint.setVisible(shown > 0 && shown < kPreviewRows);
    // One row shown leaves two missing and shifts the hint by 80; two rows shown shift it by 40.
    bcView::shift(hint, {0, kPreviewRowHeight / 2 * static_cast<float>(kPreviewRows - shown)});
    bcView::setText(hint, {razodod().getRankSelf() ? "RAZODOD_UZEDEREZU.highter_rank_greater_prizes"
                                                   : "RAZODOD_UZEDEREZU.reach_level_x_get_on"});
    updateRewardRankJackpot();
}

void BC_Reward_Rank_Item_Node::updateRewardRankJackpot() {
    const auto& jackpot = razodod().getJackpotConfig();
    JackpotControl::getInstance().configRazododUzederezuJackpotUI(
        jackpot.themeId, jackpot.name, razodod().getJackpotAvgBet(), &at("jackpot_node.jackpot_label"));

    // There are three states: locked below the top level, waiting while time is left, and
    // playable. The locked button serves the first two, but takes touches only in the first and
    // shows the clock only in the second.
    const bool isLocked = razodod().getPlayerLevel().level < razodod().getMaxLevel();
    const bool isWaiting = !isLocked && razodod().getJackpotLeftTime() > 0;
    const bool canPlay = !isLocked && !isWaiting;
    at("jackpot_node.btn_jackpot").setVisible(canPlay);
    Node& locked = at("jackpot_node.btn_jackpot_lock");
    locked.setVisible(!canPlay);
    bcView::setTouchable(locked, isLocked);
    nodeAt(locked, "label").setVisible(isLocked);

    Node& clock = nodeAt(locked, "label_time");
    // Also stops a countdown from an earlier call, so two never run on the same label.
    restoreNode(clock, isWaiting);
    // At the end of the countdown this method runs again and can move on to the playable state.
    if (isWaiting)
        libUI::configCountDownLabelInTime(
            &clock, [] { return razodod().getJackpotLeftTime(); }, [this] { updateRewardRankJackpot(); });
    bcView::stopShakeActions(at("jackpot_node.logo"));
    if (canPlay) bcView::playShakeActions(at("jackpot_node.logo"));
}

// If the theme is already being played, leaving the missions is enough. Otherwise the button is
// switched off against a second tap, and after hide() only local values are used, not the cell.
void BC_Reward_Rank_Item_Node::enterJackpotTheme() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    const int themeId = razodod().getJackpotConfig().themeId;
    if (missionGo::isPlaying(themeId)) return missionGo::leaveMissions();
    bcView::setTouchable(at("jackpot_node.btn_jackpot"), false);
    _dialog.hide();
    lobby.enterTheme(themeId, "bc");
}

}
