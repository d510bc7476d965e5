/*
 * Shows a week of prizes, the stamp count and the chests from a copy of the controller's record,
 * and leads the player through taking today's stamp. Redrawing throws the whole tree away and
 * builds it again from a fresh copy. A tap on today's cell starts a chain where one step's end
 * sets off the next: the cell's clip, the server's answer, the stamp's drop and flight, the prize
 * popup and, if the new count reaches one, a chest. During the chain change events cause no
 * redraw, so the copy and the cells that the steps refer to hold still; finishStamp ends it and
 * catches up with the controller.
 */
#include "src/Systems/DailyBonus/Prize/DailyPrizeMap.h"

#include "engine/scene/Action.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/Music.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/DailyBonus/BonusLayouts.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/Controllers.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr size_t kLastWeekDay = DailyPrizeRecord::kWeekDays - 1;
constexpr const char* kStampBadge = "root.progress_node.date_bg";
constexpr const char* kStampBar = "root.progress_node.progress.progress_bar";

// The node must carry an Animation controller, as the pointer is dereferenced without a test.
Animation& clipsOf(Node& node) { return *getController<Animation>(&node); }

// Goes by way of world space, so the two nodes may lie in different branches of the tree.
Vec2 middleIn(const Node& space, const Node& node) { return space.localPoint(node.worldPoint(node.size().center())); }

/// Draws a prize in a row around x = 0, and returns its width.
float drawCentredPrize(Node& row, const Value& prize, const RewardRow& look) {
    const float width = updateCommonReward(&row, prize, look);
    // The width is in the row's own units, hence the scale: a width of 200 at scale 0.5 puts the
    // row at x = -50. The caller gets the unscaled 200.
    row.setPosition({-width * row.scale().x / 2, row.position().y});
    return width;
}

/// Moves a bubble's body sideways, where it would reach beyond the page.
void keepBubbleWithin(Node& bubble, float halfPage) {
    Node& body = nodeAt(bubble, "root.bg.bg_pop");
    // The bubble stays on its node and only its body and content slide. With halfPage 500 and a
    // body 200 wide, room is 400, so a bubble at x = 450 gets a shift of -50. The max keeps the
    // bounds of clamp in order when the body is wider than the page; room is then 0 and the body
    // goes to the middle.
    const float room = std::max(0.f, halfPage - body.size().width / 2);
    const float shift = std::clamp(bubble.position().x, -room, room) - bubble.position().x;
    body.setPosition({shift, 0});
    nodeAt(bubble, "root.content").setPosition({shift, 0});
}

}

DailyPrizeMap::DailyPrizeMap(bool isUpright) : _isUpright(isUpright) {
    dailyPrize().listenEvent(DailyPrizeController::kChanged, this, [this](const Value&) {
        // A change that comes during a stamp is passed over here, and picked up by the redraw in
        // finishStamp.
        if (!_isStamping) redraw();
    });
    redraw();
}

// ---- Drawing ----

void DailyPrizeMap::redraw() {
    // The copy comes first: the drawing below and the later steps of a stamp read _shown, not the
    // controller.
    _shown = dailyPrize().record();
    removeAllChildren();
    buildLocalized(_isUpright ? "daily_prize/ui/daily_prize_main_v" : "daily_prize/ui/daily_prize_main_h", *this);
    showCount(0);
    for (size_t day = 0; day < _shown.week.size(); ++day) {
        const std::vector<Node*> cells = cellsOf(day);
        Value prize = _shown.week[day];
        if (cells.size() == 2) {  // the coins have a cell to themselves
            showCell(*cells.front(), day, Value::map({{"coins", prize["coins"]}}));
            prize.erase("coins");
        }
        // Where the day has one cell, back() is that cell and it gets the undivided prize; where
        // it has two, the coins have been taken out above.
        showCell(*cells.back(), day, prize);
    }
    for (size_t index = 0; index < _shown.chests.size(); ++index) showChest(index);

    Node& bottom = nodeAt(*this, "root.bottom_node");
    configCountDownLabel(&nodeAt(bottom, "clock_node.time.label"), [] { return dailyPrize().getTimeLeft(); }, {},
                         {.textKey = _shown.isOpen ? "DAILY_PRIZE.ends_in" : "DAILY_PRIZE.next_in"});
    clipsOf(bottom).play("bottom_label");
}

