#pragma once
// The sidebar entry of every activity that has no view of its own: a picture, a badge, the time left and a tap.

#include "src/Hosts/ActivityTheme/ActivityThemeEntryNode.h"

#include <vector>

namespace ravo {

struct PlainIconSettings {
    std::string id;                    ///< registry id
    std::string picture = "gift";      ///< a kit icon by name, an image file, or "#frame" of a loaded sheet
    std::function<int64_t()> count;    ///< left out: no badge
    std::function<double()> timeLeft;  ///< seconds; left out: no countdown
    std::function<void()> onTimeUp;
    std::function<void()> onTap;
    std::function<void()> greet;  ///< tells the player of it as he enters the slot; left out: a bubble with the title
    std::string title;            ///< left out: that of the activity `id`
    std::vector<std::string_view> events;  ///< EventCenter events at which count and time are read again
};

class PlainSidebarIcon : public ActivityThemeEntryNode {
public:
    explicit PlainSidebarIcon(PlainIconSettings settings);
    void onTouchIcon() override;
    void updateNode() override;

protected:
    virtual void greet(Once<> done);  ///< `done`: its bubble has gone

private:
    void offerGreeting();

    PlainIconSettings _settings;
    Handle<ActivityThemeCommonTimeNode> _time;
    Handle<ActivityThemeCommonCountNode> _count;
};

/// Adds a picture, named as in PlainIconSettings, and fits it into a square around the parent's origin.
void addPlainPicture(Node& parent, std::string_view picture, float size);

}
