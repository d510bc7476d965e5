/*
 * Runs the two popups that follow a received item: one names a booster or coupon and how long it
 * lasts, the other pours points into a level bar. Both take their glow, icon and label from a
 * table entry and their amounts from the popup's data. The first fills its texts once, refreshes a
 * countdown if there is an end time, and hides itself. The second works as a chain of timed steps:
 * a fill runs to the level's target or to the final total, and each level gained raises the level,
 * slides the badges and starts the next fill.
 */
#include "src/Systems/BaseRank/BaseRankDialogs.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/ServerClock.h"
#include "src/HControllers/LabelNumRoll.h"
#include "src/Hosts/Vip/VipTables.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/UIComponent.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr double kMinuteSeconds = 60, kHourSeconds = 3600, kDaySeconds = 86400;

Action callAfter(double seconds, Function<void()> call) {
    return action::sequence(action::wait(static_cast<float>(seconds)), action::call(std::move(call)));
}

struct TimeUnit {
    double seconds;
    const char* key;
};

// Picks the one unit that the popup names: 5400 seconds count in hours, 86400 already in days.
TimeUnit largestUnit(double seconds) {
    if (seconds >= kDaySeconds) return {kDaySeconds, "COMMON_REWARD_POP.day"};
    if (seconds >= kHourSeconds) return {kHourSeconds, "COMMON_REWARD_POP.hour"};
    return {kMinuteSeconds, "COMMON_REWARD_POP.minute"};
}

/// "+2 HOURS": the largest unit, rounded down.
LanguageText receivedTime(double seconds) {
    const TimeUnit unit = largestUnit(seconds);
    // The remainder is dropped: 9000 seconds are 2.5 hours and show as +2. A count above one takes
    // the plural key, which is the unit's key with an s added.
    const double count = std::floor(seconds / unit.seconds);
    return {std::string(unit.key) + (count > 1 ? "s" : ""), {"+" + int2String(count)}};
}

// The first field present decides the form, so a time wins over a number and a number over a
// ratio. With none of them the text stays empty.
LanguageText receivedAmount(const Value& item) {
    if (item.has("add_time")) return receivedTime(amount(item["add_time"]));
    if (item.has("add_num")) return {.string_base = "+" + int2String(item["add_num"])};
    if (item.has("ratio")) return {.string_base = int2String(item["ratio"]) + "%"};
    return {};
}

void showLevelArt(Sprite& sprite, const BaseRankConfig::LevelArt& art) {
    // The sprites are reused from level to level, so a running fade or move is stopped and the
    // opacity restored before the new picture counts.
    sprite.stopActions();
    sprite.setVisible(!art.file.empty() && sprite.setImage(art.file));
    sprite.setScale(art.scale);
    sprite.setOpacity(255);
}

}

bool isShownInFull(double seconds) {
    const double unit = largestUnit(seconds).seconds;
    // Leftover seconds below one minute are ignored. 7230 seconds leave 30 after two hours and
    // pass, while 5400 leave 1800 after one hour and fail.
    return std::fmod(seconds, unit) < kMinuteSeconds;
}

// ---- What both share ----

ReceivedItemDialog::ReceivedItemDialog(std::string_view layout, const BaseRankConfig::ItemEntry& entry, Value data)
    : CreatorNode(layout), _entry(entry), _data(std::move(data)) {
    setMark("holdsPopups", true);
}

void ReceivedItemDialog::showItem() {
    at<Skeleton>("root.bg_spine").play("animation" + std::to_string(_entry.bg_type), true);
    Sprite& icon = at<Sprite>("root.item");
    icon.setImage(BaseRankConfig::getLanguageImg(_entry.icon));
    icon.setScale(_entry.scale);
}

void ReceivedItemDialog::centreLine(Node& line, float gap) const {
    // Lays out the children again, so it has to run after their texts are set.
    libUI::adaptChildrenHorizontally(&line, {.maxWidth = isPortrait ? 680.f : 1000.f, .gap = gap});
}

// ---- A booster or coupon ----

CollectCommonRewardDialog::CollectCommonRewardDialog(const BaseRankConfig::ItemEntry& entry, Value data)
    : ReceivedItemDialog("base_rank/ui/collect_common_reward", entry, std::move(data)) {
    hasPortraitRes = true;
}

void CollectCommonRewardDialog::loadControls() {
    if (!root()) return;
    showItem();
    if (isPortrait) at("root.rewards_title01").setScale(0.9f);
    updateDescribe1();
    updateDescribe2();
    onTap("root.close_btn", [this] { hide(); });
    // The tap that closed the popup before must not close this one too.
    run(callAfter(1, [this] {
        at("root.close_btn").setVisible(true);
        changeHideMaskEnable(true);
    }));
}

void CollectCommonRewardDialog::place() {
    CreatorNode::place();
    node().setPosition({0, isPortrait ? 50.f : 0.f});
}