void DailyPrizeMap::showCount(float seconds) {
    nodeAt<Label>(nodeAt(*this, kStampBadge), "label_date")
        .setText(std::to_string(_shown.stamps) + "/" + std::to_string(_shown.cycle));
    // With 3 stamps in a cycle of 12 this is 25. The max avoids a division by zero for an empty
    // cycle.
    const float percent = 100.f * static_cast<float>(_shown.stamps) / static_cast<float>(std::max(_shown.cycle, 1));
    ProgressBar& bar = nodeAt<ProgressBar>(*this, kStampBar);
    // redraw passes 0 and the bar jumps to its place; flyStamp passes a time and the bar glides
    // there.
    if (seconds > 0)
        bar.progressTo(seconds, percent);
    else
        bar.setPercentage(percent);
}

void DailyPrizeMap::showCell(Node& cell, size_t day, const Value& prize) {
    Node& face = nodeAt(cell, "zx");
    // weekDay is both the number of days stamped and the index of the next one: at 2, cells 0 and
    // 1 are shown as collected, and cell 2 is today's while isOpen holds.
    const bool isStamped = day < _shown.weekDay;
    nodeAt(face, "collect_node").setVisible(isStamped);
    nodeAt(face, "common_node").setVisible(!isStamped);
    nodeAt(face, "prize_node").setVisible(!isStamped);
    // Both faces get the number, since dropStamp uncovers collect_node later without drawing the
    // cell again.
    for (const char* number : {"common_node.day.number", "collect_node.day.number"})
        nodeAt<Label>(face, number).setText(std::to_string(day + 1));
    if (day == kLastWeekDay) {
        nodeAt(face, "common_node.day.day").setPosition({});  // its picture holds the number
        nodeAt<Sprite>(face, "common_node.bg").setImage("#daily_prize/textures/common/cell_special.png");
    }

    // The heap grows every second day.
    Sprite& treasure = nodeAt<Sprite>(face, "prize_node.treasure");
    // Whole-number division: days 0 and 1 give picture 1, days 2 and 3 give 2, and day 6 gives 4.
    treasure.setImage("daily_prize/nopack/treasure_" + std::to_string(day / 2 + 1) + ".png");
    const bool hasCoins = prize.has("coins");
    treasure.setVisible(hasCoins);
    Node& items = nodeAt(face, "prize_node.items");
    if (hasCoins) {
        nodeAt<Label>(face, "prize_node.coins").setText(COIN_PARSER(prize["coins"].asNumber()));
    } else {
        // With no coins beside them, the items give up the layout's scale and offset. This has to
        // precede the spacing below, which divides by the scale.
        items.setScale(1);
        items.setPosition({});
    }
    constexpr float kWidth = 118;  // of the cell, which its items share
    const auto count = static_cast<float>(std::max<size_t>(rewardItems(prize).size(), 1));
    // The spacing is in the row's units: two items at scale 1 stand 59 apart, and at scale 0.5
    // they stand 118 apart, which looks the same as 59 in the cell. Counting at least one item
    // keeps the division valid for an empty prize.
    drawCentredPrize(items, prize, {.diffX = kWidth / items.scale().x / count, .can_show_info = false});

    // When today has two cells both get the light, but the hint shows only where there are coins.
    if (_shown.isOpen && day == _shown.weekDay) {
        auto light = Skeleton::create(dailyPrize().getSpinePath(_isUpright ? "kuang_v" : "kuang_h"));
        nodeAt(face, "common_node.light").addChild(std::move(light))->play("animation", true);
        Node& hint = nodeAt(face, "prize_node.hint");
        hint.setVisible(hasCoins);
        libUI::runBreathAction(&hint, 0.06f);
    }
    // Cells of other days take taps too; onCellTap plays their clip and stops there.
    addTouchEvent(&nodeAt(face, "btn_bling"), [this, &cell, day] { onCellTap(cell, day); });
}

void DailyPrizeMap::showChest(size_t index) {
    constexpr int kOpenFrame = 40;
    const int stamps = _shown.chests[index].stamps;
    Node& box = chest(index);
    const Node& bar = nodeAt(*this, kStampBar);
    // A chest at 5 stamps of 20 on a bar 400 wide stands 100 along it. Only x is taken over,
    // converted to the space of the box's parent; y stays as laid out.
    const float along = bar.size().width * static_cast<float>(stamps) / static_cast<float>(std::max(_shown.cycle, 1));
    box.setPosition({box.parent()->localPoint(bar.worldPoint({along, 0})).x, box.position().y});

    const bool isOpened = stamps <= _shown.stamps;
    // The first chest still closed is the next one. With chests at 3, 7 and 15 and 4 stamps, the
    // second is marked. This relies on the chests being in rising order of stamps.
    const bool isNext = !isOpened && (index == 0 || _shown.chests[index - 1].stamps <= _shown.stamps);
    nodeAt(box, "progress_selected").setVisible(isNext);
    for (const char* count : {"progress.label", "progress_selected.label"})
        nodeAt<Label>(box, count).setText(std::to_string(stamps));
    if (isOpened) clipsOf(box).showFrame(kOpenFrame);
    addTouchEvent(&nodeAt(box, "btn_box"), [this, index] { showChestBubble(index); });
}

