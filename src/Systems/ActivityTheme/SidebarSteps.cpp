/*
 * Adds steps for scripted journeys that fill the sidebar and check where its parts stand. Each
 * step gets the words of its line, with the two words of its name first, and returns an empty text
 * on success or the reason for its failure.
 */
#include "src/Systems/ActivityTheme/SidebarSteps.h"

#include "src/Common/ServerClock.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/ActivityTheme/PlainSidebarIcon.h"
#include "src/UI/PopupController.h"

#include <limits>

namespace ravo {

namespace {

std::string addEntryStep(const StepWords& words) {
    if (words.size() != 5) return "sidebar add ID PICTURE {\"count\", \"seconds\", \"popup\"}";
    const Value options = json::parse(words[4]);
    // The end is fixed when the step runs, and timeLeft subtracts the clock from it on each call;
    // the division turns server time into seconds. With 60 asked for, 45 are left after 15
    // seconds.
    const double end = getServerTime() / 1000 + options["seconds"].asNumber();
    PlainIconSettings settings{.id = words[2],
                               .picture = words[3],
                               .count = [options] { return options["count"].asInt(); },
                               .timeLeft = [end] { return end - getServerTime() / 1000; }};
    if (options.has("popup")) settings.onTap = [key = options["popup"].asText()] { popups().popupDialogDirectly(key); };
    const bool taken = sidebar().addToBList(words[2], std::make_unique<PlainSidebarIcon>(std::move(settings))).alive();
    return taken ? "" : "the sidebar did not take it";
}

std::string expectOrderStep(const StepWords& words) {
    // Starts at the largest float, so the first entry passes at any height. Each later one must
    // stand strictly lower, and equal heights fail.
    float above = std::numeric_limits<float>::max();
    for (size_t index = 2; index < words.size(); ++index) {
        const Node* entry = sidebar().getThemeBNodeByName(words[index]);
        if (!entry) return words[index] + " is not listed";
        if (entry->worldPoint().y >= above) return words[index] + " stands too high";
        above = entry->worldPoint().y;
    }
    return {};
}

std::string expectSideStep(const StepWords& words) {
    if (words.size() != 3) return "sidebar side left|right";
    const auto ball = sidebar().getBIconPos();
    if (!ball) return "there is no ball";
    // The footer's own origin divides left from right; a ball exactly on it counts as right.
    const std::string side = ball->x < sidebar().footer()->worldPoint().x ? "left" : "right";
    return side == words[2] ? "" : "it stands at the " + side;
}

std::string noticeStep(const StepWords& words) {
    if (words.size() != 4) return "sidebar notice FROM JSON";
    sidebar().pushThemeATipData({.from = words[2], .show = json::parse(words[3])});
    return {};
}

}

void addSidebarSteps() {
    addJourneyStep("sidebar add", addEntryStep);
    addJourneyStep("sidebar order", expectOrderStep);
    addJourneyStep("sidebar side", expectSideStep);
    addJourneyStep("sidebar notice", noticeStep);
}

}
