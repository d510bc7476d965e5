/*
 * Pauses and resumes the node trees of the running games, together with the sound effects. For a
 * slot, each call first sets or clears one of two marks, and the scene goes on only when both are
 * clear; listeners learn of it through theme events. The side games have no marks and simply
 * follow each call that gets as far as them.
 */
#include "src/Common/ThemePause.h"

#include "engine/scene/Node.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Rooms.h"
#include "src/Event/EventCenter.h"

#include <algorithm>

namespace ravo {

namespace {

// A game that has not filled in its line in PausableGames counts as not being played.
template <class T>
T* ask(const std::function<T*()>& game) {
    return game ? game() : nullptr;
}

// A slot whose scene does not stand yet is passed over: it gets neither a mark nor an event.
PausableTheme* runningTheme() {
    PausableTheme* theme = playedTheme();
    return theme && theme->curScene() ? theme : nullptr;
}

/// The mark of whoever pauses or resumes.
bool& holder(PausableTheme& theme, std::initializer_list<int> themeIds) {
    // Both sides are normalised, so the ids of one slot in different rooms match. The result
    // refers to the slot's own field: callers write through it and compare its address to learn
    // who is asking.
    const int slot = getNormalThemeId(theme.getThemeId());
    return std::ranges::find(themeIds, slot, getNormalThemeId) != themeIds.end() ? theme.pauseFromTheme
                                                                                 : theme.pauseFromOther;
}

Node* rodoVevev() { return inRodoVevev() ? ask(PausableGames::getInstance().rodoVevev) : nullptr; }

}

PausableTheme* playedTheme() { return ask(PausableGames::getInstance().curTheme); }

void pauseTheme(std::initializer_list<int> themeIds) {
    if (PausableTheme* theme = runningTheme()) {
        bool& mark = holder(*theme, themeIds);
        // Below a dialog the slot stands still already, and the dialog must go on.
        const bool isCovered = &mark == &theme->pauseFromTheme && theme->pauseFromOther;
        mark = true;
        if (!isCovered) pauseAllActionsOnNode(theme->curScene());
        AudioControl::getInstance().pauseAllEffects();
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::PAUSE_THEME);
    }
    if (Node* game = ask(PausableGames::getInstance().dedaVe)) {
        pauseAllActionsOnNode(game);
        AudioControl::getInstance().pauseAllEffects();
    }
    pauseAllActionsOnNode(rodoVevev());
}

void resumeTheme(std::initializer_list<int> themeIds) {
    if (PausableTheme* theme = runningTheme()) {
        bool& mark = holder(*theme, themeIds);
        mark = false;
        if (&mark == &theme->pauseFromOther) {
            if (theme->pauseFromTheme) theme->resumeSocialFromPause();
            theme->delayJudgePlaySocial();
        }
        // While the other mark stands, the call ends here, before the side games too. Without any
        // pause before it, a resume runs through to the end.
        if (theme->pauseFromTheme || theme->pauseFromOther) return;
        resumeAllActionsOnNode(theme->curScene());
        AudioControl::getInstance().resumeAllEffects();
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::RESUME_THEME);
        resumeThemeMusic();
    }
    if (Node* game = ask(PausableGames::getInstance().dedaVe)) {
        resumeAllActionsOnNode(game);
        AudioControl::getInstance().resumeAllEffects();
        resumeThemeMusic();
    }
    resumeAllActionsOnNode(rodoVevev());
}

void pauseAllActionsOnNode(Node* node) {
    // Skips the whole branch, not just this node. Null is allowed, as rodoVevev() answers it when
    // the player is not there.
    if (!node || node->mark("isHiding") || node->mark("isForbidPause")) return;
    if (!node->mark("isScrollView")) node->pause();
    for (const auto& child : node->children()) pauseAllActionsOnNode(child.get());
}

// The marks "isHiding" and "isForbidPause" are not asked here, so a node that got one after it was
// paused still wakes up.
void resumeAllActionsOnNode(Node* node) {
    if (!node) return;
    if (!node->mark("isScrollView")) node->resume();
    for (const auto& child : node->children()) resumeAllActionsOnNode(child.get());
}

}
