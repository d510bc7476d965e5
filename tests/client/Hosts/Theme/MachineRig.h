/*
 * Makes the theme for a given id, puts it into the scene and gives it a controller with the rig's
 * footer and header. The ids and base bet are set before the controller is made, and the resources
 * must report that they are loaded before onEnter() and open().
 */
#pragma once
// A real slot machine on the server in the test's hands.

#include "src/Hosts/Theme/View/SlotMachine.h"
#include "src/Hosts/Theme/View/Slots.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {

struct MachineRig : SlotRig {
    Handle<SlotMachine> machine;

    explicit MachineRig(int themeId) {
        // The cast is unchecked, so themeId must belong to a SlotMachine.
        machine = static_cast<SlotMachine*>(scene()->layer().addChild(makeTheme(themeId)));
        machine->themeid = machine->themeResourceId = themeId;
        machine->baseBet = 50;
        ctl = std::make_unique<ThemeControl>(*machine, *scene());
        ctl->bars().setFooter(footer.get());
        ctl->bars().setHeader(header);
        bool loaded = false;
        machine->package().preLoadResAsync(Once<bool>([&](bool isSound) { loaded = isSound; }));
        frames();
        EXPECT_TRUE(loaded);
        machine->onEnter();
        open();
    }
    std::vector<Symbols> board() const { return machine->getItemListForFreeSpin(); }
};

}
