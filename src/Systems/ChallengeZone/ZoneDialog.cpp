/*
 * Runs the zone's main screen, from its entrance over the choice of a game to its closing.
 * loadControls gathers the node handles, fills the club entry, cards, rank and store, and
 * subscribes to the events that refresh them. show turns a portrait screen to landscape and times
 * appear and the guide; showGuide and finishGuideStep then take turns until the stored index lies
 * outside the steps. onChoose and onClose end in hide, and onClosing gives back the orientation
 * and the music.
 */
#include "src/Systems/ChallengeZone/ZoneDialog.h"

#include "engine/scene/Action.h"
#include "src/Absent/CashClubController.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Common/Reports.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Include/Screen.h"
#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ChallengeZone/ZoneCard.h"
#include "src/UI/Adapt.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/GuideOverlay.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kMapUnfolds = 0.46f;  // seconds
// The numbers count from 1 and name the layout's nodes, guide_1 to guide_5; showGuide also
// compares them with the stored index.
enum ZoneGuideStep { kGuideWelcome = 1, kGuideCards, kGuideStore, kGuideLeague, kGuideSeason };

std::string zoneGuidePath(int step) { return "root.guide_node.guide_" + std::to_string(step); }

// Passes `next` to the game's own check. A game that is not found must not stop the chain, so
// `next` is then called directly.
void checkDailyFirstOf(std::string_view bTag, SharedCallback next) {
    if (BActivityCtl* game = challengeHub().games().find(bTag)) return game->checkDailyFirst(std::move(next));
    next();
}

}

ActivityB_Zone_Dialog::ActivityB_Zone_Dialog(const Value& data)
    : ZonePopup("b_zone/ui/main", {}), _from(data["from"].asText("default")) {}

void ActivityB_Zone_Dialog::loadControls() {
    // The handles come first: the cards, rank and store updates below work through them, as do the
    // event handlers.
    _time = &at("root.time_node");
    _rank = &at("root.rank_node");
    _shop = &at("root.shop_node");
    _cards = &at("root.b_list");
    _info = &at("root.btn_info");
    listen();
    showZoneTimeLeft(at("root.time_node.lbl_time"), "COMMON.x_day_uppercase", "COMMON.x_days_uppercase");
    configClubEntry();
    configCards();
    onTap("root.rank_node.btn_rank", [] { challengeHub().league().showBRankDialog(); });
    onTap("root.shop_node.btn_b_store", [] { challengeHub().store().showBStoreDialog(); });
    onTap("root.btn_info", [] {
        recordZoneAction("challenge_zone click info_btn");
        challengeHub().zone().showBInfoDialog();
    });
    updateRank();
    updateStorePoints();
    updateBirthdayEgg();
}

