#include "src/Systems/ChallengePage/ChallengePage.h"

#include "engine/scene/Button.h"
#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Controllers/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Include/Screen.h"
#include "src/Systems/Activity/Poster.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeAds.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/Systems/ActivityCenter/ActivityCenterControl.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/Systems/ChallengePage/ChallengeMenu.h"
#include "src/Systems/ChallengePage/ChallengeRows.h"
#include "src/Systems/ChallengePage/LuckyLootFlight.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

void loadChallengePage() {
    popups().mergePopupConfig(
        {{std::string(PlainChallenge::kPage), {popup<ChallengePage>, {DOWNLOAD_TYPE::SYSTEM, "b_system_common"}}}});
    addChallengeRows();
}

ChallengePage::ChallengePage(const Value& data)
    : Component_BridgeCreatorNode("b_system_common/ui/plain_challenge"), _tag(data["bTag"].asText()) {}

void ChallengePage::loadControls() {
    addPoster();
    addMenu();
    addBoosterButton();
    addComponent<ComponentPopVolumeShowAndHide>();
    auto& entrance = addComponent<ComponentDialogEnterAnim>();
    entrance.appendEnterAnimNodeToList({&at("root.logo"), &at("root.motif")});
    entrance.appendEnterAnimNodeToList({&at("root.tokens"), &at("root.steps")}, 0.1f);
    at("root.dash_ready").run(action::forever(anim::createAnimMoveByUpDown()));
    onTap("root.btn_step", [this] { play(); });
    onTap("root.btn_entrance", [] { challengeHub().store().showBStoreDialog(); });
    onTap("root.btn_b_zone", [this] { leaveForZone("b_common_entrace"); });
    onTap("root.btn_dash", [] {
        ChallengeDash& dash = challengeHub().dash();
        dash.showChallengeCollectNode() ? dash.showChallengePrizeDialog() : dash.showChallengeDialog();
    });
    at("root.btn_video").setVisible(challengeHub().ads().allowShowAd());
    onTap("root.btn_video", [this] {
        at("root.btn_video").setVisible(false);
        challengeHub().ads().tryShowTokenAds([](bool) {});
    });
    EventCenter& events = EventCenter::getInstance();
    events.registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::UPDATE_GAME, [this] { redraw(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::B_STORE::UPDATE_ENTRANCE, [this] { redraw(); }, this);
    redraw();
}

void ChallengePage::addPoster() {
    const BTagConfig* game = challengeConfig().find(_tag);
    if (!game) return;
    const ActivityLook look{game->title, game->palette, "rays", game->motif};
    at("root.backdrop").addChild(poster::makeBackdrop(look, {1060, 560}, {-280, 0}));
    at("root.motif").addChild(poster::makeMotif(look, 340));
    at("root.logo").addChild(poster::makeTitle(look.title, {480, 110}));
}

void ChallengePage::addMenu() {
    using Type = ChallengeMenuEntry::Type;
    std::vector<ChallengeMenuEntry> entries{
        {Type::Rules, showChallengePrizeInfo},
        {Type::ChallengeZone, [this] { leaveForZone("b_system_menu"); }},
    };
    at("root.menu").addChild(makeCreatorNode<BSystemCommon_MenuNode>(std::move(entries)));
}

void ChallengePage::addBoosterButton() {
    const BTagConfig* game = challengeConfig().find(_tag);
    const auto isOffered = [](const std::string& name) { return ActivityCenterControl::getInstance().canPlay(name); };
    at("root.btn_booster").setVisible(game && std::ranges::any_of(game->boosterDialogs, isOffered));
    onTap("root.btn_booster", [this] { challengeHub().showBoosterDialog(_tag); });
}

void ChallengePage::redraw() {
    const PlainChallenge* game = PlainChallenge::running();
    const ChallengeProgress progress = game ? game->progress() : ChallengeProgress{};
    setText("root.tokens.label", {.string_base = std::to_string(progress.token)});
    setText("root.round", {"CHALLENGE_PAGE.round_level", {progress.round + 1, progress.level + 1}}, 460);
    setText("root.steps.label",
            {.string_base = std::to_string(progress.step) + " / " + std::to_string(progress.stepsPerLevel)});
    at<ProgressBar>("root.steps.bar").setPercentage(100.f * progress.step / progress.stepsPerLevel);
    at<Button>("root.btn_step").setEnabled(progress.token > 0 && !_playing);
    at("root.hint").setVisible(progress.token == 0);
    at("root.dash_ready").setVisible(challengeHub().dash().showChallengeCollectNode());
}

void ChallengePage::play() {
    PlainChallenge* game = PlainChallenge::running();
    if (!game || std::exchange(_playing, true)) return;
    redraw();
    game->play({this, [this](const PlayOutcome& outcome) {
                    flyLuckyLoot(*root(), at("root.btn_entrance"), outcome.storePoints,
                                 [this, outcome] { finishPlay(outcome); });
                }});
}

void ChallengePage::finishPlay(const PlayOutcome& outcome) {
    _playing = false;
    redraw();
    if (outcome.wonPowerBar) challengeHub().powerBar().showCrazyClickDialog();
}

void ChallengePage::place() {
    CreatorNode::place();
    if (!ScreenControl::getInstance().isPortrait) node().setScale(SHRINKSCALE_H());
}

void ChallengePage::show(double delay) {
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(false);
    place();
    Component_BridgeCreatorNode::show(delay);
}

void ChallengePage::hide() {
    if (isHiding()) return;
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    Component_BridgeCreatorNode::hide();
}

void ChallengePage::onClose() {
    if (challengeHub().zone().getEnterFromLobbyFlag()) return leaveForZone("lobby");
    hide();
}

void ChallengePage::leaveForZone(std::string_view from) {
    if (isHiding()) return;
    hide();
    challengeHub().zone().showBZoneDialog(Value::map({{"from", from}}));
}

}