std::vector<Node*> DailyPrizeMap::cellsOf(size_t day) const {
    const std::string path = "root.collect_list.collect_" + std::to_string(day + 1);
    // The first cell has to exist, while the one with "_s" is optional and looked up by pointer.
    // Callers count on this order: front() holds the coins when there are two.
    std::vector<Node*> cells{&nodeAt(*this, path + ".root")};
    if (Node* second = item(path + "_s.root")) cells.push_back(second);
    return cells;
}

Node& DailyPrizeMap::chest(size_t index) const {
    return nodeAt(*this, "root.box_node.box_node_" + std::to_string(index + 1));
}

// ---- Bubbles ----

/// It takes the place of the last one, and goes by itself.
Node& DailyPrizeMap::showBubble(const std::string& layout, const Node& above, float drop) {
    constexpr float kSeconds = 3;
    Node& layer = nodeAt(*this, "root.bubble_node");
    layer.removeAllChildren();
    Node& bubble = *layer.addChild(Node::create());
    bubble.setName(layout);
    bubble.setPosition(middleIn(layer, above) - Vec2{0, drop});
    buildLocalized(dailyPrize().getCreatorUIPath(layout), bubble);
    // The bubble removes itself after this, and another bubble or a tap on a cell removes it
    // sooner, so callers use the returned reference only to finish it at once.
    bubble.run(action::sequence(action::wait(kSeconds), action::fadeOut(0.2f), action::removeSelf()));
    return bubble;
}

void DailyPrizeMap::explainStamps() {
    constexpr std::string_view kPlaceholder = "%s";
    // The test for no chests must stand first, as front() needs one.
    if (_shown.chests.empty() || _shown.stamps >= _shown.chests.front().stamps) return;
    Node& bubble = showBubble("tittle_pop", nodeAt(*this, kStampBadge), 76);
    Label& label = nodeAt<Label>(bubble, "root.content.lbl_1");
    std::string text = label.text();
    if (const size_t at = text.find(kPlaceholder); at != std::string::npos)
        label.setText(text.replace(at, kPlaceholder.size(), "スタンプ"));
    Node& body = nodeAt(bubble, "root.bg.bg_pop");
    // The body grows to the text plus 30 but doesn't shrink below its drawn width.
    // keepBubbleWithin measures the body, so it has to come after this.
    body.setSize({std::max(body.size().width, label.boundingBox().width + 30), body.size().height});
    keepBubbleWithin(bubble, nodeAt(*this, "root.board").size().width / 2);
}

void DailyPrizeMap::showChestBubble(size_t index) {
    constexpr float kMargin = 30;
    Node& bubble = showBubble("box_prize_pop", chest(index), 72);
    Node& body = nodeAt(bubble, "root.bg.bg_pop");
    Node& row = *nodeAt(bubble, "root.content").addChild(Node::create());
    row.setPosition({0, -body.size().height / 2});
    const float width = drawCentredPrize(row, _shown.chests[index].prize, {.order = {"coin"}, .can_show_info = false});
    // Unlike the stamp's bubble, this body follows the prize's width both up and down, again
    // before it is measured.
    body.setSize({width + kMargin, body.size().height});
    keepBubbleWithin(bubble, nodeAt(*this, "root.board").size().width / 2);
}

// ---- Today's stamp ----

void DailyPrizeMap::takeStamp() {
    if (_shown.isOpen) onCellTap(*cellsOf(_shown.weekDay).front(), _shown.weekDay);
}

void DailyPrizeMap::onCellTap(Node& cell, size_t day) {
    if (_isStamping) return;
    playMusic("click_music_" + std::to_string(day + 1), kDailyPrizeSounds);
    // From here until finishStamp, further taps are ignored and change events don't redraw.
    _isStamping = _shown.isOpen && day == _shown.weekDay;
    nodeAt(*this, "root.bubble_node").removeAllChildren();
    // The handler keeps its own copy of the flag, so a clip on another day's cell ends without
    // sending a request.
    clipsOf(cell).onEvent("onEnd", [this, isToday = _isStamping] {
        if (isToday) requestStamp();
    });
    clipsOf(cell).play("daily_item");
}