void ActivityB_Zone_Dialog::listen() {
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::UPDATE_RANK, [this] { updateRank(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::CHOOSE_B, [this](const Value& data) { onChoose(data); }, this);
    events.registerObjectEvent(
        EVENTNAMES::B_STORE::UPDATE_ENTRANCE, [this] { updateStorePoints(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::STORE::REFRESH_KEEPALIVE_SHOW, [this] { updateBirthdayEgg(); }, this);
}

void ActivityB_Zone_Dialog::updateBirthdayEgg() {
    constexpr int kEgg = BirthdayTreasure::kEggOfChallengeZone;
    constexpr Vec2 kFromMiddle{381, 295};
    const auto& birthday = activity<ActivityComponent_Birthday>();
    // Runs at loading and on each refresh event, so it must bear repetition: an egg that stands is
    // not asked for again, and one no longer available is removed.
    if (!birthday.isBirthdayTreasureGiftAvailable(kEgg)) {
        if (_egg) _egg->removeFromParent();
    } else if (Own<Node> egg = _egg ? nullptr : birthday.getBirthdayTreasureGiftNode(kEgg)) {
        Node& map = at("root.spine_bg");
        // The place is measured from the middle of the map: a map of 1000 by 600 would put the egg
        // at (881, 595).
        egg->setPosition(kFromMiddle + Vec2{map.size().width / 2, map.size().height / 2});
        _egg = map.addChild(std::move(egg));
    }
}

void ActivityB_Zone_Dialog::configClubEntry() {
    static constexpr std::string_view kActivity = "cash_club_challenge_common";
    const CashClubController& club = CashClubController::getInstance();
    Node& entry = at("root.club_node");
    entry.setVisible(club.canPlay() && activityCenter().getActivityLeftTime(kActivity) > 0);
    if (!entry.visible()) return;
    // Club members count down to the end of the mission, others to the end of the activity. When
    // the time is up the entry hides itself.
    const auto left = [&club] {
        if (club.isSelfInClub()) return club.getChallengeMissionOverTime();
        return static_cast<double>(activityCenter().getActivityLeftTime(kActivity));
    };
    libUI::configCountDownLabelInTime(&at("root.club_node.time.lbl_time"), left, [&entry] { entry.setVisible(false); });
    libUI::updateCommonRedCount(&at("root.club_node.red_node"),
                                club.isChallengeStageCollectable(1) + club.isChallengeStageCollectable(2));
    onTap("root.club_node.btn_play", [] {
        popups().popupDialogDirectly("cash_club_challenge_common_popup",
                                     Value::map({{"from", "challenge_zone"}, {"z_order", 4}}));
    });
}

void ActivityB_Zone_Dialog::configCards() {
    const std::vector<std::string> order = challengeHub().zone().getBZoneOrderList();
    const std::vector<std::string> offered = challengeHub().getBAvailableList();
    const auto& slots = _cards->children();
    // Slots are filled in the zone's order. A game not in the offered list still gets a card,
    // marked as not available; with eight slots and six games the last two slots are hidden.
    for (size_t i = 0; i < slots.size(); ++i) {
        if (i < order.size())
            slots[i]->addComponent<ActivityB_Zone_Item_Node>(order[i], std::ranges::count(offered, order[i]) > 0);
        else
            slots[i]->setVisible(false);
    }
}

void ActivityB_Zone_Dialog::updateRank() {
    const std::optional<int> place = challengeHub().league().getCurrentSelfRankPlace();
    Label& number = nodeAt<Label>(*_rank, "btn_rank.lbl_rank");
    Node* words = &nodeAt(*_rank, "btn_rank.lbl_rank_desc");
    Node* icon = &nodeAt(*_rank, "btn_rank.b_img14");
    // The place counts from 0, so the first shows as ": 1". Without a place the number is emptied
    // and the words change to the leaderboard's.
    number.setText(place ? ": " + std::to_string(*place + 1) : "");
    ctorUIComponent<LanguageLabel>(words).setStringConfig(
        {place ? "ACTIVITY_B.lbl_rank" : "ACTIVITY_B.lbl_leaderboard"});
    const auto row = place ? std::vector<Node*>{words, icon, &number} : std::vector<Node*>{icon, words};
    libUI::adaptForElementList(row, {.maxWidth = 250, .gap = 4});
}

void ActivityB_Zone_Dialog::updateStorePoints() {
    Label& points = nodeAt<Label>(*_shop, "btn_b_store.lbl_b_store");
    points.setText("X" + FONTS::format(challengeHub().store().getPoints(), true));
    libUI::adaptForElementList(
        {&nodeAt(*_shop, "btn_b_store.lbl_shop_desc"), &nodeAt(*_shop, "btn_b_store.store_sp"), &points},
        {.maxWidth = 250, .gap = 4});
}

void ActivityB_Zone_Dialog::place() {
    ZonePopup::place();
    if (!ScreenControl::getInstance().isPortrait) node().setScale(SHRINKSCALE_H());
    adaptBackground(&at("root.spine_bg"));
}

void ActivityB_Zone_Dialog::show(double delay) {
    showActions();
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(false);
    // After the turn, as place() scales by the orientation that ScreenControl reports.
    place();
    playBgMusicII({.node = this, .music = "b_zone/sounds/bgm", .delay = 0.3});
    send_codeInfo(Splunk_Type::ACTION, Value::map({{"msg", "enter_challenge_zone"}, {"from", _from}}));
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] { appear(); }),
                         action::wait(kMapUnfolds), action::call([this] { showGuide(); })));
}

void ActivityB_Zone_Dialog::appear() {
    if (isHiding()) return;
    setVisible(true);
    popWin_4(root(), {.duration = 0.36f});
    showMask(false, 0.2, 255);
    playMusic("map", "b_zone/sounds/");
    for (Node* each : {_time.get(), _shop.get(), _rank.get(), _info.get(), &at("root.btn_close"), _cards.get()}) {
        // The controls start out invisible and are fully there after 0.46 + 0.5 = 0.96 seconds,
        // once the map has unfolded.
        each->setOpacity(0);
        each->run(action::sequence(action::wait(kMapUnfolds), action::fadeIn(0.5f)));
    }
    ChallengeZoneState& zone = challengeHub().zone();
    // The store opens by itself only when the guide lies behind the player, that is from index 6
    // on, or it would get in the way of the guide.
    if (zone.getBZoneGuideIndex() > kGuideSeason && _from == "bstore_lucky_loot")
        challengeHub().store().showBStoreDialog();
    // Frees the cards, which a tap in an earlier visit may have left blocked: entering a game does
    // not lift the block.
    zone.setBZoneTouchEnable(true);
}

