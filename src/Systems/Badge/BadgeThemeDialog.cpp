/*
 * Shows a slot's tasks as cards, with the text, bet and progress of the chosen one on a message
 * panel. loadControls fills the left side and the cards once; refreshCards and fillMessage run
 * again after each choice and each keepalive event. Two message panels take turns: choose flips
 * _shownPanel, fills that panel and slides it in as the other leaves. The slot and the first
 * choice are read at construction, so the controller must hold them before the dialog is made.
 */
#include "src/Systems/Badge/BadgeThemeDialog.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/Nodes.h"
#include "src/Common/Reports.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeLook.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"

#include <cmath>
#include <ctime>

namespace ravo {

using badgeLook::ticks;

namespace {

constexpr float kPanelShown = 450, kPanelLeft = -430, kPanelRight = 1340;

/// Where the two message panels turn on their way.
struct PanelSlide {
    float oldTurn, oldEnd, newStart, newTurn;
};
// In landscape, going left, the old panel moves from 450 to 479 and then out to -430, while the
// new one comes from 1340, overshoots to 421 and settles at 450.
constexpr PanelSlide kPanelSlides[2][2] = {  // by [portrait][rightward]
    {{479, kPanelLeft, kPanelRight, 421}, {421, kPanelRight, kPanelLeft, 475}},
    {{341, -310, kPanelRight, 306}, {307, kPanelRight, kPanelLeft, 342}}};

// Rounds down, so 0.996 reads 99% and not 100%. The small addend makes up for binary fractions:
// 0.29 * 100 comes out just under 29 and would otherwise read 28%.
std::string percentText(double ratio) { return std::to_string(std::lround(std::floor(ratio * 100 + 1e-9))) + "%"; }

std::string dayText(double seconds) {
    const auto time = static_cast<std::time_t>(seconds);
    std::tm local{};
    // A time that cannot be converted gives an empty text.
    if (!localtime_r(&time, &local)) return {};
    const std::string_view language = LanguageController::getInstance().getLanguageKey();
    if (language != LANGUAGE::ENGLISH)
        return LanguageController::getLanguageDateString(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday,
                                                         language);
    char text[32];
    // strftime returns the length it wrote, which becomes the length of the string, as in "Jan 05
    // 2024".
    return {text, std::strftime(text, sizeof text, "%b %d %Y", &local)};
}

void fitText(Node& parent, std::string_view path, const std::string& text, float width, float scale = 1) {
    auto& label = nodeAt<Label>(parent, path);
    label.setText(text);
    shrinkLabel(&label, width, scale);
}

}

// _current may be empty; then no card is marked, fillMessage leaves the panel as it is and choose
// ignores taps.
Badge_Theme_Main_Dialog::Badge_Theme_Main_Dialog(const Value& data)
    : CreatorNode("badge/ui/theme_main"),
      _from(data["from"].asText()),
      _tid(badges().getCurrentThemeId()),
      _current(badges().getCurThemeTaskId()) {
    zorderCount = 0;
}

void Badge_Theme_Main_Dialog::loadControls() {
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::THEME::CLICK_SAME_THEME, [this] { hide(); }, this);
    for (const std::string& name : activityCenter().getPartActivityList("badge", "unlock"))
        activityCenter().listenEvent("keepalive_" + name, this, [this] {
            // Only locks, marks and the message are redrawn here; the height and art of the cards
            // stay as fillCard left them.
            refreshCards();
            fillMessage();
        });

    fillLeftPanel();
    for (int task = 1; task <= BadgeConfig::totalCount; ++task) fillCard(task);
    refreshCards();

    // Set before fillMessage, which reaches its panel through this handle. The node then gets a
    // new parent, so its old path no longer leads to it.
    _messages = &at("root.msg_node");
    libUI::changeOnlyParent(_messages.get(), libUI::createContainer(*root(), at("root.bg").boundingBox(), 10));
    fillMessage();
}

void Badge_Theme_Main_Dialog::onClose() {
    playMusic("click_close");
    hide();
}

Node& Badge_Theme_Main_Dialog::card(int task) const { return at("root.item_node.item" + std::to_string(task)); }

Node& Badge_Theme_Main_Dialog::panel(int index) const { return nodeAt(*_messages, "msg" + std::to_string(index + 1)); }

bool Badge_Theme_Main_Dialog::isLocked(int task) const {
    // An unknown state counts as unlocked, and so does an earned task, for which isThemeLockBet
    // returns nothing.
    return badges().tasks().isThemeLockBet(_tid, task).value_or(false);
}

std::optional<double> Badge_Theme_Main_Dialog::ratio(int task) const {
    const auto current = badges().tasks().getTaskCurrentVal(_tid, task);
    const auto target = badges().tasks().getTaskTotalVal(_tid, task);
    if (!current || !target) return {};
    // A target of 0 gives 0 instead of a division by zero. Values above 1 are kept, so 150 of 100
    // is 1.5 and callers test for >= 1; the upper bound keeps the percentage within the range of
    // lround.
    return *target > 0 ? std::clamp(*current / *target, 0.0, 1e6) : 0;
}

