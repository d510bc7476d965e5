/*
 * Shows one mission on a card that can be given another mission at each refresh. updateNode copies
 * the mission's state, turns the controller's marks into one kind of change, and passes that to
 * the parts, which switch at once, flip over, or count up after a completion by chips. Collecting
 * sets a lock, a hold and the collect mark, then starts the animation and sends the request; the
 * flip waits for a refresh after the hold and the request have ended. The longer sequences run on
 * the dialog, since the card may vanish or change its mission meanwhile.
 */
#include "src/Systems/Razodod/Cards/BC_Mission_Item_Node.h"

#include "engine/base/Steps.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Systems/Razodod/Cards/BC_Mission_Chip_Node.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/MissionGo.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/Language/LanguageController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// About 0.37 seconds. The buttons wait one stage before they change, or two when the pass
// experience flips as well.
constexpr float kFlipStage = 11.f / 30;

// The number becomes part of the art names in updateTier; a tier not listed here gets 1.
int colorOfTier(std::string_view tier) {
    if (tier == BC_MISSION::LEGEND) return 2;
    if (tier == BC_MISSION::MYTHICAL) return 3;
    return tier == BC_MISSION::FABULOUS ? 4 : 1;
}

// Undoes what the start of a collection set. The event goes out only if the hold still stands, but
// the lock and the page's swallowing end in either case.
void releaseAfterCollect(BCMissionHost& dialog) {
    if (razodod().getDelayCollectMissionFlag()) {
        EventCenter::getInstance().pushEvent(EVENTNAMES::DAILY_MISSION::MISSION_ACCEPT_STAR);
        razodod().setDelayCollectMission(false);
    }
    dialog.setTouchCollectMissionLock(false);
    dialog.isShowPageSwallow(false);
}

}

// _goPlace records the layout's position of the go button before a refresh moves it, so
// updateGoStatus can return to it.
BC_Mission_Item_Node::BC_Mission_Item_Node(BCMissionHost& dialog, bool isPortrait)
    : _dialog(dialog),
      _isPortrait(isPortrait),
      _layout(missionParts::addLayout(*this, "mission_item", isPortrait)),
      _go(nodeAt<Button>(_layout, "go_btn")),
      _collect(nodeAt<Button>(_layout, "collect_btn")),
      _goPlace(_go.position()),
      _chips(*nodeAt(_layout, "chip_parent").addChild(std::make_unique<BC_Mission_Chip_Node>(dialog, isPortrait))),
      _rewards(_layout, dialog, isPortrait),
      _lock(_layout, dialog, isPortrait),
      _badges(*this, dialog, nodeAt(_layout, "double_node"), isPortrait) {
    if (razodod().getBCAbtestColor()) {
        auto& bar = nodeAt<ProgressBar>(_layout, "progress_node.progress.progress_bar_sp");
        // Taken before the image changes and set again afterwards, so the new image cannot alter
        // the bar's size.
        const Size size = bar.size();
        bar.setImage("#kit/textures/common/fill_blue.png");
        bar.setSize(size);
    }
    ctorUIComponent<LanguageLabel>(_layout.item("tag_node.label"))
        .setIgnoreTTFVersion(LANGUAGE::GERMAN, 1)
        .setOriginMaxWidth(85);
    ctorUIComponent<LanguageLabel>(_go.item("label"))
        .setIgnoreTTFVersion(LANGUAGE::GERMAN, 1)
        .setStringCase(LANGUAGE_STRING_CASE::UPPER)
        .setOriginMaxScale(0.6f);
    cardControls::onTap(_go, dialog, [this] { onTouchGo(); });
    cardControls::onTap(_collect, dialog, [this] { dealFinishMission(); });
}

Node* BC_Mission_Item_Node::getCollectBtn() const { return &_collect; }
bool BC_Mission_Item_Node::isLocked() const { return _index == kBCPremiumIndex && razodod().locked31006(); }

bool BC_Mission_Item_Node::isPreSaleLocked() const {
    return _index == kBCPreSaleIndex && razodod().cannotPlayPreSaleTheme(_mission.theme_id);
}

// ---- Refresh ----

void BC_Mission_Item_Node::updateNode(int index) {
    // Has to be compared before _index is overwritten. While this same mission is being unlocked,
    // its rewards are rewritten without a flip, even if the other parts turn over.
    const bool isRefreshOnly = index == _index && _isUnlocking;
    _index = index;
    const BCMissionState* mission = razodod().getMissionState(index);
    if (!mission) return;
    _mission = *mission;
    // Reading the marks uses them up, so this happens once per refresh and the result is handed to
    // each part.
    const Change change = takeMarks();
    const BCMissionConfigEntry* entry = missionParts::findEntry(_mission);
    if (!entry) return;

    _lock.setLocked(isLocked());
    updateTier();
    _badges.updateHighLimit(_mission.theme_id);
    missionParts::showIcon(nodeAt(_layout, "icon_sp"), *entry, _mission);
    updateDescription(*entry, change);
    updateGoStatus(*entry);
    updateProgress(change);

    const bool rewardsFlip = change == Change::Flip && !isRefreshOnly;
    // An empty optional writes the rewards without a flip.
    _rewards.update(_mission, index, rewardsFlip ? std::optional(kFlipStage) : std::nullopt);
    updateButtons(change, rewardsFlip && _rewards.hasPassExp() ? 2 * kFlipStage : kFlipStage);
    _badges.updata21086Token(index, change == Change::Flip);
}