void CollectCommonRewardDialog::show(double delay) {
    CreatorNode::show(delay);
    // Counted from the end of the delay, so a popup that starts late stays up just as long.
    run(callAfter(delay + 2, [this] { hide(); }));
}

// The experience boosters share a label with a slot for the factor, so double_xp passes 2 into it.
// The skip card has a plural key of its own for more than one.
void CollectCommonRewardDialog::updateDescribe1() {
    LanguageText name{std::string(_entry.label1_key)};
    if (_data.has("up_exp"))
        name.string_value = {_data["up_exp"]};
    else if (_entry.name == "mansion_skip_card" && _data["add_num"].asNumber() > 1)
        name.string_key += "s";
    setText("root.describe1.num", receivedAmount(_data));
    setText("root.describe1.text", std::move(name));
    centreLine(at("root.describe1"), 8);
}

// The countdown and the note take the same place, so an item with an end time does not show the
// note.
void CollectCommonRewardDialog::updateDescribe2() {
    const bool expires = _data.has("end_time");
    at("root.describe2.left_time").setVisible(expires);
    at("root.describe2.text").setVisible(!expires && !_data.has("hide2"));
    if (!expires) {
        const std::string_view note = _entry.label2_key.empty() ? "COMMON_REWARD_POP.redeem_inbox" : _entry.label2_key;
        setText("root.describe2.text", {std::string(note)}, 680);
        return;
    }
    setText("root.describe2.left_time.text", {"COMMON_REWARD_POP.expires_in"});
    // The first call fills the texts at once, since the repeating action waits a second before its
    // own first call.
    updateTime();
    run(action::forever(callAfter(1, [this] { updateTime(); })));
}

void CollectCommonRewardDialog::updateTime() {
    // The server clock is in milliseconds and the end time in seconds. Once the end has passed the
    // difference is held at zero.
    const double left = std::max(0.0, amount(_data["end_time"]) - std::floor(getServerTime() / 1000));
    LanguageText days{.string_base = parseTime(left)};
    LanguageText hours;
    // From one day on, days and whole hours take the place of the clock text: 100000 seconds give
    // 1 day and 3 hours. Below a day the hours text is set empty, which also clears what an
    // earlier tick left there.
    if (left >= kDaySeconds) {
        days = {"COMMON_REWARD_POP.time_d", {std::floor(left / kDaySeconds)}};
        hours = {"COMMON_REWARD_POP.time_h", {std::floor(std::fmod(left, kDaySeconds) / kHourSeconds)}};
    }
    setText("root.describe2.left_time.text_d", std::move(days));
    setText("root.describe2.left_time.text_h", std::move(hours));
    centreLine(at("root.describe2.left_time"), 10);
}

// ---- VIP points ----

CollectCommonRewardJDTDialog::CollectCommonRewardJDTDialog(const BaseRankConfig::ItemEntry& entry, Value data)
    : ReceivedItemDialog("base_rank/ui/collect_common_reward_jdt", entry, std::move(data)),
      _maxLevel(std::min(smallNumber(_data["maxLevel"], kMaxVipLevel), kMaxVipLevel)),
      _level(std::clamp(smallNumber(_data["level"], 0), 0, kMaxVipLevel)),
      _before(amount(_data["cur_num"])),
      _after(_before + amount(_data["add_num"])) {}

void CollectCommonRewardJDTDialog::loadControls() {
    if (!root()) return;
    showItem();
    configDescribe();
    configJDTNode();
    playIntro();
}

void CollectCommonRewardJDTDialog::show(double delay) {
    CreatorNode::show(delay);
    // Without a layout there is nothing to animate, and the popup closes instead of waiting for a
    // chain that would not start.
    run(callAfter(delay + 1, [this] { root() ? startAnimation() : hide(); }));
}

// The glow, title and amount fade out from 1.4 seconds on while the icon shrinks towards its
// target, and the flash begins at 1.65 as the icon arrives. The bar has been fading in since
// second 1, so it is there to receive it.
void CollectCommonRewardJDTDialog::playIntro() {
    using namespace action;
    constexpr float kIntro = 1.4f;
    for (const char* path : {"root.bg_spine", "root.rewards_title01", "root.describe1"})
        at(path).run(sequence(wait(kIntro), fadeOut(0.2f)));
    at("root.item").run(sequence(wait(kIntro), spawn(moveTo(0.25f, {0, 312}), scaleTo(0.25f, 0.24f)), action::hide()));
    at("root.jdt_node").setOpacity(0);
    at("root.jdt_node").run(sequence(wait(1), fadeIn(0.25f)));
    run(callAfter(1.65, [this] {
        Skeleton& flash = at<Skeleton>("root.jdt_node.man_spine");
        flash.setVisible(true);
        flash.play("animation");
    }));
}

