/*
 * Shows one game of the zone as a card and handles a tap on it. attached dresses the card from the
 * hub's data and then subscribes it, after which download events move `_percent` and
 * `_downloaded`, and choice events move the highlight. A tap reads these two fields to either
 * enter the game or offer it; the zone's touch switch, shared by the cards, lets one tap through
 * at a time.
 */
#include "src/Systems/ChallengeZone/ZoneCard.h"

#include "src/Absent/MowController.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ChallengeZone/ZoneParts.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

namespace ravo {

void ActivityB_Zone_Item_Node::attached() {
    constexpr int kFirstCoinManiaSeason = 255;
    const ActivityBController& hub = challengeHub();
    node().setName(_tag);
    node().setVisible(_tag != ACTIVITY_B::COIN_MANIA || hub.getCurrentSeason() >= kFirstCoinManiaSeason);
    _downloaded = hub.hasDownloaded(_tag);
    nodeAt<Sprite>(node(), "up_node.ground").setImage("b_zone/nopack/" + _tag + "/card.png");
    setZoneArt(nodeAt<Sprite>(node(), "up_node.icon_sp"), _tag, "icon_sp");
    setZoneArt(nodeAt<Sprite>(node(), "up_node.title_sp"), _tag, "title_sp");
    part("up_node.not_available").setVisible(!_available);
    part("up_node.not_available_bg").setVisible(!_available);
    for (const char* mark : {"up_node.new_sp", "up_node.new_spine"}) part(mark).setVisible(hub.getNewBTag() == _tag);
    ctorUIComponent<LanguageLabel>(&part("up_node.lbl_name"))
        .setStringConfig({"ACTIVITY_B." + hub.getBZoneStdKey(_tag)});
    addTouchEventZoom(&part("btn_choose"), [this] { onTouchChoose(); }, 0.9f, {&part("up_node")});
    showRedMarker();
    if (_tag == ACTIVITY_B::MOW) addMowWheel();
    showChosen(hub.getOpenBTag());
    listen();
}

// The wheel appears from season 259 on, while it can be played and is not finished. It is added at
// -1, to lie behind the card's other parts, and may also come back null.
void ActivityB_Zone_Item_Node::addMowWheel() const {
    constexpr int kFirstWheelSeason = 259;
    MowController& game = MowController::getInstance();
    if (challengeHub().getCurrentSeason() < kFirstWheelSeason || !game.canPlayWheelNode() || game.isFinishWheelNode())
        return;
    Own<Node> wheel = game.getBZoneWheelNode();
    if (!wheel) return;
    wheel->setPosition({-50, 45});
    part("up_node").addChild(std::move(wheel), -1);
}

void ActivityB_Zone_Item_Node::listen() {
    const auto onOwn = [this](std::string_view event, std::function<void(const Value&)> call) {
        // The events concern any of the games, so the call is kept for data whose `name` is this
        // card's tag.
        const auto heard = [this, call = std::move(call)](const Value& data) {
            if (data["name"].text() == _tag) call(data);
        };
        EventCenter::getInstance().registerObjectEvent(event, heard, &node());
    };
    onOwn(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS,
          [this](const Value& data) { showPercent(static_cast<int>(data["percent"].asNumber())); });
    // Forgets the percent, so that the next tap starts the download anew.
    onOwn(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, [this](const Value&) { showPercent({}); });
    onOwn(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, [this](const Value& data) {
        if (data.has("is_finish")) onDownloaded();
    });
    // CHOOSE_B comes with `choose` when a game is picked and with `hide` when the zone is to
    // close; only the first moves the highlight.
    const auto onChoice = [this](const Value& data) {
        if (data.has("choose")) showChosen(data["choose"].text());
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::ACTIVITY_B::CHOOSE_B, onChoice, &node());
}

// Uses the opacity because showChosen switches the visibility of the same sprite: so neither
// undoes the other.
void ActivityB_Zone_Item_Node::setCoverShown(bool shown) { part("up_node.unable_sp").setOpacity(shown ? 255 : 0); }

void ActivityB_Zone_Item_Node::showChosen(std::string_view chosenTag) {
    const bool chosen = chosenTag == _tag;
    for (const char* path : {"choose_spine_2", "up_node.choose_spine", "up_node.choose_bg", "up_node.title_sp"})
        part(path).setVisible(chosen);
    for (const char* path : {"up_node.unable_sp", "up_node.normal_bg"}) part(path).setVisible(!chosen);
    part("up_node.lbl_name").setVisible(!chosen && _available);  // else the title or CLOSED stands there
}

void ActivityB_Zone_Item_Node::showRedMarker() {
    const ActivityBController& hub = challengeHub();
    const bool isNewSeason = User::getInstance().isRedPointABTest() &&
                             hub.getBSeasonByBTag(_tag) == hub.getCurrentSeason() && hub.zone().getNewSeasonRed("icon");
    // Red for a new season's game within the A/B test, or, whatever the season, for one whose
    // downloading flag is still set.
    libUI::updateCommonRedSpine(&part("up_node.red_spine"), isNewSeason || hub.packages().getDownloadingFlag(_tag));
}

void ActivityB_Zone_Item_Node::showPercent(std::optional<int> percent) {
    _percent = percent;
    // None and 100 look alike: bright and without a label. At 42 the icon is darkened and the
    // label reads 42%.
    const bool loading = percent && *percent != 100;
    part("up_node.icon_sp").setColor(loading ? Color{51, 51, 51, 255} : Color{255, 255, 255, 255});
    Label& label = nodeAt<Label>(node(), "up_node.percent_lbl");
    label.setVisible(loading);
    if (loading) label.setText(std::to_string(*percent) + "%");
}

void ActivityB_Zone_Item_Node::onDownloaded() {
    showPercent(100);
    // Only the first finish renews the red marker.
    if (!std::exchange(_downloaded, true)) showRedMarker();
}

void ActivityB_Zone_Item_Node::onTouchChoose() {
    ActivityBController& hub = challengeHub();
    if (!_available || !hub.zone().getBZoneTouchEnable()) return;
    // Blocks the other cards from here on. Entering a game leaves the block in place, since the
    // zone closes; offer lifts it through the popup's callback.
    hub.zone().setBZoneTouchEnable(false);
    if (_downloaded) hub.packages().setDownloadingFlag(_tag, false);
    if (!_downloaded || !hub.isOpen(_tag)) return offer();
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::CHOOSE_B, Value::map({{"hide", true}}));
    hub.chooseFromBZone();
}

// Covers three cases: a downloaded game opens without a percent and can be taken at once; a
// running download passes its percent on; a download not yet begun is started here, after the
// popup is asked for.
void ActivityB_Zone_Item_Node::offer() {
    Value data = Value::map({{"name", _tag}});
    if (!_downloaded && _percent) data.set("percent", *_percent);
    popups().popupDialogDirectly("b_zone_confirm", data, [] { challengeHub().zone().setBZoneTouchEnable(true); });
    if (!_downloaded && !_percent) startZoneDownload(_tag);
}

}
