/*
 * Shows the zone's rules on three pages; on the second, rows of games open to show details. A tap
 * goes from the cell through B_ZONE_INFO_ITEM_CLICK to the dialog, which keeps the open games in
 * _expanded and reloads the list with new row heights. As the reload fills the cells afresh, the
 * tapped cell first leaves its index in ChallengeZoneState, and the cell filled for that index
 * slides its panel out. The third page is a pager over sub pages, whose number also picks the
 * title.
 */
#include "src/Systems/ChallengeZone/ZoneRules.h"

#include "engine/scene/Action.h"
#include "engine/scene/Lists.h"
#include "src/Common/Music.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/UI/Pager.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr int kRulesPages = 3, kRulesSubPages = 3;
constexpr Size kRulesView{1000, 462};
constexpr float kGameRow = 100, kGameDetail = 250, kDetailSlide = 0.3f;

/// A game in the list. Its button slides a panel out below it.
class ActivityB_Zone_Info_Item2_Node : public Node {
public:
    ActivityB_Zone_Info_Item2_Node()
        : _root(&nodeAt(*libUI::createCreatorNode(*this, "b_zone/ui/info_2_item"), "root")) {
        addTouchEvent(&nodeAt(*_root, "btn_click"), [this] { toggle(); });
    }

    void updateNode(int index, const std::string& bTag, bool expanded) {
        _index = index;
        _tag = bTag;
        _expanded = expanded;
        _root->setName(bTag + "_rules");
        // y runs upwards, so the panel's height lifts the button part: in an open row of 350 it is
        // centred at 300, and the 250 below are the panel's.
        _root->setPosition({kRulesView.width / 2, kGameRow / 2 + (expanded ? kGameDetail : 0)});
        setZoneArt(nodeAt<Sprite>(*_root, "sp_icon"), bTag, "icon_sp");
        setZoneArt(nodeAt<Sprite>(panel(), "sp_info"), bTag, "sp_info");
        nodeAt(*_root, "sp_new").setVisible(bTag == challengeHub().getNewBTag());
        setWords(nodeAt(*_root, "lbl_title"), "_title");
        setWords(nodeAt(panel(), "desc_1"), "_des_1");
        setWords(nodeAt(panel(), "desc_2"), "_des_2");
        showMarks();

        ChallengeZoneState& zone = challengeHub().zone();
        // Just the tapped row slides its panel out. Other open rows, filled by the same reload or
        // by scrolling, have theirs out at once.
        const bool wasJustTapped = expanded && zone.getBZoneInfoDialogTag() == index;
        // The cell may still run a slide from before, which would move the panel off the place set
        // next.
        panel().stopActions();
        panel().setPosition(expanded && !wasJustTapped ? kOut : kAway);
        if (!wasJustTapped) return;
        // Cleared once used, or the slide would play again whenever this open row is filled.
        zone.resetBZoneInfoDialogTag();
        slideTo(kOut);
    }

private:
    static constexpr Vec2 kOut{480, 125}, kAway{480, 125 + kGameDetail};
    Node& panel() const { return nodeAt(*_root, "detail_info_parent.detail_info"); }
    void slideTo(Vec2 place) { panel().run(action::moveTo(kDetailSlide, place).eased(ease::inOut(2)), 1); }
    void setWords(Node& label, const char* suffix) {
        ctorUIComponent<LanguageLabel>(&label).setStringConfig({"ACTIVITY_B.page_2_" + _tag + suffix});
    }
    void showMarks() {
        nodeAt(*_root, "btn_click.sp_detail").setVisible(!_expanded);
        nodeAt(*_root, "btn_click.sp_close").setVisible(_expanded);
    }
    void toggle() {
        _expanded = !_expanded;
        const std::string what = _expanded ? "open" : "close";
        // Stored before the event goes out, as the reload that follows reads it in updateNode.
        challengeHub().zone().setBZoneInfoDialogTag(_index);
        playMusic(what, "b_zone/sounds/");
        recordZoneAction("challenge_zone info dialog click: " + what + " " + _tag);
        showMarks();
        // Opening can't slide yet: the row has to grow first, so that slide starts in updateNode
        // after the reload.
        if (!_expanded) slideTo(kAway);
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_B::B_ZONE_INFO_ITEM_CLICK,
                                             Value::map({{"status", _expanded}, {"index", _index}}));
    }

    NodeHandle _root;
    int _index = 0;
    std::string _tag;
    bool _expanded = false;
};

}

// The page is clamped before the cast to int, so 0 opens page 1 and 7 opens page 3.
ActivityB_Zone_Info_Pop::ActivityB_Zone_Info_Pop(const Value& data)
    : ZonePopup("b_zone/ui/info_dialog", {.portraitScale = 0.55f}),
      _page(static_cast<int>(std::clamp<int64_t>(data["index"].asInt(), 1, kRulesPages))),
      _games(challengeHub().zone().getBZoneInfoOrderList()) {
    constexpr int kFirstSeasonOfTen = 255;
    const size_t most = challengeHub().getCurrentSeason() >= kFirstSeasonOfTen ? 10 : 9;
    // Cuts the list but never pads it: 12 games become 9 before season 255 and 10 from then on,
    // while 5 stay 5.
    _games.resize(std::min(_games.size(), most));
}