// CHOOSE_B may come twice: with `choose` from the confirm popup, which only starts the spinner,
// and with `hide`, which closes the zone. `_waitsForChoice` keeps a second event from adding
// another spinner.
void ActivityB_Zone_Dialog::onChoose(const Value& choice) {
    if (isHiding()) return;
    if (!std::exchange(_waitsForChoice, true)) {
        run(action::sequence(action::wait(static_cast<float>(choice["anim_delay"].asNumber())),
                             action::call([this] { addZoneSpinner(node()); })));
    }
    if (!choice.has("hide")) return;
    // Set only when the zone was opened from the lobby and is left for a game; onClose clears it.
    if (_from == "lobby") challengeHub().zone().setEnterFromLobbyFlag(true);
    hide();
}

void ActivityB_Zone_Dialog::onClose() {
    challengeHub().ads().showInternalAfterClose("Internal_BZONE");
    challengeHub().zone().setEnterFromLobbyFlag(false);
    hide();
}

// Undoes what show did: the screen turns back on the same condition, and the music from before
// this dialog returns.
void ActivityB_Zone_Dialog::onClosing() {
    challengeHub().zone().markNewSeasonRed("icon");
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    recoverLastMusic(this);
    ZonePopup::onClosing();
}

// ---- The guide of a first visit ----

void ActivityB_Zone_Dialog::showGuide() {
    if (isHiding()) return;
    // The stored index alone decides what comes next. Once it lies outside the steps, the overlay
    // is closed if there was one and the follow-ups run; a player who needs no guide gets them
    // straight away.
    const int step = challengeHub().zone().getBZoneGuideIndex();
    if (step >= kGuideWelcome && step <= ChallengeZoneState::getBZoneGuideCount()) return showGuideStep(step);
    if (_guide) _guide->close();
    showFollowUps();
}

void ActivityB_Zone_Dialog::showGuideStep(int step) {
    // One overlay at 1 serves all the steps, with the guide's own nodes at 2 above it.
    if (!_guide) _guide = root()->addChild(std::make_unique<GuideOverlay>(), 1);
    at("root.guide_node").setZOrder(2);
    if (step == kGuideCards) {
        // The covers would leave the lifted cards dark; finishGuideStep puts them back.
        setCardCoversShown(false);
        _guide->lift(_cards.get());
    } else if (step == kGuideStore) {
        _guide->lift(_shop.get());
    } else if (step == kGuideLeague) {
        _guide->lift(_rank.get());
    } else if (step == kGuideSeason) {
        _guide->lift(_time.get());
        _guide->lift(_info.get());
    }

    const std::string path = zoneGuidePath(step);
    at(path).setVisible(true);
    at(path + ".sun").setOpacity(1);
    at(path + ".sun").run(action::fadeIn(0.5f));
    Node& tip = at(path + ".tip_node");
    tip.setScale(0);
    tip.run(action::sequence(action::wait(step == kGuideWelcome ? 0.5f : 0), action::scaleTo(0.3f, 1.1f),
                             action::scaleTo(0.1f, 1)));
    onTap(path + ".guide_btn", [this, step] { finishGuideStep(step); });
}

void ActivityB_Zone_Dialog::finishGuideStep(int step) {
    at(zoneGuidePath(step)).setVisible(false);
    // Lifted nodes go back before showGuide lifts those of the next step, and the index is stored
    // before it is read there.
    _guide->putAllBack();
    setCardCoversShown(true);
    challengeHub().zone().setBZoneGuideIndex(step);
    showGuide();
}

void ActivityB_Zone_Dialog::setCardCoversShown(bool shown) {
    for (const auto& slot : _cards->children())
        if (auto* card = slot->component<ActivityB_Zone_Item_Node>()) card->setCoverShown(shown);
}

void ActivityB_Zone_Dialog::showFollowUps() {
    // One after the other: BINGO's check is handed to ARCHER's as its `next`.
    checkDailyFirstOf(ACTIVITY_B::ARCHER, SharedCallback([] { checkDailyFirstOf(ACTIVITY_B::BINGO, {}); }));
}

}
