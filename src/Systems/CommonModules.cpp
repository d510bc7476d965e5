/*
 * Loads the common rewards, then offers three calls to the neighbours under fixed names. The
 * wrappers read their arguments by position, so an oncmd caller must put the command's text first
 * and its data second.
 */
#include "src/Systems/CommonModules.h"

#include "src/Model/Neighbours.h"
#include "src/Systems/SystemController.h"
#include "src/UI/libUI.h"
#include "src/Utils/CommonReward.h"
#include "src/Utils/Rooms.h"

namespace ravo {

void loadCommonModules() {
    loadCommonRewards();
    neighbours().offer("SystemController.oncmd", [](const Value& args) { systems().oncmd(args[0].text(), args[1]); });
    neighbours().offer("libUI.hideLoading", [](const Value&) { libUI::hideLoading(); });
    neighbours().offer("ravo.getNormalThemeId",
                       [](const Value& args) { return Value(getNormalThemeId(static_cast<int>(args[0].asInt()))); });
}

}