void DailyPrizeMap::requestStamp() {
    // Set before the request goes out, so that it is in place when the answer comes.
    dailyPrize().stampingMap = this;
    // A refusal leads straight to finishStamp, which unlocks the map and redraws it with nothing
    // stamped.
    dailyPrize().sendCollect({this, [this](const Answer& answer) { answer ? dropStamp() : finishStamp(); }});
}

void DailyPrizeMap::dropStamp() {
    playMusic("gaizhang", kDailyPrizeSounds);
    const std::vector<Node*> cells = cellsOf(_shown.weekDay);
    // Only the first cell carries the chain on. If both cells of a day did, flyStamp would run
    // twice and count the stamp twice.
    clipsOf(*cells.front()).onEvent("on_anim_end", [this] { flyStamp(); });
    for (Node* cell : cells) {
        nodeAt(*cell, "zx.collect_node").setVisible(true);
        playEffect("prize_hide", *cell);
        playEffect("zhang_down", *cell);
        clipsOf(*cell).play("daily_item_change");
    }
}

void DailyPrizeMap::flyStamp() {
    constexpr float kFlight = 0.55f, kBarSeconds = 0.4f;
    playMusic("map_collect1", kDailyPrizeSounds);
    Skeleton& stamp = playEffect("fly_zhang", *cellsOf(_shown.weekDay).front());
    // The badge's middle is converted to the space of the stamp's parent, because moveTo works in
    // that space.
    stamp.run(action::moveTo(kFlight, middleIn(*stamp.parent(), nodeAt(*this, kStampBadge))).eased(ease::sineIn()));
    // This runs on the map and not on the stamp, which removes itself when its clip ends. The
    // first wait equals the flight, so the count changes as the stamp lands.
    run(action::sequence(action::wait(kFlight), action::call([this] {
                             // Only the copy's count moves. weekDay stays, because showDayPrize
                             // still uses it to find today's prize.
                             ++_shown.stamps;
                             showCount(kBarSeconds);
                         }),
                         action::wait(kBarSeconds), action::call([this] { showDayPrize(); })));
}

void DailyPrizeMap::showDayPrize() {
    // The winnings go with the last popup of the chain. If the new count is 5 and a chest stands
    // at 5, this popup gets an empty BookedPrize and _won waits for the chest's popup; with no
    // chest there, _won goes along now.
    const bool isLast = std::ranges::none_of(
        _shown.chests, [this](const DailyPrizeRecord::Chest& chest) { return chest.stamps == _shown.stamps; });
    popups().popupDialogDirectly(
        "daily_prize_pop",
        PopupData(Value::map({{"prize", _shown.week[_shown.weekDay]}})).with(isLast ? _won : BookedPrize()),
        Once<>(this, [this] { openChest(); }));
}

void DailyPrizeMap::openChest() {
    constexpr float kPopCloses = 0.4f, kChestOpens = 0.9f;
    // It looks for an equal count, not a lower one, so chests passed earlier don't open again.
    const auto won = std::ranges::find(_shown.chests, _shown.stamps, &DailyPrizeRecord::Chest::stamps);
    if (won == _shown.chests.end()) return finishStamp();
    // The box may be held by reference, since redraw is held off until the chain ends.
    const auto burst = [this, &box = chest(won - _shown.chests.begin())] {
        playMusic("pick_boom", kDailyPrizeSounds);
        playEffect("box", box);
        clipsOf(box).play("check_ease_in");
    };
    // The data is built now and kept by value, because the iterator is gone by the time the popup
    // opens.
    const auto present = [this, data = Value::map({{"prize", won->prize}, {"day", won->stamps}})] {
        popups().popupDialogDirectly("daily_prize_pop", PopupData(data).with(_won),
                                     Once<>(this, [this] { finishStamp(); }));
    };
    run(action::sequence(action::wait(kPopCloses), action::call(burst), action::wait(kChestOpens),
                         action::call(present)));
}

void DailyPrizeMap::finishStamp() {
    _isStamping = false;
    dailyPrize().stampingMap = {};  // what comes later is credited at once
    _won = {};
    redraw();
}

/// Plays once, above the map.
Skeleton& DailyPrizeMap::playEffect(std::string_view name, const Node& at) {
    Node& layer = nodeAt(*this, "root.flying_spine_nd");
    Skeleton& effect = *layer.addChild(Skeleton::create(dailyPrize().getSpinePath(name)));
    effect.setPosition(middleIn(layer, at));
    effect.play("animation");
    // The effect removes itself, so the reference returned below is good only while the clip
    // plays.
    effect.setOnComplete([&effect](const std::string&) { effect.removeFromParent(); });
    return effect;
}

}
