/*
 * Shows the share tasks and turns taps into calls on DailyShareController. The dialog keeps no
 * task state of its own: the controller's change event leads to refresh, which reads each record
 * again, hides rows without one, hands the others to fill and centres them. A tap therefore
 * changes nothing here until the controller announces it.
 */
#include "src/Systems/DailyShare/DailyShareDialog.h"

#include "engine/scene/Skeleton.h"
#include "src/Common/Fonts.h"
#include "src/Systems/DailyShare/DailyShareController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

Node* DailyShareDialog::row(int kind) const {
    return root() ? root()->childByName("node_" + std::to_string(kind)) : nullptr;
}

void DailyShareDialog::loadControls() {
    for (int kind = 1; kind <= kRows; ++kind) {
        Node* task = row(kind);
        if (!task) continue;
        addTouchEvent(task->item("btn_share"), [kind] { DailyShareController::getInstance().share(kind); });
        addTouchEvent(task->item("node_gift.btn_gift"), [task, kind] {
            DailyShareController& share = DailyShareController::getInstance();
            const bool isGranted = share.getShareData(kind)["collected"].asInt() > 0;
            // The gift button serves both steps: on an open task it shares, like the share button,
            // and afterwards it takes the reward. A task that is already done is turned away by
            // takeReward.
            isGranted ? share.takeReward(kind, task->item("node_flycoin")) : share.share(kind);
        });
        if (Node* box = task->item("node_gift.gift_spine"))
            if (auto gift = Skeleton::create("daily_share/spines/gift/spine")) box->addChild(std::move(gift));
    }
    DailyShareController::getInstance().listenEvent(DailyShareController::kChanged, this, [this] { refresh(); });
    refresh();
}

void DailyShareDialog::refresh() {
    constexpr float kDistance = 86, kMiddle = -50;
    std::vector<Node*> shown;
    for (int kind = 1; kind <= kRows; ++kind) {
        Node* task = row(kind);
        if (!task) continue;
        const Value record = DailyShareController::getInstance().getShareData(kind);
        task->setVisible(record.isMap());
        if (!record.isMap()) continue;
        const int64_t collected = record["collected"].asInt();
        const auto state = collected > 1 ? Task::Taken : collected == 1 ? Task::Granted : Task::Open;
        // A negative amount becomes 0, so an open row shows either its coins or the plain share
        // text, never neither.
        fill(*task, {.state = state, .coins = std::max(0.0, record["coins"].asNumber())});
        shown.push_back(task);
    }
    // Centres the visible rows around -50. Five rows start at 86 * 4 / 2 = 172 and land at 122,
    // 36, -50, -136 and -222; a single row lands at -50. With no rows the subtraction wraps
    // around, but the loop below does not run and y goes unused.
    float y = kDistance * static_cast<float>(shown.size() - 1) / 2;
    for (Node* each : shown) each->setPosition({each->position().x, std::exchange(y, y - kDistance) + kMiddle});
}

void DailyShareDialog::fill(Node& row, const Task& task) {
    const auto visible = [&row](const char* name, bool yes) { libUI::setNodeVisible(row.item(name), yes); };
    visible("coins", task.state == Task::Open && task.coins > 0);
    visible("text_share", task.state == Task::Open && task.coins == 0);
    visible("text_reward", task.state == Task::Granted);
    visible("text_thank", task.state == Task::Taken);
    visible("btn_share", task.state == Task::Open);
    visible("node_gift.btn_gift", task.state != Task::Taken);
    if (auto* amount = row.item<Label>("coins")) {
        amount->setText(COIN_PARSER(task.coins));
        libUI::adjustLabelByWidth(amount, 150);
    }
    const Node* box = row.item("node_gift.gift_spine");
    if (!box || box->children().empty()) return;
    constexpr const char* kLooks[] = {"closed", "ready", "open"};
    // The state is the index into kLooks, so both must keep the same order. The look "open"
    // belongs to Taken, not to the state Open.
    libUI::playSpineAnimation(box->children().front().get(), kLooks[task.state], task.state != Task::Taken);
}

}
