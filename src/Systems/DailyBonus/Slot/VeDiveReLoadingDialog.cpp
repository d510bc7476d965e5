/*
 * Keeps the player on a landscape screen while the pachinko is fetched, then opens the game's
 * dialogs. show() records the lobby's visible nodes and music before hiding and replacing them,
 * asks for a start, and either starts the music or downloads. Both the progress bar and the end of
 * the download can lead to finish(), which acts once. The recorded lobby has one owner at a time:
 * this screen until finish(), then the callback given to the game.
 */
#include "src/Systems/DailyBonus/Slot/VeDiveReLoadingDialog.h"

#include "engine/scene/Action.h"
#include "src/Absent/Pachinko.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/UI/LittleGame.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

namespace ravo {

// Holds what putBack() needs. The music is read as the struct is built, so an instance has to
// exist before startMusic() changes the track.
struct VeDiveReLoadingDialog::Lobby {
    std::vector<NodeHandle> nodes;
    std::optional<MusicParams> music = AudioControl::getInstance().getCurMusicParams();
    bool isUpright = false;

    void putBack() const {
        for (const NodeHandle& node : nodes) libUI::setNodeVisible(node.get(), true);
        AudioControl& audio = AudioControl::getInstance();
        audio.volumeGroupAudio(1);
        if (music && audio.getCurMusicParams() != music) audio.playMusic(*music);
        ScreenControl& screen = ScreenControl::getInstance();
        if (isUpright && !screen.isPortrait) screen.setScreenOrientation(true);
    }
};

VeDiveReLoadingDialog::VeDiveReLoadingDialog(const Value& data)
    : DailyLoadingScreen("vedivere_loading/ui/vedivere_loading"), _data(data.isMap() ? data : Value::map()) {
    zorderCount = 0;
    _data.set("isPortrait", _wasUpright);
}

void VeDiveReLoadingDialog::loadControls() {
    coverWindowWith("root.bg");
    at("root.bg").setOpacity(0);
    startRamp("vedivere_loading/images/vedivere_loading03.png");
}

void VeDiveReLoadingDialog::show(double) {
    turnToLandscape();
    showActions();
    _lobby = std::make_shared<Lobby>();
    _lobby->isUpright = _wasUpright;
    // Only nodes visible now are kept, so this has to come before the call that hides them. Nodes
    // that were hidden already are not shown by putBack().
    for (const auto& node : scene()->children())
        if (node->visible() && node.get() != this) _lobby->nodes.emplace_back(node.get());
    libUI::hideOrSHowOtherNodeWithScene(*this, false);

    setVisible(true);
    at("root.bg").run(action::fadeIn(0.25f));
    showMask2(false, 0.2, 255);
    const bool isSpecial = Pachinko::getInstance().getVeDiveReSpecialLoading();
    loadLanguageSpineToNode(
        &at("root.spine_bg"), "vedivere_loading", "spines/loading",
        {{isSpecial ? "animation1" : "animation3"}, {isSpecial ? "animation2" : "animation4", true}});
    requestStart();
    hasDownloadedGame() ? startMusic() : download();
}

void VeDiveReLoadingDialog::onClosing() {
    // After finish() the pointer is empty and nothing is restored here, as the game's dialogs take
    // over the screen.
    if (const auto lobby = std::exchange(_lobby, {})) lobby->putBack();
    DailyLoadingScreen::onClosing();
}

bool VeDiveReLoadingDialog::hasDownloadedGame() const { return Pachinko::getInstance().hasDownloadedVeDiveRe(); }

/// The screen does not wait for the answer.
void VeDiveReLoadingDialog::requestStart() {
    constexpr int kNormalGame = 11;
    Pachinko& game = Pachinko::getInstance();
    if (game.isShowPlayDialog("normal") && !game.isShowPremuim() && !game.getVeDiveReReusltData("normal"))
        game.reqeustStartBeQingGe(kNormalGame);
}

void VeDiveReLoadingDialog::download() {
    // The handle lets the callbacks do nothing when the dialog is gone before the download ends.
    const Handle<VeDiveReLoadingDialog> self(this);
    Pachinko::getInstance().downloadVeDiveReResource(
        [self](int percent) {
            if (self) self->setDownloadProgress(percent);
        },
        [self](bool succeeded) {
            if (self) self->onDownloadEnd(succeeded);
        });
}

void VeDiveReLoadingDialog::onDownloadEnd(bool succeeded) {
    if (!succeeded) return giveUp();
    // With the bar still short of kFull, finishing is left to update().
    if (_isFinished || _shown < kFull) return;
    startMusic();
    finish();
}

// Reads _lobby, so it cannot run after finish() has given that away.
void VeDiveReLoadingDialog::startMusic() {
    AudioControl::getInstance().volumeGroupAudio(0);
    Pachinko::getInstance().setLastMusic(_lobby->music ? &*_lobby->music : nullptr);
    // The track comes with the game's own package.
    if (!soundFile("vedivere/sounds/bqg2/background.mp3").empty()) playMusic("bqg2/background", "vedivere/sounds/");
}

void VeDiveReLoadingDialog::update() {
    _bar->progressTo(kTick, static_cast<float>(std::min(_shown, kFull)));
    if (_shown < kFull) return;
    const auto check = [this] {
        if (hasDownloadedGame()) finish();
    };
    // A full bar is not enough: the game must have been downloaded too.
    run(action::sequence(action::wait(0.3f), action::call(check)));
}

void VeDiveReLoadingDialog::finish() {
    if (std::exchange(_isFinished, true)) return;
    Pachinko& game = Pachinko::getInstance();
    game.requestVeDiveRePosData();
    // Taking the lobby out before hide() keeps onClosing() from restoring it while the game opens.
    game.showVeDiveReMainDialogs(_data, [lobby = std::exchange(_lobby, {})] { lobby->putBack(); });
    hide();
}

}