void ActivityB_Zone_Info_Pop::loadControls() {
    for (int number = 1; number <= kRulesPages; ++number) {
        page(number).setVisible(number == _page);
        onTap("root.choose_node.tab_" + std::to_string(number), [this, number] { turnTo(number); });
    }
    showTabsAndTitle();
    configGameList();
    configSubPages();
}

void ActivityB_Zone_Info_Pop::turnTo(int number) {
    constexpr float kFade = 0.36f;
    constexpr int kTurn = 1;
    recordZoneAction("challenge_zone info dialog click page " + std::to_string(number));
    if (number == _page) return;
    page(_page).run(action::sequence(action::fadeOut(kFade), action::hide()), kTurn);
    page(number).setOpacity(0);
    // The new page waits out the old one's fade, so a turn takes 0.72 s in all. Its opacity is 0
    // beforehand, or it would flash up in full when shown.
    page(number).run(action::sequence(action::wait(kFade), action::show(), action::fadeIn(kFade)), kTurn);
    _page = number;
    showTabsAndTitle();
}

void ActivityB_Zone_Info_Pop::showTabsAndTitle() {
    for (int number = 1; number <= kRulesPages; ++number)
        at("root.choose_node.tab_" + std::to_string(number) + ".on").setVisible(number == _page);
    showOnlyNumber(at("root.title_node"), _page);
    showOnlyNumber(at("root.title_node.3"), _subPage);
}

void ActivityB_Zone_Info_Pop::configGameList() {
    TableView::Source source{
        .count = [this] { return static_cast<int>(_games.size()); },
        .cellSize =
            [this](int row) {
                return Size{kRulesView.width, kGameRow + (_expanded.contains(row + 1) ? kGameDetail : 0)};
            },
        .newCell = [] { return std::make_unique<ActivityB_Zone_Info_Item2_Node>(); },
        .fill =
            [this](Node& cell, int row) {
                static_cast<ActivityB_Zone_Info_Item2_Node&>(cell).updateNode(row + 1, _games[row],
                                                                              _expanded.contains(row + 1));
            }};
    _list = nodeAt(page(2), "view_node")
                .addChild(std::make_unique<TableView>(kRulesView, Direction::Vertical, std::move(source)));
    addListSlider(nodeAt(page(2), "slider"), *_list, kRulesView.height - 40);

    const auto onItem = [this](const Value& data) {
        const int game = static_cast<int>(data["index"].asInt());
        // A game's number is also the tag of its delayed shrink. Stopping it keeps a waiting
        // shrink from closing a row that was just opened again.
        stopAction(game);
        if (data.has("status")) return setExpanded(game, true);
        // The shrink waits as long as the panel's slide takes, since the reload would cut the
        // slide short.
        run(action::sequence(action::wait(kDetailSlide), action::call([this, game] { setExpanded(game, false); })),
            game);
    };
    EventCenter::getInstance().registerObjectEvent(EVENTNAMES::ACTIVITY_B::B_ZONE_INFO_ITEM_CLICK, onItem, this);
}

void ActivityB_Zone_Info_Pop::setExpanded(int game, bool expanded) {
    if (expanded)
        _expanded.insert(game);
    else
        _expanded.erase(game);
    _list->reloadData();
    // The last row grows past the view's lower edge. Offset 0 is the list's end and brings the
    // panel into sight.
    if (expanded && game == std::ssize(_games)) _list->setOffset({0, 0});
}

void ActivityB_Zone_Info_Pop::configSubPages() {
    Node& strip = nodeAt(page(3), "strip");
    const LuckyLootStore& store = challengeHub().store();
    // Set while the nodes still hang in the strip: the loop below detaches them, and these paths
    // would no longer lead to them.
    setStoreTokenArt(nodeAt<Sprite>(strip, "store.RANK_img29"), store.getBStoreBigIconPath());
    setStoreTokenArt(nodeAt<Sprite>(strip, "prizes.RANK_img29_Copy"), store.getBStoreSmallIconPath());

    auto* view = nodeAt(page(3), "content").addChild(std::make_unique<PageView>(kRulesView));
    // This order fixes the sub page numbers, 1 for league to 3 for store, which also choose the
    // title under title_node.3.
    for (const char* name : {"league", "prizes", "store"})
        view->addPage(Node::create())->addChild(nodeAt(strip, name).detach());
    const auto turn = [this, view](int index) {
        view->turnTo(index, 0.3f);
        showSubPage(index + 1);
    };
    Pager::attach(page(3), {.count = kRulesSubPages,
                            .previous = &nodeAt(page(3), "btn_left"),
                            .next = &nodeAt(page(3), "btn_right"),
                            .show = turn});
}

void ActivityB_Zone_Info_Pop::showSubPage(int number) {
    // Ends here when the sub page is already the current one, so its title doesn't fade in again.
    if (std::exchange(_subPage, number) == number) return;
    showTabsAndTitle();
    Node& title = at("root.title_node.3." + std::to_string(number));
    title.setOpacity(0);
    title.run(action::fadeIn(0.3f));
}

}
