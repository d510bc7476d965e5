/*
 * Assembles the page of one challenge game, picked by _tag, and runs its play cycle. loadControls
 * places the poster, menu, entrances and offers, and registers for the events that refresh them. A
 * "play" message starts a round; its outcome first sends the loot flying, and the flight's
 * callback leads to finishPlay, which unlocks the page and may open a follow-up popup. _playing
 * spans that time and keeps a second round from starting. In portrait the page turns the screen to
 * landscape on showing and back on closing.
 */
#include "src/Systems/ChallengePage/ChallengePage.h"

#include "src/Common/DownloadTypes.h"
#include "src/Common/GameScene.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Ads/AdSources.h"
#include "src/Include/Screen.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/Systems/ChallengePage/ChallengeMenu.h"
#include "src/Systems/ChallengePage/ChallengeRows.h"
#include "src/Systems/ChallengePage/DialogComponents.h"
#include "src/Systems/ChallengePage/Entrances.h"
#include "src/Systems/ChallengePage/LootStoreDialog.h"
#include "src/Systems/ChallengePage/LuckyLootFlight.h"
#include "src/Systems/ChallengePage/PrizeInfoDialog.h"
#include "src/Systems/ChallengePage/ProgressPanel.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

/// "Internal_ARCHER". Not every game has one.
std::string interstitialOf(std::string_view tag) {
    const BTagConfig* game = challengeConfig().find(tag);
    std::string name = game ? game->messageKey : "";
    // The cast matters, as toupper is undefined for negative char values.
    for (char& letter : name) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return "Internal_" + name;
}

Own<Dialog> makePrizeInfo(const PopupData& data) {
    return data.has("b_tag") ? popup<ActivityB_System_Prize_Info_Pop>(data) : nullptr;
}

}

void loadChallengePage() {
    const PopupPackage package{DOWNLOAD_TYPE::SYSTEM, "b_system_common"};
    popups().mergePopupConfig({
        {std::string(PlainChallenge::kPage), {popup<ChallengePage>, package}},
        {std::string(ActivityB_System_Prize_Info_Pop::kKey), {makePrizeInfo, package}},
        {"b_store", {popup<LootStoreDialog>, {DOWNLOAD_TYPE::BACTIVITY, ""}}},  // showBStoreDialog names the season's
    });
    addChallengeRows();
}

ChallengePage::ChallengePage(const Value& data)
    : Component_BridgeCreatorNode("b_system_common/ui/plain_challenge"), _tag(data["bTag"].asText()) {}

void ChallengePage::loadControls() {
    addPoster();
    addMenu();
    addEntrances();
    addBoosterButton();
    addComponentNode<ChallengeProgressPanel>(at("root.panel"));
    // Its presence also keeps Component_BridgeCreatorNode::onClosing from running the default
    // closing.
    addComponent<ComponentDialogShowHide>();
    addComponent<ComponentPopVolumeShowAndHide>();
    auto& entrance = addComponent<ComponentDialogEnterAnim>();
    entrance.appendEnterAnimNodeToList({&at("root.logo"), &at("root.motif")});
    entrance.appendEnterAnimNodeToList({&at("root.zone"), &at("root.shop")}, 0.1f);
    at("root.dash_ready").run(action::forever(anim::createAnimMoveByUpDown()));
    onTap("root.btn_dash", [] {
        ChallengeDash& dash = challengeHub().dash();
        // A prize that can be collected goes before the dash's normal dialog.
        dash.showChallengeCollectNode() ? dash.showChallengePrizeDialog() : dash.showChallengeDialog();
    });
    addVideoButton();
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::B_STORE::UPDATE_ENTRANCE, [this] { markShop(); }, this);
    // Called once by hand, since the event only tells of later changes.
    markShop();
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::UPDATE_GAME, [this] { redraw(); }, this);
    // Comes last, when the progress panel is already in the tree to receive the message.
    redraw();
}

void ChallengePage::addPoster() {
    const BTagConfig* game = challengeConfig().find(_tag);
    if (!game) return;
    const ActivityLook look{{}, game->palette, "rays", game->motif};
    at("root.backdrop").addChild(poster::makeBackdrop(look, {1060, 560}, {-280, 0}));
    at("root.motif").addChild(poster::makeMotif(look, 340));
    const LanguageText name{"ACTIVITY_B." + challengeHub().getBZoneStdKey(_tag)};
    at("root.logo").addChild(poster::makeTitle(name.text(), {480, 110}));
}

void ChallengePage::addMenu() {
    using Type = ChallengeMenuEntry::Type;
    const auto showRules = [this] {
        // Built at the tap, so the prize type is the current one.
        const Value data = Value::map({{"b_tag", _tag}, {"reward_type", ActivityBController::getBPrizeType()}});
        popups().popupDialogDirectly(ActivityB_System_Prize_Info_Pop::kKey, data);
    };
    const ChallengeMenuConfig entries{
        {.button_type = Type::Rules, .touch_func = showRules},
        {.button_type = Type::ChallengeZone, .touch_func = [this] { leaveForZone("b_system_menu"); }, .btn_color = 6},
    };
    addCommonMenuButton(at("root.menu"), entries);
}

