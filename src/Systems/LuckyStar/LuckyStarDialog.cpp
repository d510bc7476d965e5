/*
 * Runs the week's main screen from a snapshot of the record, _week, which feeds the boxes, the
 * bubble and the task panel. loadControls() reads it and builds the parts; refreshAllNode() reads
 * it again and redraws what a claim changes. The sign-in lights today's box and hands over to
 * another dialog, and events bring the results back to onSigned() and to the boost's flight. While
 * _isFlying is set, taps on boxes are ignored and a change of day waits until showBoostArrived()
 * has finished.
 */
#include "src/Systems/LuckyStar/LuckyStarDialog.h"

#include "src/Common/Music.h"
#include "src/Systems/LuckyStar/LuckyStarLook.h"
#include "src/Systems/LuckyStar/LuckyStarTasks.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"
#include "src/UI/DialogSteps.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <fmt/core.h>

namespace ravo {

void LuckyStarDialog::loadControls() {
    if (!root()) return;
    // The week comes first, since boxes and tasks are drawn from it; the guide comes last, since
    // it is given the task panel.
    loadData();
    listen();
    configHead();
    configBoxes();
    configTasks();
    _bubble.emplace(at("root.tomorrow_gifts"), isPortrait, isInEAO());
    _guide.emplace(*root(), *_tasks);
}

void LuckyStarDialog::loadData() { _week = luckyStar().getLuckyStarData(); }

void LuckyStarDialog::listen() {
    namespace events = EVENTNAMES::LUCKY_STAR;
    const auto on = [this](std::string_view event, EventCall call) {
        EventCenter::getInstance().registerObjectEvent(event, std::move(call), this);
    };
    on(events::FIRST_GUID, [this] { onSigned(); });
    on(events::ADD_GIFT, [this] { addGiftToTomorrowBox(); });
    on(events::UPDATE_THEME_ICON, [this] { beginDay(); });
    on(events::COLLECT_FAILED, [this] {
        box(_week.today()).rest();
        // A flight refreshes at its own end, and needs the old snapshot until then.
        if (!_isFlying) refreshAllNode();
    });
}

void LuckyStarDialog::cancelEvent() { EventCenter::getInstance().removeObject(this); }

void LuckyStarDialog::configHead() {
    lucky_star::addLoop(&at("root.bg_node.spine_caidai"), "main_caidailizi", isPortrait ? "animation2" : "animation1");
    lucky_star::addTitle(at("root.spine_title"));
    libUI::configLanguageCountDownFormat(
        &at("root.time_node.label_time"), [] { return luckyStar().getLuckyStarLeftTime(); }, [this] { hide(); },
        "DAILY_MISSION.x_day", "DAILY_MISSION.x_days");
    ctorUIComponent<CommonButton>(&at("root.btn_info"));
    onTap("root.btn_info", [] {
        playMusic("click_btn");
        luckyStar().showLuckyStarRuleDialog();
    });
}

void LuckyStarDialog::configBoxes() {
    _boxes.reserve(LuckyStarRecord::kDays);
    for (int day = 1; day <= LuckyStarRecord::kDays; ++day) {
        const auto toggleBubble = [this, day] {
            // The flight toggles this same bubble twice; a tap in between would reverse what the
            // second toggle does.
            if (_isFlying) return;
            fillBubble(day);
            _bubble->showTomorrowGiftNode(day);
        };
        _boxes.emplace_back(at(fmt::format("root.box_node.box_{}", day)), day, toggleBubble).updateBoxNode(_week);
    }
}

void LuckyStarDialog::fillBubble(int day) {
    _bubble->updateTomorrowGiftsNode(_week, day, toNodePos(root(), &box(day).node()).x);
}

void LuckyStarDialog::configTasks() {
    const auto go = [this] {
        _guide->hideGuide2();
        // Going to the task may destroy this dialog, so the handle is asked before hide().
        const Handle<LuckyStarDialog> self(this);
        goToLuckyStarTask(luckyStar().getLuckyStarNowMissionType());
        if (self) hide();
    };
    const auto collect = [this] {
        _guide->hideGuide2();
        luckyStar().showLuckyStarRewardDialog();
    };
    _tasks.emplace(at("root.task_node"), isPortrait, LuckyStarTaskPanel::Calls{go, collect, [this] { hide(); }});
    libUI::configCountDownLabelInTime(&at("root.completed_node.label_time"),
                                      [] { return luckyStar().getLuckyStarTodayLeftTime(); });
    showTasks();
}

void LuckyStarDialog::showTasks() {
    _tasks->updateTaskNode(_week);
    at("root.completed_node").setVisible(_week.isDayDone());
}

void LuckyStarDialog::refreshAllNode() {
    loadData();
    // Among the boxes, today's claims count for the next one: on day 3 that is box 4. Day 7 has no
    // next box.
    if (!_week.isLastDay()) box(_week.today() + 1).updateBoxNode(_week);
    showTasks();
    if (luckyStar().luckyStarLastDayCompleted()) hide();
}

/// It was left open over midnight. A flight ends first.
void LuckyStarDialog::beginDay() {
    // The controller's day is compared with the snapshot's, so this must run before _week is
    // loaded again.
    if (_isFlying || luckyStar().getLuckyStarData().today() == _week.today()) return;
    refreshAllNode();
    for (LuckyStarBox& each : _boxes) each.updateBoxNode(_week);
    if (_isPopup) showSign();
}

// ---- Opening and closing ----

void LuckyStarDialog::show(double delay) {
    _isPopup = true;
    if (!root()) return hide();
    popDialogIn(*this, delay, [this] {
        lucky_star::playSound("pop");
        showSign();
    });
}

void LuckyStarDialog::onClosing() {
    if (!_isPopup) return ActivityBaseDialog::onClosing();
    lucky_star::playSound("close");
    cancelEvent();
    EventCenter::getInstance().pushEvent(EVENTNAMES::LUCKY_STAR::SHOW_THEME_TIP);
}

// ---- The sign-in ----

void LuckyStarDialog::showSign() {
    if (!luckyStar().isSignDue()) return;
    box(_week.today()).glow();
    lucky_star::after(*this, 0.6f, [] { lucky_star::playSound("giftopen"); });
    lucky_star::after(*this, 0.8f, [this] {
        // The dialog may already be closing when the 0.8 seconds are over.
        if (!isHiding()) luckyStar().showLuckyStarSignBoxDialog();
    });
}

void LuckyStarDialog::onSigned() {
    box(_week.today()).showSigned();
    if (_week.isLastDay()) return;  // the guide promises more for tomorrow
    lucky_star::after(*this, 0.8f, [this] { _guide->guideAfterFirstSign(); });
}

// ---- The boost's flight ----

void LuckyStarDialog::addGiftToTomorrowBox() {
    constexpr float kDimOpacity = 200;
    if (_isFlying) return;
    // Day 7 has no box to fly to: nextClaim() puts the boost into the prize itself.
    if (_week.isLastDay()) return refreshAllNode();
    _isFlying = true;
    const int tomorrow = _week.today() + 1;
    lucky_star::fadeMaskIn(at("root.spine_node.btn_mask"), kDimOpacity);
    fillBubble(tomorrow);
    // The box gets order 2 and the boost 3, so the boost passes in front. Both hang under
    // spine_node, which lets flyBoost() use their positions in one set of coordinates.
    libUI::changeOnlyParent(&box(tomorrow).node(), &at("root.spine_node"), 2);
    flyBoost(tomorrow);
}

void LuckyStarDialog::flyBoost(int day) {
    using namespace action;
    constexpr float kFrame = 1 / 30.f;
    Node& holder = _tasks->boostHolder();
    libUI::changeOnlyParent(&holder, &at("root.spine_node"), 3);
    // Read after the change of parent, so it is a place under spine_node; putBack sets it again
    // before the holder returns to gifts_2.
    const Vec2 start = holder.position();
    const Vec2 target = box(day).node().position() - Vec2{40, 0};

    const auto sparkle = [this, day] {
        addSpineAnimation(&box(day).node(), luckyStar().getSpinePath("jieshou"), {.zOrder = 10});
    };
    const auto putBack = [this, &holder, start, day] {
        holder.setVisible(false);
        holder.setPosition(start);
        libUI::changeOnlyParent(&holder, &at("root.task_node.gifts_2"), 4);
        showBoostArrived(day);
    };
    // In frames of 1/30 second: 6 + 12 of waiting, 15 drawing back to the left, 15 flying and 1
    // after the sparkle, 49 in all or about 1.6 seconds. The scale stays at 0.75 until
    // showReward() sets it anew.
    holder.run(sequence(action::wait(6 * kFrame), call([] { lucky_star::playSound("levelup_01"); }),
                        action::wait(12 * kFrame),
                        spawn(moveTo(15 * kFrame, start - Vec2{25, 0}), scaleTo(15 * kFrame, 1.2f)).eased(ease::out(2)),
                        spawn(moveTo(15 * kFrame, target), scaleTo(15 * kFrame, 0.75f)).eased(ease::in(2)),
                        call(sparkle), action::wait(kFrame), call(putBack)));
}

void LuckyStarDialog::showBoostArrived(int day) {
    using namespace action;
    const auto toggleBubble = [this, day] { _bubble->showTomorrowGiftNode(day); };
    const auto addProgress = [this, day] {
        lucky_star::playSound("levelup_02");
        // _week still lacks the new claim, hence the 1: with one task claimed on day 3,
        // boostCount(4) is 1 and the bars run to 2. A box already at 3 is left as it is.
        const int boosts = _week.boostCount(day) + 1;
        if (boosts > LuckyStarRecord::kTasks) return;
        _bubble->tomorrowGiftAddProgress(boosts);
        box(day).boosterNodeAddProgress(boosts);
    };
    const auto finish = [this, day] {
        lucky_star::fadeMaskOut(at("root.spine_node.btn_mask"));
        libUI::changeOnlyParent(&box(day).node(), &at("root.box_node"), day - 1);
        _isFlying = false;
        // _isFlying must be false by now, or beginDay() returns at once. It also has to precede
        // refreshAllNode(), whose reload would hide that the day has changed.
        beginDay();
        refreshAllNode();
    };
    run(sequence(action::wait(10 / 30.f), call(toggleBubble), action::wait(0.4f), call(addProgress),
                 action::wait(20 / 30.f), call(toggleBubble), call(finish)));
}

}
