/*
 * Puts the zone's entrance into the lobby's footer and keeps its icon in step with downloads. The
 * footer gets a set of callbacks, and the face that they build then follows events. A
 * DOWNLOAD_FINISH event without is_finish starts the progress and one with it ends it, so _loading
 * decides how each is taken. Reported progress and a timed creep both pass through raisePercent,
 * which keeps the highest value. A tap marks the season's red dot before it opens the zone's
 * dialog.
 */
#include "src/Systems/ChallengeZone/ZoneFooterIcon.h"

#include "engine/scene/Action.h"
#include "src/Common/PageIds.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kZoneFooterId = 19;

/// Has two faces: the icon with its red dot, and a download's progress.
class BIcon_LobbyFooter_Node : public Node {
public:
    BIcon_LobbyFooter_Node() : _layout(libUI::createCreatorNode(*this, "lobby/ui/footer_zone")) {
        listen(EVENTNAMES::ACTIVITY_B::UPDATE_TIMER,
               [] { LobbyFooterControl::getInstance().refreshFooterIconState(); });
        listen(EVENTNAMES::ACTIVITY_B::UPDATE_RED, [this] { updateLobbyRed(); });
        listen(EVENTNAMES::ACTIVITY_B::UPDATE_LOCK, [this] { updateState({}); });
        listen(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FINISH, [this](const Value& data) { updateLoadingFinish(data); });
        listen(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS,
               [this](const Value& data) { raisePercent(data["percent"].asNumber()); });
        listen(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, [this] { stopAction(kCreep); });
        // The dot is set once by hand, or it would stay as the layout has it until the first
        // UPDATE_RED.
        updateLobbyRed();
    }

protected:
    void enterFinished() override {
        challengeHub().zone().configLobbyButton(LobbyFooterControl::getInstance().getLobbyIndex(kZoneFooterId));
    }

private:
    static constexpr int kCreep = 1;  // the tag of the progress that shows while the download reports none

    void listen(std::string_view event, EventCall call) {
        EventCenter::getInstance().registerObjectEvent(event, std::move(call), this);
    }
    Label& percentLabel() const { return nodeAt<Label>(*_layout, "loading_node.progress_label"); }
    ProgressBar& bar() const { return nodeAt<ProgressBar>(*_layout, "loading_node.progress_bar.bar"); }

    // Picks the face for the game named in data, or for the open game when there is no name, as on
    // UPDATE_LOCK. With no tag at all the plain icon shows and nothing more is done.
    void updateState(const Value& data) {
        ActivityBController& hub = challengeHub();
        const std::string tag = data["name"].asText(hub.getOpenBTag());
        const bool ready = tag.empty() || hub.hasDownloaded(tag);
        nodeAt(*_layout, "unlock_node").setVisible(ready);
        nodeAt(*_layout, "loading_node").setVisible(!ready);
        if (tag.empty()) return;
        LobbyFooterControl::getInstance().refreshFooterIconState();
        if (ready) hub.games().onResourceDownloaded(tag);
    }

    void updateLoadingFinish(const Value& data) {
        const bool finished = data.has("is_finish");
        // Stores the new state and yields the former one. A second start while loading is dropped,
        // so the creep doesn't begin again at 0; a finish with no start before it skips the end
        // animation and goes straight to updateState.
        const bool wasLoading = std::exchange(_loading, !finished);
        if (finished && wasLoading) return playLoadingEnd(data);
        if (wasLoading) return;
        if (!finished) startLoading();
        updateState(data);
    }

    void startLoading() {
        constexpr float kCreepSeconds = 30, kCreepPercent = 60;
        _percent = 0;
        // playLoadingEnd fades this label out, so the next download needs its opacity back.
        percentLabel().setOpacity(255);
        run(action::tween(kCreepSeconds, [this](Node&, float part) { raisePercent(part * kCreepPercent); }), kCreep);
    }

    void raisePercent(double percent) {
        // _loading is cleared before the end animation, so late reports can't disturb the bar.
        if (!_loading) return;
        // With _percent as the lower bound the number can't fall during a download: after a
        // reported 45, a creep of 20 leaves it at 45.
        _percent = std::clamp(percent, _percent, 100.0);
        percentLabel().setText(std::to_string(static_cast<int>(_percent)) + "%");
        bar().setPercentage(static_cast<float>(_percent));
    }

    void playLoadingEnd(const Value& data) {
        stopAction(kCreep);
        percentLabel().run(action::fadeOut(0.2f));
        bar().run(action::progressFromTo(0.5f, 1, 100));
        // Waits 0.7 s, so that the bar's 0.5 s run to 100 is seen before the faces change. data is
        // captured by copy, as it is needed after the event is over.
        run(action::sequence(action::wait(0.7f), action::call([this, data] { updateState(data); })));
    }

    void updateLobbyRed() {
        Node* dot = &nodeAt(*_layout, "unlock_node.red_node");
        if (User::getInstance().isRedPointABTest())
            libUI::updateCommonRedSpine(dot, challengeHub().zone().getNewSeasonRed("lobby"));
        else
            libUI::updateCommonRedCount(dot, challengeHub().packages().getDownloadingFinishCount());
    }

    NodeHandle _layout;
    bool _loading = false;
    double _percent = 0;
};

void enterZoneFromFooter() {
    LoginControl::getInstance().bans().checkIsRestrictUser();
    ChallengeZoneState& zone = challengeHub().zone();
    zone.recordEnterGame(PID::b_zone);
    // Marked before the event goes out, because updateLobbyRed reads the same "lobby" flag in
    // answer to it.
    zone.markNewSeasonRed("lobby");
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::UPDATE_RED);
    zone.showBZoneDialog(Value::map({{"from", "lobby"}}));
}

double openGameTimeLeft() {
    const ActivityBController& hub = challengeHub();
    return hub.hasDownloaded(hub.getOpenBTag()) ? hub.getOpenBLeftTime() : 0;
}

}

void addZoneFooterEntry() {
    LobbyFooterControl::getInstance().addEntry({.id = kZoneFooterId,
                                                .key = "activity_b",
                                                .open = enterZoneFromFooter,
                                                .timeLeft = openGameTimeLeft,
                                                .face = [] { return std::make_unique<BIcon_LobbyFooter_Node>(); },
                                                .shows = [] { return challengeHub().getCurrentSeason() != 0; }});
}

}