// A mark names one mission and is reset to -1 when its card takes it, so its animation plays once.
// If both marks fit, Flip wins, because it is tested last.
BC_Mission_Item_Node::Change BC_Mission_Item_Node::takeMarks() {
    RazododUzederezuController& ctl = razodod();
    Change change = Change::AtOnce;
    if (ctl.getChipIndex() == _index) {
        ctl.setChipIndex(-1);
        // The chip mark is spent even if the mission cannot be collected yet; the card then just
        // updates at once.
        if (canCollect()) change = Change::ChipCompletion;
    }
    // The flip is kept for the next mission, which comes with the reply and the end of the hold.
    if (ctl.getCollectIndex() == _index && !ctl.getDelayCollectMissionFlag() && !ctl.isCollectingMission(_index)) {
        ctl.setCollectIndex(-1);
        // Away from the mission tab the mark is used up without a flip.
        if (_dialog.isOnMissionTab()) change = Change::Flip;
    }
    return change;
}

void BC_Mission_Item_Node::updateTier() {
    const std::string_view tier = RazododState::getMissionTypeByIndex(_index);
    const int color = colorOfTier(tier);
    // In portrait a LEGEND card asks for "bg_b_2_v" here, in landscape for "bg_b_2".
    const auto paint = [&](const char* path, const char* group, const char* art, const char* suffix = "") {
        RazododResources::updateResByConfig(_layout.item(path), group, fmt::format("{}{}{}", art, color, suffix));
    };
    paint("tag_node.bg", "mission_tag", "bg_");
    paint("bg_blue.bg1", "bc_mission", "bg_b_", _isPortrait ? "_v" : "");
    paint("bg_blue.bg2_1", "bc_mission", "bg_pro_");
    for (const char* band : {"bg_blue.bg2", "bg_blue.bg2_2", "bg_blue.bg2_3"}) paint(band, "bc_mission", "bg_m_");
    for (const char* plate : {"bg_blue.bg3", "bg_blue.bg4", "bg_blue.bg5"}) paint(plate, "bc_mission", "bg_s_");

    Node& name = nodeAt(_layout, "tag_node.label");
    // FABULOUS shows an image in place of its name.
    name.setVisible(tier != BC_MISSION::FABULOUS);
    nodeAt(_layout, "tag_node.img").setVisible(tier == BC_MISSION::FABULOUS);
    ctorUIComponent<LanguageLabel>(&name).setStringConfig({fmt::format("RAZODOD_UZEDEREZU.{}", tier)});
}

void BC_Mission_Item_Node::updateDescription(const BCMissionConfigEntry& entry, Change change) {
    Node& holder = nodeAt(_layout, "desc_node");
    Node& band = nodeAt(_layout, "bg_blue.bg2_1");
    // The text is built now and kept by value, since in a flip it is written later.
    const auto write = [&holder, text = entry.desc_func(_mission)] {
        auto& label = ctorUIComponent<LanguageLabel>(holder.item("desc_label"));
        label.setLanguageScale(1).setStringConfig(text);
        // The scale is reset to 1 before measuring, or an earlier shrink would falsify the height.
        // A height of 80 gives 0.725; up to 60 the text keeps its full scale.
        if (const float height = label.getLanguageSize().height; height > 60) label.setLanguageScale(58 / height);
    };
    if (change == Change::Flip) {
        cardControls::turnOver(holder, write);
        cardControls::turnOver(band);
    } else {
        cardControls::rest(holder);
        cardControls::rest(band);
        write();
    }
}