void CollectCommonRewardJDTDialog::configDescribe() {
    at<Label>("root.describe1.num").setText("+" + FONTS::format(_after - _before, true));
    setText("root.describe1.text", {std::string(_entry.label1_key)});
    centreLine(at("root.describe1"), 20);
}

void CollectCommonRewardJDTDialog::configJDTNode() {
    Node& group = at("root.jdt_node");
    // The badges and the titles differ only in their art function and their three sprites, so one
    // set of steps can move both.
    const auto sprite = [&group](const char* name) { return &nodeAt<Sprite>(group, name); };
    _marks = {{{BaseRankConfig::getCurLevelImg, sprite("cur_level"), sprite("next_level"), sprite("next_level_new")},
               {BaseRankConfig::getCurLevelTile, sprite("cur_level_txt"), sprite("next_level_txt"),
                sprite("next_level_txt_new")}}};
    ctorUIComponent<Scale9ProgressBar>(&at("root.jdt_node.jdt")).setTopSpine(&at("root.jdt_node.gh_spine"));
    // The target is read each time a number is formatted, so the part after the slash follows the
    // level without a new setup.
    ctorUIComponent<LabelNumRoll>(&at("root.jdt_node.num")).nrInit(_before, 25, [this](double points) {
        return FONTS::format(points, true) + "/" + FONTS::format(target(), true);
    });
    showPoints(_before);
    updateJDTIcon();
}

void CollectCommonRewardJDTDialog::startAnimation() { fillFrom(_before); }

// Points are running totals and do not restart at a level. With 800 before, 1300 after and a
// target of 1000, the first fill ends at 1000 and the next goes on from there to 1300. Landing
// exactly on the target ends the chain without a rise, and so does the highest level.
void CollectCommonRewardJDTDialog::fillFrom(double points) {
    const bool isLast = _level >= _maxLevel || _after <= target();
    // The goal is not allowed below the current points, so the number cannot roll backwards when
    // the target is already behind.
    const double goal = isLast ? _after : std::max(points, target());
    const auto fill = [this, points, goal] {
        ctorUIComponent<Scale9ProgressBar>(&at("root.jdt_node.jdt")).progressTo(1, percentOf(goal));
        ctorUIComponent<LabelNumRoll>(&at("root.jdt_node.num")).nrStartRoll(points, goal, 1);
    };
    run(action::sequence(callAfter(0.65, fill), callAfter(1.2, [=, this] { isLast ? hide() : levelUp(goal); })));
}

void CollectCommonRewardJDTDialog::levelUp(double points) {
    // The level must rise first, since the bar, the number and the next fill all take their target
    // from it.
    ++_level;
    at<Skeleton>("root.jdt_node.man_spine").play("animation");
    showPoints(points);
    fillFrom(points);
    slideMarks();
}

// Expects the new level to be set while the sprites still show the old one. The third sprite thus
// already holds the badge after the new level, and stays hidden when that would lie past the
// highest.
void CollectCommonRewardJDTDialog::slideMarks() {
    for (const LevelMarks& marks : _marks) {
        marks.current->run(action::fadeOut(0.3f));
        marks.next->run(action::moveTo(0.5f, marks.current->position()));
        marks.afterNext->setVisible(_level < _maxLevel);
        marks.afterNext->setScale(0.001f);
        marks.afterNext->run(action::scaleTo(0.5f, marks.next->scale()));
    }
    // The slide takes half a second and the next fill waits 0.65, so the sprites are back in place
    // before the bar moves again.
    run(callAfter(0.5, [this] { updateJDTIcon(); }));
}

// Returns the three sprites to their resting roles after a slide. The third one does not move, so
// its position tells where the second belongs. It is hidden last because showLevelArt makes a
// sprite visible again.
void CollectCommonRewardJDTDialog::updateJDTIcon() {
    for (const LevelMarks& marks : _marks) {
        showLevelArt(*marks.current, marks.art(_level));
        showLevelArt(*marks.next, marks.art(_level + 1));
        showLevelArt(*marks.afterNext, marks.art(_level + 2));
        marks.next->setPosition(marks.afterNext->position());
        marks.afterNext->setVisible(false);
    }
}

void CollectCommonRewardJDTDialog::showPoints(double points) {
    ctorUIComponent<Scale9ProgressBar>(&at("root.jdt_node.jdt")).setPercentage(percentOf(points));
    ctorUIComponent<LabelNumRoll>(&at("root.jdt_node.num")).nrSetCurValue(points);
}

// A target of zero or less counts as a full bar, which also avoids the division. 800 points of
// 1000 give 80, and points past the target stop at 100.
float CollectCommonRewardJDTDialog::percentOf(double points) const {
    return target() > 0 ? static_cast<float>(std::min(100.0, points / target() * 100)) : 100;
}

}