void ChallengePage::addEntrances() {
    at("root.zone").addChild(std::make_unique<CommonBEntranceNode>([this] { hide(); }));
    Node* shop = at("root.shop").addChild(std::make_unique<BStoreEntranceBtn>(true));
    // The flight node takes the shop node, so the shop has to be added first; play relies on
    // _lootFlight being set here.
    _lootFlight = at("root.flight").addChild(std::make_unique<CommonBLuckyLootFlyNode>(shop));
}

void ChallengePage::addBoosterButton() {
    const auto offer = [this] {
        const BTagConfig* game = challengeConfig().find(_tag);
        const auto isOffered = [](const std::string& name) { return activityCenter().canPlay(name); };
        // One playable booster among the game's is enough; an unknown game hides the button.
        at("root.btn_booster").setVisible(game && std::ranges::any_of(game->boosterDialogs, isOffered));
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::ACTIVITY_C::ON_SET_ACTIVITY_DATA, offer, this);
    offer();
    onTap("root.btn_booster", [this] { challengeHub().showBoosterDialog(_tag, Value::map({{"b_main", true}})); });
}

/// The button comes back when the next video has loaded and its cool-down is over.
void ChallengePage::addVideoButton() {
    Node& button = at("root.btn_video");
    const auto offer = [&button] {
        // This only ever shows the button. Hiding is left to the tap, so a visible button stays
        // even when an ad stops being allowed.
        if (!button.visible()) button.setVisible(challengeHub().ads().allowShowAd());
    };
    button.setVisible(false);
    offer();
    button.run(action::forever(action::sequence(action::wait(1), action::call(offer))));
    onTap("root.btn_video", [&button] {
        // Hidden at once, so a second tap cannot ask for another video; the check each second
        // brings it back.
        button.setVisible(false);
        challengeHub().ads().tryShowTokenAds([](bool) {});
    });
}

void ChallengePage::offerTokenDeal() {
    const std::string deal = tokenDealOf(_tag);
    if (deal.empty() || !ActivityCenterControl::getInstance().canPlay(deal)) return;
    // The key matches the one that addTokenDealRows registers.
    if (challengeHub().ads().canShowTokenDealPopup())
        popups().popupDialogDirectly(deal + "_popup", Value::map({{"no_token", true}}));
}

void ChallengePage::markShop() {
    LuckyLootStore& store = challengeHub().store();
    libUI::updateCommonRedSpine(&at("root.shop_red"), store.isAtLeastOneCanBuy() || store.isAtLeastOneFree());
}

void ChallengePage::onMessage(ViewMessage& message) {
    Component_BridgeCreatorNode::onMessage(message);
    // The base comes first and may hide the page on "close"; a page on its way out starts no
    // round.
    if (message.getID() == "play" && !isHiding()) play();
}

void ChallengePage::redraw() {
    sendOneToAllMsg("redraw", Value::map({{"playing", _playing}}));
    at("root.dash_ready").setVisible(challengeHub().dash().showChallengeCollectNode());
}

void ChallengePage::play() {
    PlainChallenge* game = PlainChallenge::running();
    // The order counts: without a game _playing stays untouched; otherwise the exchange sets it,
    // and a second call sees true and returns.
    if (!game || std::exchange(_playing, true)) return;
    redraw();
    at("root.motif").run(anim::createAnimScaleToBigAndShaking());
    const auto flyLoot = [this](const PlayOutcome& outcome) {
        // The outcome is copied into the callback, which may run after the reference has ended.
        // finishPlay hangs on that callback, so the page stays locked until the flight calls it.
        _lootFlight->updateBtokenAddNode(
            {.count = outcome.storePoints, .callback = [this, outcome] { finishPlay(outcome); }});
    };
    game->play({this, flyLoot});
}

void ChallengePage::finishPlay(const PlayOutcome& outcome) {
    // Cleared before redraw, whose message carries the flag to the components.
    _playing = false;
    redraw();
    // One follow-up at most: a won power bar goes first, and the token deal needs a round that was
    // played and left 0 tokens.
    if (outcome.wonPowerBar)
        challengeHub().powerBar().showInTurn();
    else if (outcome.played && challengeHub().getToken(_tag) == 0)
        offerTokenDeal();
}

void ChallengePage::place() {
    CreatorNode::place();
    if (!ScreenControl::getInstance().isPortrait) node().setScale(SHRINKSCALE_H());
}

void ChallengePage::show(double delay) {
    // Turned before place, which reads the current orientation to choose the scale. onClosing
    // turns back under the same condition, so the two must change together.
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(false);
    place();
    Component_BridgeCreatorNode::show(delay);
}

void ChallengePage::onClosing() {
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    Component_BridgeCreatorNode::onClosing();
}

void ChallengePage::onClose() {
    // In a slot the page leads back to the slot, however he has left an earlier one in the lobby.
    if (isInLobby() && challengeHub().zone().getEnterFromLobbyFlag()) return leaveForZone("lobby");
    // Reached only when the page does not lead back to the zone, so that way shows no
    // interstitial; a game without an ad source is passed over.
    if (const std::string ad = interstitialOf(_tag); adSourceRow(ad).source != ADSource::None)
        challengeHub().ads().showInternalAfterClose(ad);
    hide();
}

void ChallengePage::leaveForZone(std::string_view from) {
    // Ignores a second tap while the page hides, which would otherwise open the zone twice.
    if (isHiding()) return;
    hide();
    challengeHub().zone().showBZoneDialog(Value::map({{"from", from}}));
}

}
