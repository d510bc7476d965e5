/*
 * Builds and animates two season pages: one with the player's result and prize, one with the new
 * season and the exp that each final level brings. Both read a BCSeasonResult, which turns counts
 * from 0 into counts from 1. The constructors set texts, pictures and places; show() and hide()
 * then plan the motions ahead by adding up start times, as motions on different nodes do not wait
 * for each other. Whoever changes the length of one motion must therefore also change the sums
 * that build on it.
 */
#include "src/Systems/Razodod/Main/BCSeasonPages.h"

#include "engine/scene/Action.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <ranges>

namespace ravo {

namespace {

constexpr float kFrame = 1 / 60.f;
constexpr int kLevelRows = RazododState::getMaxLevel(), kSweepTag = 2022;
constexpr std::string_view kEndPageElements[] = {"logo_node", "ribbon_node", "reward_node", "describe", "btn_collect"};

// Overshoots to peak times scale, dips to 95 percent and comes to rest, so it lasts rise + 2 *
// settle. The callers' start times count on that.
Action popInTo(float scale, float peak, float rise, float settle) {
    return action::sequence(action::scaleTo(rise, scale * peak), action::scaleTo(settle, scale * 0.95f),
                            action::scaleTo(settle, scale));
}

Action swellAndVanish(float peak, float rise, float fall) {
    return action::sequence(action::scaleTo(rise, peak), action::scaleTo(fall, 0));
}

// Stops whatever the node is still doing first, so a hide() that comes during show() does not
// compete with it for the same scale.
void runAfter(Node& node, float delay, Action motion) {
    node.stopActions();
    node.run(action::sequence(action::wait(delay), std::move(motion)));
}

}

// Season, level and placing count from 0 in the data and from 1 here. A placing of -1 becomes 0,
// which page() reads as not placed, and lower values are held there too.
BCSeasonResult::BCSeasonResult(const BCSeasonFinishData& finish)
    : last_season(finish.season + 1),
      level(finish.level + 1),
      user_placing(std::max(0, finish.rank_placing + 1)),
      prizeData(finish.prize),
      expData(finish.exp_inheritance_table) {}

BCSeasonResult::Page BCSeasonResult::page() const {
    if (user_placing == 0) return Page::NotPlaced;
    if (user_placing <= 3) return Page::Podium;
    return user_placing <= 100 ? Page::TopHundred : Page::Placed;
}

// Level 1 reads entry 0. A level outside the table gives 0, which configTitle() treats as nothing
// to announce.
double BCSeasonResult::starterExp(int finalLevel) const {
    return finalLevel >= 1 && finalLevel <= std::ssize(expData) ? expData[static_cast<size_t>(finalLevel - 1)] : 0;
}

// ---- The season's end ----

BC_Season_End_Pop::BC_Season_End_Pop(const BCSeasonResult& result, bool isPortrait)
    : BCLayoutNode("season_end_pop", isPortrait) {
    configLogo(result);
    configTexts(result);
    configReward(result.prizeData);
    bcView::onTap(at<Button>("btn_collect"), [this] { collect(); });
}

void BC_Season_End_Pop::configLogo(const BCSeasonResult& result) {
    const bool hasCup = result.page() == BCSeasonResult::Page::Podium;
    // A placing of 0 or above 3 matches no cup, so all three are hidden and the wreath stands in
    // for the table.
    for (int cup = 1; cup <= 3; ++cup) at("logo_node.cup" + std::to_string(cup)).setVisible(cup == result.user_placing);
    at("logo_node.table").setVisible(hasCup);
    at("logo_node.wreath").setVisible(!hasCup);
    libUI::updateCommonHeadSelf(&at("logo_node.user_icon"), 145, !hasCup);
    if (!hasCup) return;
    const std::string placing = std::to_string(result.user_placing);
    razodod().updateResByConfig(&at("logo_node.table"), "season_end", "cup_table" + placing);
    if (isPortrait) razodod().updateResByConfig(&at("ribbon_node.ribbon"), "season_end", "cup_win_bg_" + placing);
}

void BC_Season_End_Pop::configTexts(const BCSeasonResult& result) {
    using Page = BCSeasonResult::Page;
    const Page page = result.page();
    const LanguageText rank{"RAZODOD_UZEDEREZU.season_x_rank", {result.last_season, result.user_placing}};
    const LanguageText level{"RAZODOD_UZEDEREZU.season_x_level", {result.last_season, result.level}};
    // Without a placing there is only a 0 to print, so the title names the level reached instead.
    bcView::setText(at("ribbon_node.season"), page == Page::NotPlaced ? level : rank);
    bcView::setText(at("describe.label"),
                    {page == Page::Placed ? "RAZODOD_UZEDEREZU.reach_top" : "RAZODOD_UZEDEREZU.reach_l_x_to_win_jp"});
    // This goes by the order in which Page lists its values, so reordering them changes who sees
    // which label.
    bcView::setText(at("btn_collect.label"),
                    {page <= Page::TopHundred ? "RAZODOD_UZEDEREZU.collect_go" : "RAZODOD_UZEDEREZU.go"});
}

void BC_Season_End_Pop::configReward(const Value& prize) {
    Node& icon = at("reward_node.img_coins");
    Label& coins = at<Label>("reward_node.label_coins");
    Node& others = at("reward_node.other_prize");
    // Multiplied by the node's scale, as the sums below work in its parent's units.
    const float width = updateCommonReward(&others, prize) * others.scale().x;
    // Other prizes share a row with the coins only in landscape, and then a plus sign joins them.
    // Otherwise they keep their own height and are just centred.
    const bool isOneRow = width > 0 && !isPortrait;
    coins.setText(FONTS::format(amount(prize["coins"]), true) + (isOneRow ? "+" : ""));
    if (!isOneRow) {
        libUI::adaptForTwoElement(&icon, &coins, {.maxWidth = isPortrait ? 580.f : 800.f, .gap = 5});
        others.setPosition({-width / 2, others.position().y});
        return;
    }
    const float iconWidth = icon.size().width, textWidth = coins.size().width;
    // The row runs from -total / 2 to total / 2, with icon and text placed by their middle and the
    // prizes by their left edge. A total of 1000 gives a scale of 0.8; show() and hide() build on
    // it, so the row does not spring back to full size.
    const float total = iconWidth + textWidth + width;
    icon.setPosition({-total / 2 + iconWidth / 2 - 3, 0});
    coins.setPosition({-total / 2 + iconWidth + textWidth / 2, 0});
    others.setPosition({-total / 2 + iconWidth + textWidth + 3, 0});
    _rewardScale = std::min(1.f, 800 / total);
}

void BC_Season_End_Pop::show() {
    float start = 0;
    for (const std::string_view name : kEndPageElements) {
        at(name).setScale(0);
        // Parts start 10 frames apart but take 15 + 10 + 10 = 35, so they overlap. The button,
        // fifth in the list, starts at frame 40 and rests at frame 75.
        runAfter(at(name), start, popInTo(name == "reward_node" ? _rewardScale : 1, 1.1f, 15 * kFrame, 10 * kFrame));
        start += 10 * kFrame;
    }
}

void BC_Season_End_Pop::hide() {
    bcView::setTouchable(at("btn_collect"), false);
    float start = 0;
    // Goes backwards, so the button leaves first and the logo last.
    for (const std::string_view name : kEndPageElements | std::views::reverse) {
        const float resting = name == "reward_node" ? _rewardScale : 1;
        runAfter(at(name), start,
                 name == "btn_collect" ? swellAndVanish(1.1f, 10 * kFrame, 10 * kFrame)
                                       : swellAndVanish(1.2f * resting, 15 * kFrame, 10 * kFrame));
        start += 5 * kFrame;
    }
    // After five parts start stands at 25 frames, so the page goes at frame 45, just when the
    // logo, begun at frame 20, has finished its 15 + 10.
    runAfter(*this, start + 20 * kFrame, action::removeSelf());
}

void BC_Season_End_Pop::collect() {
    // Switched off before the call, so a second tap cannot collect again while the first is under
    // way.
    bcView::setTouchable(at("btn_collect"), false);
    razodod().collectFinish(&at("btn_collect"));
}

// ---- The new season ----

BC_Season_New_Pop::BC_Season_New_Pop(const BCSeasonResult& result, bool isPortrait, std::function<void()> onButton)
    : BCLayoutNode("season_new_pop", isPortrait), _level(std::clamp(result.level, 0, kLevelRows)) {
    configTitle(result);
    configLevels(result);
    bcView::setText(at("root.season_node.label_last"), {"RAZODOD_UZEDEREZU.season_x", {result.last_season}});
    bcView::setText(at("root.season_node.label_new"), {"RAZODOD_UZEDEREZU.season_x", {razodod().getCurrentSeason()}});
    bcView::onTap(at<Button>("root.collect_btn"), std::move(onButton));
}

void BC_Season_New_Pop::configTitle(const BCSeasonResult& result) {
    // Decides between two titles: the one with the figure if the final level brings exp, else the
    // plain line.
    const double exp = result.starterExp(result.level);
    at("root.title").setVisible(exp <= 0);
    bcView::setText(at("root.title"), {"RAZODOD_UZEDEREZU.starter_flame_based_on", {result.last_season}});
    Node& title = at("root.title_node");
    title.setVisible(exp > 0);

    const float expWidth = isPortrait ? 100 : 130;
    Label& figure = nodeAt<Label>(title, "exp_node.label_exp");
    figure.setText(FONTS::formatByCount4(exp, 4, true));
    libUI::adaptForTwoElement(&nodeAt(title, "exp_node.img_exp"), &figure, {.maxWidth = expWidth});

    Node& before = bcView::setText(nodeAt(title, "title1"), {"RAZODOD_UZEDEREZU.season_new_desc", {1}}).node();
    Node& after = bcView::setText(nodeAt(title, "title2"), {"RAZODOD_UZEDEREZU.season_new_desc", {2}}).node();
    const float beforeWidth = before.size().width, afterWidth = after.size().width;
    // Text, figure and text form one row centred on 0, with 3 units to spare. Widths of 400, 130
    // and 300 give a total of 833 and middles at -216.5, 49.5 and 266.5, which leaves gaps of 1
    // and 2. The widths are read before scaling, so the scale has to go into the places too.
    const float total = beforeWidth + expWidth + afterWidth + 3;
    const float scale = std::min(1.f, (isPortrait ? 650 : 950) / total);
    before.setScale(scale);
    after.setScale(scale);
    before.setPosition({(beforeWidth - total) / 2 * scale, 0});
    nodeAt(title, "exp_node").setPosition({(beforeWidth + (expWidth - total) / 2 + 1) * scale, 0});
    after.setPosition({(total - afterWidth) / 2 * scale, 0});
}

Node& BC_Season_New_Pop::row(int level) const {
    return at("root.level_panel.level_node.level" + std::to_string(level));
}

void BC_Season_New_Pop::configLevels(const BCSeasonResult& result) {
    // Rows count from 1, like final levels, and a row beyond the exp table shows 0.
    for (int level = 1; level <= kLevelRows; ++level) {
        bcView::setText(nodeAt(row(level), "level_label"), {"RAZODOD_UZEDEREZU.level_x", {level}});
        Label& exp = nodeAt<Label>(row(level), "label_exp");
        exp.setText(int2String(result.starterExp(level)));
        libUI::adaptForTwoElement(&nodeAt(row(level), "img_exp"), &exp,
                                  {.maxWidth = 120, .middle = isPortrait ? 147.f : 0});
    }
}

std::string BC_Season_New_Pop::spinePath(const std::string& name) const {
    return razodod().getSpinePath(isPortrait ? name + "_v" : name);
}

void BC_Season_New_Pop::show() {
    float time = 0;
    if (Node& title = at("root.title_node"); title.visible()) {
        title.setScale(0);
        runAfter(title, time, popInTo(1, 1.1f, 10 * kFrame, 5 * kFrame));
        time += 5 * kFrame;
    }
    // Each part hands on the time at which the next may start. Without a title and with level 5,
    // the panel sets off at 20 / 60 + 68 / 30 = 2.6 seconds, the sweep at about 3.43 and the
    // button at about 4.03.
    time = showPanel(showBadge(time));
    if (_level > 0) {
        runAfter(*this, time, action::call([this] { playMyLevelBgAni(); }));
        // The sweep takes 5 frames a level, about 0.083 seconds. Counting 0.1 and one level more
        // lets it end before the button pops up.
        time += static_cast<float>(_level + 1) * 0.1f;
    }
    Node& button = at("root.collect_btn");
    button.setVisible(false);
    button.setScale(0);
    runAfter(button, time, action::sequence(action::show(), popInTo(1, 1.1f, 10 * kFrame, 5 * kFrame)));
}

/// Returns when the badge starts to move aside.
float BC_Season_New_Pop::showBadge(float start) {
    constexpr float kGoldSeconds = 68 / 30.f;
    const auto sound = [] { razodod().playMusic("season_new"); };
    const auto gold = [this] { addSpineAnimation(&at("root"), spinePath("new_season_gold"), {.pos = badgeStart()}); };
    Node& badge = at("root.season_node");
    badge.setPosition(badgeStart());
    badge.setScale(0);
    runAfter(badge, start,
             action::sequence(action::call(sound), popInTo(1, 1.2f, 10 * kFrame, 5 * kFrame), action::call(gold),
                              action::wait(kGoldSeconds), action::moveTo(20 * kFrame, badgeEnd())));
    // The 20 frames are the pop's 10 + 5 + 5. If the motion above changes, this sum must follow,
    // or the panel no longer sets off together with the badge.
    return start + 20 * kFrame + kGoldSeconds;
}

/// Returns when the levels have slid out from behind the badge.
float BC_Season_New_Pop::showPanel(float start) {
    Node& panel = at("root.level_panel");
    panel.setPosition(badgeStart());
    panel.setVisible(false);
    // The same move as the badge's, from the same moment, so the two travel as one while the
    // levels slide inside the panel.
    runAfter(panel, start, action::sequence(action::show(), action::moveTo(20 * kFrame, badgeEnd())));
    Node& levels = nodeAt(panel, "level_node");
    levels.setPosition(isPortrait ? Vec2{315, 1120} : Vec2{-957, 123});
    runAfter(levels, start, action::moveTo(20 * kFrame, isPortrait ? Vec2{315, 560} : Vec2{60, 123}));
    // The slide itself takes 20 / 60 seconds, so what follows starts half a second after it ends.
    return start + 25 / 30.f;
}

// Needs a _level of at least 1, which show() checks, because rows count from 1. The constructor
// holds _level to kLevelRows, so the last row lit exists.
void BC_Season_New_Pop::playMyLevelBgAni() {
    highlightRow(0);
    std::vector<Action> steps;
    for (int level = 1; level <= _level; ++level) {
        steps.push_back(action::wait(5 * kFrame));
        steps.push_back(action::call([this, level] { highlightRow(level); }));
    }
    steps.push_back(action::call([this] {
        // Raised above its neighbours so that they do not cover the light.
        row(_level).setZOrder(10);
        addSpineAnimation(&nodeAt(row(_level), "spine"), spinePath("new_season_light"));
    }));
    at("root.level_panel.level_node").run(action::sequence(std::move(steps)), kSweepTag);
}

// Level 0 matches no row and so puts out every highlight.
void BC_Season_New_Pop::highlightRow(int level) {
    for (int each = 1; each <= kLevelRows; ++each) {
        nodeAt(row(each), "bg").setVisible(each != level);
        nodeAt(row(each), "bg2").setVisible(each == level);
    }
}

void BC_Season_New_Pop::hide(std::function<void()> closed) {
    Node& button = at("root.collect_btn");
    bcView::setTouchable(button, false);
    runAfter(button, 0, swellAndVanish(1.1f, 10 * kFrame, 5 * kFrame));
    // The page starts to shrink at frame 10, while the button is still vanishing, and runAfter()
    // drops a sweep that still waits on the page. closed comes last, after the page has been
    // removed, so it should not rely on the page being there.
    runAfter(*this, 10 * kFrame,
             action::sequence(action::scaleTo(10 * kFrame, 0), action::removeSelf(), action::call(std::move(closed))));
}

}
