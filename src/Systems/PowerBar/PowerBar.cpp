#include "src/Systems/PowerBar/PowerBar.h"

#include "engine/render/View.h"
#include "src/Common/DownloadTypes.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/PowerBar/CrazyClickDialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// "drum TAPS SECONDS": a finger on the middle of the screen, so many times, evenly over that time.
std::string drumOnScreen(const StepWords& words) {
    if (words.size() != 3) return "drum wants a number of taps and of seconds";
    const int taps = std::stoi(words[1]);
    for (int tap = 0; tap < taps; ++tap) {
        const Vec2 middle = app().view().size().center();
        app().input().touchBegan(middle);
        app().input().touchEnded(middle);
        app().play(std::stod(words[2]) / taps);
    }
    return {};
}

}

void loadPowerBar() {
    popups().mergePopupConfig({{"crazy_click", {popup<Crazy_Click_Dialog>, {DOWNLOAD_TYPE::SYSTEM, "crazy_click"}}}});
    addJourneyStep("drum", drumOnScreen);
}

}
