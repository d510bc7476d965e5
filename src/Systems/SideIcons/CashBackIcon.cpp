/*
 * Shows the cash back that is still running as a sidebar icon with a countdown and a bubble of
 * figures. The figures are a node of their own, which can also serve as a separate tip, so the
 * icon holds one and passes each refresh on to it. The callback given to the sidebar's common
 * touch toggles the icon's own bubble, while onTouchIcon only sends an event that carries the
 * icon's id.
 */
#include "src/Systems/SideIcons/CashBackIcon.h"

#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/BubbleMotion.h"
#include "src/Hosts/ActivityTheme/IconTools.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/libUI.h"

namespace ravo {

ActivityThemeTipCashBack::ActivityThemeTipCashBack()
    : ActivityThemeEntryNode("cash_back_tip", sidebar().getCsbPath("tip_cash_back")) {
    ActivityThemeTipCashBack::updateNode();
}

void ActivityThemeTipCashBack::updateNode() {
    const StoreControl& store = StoreControl::getInstance();
    auto& coins = nodeAt<Label>(*this, "coin_node.coin_label");
    coins.setText(FONTS::format(store.getCashbackData()["coins"].asNumber(), true));
    // The pair is fitted after the text is set, because the label's width depends on it.
    libUI::adaptForTwoElement(item("coin_node.cashback_coin"), &coins, {.maxWidth = 295, .gap = 5});
    nodeAt<Label>(*this, "ratio_label").setText(std::to_string(store.getAvailableRatio()["ratio"].asInt(3)) + "%");
}

ActivityThemeIconCashBack::ActivityThemeIconCashBack()
    : ActivityThemeEntryNode("cash_back", sidebar().getCsbPath("icon_cash_back")),
      _figures(at("info_node").addChild(std::make_unique<ActivityThemeTipCashBack>())),
      _time(&addTimeNode()) {
    at("info_node").setScale(0);
    nodeAt(*_figures, "ground").setVisible(false);  // the icon's bubble points sideways
    followSidebarSide(*this, [this](bool isLeft) {
        // Only the bubble's picture is mirrored. The figures are moved instead, so their text is
        // not reversed.
        const float side = isLeft ? 1 : -1;
        at("info_node").setPosition({50 * side, 0});
        at("info_node.bubble").setScale({side, 1});
        _figures->setPosition({185 * side, 0});
    });
    sidebar().addCommmonSidebarIconTouch(*this, *this, id(), [this] {
        playMusic("game2");
        // The empty braces make an empty optional, which asks for a toggle and not for false.
        updateTipShow({}, false);
    });
    updateOn(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_CASH_BACK);
    ActivityThemeIconCashBack::updateNode();
}

void ActivityThemeIconCashBack::updateNode() {
    _time->updateTime([] { return StoreControl::getInstance().getCashbackLeftTime(); },
                      [] {
                          refreshThemeIcons("cash_back");
                          EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
                      });
    _figures->updateNode();
}

void ActivityThemeIconCashBack::onTouchIcon() {
    playMusic("game2");
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SHOW_TIP, Value::map({{"activityName", id()}}));
}

void ActivityThemeIconCashBack::updateTipShow(std::optional<bool> show, bool quiet) {
    // An empty optional never equals a bool, so it gets past this line. A given value that gets
    // past differs from isShow, so flipping is right in both cases.
    if (show == isShow) return;
    isShow = !isShow;
    Node& bubble = at("info_node");
    // This also ends an earlier hold, which would otherwise fold a bubble that was just opened
    // again.
    bubble.stopActions();
    // The quiet way jumps to the end state and starts no hold, so a bubble shown like this stays
    // until the next call.
    if (quiet) return bubble.setScale(isShow ? 1 : 0);
    if (!isShow) return bubble.run(bubbleFold());
    bubble.run(action::sequence(bubblePop(), action::wait(kBubbleHold),
                                action::call([this] { updateTipShow(false, false); })));
}

}