void BC_Mission_Item_Node::updateGoStatus(const BCMissionConfigEntry& entry) {
    const bool unlocks = isLocked();
    // In these two cases the chip button is hidden and the go button takes a place of its own.
    // Portrait keeps its x and changes y, landscape centres x at 0 and keeps y.
    const bool standsAlone = unlocks || isPreSaleLocked();
    const Vec2 alone = _isPortrait ? Vec2{_goPlace.x, unlocks ? -10.f : 0.f} : Vec2{0, _goPlace.y};
    _go.setPosition(standsAlone ? alone : _goPlace);
    nodeAt(_layout, "chip_parent").setVisible(!standsAlone);

    const float width = unlocks ? 160 : 130;
    _go.setSize({width, 62});
    Node& label = nodeAt(_go, "label");
    // A video mission moves the label to x 85, beside the video image; otherwise it is centred, at
    // 80 for unlock and 65 for go.
    label.setPosition({entry.is_video ? 85 : width / 2, label.position().y});
    ctorUIComponent<LanguageLabel>(&label)
        .setOriginMaxWidth(width - 14)
        .setStringConfig({unlocks ? "ZORLEX_VAULT.unlock" : "RAZODOD_UZEDEREZU.go"});

    nodeAt(_go, "img_video").setVisible(entry.is_video);
    // Not recorded for a collectable mission, whose go button is hidden.
    if (entry.is_video && !canCollect())
        adControl().recordADBtnShow(Value::map({{"pid", PID::razodod_uzederezu_ad_show}}));
}

void BC_Mission_Item_Node::showPercent(int percent) {
    // Remembers what the bar shows, so that a later count can start from there.
    _percent = percent;
    nodeAt<ProgressBar>(_layout, "progress_node.progress.progress_bar_sp").setPercentage(static_cast<float>(percent));
    nodeAt<Label>(_layout, "progress_node.progress_label").setText(fmt::format("{}%", percent));
}

void BC_Mission_Item_Node::updateProgress(Change change) {
    constexpr int kCountSteps = 30;
    Node& holder = nodeAt(_layout, "progress_node");
    const auto show = [this] { showPercent(missionParts::percentOf(_mission)); };
    if (change == Change::Flip) return cardControls::turnOver(holder, show);
    cardControls::rest(holder);
    if (change == Change::AtOnce) return show();

    // The step is fixed before counting starts, and fractions are lost: from 40 it adds 2 and
    // reaches 100, from 50 it adds 1 and reaches 80, from 75 it stays put. The closing show() sets
    // the exact value. The count takes about 0.3 seconds.
    const auto count = [this, step = (100 - _percent) / kCountSteps] { showPercent(_percent + step); };
    holder.run(action::sequence(action::repeat(action::sequence(action::call(count), action::wait(0.01f)), kCountSteps),
                                action::call(show)));
}

void BC_Mission_Item_Node::updateButtons(Change change, float delay) {
    using namespace cardControls;
    const bool collects = canCollect();
    // Stays disabled while a request for this mission is under way, so a refresh in between does
    // not open it to a second press.
    _collect.setEnabled(collects && !razodod().isCollectingMission(_index));
    _go.setEnabled(!collects);
    _go.setBright(true);
    _chips.updateNode(_index, _mission.equal_chip);
    // These take the result by value and are passed to the animations, so a button changes
    // visibility in the course of its own movement.
    const auto showCollect = [=, this] { _collect.setVisible(collects); };
    const auto showGo = [=, this] { _go.setVisible(!collects); };
    const auto showChips = [=, this] { _chips.setVisible(!collects); };

    switch (change) {
        case Change::AtOnce:
            for (Node* each : std::initializer_list<Node*>{&_collect, &_go, &_chips}) rest(*each);
            showCollect();
            showGo();
            showChips();
            break;
        case Change::Flip:
            // The collect button shrinks first, and one step later the go and chip buttons grow
            // in.
            shrinkAndReset(_collect, delay, showCollect);
            growIn(_go, delay + kStep, 1, showGo);
            growIn(_chips, delay + kStep, 1, showChips);
            // The guide is asked for just after the second step, when the new buttons have had
            // time to grow.
            _go.run(action::sequence(action::wait(delay + 2 * kStep + 0.01f),
                                     action::call([this] { _dialog.showGuideNode(); })));
            break;
        // The reverse of a flip: go and chips shrink at once, and the collect button follows one
        // step later.
        case Change::ChipCompletion:
            growIn(_collect, kStep, 1, showCollect);
            shrinkAndReset(_go, 0, showGo);
            shrinkAndReset(_chips, 0, showChips);
            break;
    }
}

// ---- Go and unlock ----

