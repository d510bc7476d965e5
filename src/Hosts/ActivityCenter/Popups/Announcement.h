#pragma once
// What a popup says of an activity that has nothing of its own to show, and the button that leads to what it
// advertises.

namespace ravo {

struct ActivityConfigEntry;
struct ActivityLook;
struct PlainPage;

void fillAnnouncement(PlainPage& page, const ActivityLook& look, const ActivityConfigEntry* entry, bool hasSlot);

}
