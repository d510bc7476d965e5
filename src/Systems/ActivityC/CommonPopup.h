#pragma once
// A popup that advertises the slot of the day, or the game master's deal. Its layout lies in the activity's package.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

namespace ravo {

class CommonPopup : public ActivityBaseDialog {
public:
    enum class Style {
        Plain,
        Upgrade,  ///< two skeletons of its own
        Master,   ///< a layout and skeletons for each slot
        Deal,     ///< the same, and it leads to the store. It alone knows where it was opened
    };
    struct Row {
        std::string_view name;  ///< of its package and layout
        Style style = Style::Plain;
    };

    CommonPopup(const Row& row, const Value& data);
    void loadControls() override;

private:
    bool showMasterTime();
    void addSkeletons();

    const Row _row;
};

}