void Badge_Theme_Main_Dialog::fillLeftPanel() {
    badgeLook::showOnlyChild(at("root.left_node.frame_node"), badges().briefs().getThemeLogoFrameType(_tid));
    if (libUI::getThemeIcon_person_name(&at("root.left_node.icon"), _tid))
        at("root.left_node.icon").setScale(isPortrait ? 0.65f : 1);
    badgeLook::showProgress(at("root.left_node.progress"), at("root.left_node.progress.label_progress"),
                            badges().getCurThemeTotalCount());

    // Inside any room of this same slot the spin button is hidden, and the badge button moves 40
    // down.
    if (inTheme() && getNormalThemeId(sidebar().getThemeId()) == _tid) {
        at("root.left_node.btn_spin").setVisible(false);
        Node& back = at("root.left_node.btn_badge");
        back.setPosition(back.position() - Vec2{0, 40});
    }
    onTap("root.left_node.btn_spin", [this] { LobbyThemeControl::getInstance().clickLobbyTheme(_tid, _from); });
    onTap("root.left_node.btn_badge", [this] {
        playMusic("click_btn");
        // A dialog opened from the badge page just closes; from elsewhere the page is opened
        // first.
        if (_from != "badge") badges().showBadgeDialog();
        hide();
    });
}

// ---- The cards ----

void Badge_Theme_Main_Dialog::fillCard(int task) {
    Node& item = card(task);
    if (const std::vector<std::string> name = badges().getTaskName(_tid, task); !name.empty()) {
        // A name that does not have exactly two lines shows its first line only.
        const bool twoLines = name.size() == 2;
        fitText(item, "label_name1", name[0], 120);
        fitText(item, "label_name2", twoLines ? name[1] : "", 120);
        nodeAt(item, "label_name2").setVisible(twoLines);
    }
    const int tier = BadgeConfig::getTaskType(task);
    nodeAt(item, "lock_node").setColor({155, 155, 155, 255});
    badgeLook::showTier(nodeAt(item, "lock_node"), tier);
    badgeLook::showTier(nodeAt(item, "unlock_node.frame_node"), tier);
    nodeAt(item, "spine_icon").setVisible(badges().tasks().isTaskComplete(_tid, task));
    addTouchEvent(&nodeAt(item, "btn_choose"), [this, task] { choose(task); });

    const std::optional<double> done = ratio(task);
    // While progress is unknown, the height and the percentage keep the layout's own values.
    if (!done) return;
    // The height shows the progress: 30 at none, 30 + 49.5 = 79.5 at half, close to 129 just
    // before the end, then a jump to 154 when done.
    nodeAt(item, "unlock_node").setSize({140, *done >= 1 ? 154 : 30 + 99 * static_cast<float>(*done)});
    Label& percent = nodeAt<Label>(item, "label_progress");
    percent.setText(percentText(*done));
    if (BadgeConfig::getTaskType(task) == 3) percent.setPosition({percent.position().x, 42});  // its frame is higher
    if (*done >= 1) fillBadgeArt(nodeAt(item, "unlock_node.frame_node.icon"), task);
}

void Badge_Theme_Main_Dialog::fillBadgeArt(Node& icon, int task) {
    const BadgeTask* entry = badges().catalogue().find(_tid, task);
    if (!entry) return;
    const int tier = BadgeConfig::getTaskType(task);
    const float raise = tier == 2 ? 4 : tier == 3 ? -5 : 0;
    icon.setVisible(true);
    // The tier's shift is added to the task's own position or to the default: a tier 2 task
    // without one lands at -6 + 4 = -2, a tier 3 task at -11.
    icon.setPosition(entry->getTaskIconPos(true).value_or(Vec2{0, -6}) + Vec2{0, raise});
    icon.setScale(entry->icon_scale * 0.42f);
    if (badgeLook::showTaskIcon(icon, _tid, task)) return;
    // While the slot's pictures still have to be downloaded, a missing icon is expected and not
    // reported.
    if (downloads().needDownload({DOWNLOAD_TYPE::THEMELOADING, std::to_string(_tid)})) return;
    libDebug::reportClientError(
        REPORT_CLIENT_ERROR::BADGE_ERROR,
        Value::map({{"msg", "badge_miss_imge"}, {"tid", _tid}, {"icon_path", entry->getTaskIcon()}}));
}

void Badge_Theme_Main_Dialog::refreshCards() {
    for (int task = 1; task <= BadgeConfig::totalCount; ++task) {
        Node& item = card(task);
        const bool locked = isLocked(task);
        // The percentage is shown only on unlocked, unfinished cards; with unknown progress its
        // visibility is left alone.
        if (const auto done = ratio(task)) nodeAt(item, "label_progress").setVisible(*done < 1 && !locked);
        auto& lock = nodeAt<Skeleton>(item, "spine_lock");
        // Starts the animation only when the lock appears, so a refresh does not restart one
        // already showing. The test has to come before setVisible.
        if (locked && !lock.visible()) lock.play("animation2");
        lock.setVisible(locked);
        nodeAt(item, "choose_node").setVisible(task == _current);
        nodeAt(item, "normal_node").setVisible(task != _current);
    }
}

