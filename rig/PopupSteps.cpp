/*
 * Closes dialogs as a player would, until none has opened for two seconds of play. Each gets a
 * second on show, then the back key, and then, if it is still in front, a tap on one of its
 * buttons. The names are collected on the way, for the limit and for the fault texts.
 */
#include "rig/PopupSteps.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "rig/Journey.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

#include <fmt/ranges.h>

namespace ravo {

namespace {

constexpr double kRestSeconds = 2, kLookSeconds = 1;
constexpr int kMostClosingTries = 60;

/// A bubble that takes no touches, and goes by itself.
bool isLobbyTip(const Dialog& dialog) { return dialog.layout().find("lobby_tip") != std::string::npos; }

std::string nameOfPopup(const Dialog& dialog) {
    const auto* ofActivity = dynamic_cast<const ActivityBaseDialog*>(&dialog);
    return ofActivity && !ofActivity->activityName.empty() ? ofActivity->activityName : dialog.layout();
}

/// Returns whether a dialog is open, or opens before the game counts as at rest.
bool awaitDialog() {
    constexpr double kGlance = 0.25;
    // Looks every quarter of a second, at most 8 times, and does not wait at all when a dialog is
    // already in front.
    for (double waited = 0; waited < kRestSeconds && !frontDialog(); waited += kGlance) app().play(kGlance);
    return frontDialog() != nullptr;
}

/// By the back key, or by the button of one that wants an answer.
std::string tryToClose(Journey& journey, const Handle<Dialog>& dialog) {
    std::string fault = journey.step("back");
    for (const std::string name : {"btn_close", "btn_collect", "collect_btn", "btn_ok", "btn"}) {
        // The handle is tested as well: once the dialog is gone it is null, and with nothing in
        // front the comparison alone would take two nulls for the same dialog.
        if (!fault.empty() || frontDialog() != dialog.get() || !dialog) break;
        const Node* button = findShown(name);
        // A button of that name may belong to something else on the screen, so its parents are
        // followed up to this dialog.
        for (const Node* above = button; above; above = above->parent())
            if (above == dialog.get()) return journey.step("tap " + name);
    }
    return fault;
}

}

std::string closePopupsStep(Journey& journey, const StepWords& words) {
    std::vector<std::string> seen;
    Handle<Dialog> first;
    for (int tries = 0; awaitDialog(); ++tries) {
        // Rounds spent on a lobby tip count as well.
        if (tries == kMostClosingTries) return fmt::format("they don't end: {}", fmt::join(seen, ", "));
        if (isLobbyTip(*frontDialog())) {
            app().play(kLookSeconds);
            continue;
        }
        // While the first dialog stays, those that open over it are not added to the list.
        if (!first || first->isHiding()) {
            first = frontDialog();
            seen.push_back(nameOfPopup(*first));
            log::debug("journey: popup {}", seen.back());
        }
        app().play(kLookSeconds);
        // Asked again, as the front dialog may have changed during that second.
        Dialog* dialog = frontDialog();
        if (!dialog || isLobbyTip(*dialog)) continue;
        if (std::string fault = tryToClose(journey, dialog); !fault.empty()) return fault;
    }
    // "close popups 2" passes with two and fails with three. Without a number any count passes.
    if (words.size() < 3 || std::ssize(seen) <= Value(words[2]).asInt()) return {};
    return fmt::format("{} came: {}", seen.size(), fmt::join(seen, ", "));
}

}
