/*
 * Shows and hides a slot's header and footer by pushing events, with no need of the handles kept
 * here. The footer's buttons, its bet tips and its lounge tip are reached through the footer
 * handle instead, and those steps are skipped while it is empty.
 */
#include "src/Hosts/Theme/SlotBars.h"

#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"

namespace ravo {

void SlotBars::setFooterEnable(bool on, const Value& data) {
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::FOOTER_SHOW : EVENTNAMES::THEME::FOOTER_HIDE, data);
}

void SlotBars::setHeaderEnable(bool on, const Value& data) {
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::HEADER_SHOW : EVENTNAMES::THEME::HEADER_HIDE, data);
}

void SlotBars::setHeaderEnableByPart(bool on) {
    EventCenter::getInstance().pushEvent(on ? EVENTNAMES::THEME::HEADER_SHOW_PART
                                            : EVENTNAMES::THEME::HEADER_HIDE_PART);
}

void SlotBars::setFooterBtnsEnable(bool enable) {
    if (!_footer) return;
    // The two calls take opposite flags: enabling passes false for the spin button and true for
    // the other buttons.
    _footer->setSpinButtonState(!enable);
    _footer->enableOtherBtns(enable);
}

void SlotBars::lockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(false);
}
void SlotBars::unlockThemeFooter() {
    if (_footer) _footer->enableOtherBtns(true);
}

Node* SlotBars::betTips() const { return _footer ? _footer->item("root.bet.tips") : nullptr; }

void SlotBars::setThemeFooterFlag(bool on) {
    if (on && _footer) _footer->hideLoungePointsTip();
    // The activity centre is told in both directions, even without a footer; the tip is only
    // hidden, not brought back when the flag goes off.
    ActivityCenterControl::getInstance().setThemeFooterFlag(on);
}

}