void Badge_Theme_Main_Dialog::choose(int task) {
    if (!_current || task == _current) return;
    playMusic("click_btn");
    // The former task is kept because the direction of the slide depends on it.
    const int before = *std::exchange(_current, task);
    card(task).stopActions();
    card(task).run(action::sequence(action::scaleTo(ticks(8), 0.9f), action::scaleTo(ticks(10), 1.0f)));
    // Continues through refreshCards below, which starts animation2 only on a lock that was
    // hidden.
    nodeAt<Skeleton>(card(task), "spine_lock").play("animation1");
    // Flips between 0 and 1. The panel now current is filled before it slides in, and slidePanels
    // relies on the flip to tell old from new.
    _shownPanel = 1 - _shownPanel;
    fillMessage();
    // Going from task 5 to task 2 moves the panels right, from 2 to 5 left.
    slidePanels(before > task);
    refreshCards();
}

// ---- The message ----

void Badge_Theme_Main_Dialog::fillMessage() {
    if (!_current) return;
    const int task = *_current;
    const BadgeTasks& tasks = badges().tasks();
    Node& message = panel(_shownPanel);
    Node& open = nodeAt(message, "unlock_node");
    // The two nodes exclude each other: a locked task shows only the bet it needs, and the rest is
    // filled in under the hidden node.
    open.setVisible(!isLocked(task));
    nodeAt(message, "lock_node").setVisible(isLocked(task));
    if (const auto bet = tasks.getTaskMinBet(_tid, task))
        ctorUIComponent<LanguageLabel>(&nodeAt(message, "lock_node.img_bet"))
            .setStringConfig({"BADGE.raise_bet", {COIN_PARSER(*bet)}});

    const bool complete = tasks.isTaskComplete(_tid, task);
    nodeAt(open, "complete_node").setVisible(complete);
    nodeAt(open, "play_node").setVisible(!complete);
    fillDescription(open);
    if (complete)
        nodeAt<Label>(open, "complete_node.label_time").setText(dayText(tasks.getTaskCompleteTime(_tid, task)));
    if (const auto picks = tasks.getTaskPickCount(_tid, task))
        ctorUIComponent<LanguageLabel>(&nodeAt(open, "play_node.label_pick"))
            .setOriginMaxWidth(isPortrait ? 83 : 104)
            .setStringConfig(badgeLook::pickCount(*picks));

    // Unknown numbers read as 0 here, whereas the cards leave their progress untouched.
    const auto brief = [](std::optional<double> number) {
        return FONTS::formatByCount4(number.value_or(0), 5, true, true);
    };
    nodeAt<Label>(open, "play_node.label_progress")
        .setText(brief(tasks.getTaskCurrentVal(_tid, task)) + "/" + brief(tasks.getTaskTotalVal(_tid, task)));
    const double done = ratio(task).value_or(0);
    nodeAt<ProgressBar>(open, "progress.bar").setPercentage(static_cast<float>(done * 100));
    nodeAt<Label>(open, "progress.label_progress").setText(percentText(done));
}

void Badge_Theme_Main_Dialog::fillDescription(Node& part) const {
    const std::vector<std::string> lines = badges().getTaskDes(_tid, *_current);
    const float width = isPortrait ? 360 : 540;
    // Two lines use label1 and label2 in smaller type, a single line uses label3, and any other
    // count shows none of them.
    const bool twoLines = lines.size() == 2;
    nodeAt(part, "label1").setVisible(twoLines);
    nodeAt(part, "label2").setVisible(twoLines);
    nodeAt(part, "label3").setVisible(lines.size() == 1);
    if (lines.size() == 1) fitText(part, "label3", lines[0], width, isPortrait ? 0.86f : 1);
    if (!twoLines) return;
    fitText(part, "label1", lines[0], width, isPortrait ? 0.6f : 0.7f);
    fitText(part, "label2", lines[1], width, isPortrait ? 0.6f : 0.7f);
}

void Badge_Theme_Main_Dialog::slidePanels(bool rightward) {
    const PanelSlide& slide = kPanelSlides[isPortrait][rightward];
    const auto to = [](float time, float x) { return action::moveTo(ticks(time), {x, 0}); };
    Node& before = panel(1 - _shownPanel);
    Node& after = panel(_shownPanel);
    // Both panels are stopped and put at their starting points, so a quick second choice does not
    // begin from wherever the last slide had got to.
    before.stopActions();
    before.setPosition({kPanelShown, 0});
    before.run(action::sequence(to(10, slide.oldTurn), to(20, slide.oldEnd)));
    after.stopActions();
    after.setPosition({slide.newStart, 0});
    // The wait of 10 ticks matches the old panel's first move, so both cross the view during the
    // same 20 ticks.
    after.run(action::sequence(action::wait(ticks(10)), to(20, slide.newTurn), to(10, kPanelShown)));
}

}
