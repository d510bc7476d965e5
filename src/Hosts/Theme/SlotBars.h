#pragma once
// The bars of a slot: the header above the reels, and the footer with bet and spin button below them.
//
//   slot.bars().lockThemeFooter();

#include "engine/base/Value.h"
#include "src/Common/HeaderWidget.h"
#include "src/Hosts/Theme/ThemeFooter.h"

namespace ravo {

class SlotBars {
public:
    void setHeader(HeaderWidget* header) { _header = header; }
    void setFooter(ThemeFooter* footer) { _footer = footer; }
    // Both are there once the slot's pictures are.
    const Handle<HeaderWidget>& getHeader() const { return _header; }
    const Handle<ThemeFooter>& getFooter() const { return _footer; }

    // --- They show and hide
    void setHeaderEnable(bool on, const Value& data = {});
    void setHeaderEnableByPart(bool on);
    void setFooterEnable(bool on, const Value& data = {});

    // --- The footer's buttons
    void setFooterBtnsEnable(bool enable);  ///< spin and the others
    void lockThemeFooter();                 ///< the others
    void unlockThemeFooter();
    /// Above the bet: where a feature tells what the bet does for it. nullptr without a footer. A turned device drops
    /// all.
    Node* betTips() const;
    void setThemeFooterFlag(bool on);  ///< something lies over the footer: no tip shows there

private:
    Handle<HeaderWidget> _header;
    Handle<ThemeFooter> _footer;
};

}