void BC_Mission_Item_Node::onTouchGo() {
    if (!razodod().getMissionState(_index)) return;
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::razodod_uzederezu_mission_go_click},
                                                   {"msg", "The go button of the mission is clicked"},
                                                   {"missionIndex", _index},
                                                   {"themeId", _mission.theme_id}}));
    if (isPreSaleLocked()) return missionGo::preSale();
    // Tested after the pre-sale branch, which therefore still answers while a collection holds the
    // lock.
    if (_dialog.getTouchCollectMissionLock()) return;

    if (_index == kBCPremiumIndex && razodod().can31006Unlock()) {
        // Blocks further presses until the steps in play31006UnlockAction release it after 2
        // seconds.
        _dialog.setTouchCollectMissionLock(true);
        send_codeInfo(Splunk_Type::RECORD,
                      Value::map({{"pid", PID::c_31006}, {"from", "btn_unlock"}, {"msg", "unlock"}}));
        return play31006UnlockAction();
    }
    const BCMissionConfigEntry* entry = missionParts::findEntry(_mission);
    if (!entry) return;
    if (entry->go_func) {
        // An entry with reserve_dialog runs its function with the missions left open.
        if (!entry->reserve_dialog) missionGo::leaveMissions();
        entry->go_func();
    } else if (missionGo::isPlaying(_mission.theme_id)) {
        // The player is already in the mission's theme, so leaving the missions is enough.
        missionGo::leaveMissions();
    } else {
        _dialog.onAllowQuitTheme(Value::map({{"from", "razodod_uzederezu"}, {"theme_id", _mission.theme_id}}));
    }
}

// Mark and hold are set before the request, so that a quick reply cannot flip the card during the
// opening of the lock; takeMarks leaves the mark alone while the hold lasts.
void BC_Mission_Item_Node::play31006UnlockAction() {
    _isUnlocking = true;
    razodod().setCollectIndex(_index);
    razodod().setDelayCollectMission(true, &_dialog);
    razodod().send31006Collect();
    _lock.open();
    _go.setEnabled(false);
    _go.setBright(true);
    _go.run(action::scaleTo(0.5f, 0));
    // The dialog runs the wait, so lock and hold are released even if the card is gone. Only the
    // card's own flag needs the handle.
    steps(&_dialog, "premium unlock").wait(2).then([&dialog = _dialog, card = Handle(this)] {
        dialog.setTouchCollectMissionLock(false);
        razodod().setDelayCollectMission(false);
        if (card) card->_isUnlocking = false;
    });
}

// ---- Collect ----

void BC_Mission_Item_Node::dealFinishMission() {
    RazododUzederezuController& ctl = razodod();
    // The lock covers the whole dialog, so a second card cannot start a collection while one is
    // running.
    if (_dialog.getTouchCollectMissionLock() || ctl.getDelayCollectMissionFlag()) return;
    if (!canCollect() || ctl.isCollectingMission(_index)) return;
    _dialog.setTouchCollectMissionLock(true);
    _collect.setEnabled(false);
    ctl.setDelayCollectMission(true, &_dialog);
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::razodod_uzederezu},
                                                   {"action", "collect"},
                                                   {"mission_type", _mission.type},
                                                   {"tid", _mission.theme_id}}));
    // Plays before sending, because the animation reads its starting values from the mission still
    // on the card, and sets the mark that a later refresh turns into the flip.
    playActionCollectMissionItem();
    sendMissionCollect(_index);
}

/// The dialog keeps the time: the mouse wheel may take this card off the screen, or give it another mission.
void BC_Mission_Item_Node::playActionCollectMissionItem() {
    BCMissionHost& dialog = _dialog;
    Node& root = *dialog.getRootNode();
    razodod().setCollectIndex(_index);
    dialog.isShowPageSwallow(true);

    const Vec2 start = _rewards.swellFlames();
    RazododResources::playMusic("fly_fire_and");
    missionParts::flyFlames(root, start, dialog.getExpPos());
    if (const std::optional<Vec2> other = dialog.getOtherNodePos()) missionParts::flyFlames(root, start, *other);
    _badges.playTokenCollect();

    // Asked again in each step: null once the card is destroyed or shows another mission. The
    // dialog's own effects then go on without the row.
    const auto row = [card = Handle(this), index = _index]() -> BCRewardRow* {
        return card && card->_index == index ? &card->_rewards : nullptr;
    };
    const auto land = [&dialog, row] {
        if (row()) row()->hideFlames();
        dialog.playExpSpine();
    };
    // The starting value and the gain are captured now, before the reply can change them, although
    // the count begins 2.1 seconds later.
    const auto countUp = [&dialog, &root, row, from = dialog.getCurrentExpValue(), change = _rewards.flames()] {
        dialog.playCollectExpSpine(from, change);
        if (row()) row()->flyPassExp(root, dialog.getExpPos());
    };
    // Each path must lead to next, or the sequence would stop here and the lock would never be
    // released.
    const auto credit = [&root, row](Once<> next) {
        if (!row() || !row()->haveThridReward()) return next();
        BCThirdReward::credit(row()->hideThirdReward(), root, std::move(next));
    };
    // Landing comes at 1.6 seconds, the count at 2.1 and the third reward at 3.1. The release
    // follows only when credit has called next, so its moment depends on that reward.
    steps(&dialog, "mission collect")
        .wait(1.6)
        .then(land)
        .wait(0.5)
        .then(countUp)
        .wait(1)
        .until(credit)
        .then([&dialog] { releaseAfterCollect(dialog); });
}

}
