/*
 * Registers the three bonus games as popups under the names in their configuration, and adds a
 * journey step that taps a gift box. A game's dialog is built only when its popup is asked for,
 * from the record passed along with it.
 */
#include "engine/scene/Button.h"
#include "src/Common/DownloadTypes.h"
#include "src/Common/Nodes.h"
#include "src/Common/Reports.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Journey/ShownNodes.h"
#include "src/Systems/Razodod/Games/BC_Minigame_GiftBox_Dialog.h"
#include "src/Systems/Razodod/Games/BC_Minigame_PickBonus_Dialog.h"
#include "src/Systems/Razodod/Games/BC_Minigame_ReachTheTop_Dialog.h"
#include "src/Systems/Razodod/RazododUzederezuConfig.h"
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

/// The games have no close button, so one that can't be played to its end is not opened.
template <class GameDialog>
void addMiniGame(BCGameType type) {
    // Runs long after addMiniGame has returned, hence the type captured by value. An unplayable
    // record is reported with its id and yields no dialog.
    const auto make = [type](const PopupData& record) -> Own<Dialog> {
        if (GameDialog::Game::isPlayable(record)) return makeCreatorNode<GameDialog>(record);
        libDebug::reportClientError(
            REPORT_CLIENT_ERROR::DATA_ERROR,
            Value::map({{"from", "bc"}, {"msg", GameDialog::kindOf(type).reportName}, {"unplayable", record["id"]}}));
        return nullptr;
    };
    const auto& config = RazododUzederezuConfig::bonusConfig(type);
    const PopupPackage package{DOWNLOAD_TYPE::MISSIONS, std::string(config.package)};
    popups().mergePopupConfig({{std::string(config.popup), {make, package}}});
}

/// Which boxes stay in play is drawn at random, so a journey can't name one.
std::string tapGiftBoxInPlay(const StepWords&) {
    // Taps the first enabled box, counting from 1. Boxes that are not shown or are disabled are
    // passed over, and the message comes back only if none is left.
    for (int number = 1; number <= BCGiftBoxGame::kBoxes; ++number) {
        const auto* button = dynamic_cast<Button*>(findShown("box" + std::to_string(number) + ".btn"));
        if (!button || !button->enabled()) continue;
        // The touch goes through the input system, so the button reacts as it would to a finger.
        app().input().touchBegan(getWorldPos(button));
        app().input().touchEnded(getWorldPos(button));
        return {};
    }
    return "no box is in play";
}

}

// Has to run before one of these popups is opened by name.
void loadRazododGames() {
    addMiniGame<BC_Minigame_GiftBox_Dialog>(BCGameType::GiftBox);
    addMiniGame<BC_Minigame_PickBonus_Dialog>(BCGameType::Pick);
    addMiniGame<BC_Minigame_ReachTheTop_Dialog>(BCGameType::ReachTheTop);
    addJourneyStep("razodod box", tapGiftBoxInPlay);
}

}
