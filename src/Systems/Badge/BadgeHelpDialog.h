#pragma once
// The two help popups: pages that arrows and swipes turn. All their words and pictures are the layout's.

#include "src/UI/CreatorNode.h"

namespace ravo {

class BadgeHelpDialog : public CreatorNode {
public:
    void loadControls() override;

protected:
    struct Form {
        const char* layout;
        int firstPage = 0;
        bool reversed = false;  ///< a swipe to the right raises the page's index
    };
    explicit BadgeHelpDialog(const Form& form);

private:
    const Form _form;
};

/// Popup "badge_info": how badges are earned.
class Badge_Info_Dialog : public BadgeHelpDialog {
public:
    Badge_Info_Dialog() : BadgeHelpDialog({.layout = "badge/ui/badge_info", .firstPage = 1, .reversed = true}) {}
};

/// Popup "badge_pick_info": how the pick game is played.
class Badge_PickInfo_Dialog : public BadgeHelpDialog {
public:
    Badge_PickInfo_Dialog() : BadgeHelpDialog({.layout = "badge/ui/pick_info"}) {}
};

}
