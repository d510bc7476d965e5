// All slots. A slot is a class over SlotMachine, res/theme_loading/theme<id>/src/<Name>.cpp, with a function
// Own<Theme> make<Name>(), and a line here.

#include "src/Hosts/Theme/View/Slots.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Theme/View/SlotVideos.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/Themes.h"

#include <algorithm>
#include <iterator>

// Expanded twice below, so declarations and table cannot drift apart: SLOT(101, GoldenReels)
// becomes the declaration of makeGoldenReels() and the row {101, makeGoldenReels}.
#define SLOTS(SLOT) SLOT(101, GoldenReels) SLOT(102, NightCircus) SLOT(103, DragonPearls)

namespace ravo {

#define DECLARE(id, Name) Own<Theme> make##Name();
SLOTS(DECLARE)

namespace {

struct Machine {
    int resourceId;
    Own<Theme> (*make)();
};
#define ROW(id, Name) {id, make##Name},
constexpr Machine kMachines[] = {SLOTS(ROW)};

const Machine* machine(int themeId) {
    // The search goes by resource id, not theme id, so themes that share a resource id get the
    // same machine.
    const auto* found = std::ranges::find(kMachines, themeRow(themeId).resourceId, &Machine::resourceId);
    return found == std::end(kMachines) ? nullptr : found;
}

}

Own<Theme> makeTheme(int themeId) {
    const Machine* known = machine(themeId);
    return known ? known->make() : nullptr;
}

void loadSlots() {
    loadSlotVideos();
    LobbyThemeControl::getInstance().setThemeDoor([](int themeId, std::string_view) {
        const bool known = machine(themeId) != nullptr;
        // Entered for known ids only, because the scene's constructor writes into the theme that
        // makeTheme returns. The result tells the caller whether a slot was opened.
        if (known) ThemeScene::enter(themeId);
        return known;
    });
}

}
