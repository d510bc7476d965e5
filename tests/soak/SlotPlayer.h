/*
 * Brings a simulated player into one slot and keeps the game moving there, with fingers on the
 * client and commands to the server. Whatever must happen goes through wait(), which polls a test
 * and between two looks presses what blocks the way, so that a dialog can't hold up the entry. If
 * the test stays false too long, a Fault ends the play and carries where() as its report. The slot
 * in _theme steers both the entry and the wishes.
 */
#pragma once
// A player of the slots who never tires.

#include "rig/Journey.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "tests/soak/SoakPlayer.h"
#include "tests/soak/game/Screen.h"

namespace ravo {

/// What luck alone brings too seldom.
inline constexpr std::pair<int, const char*> kWishes[] = {{101, "big"},
                                                          {101, "levelup"},
                                                          {102, "free"},
                                                          {102, "bonus"},
                                                          {102, "free bonus"},
                                                          {102, "jackpot mini"},
                                                          {102, "levelup free"},
                                                          {102, "jackpot grand free"},
                                                          {102, "levelup bonus"},
                                                          {102, "jackpot major bonus"},
                                                          {103, "respin"},
                                                          {103, "wheel"},
                                                          {103, "respin wheel"},
                                                          {103, "respin big"},
                                                          {103, "levelup respin"},
                                                          {103, "levelup wheel"}};

class SlotPlayer : protected SoakPlayer {
protected:
    using SoakPlayer::SoakPlayer;

    // The test comes first, so what is already true costs no frame. It runs again every 0.25 s and
    // may act itself, as the one in comeIn() does.
    void wait(const char* what, const std::function<bool()>& test) {
        for (double waited = 0; !test(); waited += 0.25) {
            if (waited > kPatience) throw Fault(fmt::format("{} did not come; {}", what, where()));
            press();
            frames(0.25);
        }
    }

    /// Into the slot, from wherever he is.
    void comeIn() {
        wait("the slot", [this] {
            // Each look takes at most the next step: a slot still loading is left alone, a wrong
            // one is left for the lobby, and only the right one, fully entered, ends the wait.
            if (ThemeControl* slot = themeCtl(); inTheme() && slot) {
                if (!slot->isFinishTryingEnter()) return false;
                if (slot->getThemeId() == _theme) return true;
                slot->bars().getHeader()->toLobbyScene();
            }
            // The slot is chosen only once client and server agree on the coins.
            if (!isInLobby() || User::getInstance().coins != account().balance()) return false;
            choose();
            return false;
        });
    }
    void choose() {
        constexpr int kEnoughForAllSlots = 100'000;
        // Only ever raised: a player with more keeps it.
        if (account()["experience"].asNumber() < kEnoughForAllSlots) account().set("experience", kEnoughForAllSlots);
        LobbyThemeControl::getInstance().enterTheme(_theme);
    }
    // A wish for another slot is dropped, so many calls do nothing: in slot 101 only 2 of the 16
    // wishes fit, one call in eight.
    void wish() {
        const auto& [theme, words] = kWishes[pick(std::size(kWishes))];
        if (theme == _theme) _server.command(fmt::format("slot {}", words));
    }
    // Auto spin counts as unrest even between two spins.
    static bool rests() {
        ThemeControl* slot = themeCtl();
        return slot && slot->isFinishTryingEnter() && !slot->inSpinOrFeature() && !slot->isSpinOrFeatureState() &&
               !slot->spinButton().isAutoSpin() && !slot->result().isProcessing();
    }

    /// A finger on what waits for one: what stands in the way of the next spin, top-most first.
    void press() {
        // One tap a call at most; what it uncovers waits for the next.
        for (const char* name : {"btn_guest", "root.btn", "btn_ok", "btn_close", "btn_collect", "btn_reconnect"})
            if (canBePressed(name)) return tap(*findShown(name));
        // Four draws among drum1 to drum15; the first one that is shown gets the tap.
        if (ThemeControl* slot = themeCtl(); slot && slot->round().stage() != Stage::BaseGame)
            for (int i = 0; i < 4; ++i)
                if (const Node* drum = findShown(fmt::format("drum{}", 1 + pick(15)))) return tap(*drum);
    }
    std::string where() {
        std::string texts;
        for (const std::string& text : shownTexts()) texts += " | " + text;
        ThemeControl* slot = themeCtl();
        return fmt::format("slot {}, scene {}, client {:.0f}, server {}, round {}, spinning {}, result {}{}", _theme,
                           scene() ? scene()->sceneName : "none", User::getInstance().coins, account().balance(),
                           json::write(account()["rounds"][_theme]), slot && slot->reels().isSpinning(),
                           slot ? json::write(slot->result().rets) : "none", texts);
    }

    static constexpr double kPatience = 240;  // seconds of game time in which something must go on
    // To be set before comeIn(); no wish fits 0.
    int _theme = 0;
};

}
