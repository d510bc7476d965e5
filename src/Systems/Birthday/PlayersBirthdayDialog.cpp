/*
 * Runs the greeting in two stages: a celebration with music, then the gift with its two buttons.
 * The close button and a timer both lead to showPop, which reveals the gift once. From there claim
 * and later both collect it, but only claim puts on the avatar, and closing records the birthday
 * as greeted.
 */
#include "src/Systems/Birthday/PlayersBirthdayDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ZorlexVault/ZorlexVaultControl.h"
#include "src/Systems/ActComps/Resident/ActivityComponent_Resident.h"
#include "src/UI/LittleGame.h"
#include "src/UI/UIComponent/OwnHead.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr std::string_view kBirthdayMusic = "players_birthday/sounds/players_birthday_bgm";
constexpr float kCloseButtonDelay = 5, kCelebrationSeconds = 23;

void playBirthdaySkeleton(Node& holder, std::string_view path) {
    loadLanguageSpineToNode(&holder, "players_birthday", path, {{"animation1"}, {"animation2", true}});
}

void wearBirthdayAvatar() {
    // The vault's marks are refreshed in the callback, after the new icon has been sent.
    ZorlexVaultControl::getInstance().sendSetUserExtraInfo(Value::map({{"user_icon_id", kBirthdayHead}}), [] {
        ZorlexVaultControl& vault = ZorlexVaultControl::getInstance();
        vault.setClickedIconNotShow(kBirthdayHead);
        vault.refreshZVRedSpine();
        EventCenter::getInstance().pushEvent(EVENTNAMES::INBOX::REFRESH_USER_ICON_RED);
    });
}

}

PlayersBirthdayDialog::PlayersBirthdayDialog(const Value& data) : CreatorNode("players_birthday/ui/players_birthday") {
    // Without a stamp _ts stays empty, and onClosing leaves the stored one alone.
    if (data.has("ts")) _ts = data["ts"].asInt();
    zorderCount = 1;
}

void PlayersBirthdayDialog::loadControls() {
    using namespace action;
    onTap("root.btn_claim", [this] { claim(); });
    onTap("root.btn_later", [this] { later(); });
    Node& close = at("root.btn_close");
    close.setOpacity(0);
    // The button appears after 5 seconds and fades in over half a second.
    close.run(sequence(wait(kCloseButtonDelay), action::show(), fadeIn(0.5f)));
    playMusicII(kBirthdayMusic);
    playBirthdaySkeleton(at("root.spine_sun"), "spines/sun");
    run(sequence(wait(kCelebrationSeconds), call([this] { showPop(); })));
}

void PlayersBirthdayDialog::showPop() {
    // The close button may come before the 23 second timer, so the second arrival must do nothing.
    if (std::exchange(_revealed, true)) return;
    at("root.btn_close").setVisible(false);
    playBirthdaySkeleton(at("root.spine_bg"), "spines/bg");
    for (Node* part : {&at("root.spine_bg"), &at("root.words")}) {
        part->setVisible(true);
        part->setScale(0.001f);
        part->run(action::scaleTo(0.2f, 1));
    }

    Node& mask = at("root.mask");
    mask.setOpacity(0);
    mask.run(action::sequence(action::show(), action::fadeIn(0.2f)));

    const std::vector<Node*> buttons{&at("root.btn_later"), &at("root.btn_claim")};
    for (Node* button : buttons) button->setVisible(true);
    libUI::popupSuccessively(buttons, 14.f / 30);
}

// The first press claims. If the dialog is still open at the next one, that press leaves through
// later, which does not wait for an answer.
void PlayersBirthdayDialog::onBackKey() { std::exchange(_backKeyHasClaimed, true) ? later() : claim(); }

void PlayersBirthdayDialog::claim() {
    // The dialog may be gone when the answer comes, so it is held by a handle; the avatar is put
    // on either way.
    ActivityComponent_Resident::getInstance().sendCollectBirthdayIcon([dialog = Handle<Dialog>(this)] {
        wearBirthdayAvatar();
        if (dialog) dialog->hide();
    });
}

void PlayersBirthdayDialog::later() {
    ActivityComponent_Resident::getInstance().sendCollectBirthdayIcon();
    hide();
}

void PlayersBirthdayDialog::onClosing() {
    // Written only at closing, so a greeting that never gets this far is due again.
    if (_ts) libMM::setIntegerForKey(kGreetedBirthdayKey, *_ts);
    stopMusic(kBirthdayMusic);
    LobbyControl::getInstance().playLobbyMusic();
    CreatorNode::onClosing();
}

}
