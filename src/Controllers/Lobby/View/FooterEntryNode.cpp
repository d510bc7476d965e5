/*
 * Builds one footer entry from its layout and keeps its state current. The constructor sets what
 * stays the same (picture, title, tap, activity mark); refresh() then asks the entry's optional
 * functions for whatever can change, and may be called at any time. A function that is not set
 * counts as nothing to show.
 */
#include "src/Controllers/Lobby/View/FooterEntryNode.h"

#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Model/User.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

namespace ravo {

FooterEntryNode::FooterEntryNode(FooterEntry entry) : _entry(std::move(entry)) {
    constexpr float kTitleWidth = 150;
    setName(_entry.key);
    CreatorUITools::getInstance().createUi("lobby/ui/footer_entry", *this);
    auto* icon = item<Sprite>("root.icon");
    // Without the icon the entry stays as the layout made it: no title, no tap and no first
    // refresh.
    if (!icon) return;
    Node* face = icon;
    // An entry's own node goes before any picture, and hides the icon. Whichever of the two shows
    // is also what zooms under the finger.
    if (auto own = _entry.face ? _entry.face() : nullptr) {
        icon->setVisible(false);
        face = item("root.face");
        face->addChild(std::move(own));
    } else if (_entry.icon.empty()) {
        icon->setImage(LobbyControl::getInstance().getFooterIcon("lobby", "icon_" + _entry.key));
    } else {
        icon->setImage(_entry.icon);
    }
    ctorUIComponent<LanguageLabel>(item("root.label"))
        .setOriginMaxWidth(kTitleWidth)
        .setStringConfig({"LOBBY.footer_" + _entry.key});
    addTouchEventZoom(item("root.btn"), [id = _entry.id] { LobbyFooterControl::getInstance().open(id); }, 1.1f, {face});
    if (!_entry.markedBy.empty())
        addActivityMark(item("root"),
                        {.place = "footer", .parts = {_entry.markedBy}, .position = {0, 44}, .scale = 0.6f});
    // Virtual calls do not reach a derived class from here, so an override of refresh() has no
    // part in this first drawing.
    FooterEntryNode::refresh();
}

void FooterEntryNode::refresh() {
    const bool locked = User::getInstance().level < _entry.level;
    // A locked entry is not asked for its download: the lock takes the place of the percentage.
    const std::optional<int> percent = _entry.downloadPercent && !locked ? _entry.downloadPercent() : std::nullopt;
    const bool ready = !locked && !percent;
    if (auto* icon = item<Sprite>("root.icon")) icon->setEffect(ready ? Effect::None : Effect::Gray);
    libUI::setNodeVisible(item("root.lock"), locked);
    if (auto* progress = item<Label>("root.progress")) {
        progress->setVisible(percent.has_value());
        if (percent) progress->setText(std::to_string(*percent) + "%");
    }
    refreshBadge(!percent);
    refreshTimer(ready);
}

void FooterEntryNode::refreshBadge(bool mayShow) {
    const bool showsDot = mayShow && _entry.redDot && _entry.redDot();
    // The dot goes before the count, and is touched only when it has to change, not on each
    // refresh.
    if (Node* dot = item("root.red_dot"); dot && dot->visible() != showsDot) libUI::updateCommonRedSpine(dot, showsDot);
    libUI::updateCommonRedCount(item("root.badge"), mayShow && !showsDot && _entry.count ? _entry.count() : 0);
}

void FooterEntryNode::refreshTimer(bool mayShow) {
    Node* timer = item("root.timer");
    if (!timer) return;
    // Ends the countdown of an earlier refresh before another one is started on the same label.
    timer->stopActions();
    timer->setVisible(mayShow && _entry.timeLeft && _entry.timeLeft() > 0);
    libUI::setNodeVisible(item("root.timer_back"), timer->visible());
    if (timer->visible()) libUI::configFooterCountDownLabelInTime(timer, _entry.timeLeft, [this] { refresh(); });
}

}
