/*
 * Runs the events hall: category buttons above, a scrolling column of tabs for one category, and
 * the page of the selected activity. _content.activities, _tabs and _pages share one index, and
 * _selected is such an index, or the count when nothing is selected. open lists the category if
 * needed, then selectTab switches the page and showPage makes it on first use and keeps it.
 * setActivities swaps the list while carrying finished pages over by id. While a page has the
 * touches off, the hall neither closes by its button nor takes a new list.
 */
#include "src/Systems/EventAndOffer/EventHall.h"

#include "engine/scene/Lists.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityNames.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/UI/Adapt.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/ScreenControl.h"
#include "src/UI/libUI.h"

#include <algorithm>
#include <map>

namespace ravo {

namespace {

// The position in this array is cast to HallActivity::Category, so both must keep the same order.
constexpr const char* kCategories[] = {"btn_hot",      "btn_events",  "btn_notice",
                                       "btn_new_bies", "btn_special", "btn_welcome"};
constexpr float kTabHeight = 96, kTabMargin = 13;  // the selected tab's marker is higher than the tab
constexpr float kTabMiddle = 268;                  // in the list, which reaches to the edge of the widest screen
constexpr Vec2 kPageMiddle{511, 321};              // of what 16:9 shows of the content area

// Names a tab from two language strings, numbered 1 and 2. Without a first string the title in
// capitals takes its place. A tab with one line has it at height 0; with a second line the first
// moves up to 13.
void nameTab(const Node& tab, const std::string& key, const std::string& title) {
    const auto line = [&key](int number) {
        LanguageController& languages = LanguageController::getInstance();
        return languages.hasLanguageString(key) ? languages.getLanguageString(key, std::vector<Value>{number}) : "";
    };
    auto *first = tab.item<Label>("label1"), *second = tab.item<Label>("label2");
    if (!first || !second) return;
    const std::string name = line(1);
    first->setText(name.empty() ? poster::inCapitals(title) : name);
    second->setText(line(2));
    for (Label* label : {first, second}) libUI::adjustLabelByWidth(label, 190);
    first->setPosition({first->position().x, second->text().empty() ? 0.0f : 13.0f});
}

}

// The selection starts at the number of activities, which means none, and sizes both handle lists.
// Members are initialised in the order the class declares them, so _content must be declared
// before _selected, and _selected before _tabs and _pages.
EventHall::EventHall(HallContent content)
    : CreatorNode("event_and_offer/ui/hall_dialog"),
      _content(std::move(content)),
      _selected(_content.activities.size()),
      _tabs(_selected),
      _pages(_selected) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void EventHall::loadControls() {
    if (!root()) return;
    addTouchEvent(root()->item("close_btn"), [this] { leave(); });
    addTouchEvent(root()->item("left_tab_node.arrow_top_btn"), [this] { scrollBy(-1); });
    addTouchEvent(root()->item("left_tab_node.arrow_bottom_btn"), [this] { scrollBy(1); });
    for (const char* sign : {"info_node.info_btn", "info_node.info_btn_big"})
        addTouchEvent(root()->item(sign), [this] { showTip(!_tip); });
    addTouchEvent(root()->item("box_btn"), [this] {
        if (_content.openBox) _content.openBox();
    });
    showTip(false);
    showWeek();

    if (Node* place = root()->item("left_tab_node.list_node"))
        _list = place->addChild(std::make_unique<ScrollView>(place->size(), Direction::Vertical));
    // Remembered before showCategories moves the buttons, which it lays out from this x each time.
    if (const Node* first = categoryButton(0)) _firstCategory = first->position().x;
    for (int i = 0; i < static_cast<int>(std::size(kCategories)); ++i)
        addTouchEvent(categoryButton(i), [this, category = static_cast<HallActivity::Category>(i)] {
            // Finds the category's first activity. open needs a valid index, which holds because
            // showCategories hides the buttons of categories without activities.
            const auto first = std::ranges::find(_content.activities, category, &HallActivity::category);
            open(static_cast<size_t>(first - _content.activities.begin()));
        });
    showCategories();

    // Over everything: while the touches are off it takes them all.
    Node* shield = libUI::createNode(node(), {.z = 100});
    addTouchListener(*shield, {.began = [this](const Touch&) { return !_touchable; }});
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::EVENT_AND_OFFER::SET_EVENTOFFER_TOUCH_ENABLED,
        [this](const Value& data) {
            _touchable = data["enabled"].asBool();
            // setActivities drops lists that arrive while the touches are off, so the hall is
            // marked for a refresh once they are back.
            if (_touchable) screenRefresh().mark(ScreenPart::Hall);
        },
        this);
}

Node* EventHall::categoryButton(int category) const {
    return root()->item(std::string("nd_buttons.") + kCategories[category]);
}

// Closes the gaps between the used categories. If only the first and third are used, they stand at
// the first button's x and 156 to its right; a hidden button does not advance x.
void EventHall::showCategories() {
    constexpr float kDistance = 156;
    float x = _firstCategory;
    for (int i = 0; i < static_cast<int>(std::size(kCategories)); ++i) {
        Node* button = categoryButton(i);
        if (!button) continue;
        const auto category = static_cast<HallActivity::Category>(i);
        const bool used = std::ranges::count(_content.activities, category, &HallActivity::category) > 0;
        button->setVisible(used);
        button->setPosition({x, button->position().y});
        if (used) x += kDistance;
    }
}

void EventHall::setActivities(std::vector<HallActivity> activities) {
    // A page that has turned the touches off is paying a prize.
    if (!root() || isHiding() || !_touchable) return;
    // With the same ids in the same order the new list is not taken over, not even its titles or
    // news. Only a selected page that could not be made before is tried again.
    if (std::ranges::equal(activities, _content.activities, {}, &HallActivity::id, &HallActivity::id)) {
        if (_selected < _pages.size() && !_pages[_selected]) showPage();
        return;
    }
    const int shown = selected();
    std::map<int, NodeHandle> pages;
    for (size_t i = 0; i < _pages.size(); ++i) pages[_content.activities[i].id] = _pages[i];
    _content.activities = std::move(activities);
    const size_t count = _content.activities.size();
    _tabs.assign(count, {});
    _pages.assign(count, {});
    // Old indexes mean nothing in the new list, so nothing is selected until the loop finds the
    // activity shown before, and finds its page still there.
    _selected = count;
    for (size_t i = 0; i < count; ++i) {
        // Takes the page out of the map and leaves an empty handle behind, so the map ends up
        // holding only pages of activities that are gone, which are removed below.
        _pages[i] = std::exchange(pages[_content.activities[i].id], {});
        if (_content.activities[i].id == shown && _pages[i]) _selected = i;
    }
    for (const auto& [id, page] : pages) libUI::removeNode(page.get());
    if (count == 0) return hide();
    showCategories();
    // All tab handles were emptied above, so open lists the category anew. That is needed because
    // the old tabs' callbacks hold indexes into the old list. A page that was carried over and is
    // still selected stays as it is.
    open(_selected < count ? _selected : 0);
}

/// The hall is drawn for a device held sideways. It is turned before the first page is made, which takes the layout for
/// the window.
void EventHall::show(double delay) {
    if (isPortrait) {
        ScreenControl::getInstance().setScreenOrientation(false);
        place();
    }
    if (root() && !_content.activities.empty()) open(0);
    CreatorNode::show(delay);
}

/// In a window that is higher than the layout, the bars keep to its edges.
void EventHall::place() {
    CreatorNode::place();
    if (!root()) return;
    adaptBackground(&at("root.bg_node.bg"));
    const float rise = spareRoom({1280, 720}).height / 2;
    // Only the difference from the last rise is applied, so calling this again in the same window
    // moves nothing. If the spare height goes from 0 to 240, the rise is 120 and the upper parts
    // go up by 120; back at 0 they come down by 120.
    const Vec2 up{0, rise - std::exchange(_rise, rise)};
    const auto move = [](Node& node, Vec2 way) { node.setPosition(node.position() + way); };
    for (const char* top : {"root.nd_buttons", "root.left_tab_node", "root.close_btn"}) move(at(top), up);
    for (Node* bottom : {at("root.box_btn").parent(), &at("root.Panel_12_Copy")}) move(*bottom, up * -1);
    Node& column = at("root.left_tab_node.column");
    // The column has moved up with its parent, so it is moved back by the same amount and grows by
    // twice that, 240 in the example, to fill both the room above and below.
    column.setSize({column.size().width, column.size().height + 2 * up.y});
    move(column, up * -1);
}

void EventHall::leave() {
    if (_touchable) hide();
}

void EventHall::onClosing() {
    // The page learns that it is losing the focus before the screen turns back and the dialog
    // closes.
    focusPage(false);
    if (isPortrait) ScreenControl::getInstance().setScreenOrientation(true);
    CreatorNode::onClosing();
}

// ---- Tabs ----

void EventHall::select(int id) {
    // An id that is not in the list is ignored.
    const auto found = std::ranges::find(_content.activities, id, &HallActivity::id);
    if (root() && found != _content.activities.end()) open(static_cast<size_t>(found - _content.activities.begin()));
}

// Gives 0 when nothing is selected.
int EventHall::selected() const {
    return _selected < _content.activities.size() ? _content.activities[_selected].id : 0;
}

void EventHall::open(size_t activity) {
    // An empty handle means that the tab is not in the column now. showCategory removes the old
    // tabs without clearing _tabs, so this relies on a handle turning empty when its node is
    // removed.
    if (!_tabs[activity]) showCategory(_content.activities[activity].category);
    selectTab(activity);
    if (!_list || !_tabs[activity]) return;
    // Scrolls only as far as the tab is hidden.
    constexpr float kReach = kTabHeight / 2 + kTabMargin;
    const float middle = _tabs[activity]->position().y, lowest = kReach - middle;
    // Keeps the tab's middle at least 61 from both ends of the list. For a tab at 800 in a list
    // 500 high, the offset must lie between -739 and -361, which puts the tab between 61 and 439.
    // An offset of -500 stays, one of 0 becomes -361. The list must be at least 122 high, or the
    // limits would cross.
    _list->setOffset({0, std::clamp(_list->offset().y, lowest, lowest + _list->size().height - 2 * kReach)});
}

// The number is stored even if the tab is not in the column; addTab shows it when the category is
// listed.
void EventHall::setNews(int id, int news) {
    for (size_t i = 0; i < _content.activities.size(); ++i)
        if (_content.activities[i].id == id) _content.activities[i].news = news, showNews(i);
}

// Rebuilds the column for one category and disables that category's button, so the others remain
// to be tapped. It selects no tab; open does that afterwards.
void EventHall::showCategory(HallActivity::Category category) {
    for (int i = 0; i < static_cast<int>(std::size(kCategories)); ++i)
        if (auto* button = root()->item<Button>(std::string("nd_buttons.") + kCategories[i]))
            button->setEnabled(i != category);
    if (!_list) return;
    _list->inner().removeAllChildren();
    const auto count = std::ranges::count(_content.activities, category, &HallActivity::category);
    // Three tabs need 3 * 96 + 2 * 13 = 314. The content is never lower than the list, so a few
    // tabs start at the top instead of hanging at the bottom.
    const float height = std::max(_list->size().height, static_cast<float>(count) * kTabHeight + 2 * kTabMargin);
    _list->setInnerSize({_list->size().width, height});
    float y = height - kTabMargin - kTabHeight / 2;
    for (size_t i = 0; i < _content.activities.size(); ++i)
        if (_content.activities[i].category == category) {
            addTab(i, {kTabMiddle, y});
            y -= kTabHeight;
        }
    // The tabs are laid out from the top down, and the lowest offset brings the highest of them
    // into view.
    _list->setOffset(_list->minOffset());
    const bool scrolls = height > _list->size().height;
    libUI::setNodeVisible(root()->item("left_tab_node.arrow_top_btn"), scrolls);
    libUI::setNodeVisible(root()->item("left_tab_node.arrow_bottom_btn"), scrolls);
}

void EventHall::addTab(size_t activity, Vec2 at) {
    Node* tab = libUI::createCreatorNode(_list->inner(), "event_and_offer/ui/left_tab", 0, at);
    if (!tab) return;
    // Stored before the language callback is set up, since that callback and showNews both reach
    // the tab through this handle.
    _tabs[activity] = tab;
    libUI::setNodeVisible(tab->item("press_sp"), false);
    addTouchEvent(tab->item("tab_btn"), [this, activity] { selectTab(activity); });
    LanguageController::getInstance().updateLanguageByFunc(*tab, [this, activity](std::string_view) {
        const HallActivity& named = _content.activities[activity];
        nameTab(*_tabs[activity], activityNameKey(named.id, named.tid), named.title);
    });
    showNews(activity);
}

// Clears the place first, so repeated calls do not stack dots. A number of 0 or less leaves it
// empty, and a tab outside the column is skipped.
void EventHall::showNews(size_t activity) {
    Node* place = _tabs[activity] ? _tabs[activity]->item("red_node") : nullptr;
    if (!place) return;
    place->removeAllChildren();
    const int news = _content.activities[activity].news;
    if (news <= 0) return;
    if (Node* dot = libUI::createCreatorNode(*place, "event_and_offer/ui/nd_red"))
        libUI::updateCommonRedCount(dot->item("events_offers_img_02"), news);
}

void EventHall::selectTab(size_t activity) {
    for (size_t i = 0; i < _tabs.size(); ++i) {
        if (!_tabs[i]) continue;
        libUI::setNodeVisible(_tabs[i]->item("press_sp"), i == activity);
        libUI::setNodeVisible(_tabs[i]->item("normal_sp"), i != activity);
        // The selected tab is drawn above its neighbours, because its marker reaches beyond the
        // tab.
        _tabs[i]->setZOrder(i == activity);
    }
    showTip(false);
    // Tapping the selected tab again changes nothing, unless its page is still missing; then the
    // code goes on and tries to make it.
    if (activity == _selected && _pages[activity]) return;
    // Both this call and the hiding below work on the old selection, so they must come before
    // _selected changes.
    focusPage(false);
    if (_selected < _pages.size() && _pages[_selected]) _pages[_selected]->setVisible(false);
    _selected = activity;
    showPage();
}

// The top arrow passes -1, which lowers the offset by one tab height of 96 and brings tabs from
// above into view.
void EventHall::scrollBy(int tabs) {
    if (_list) _list->setOffset(_list->offset() + Vec2{0, static_cast<float>(tabs) * kTabHeight}, 0.2f);
}

// ---- The page ----

void EventHall::showPage() {
    Node* area = root()->item("activity_node.plContent");
    if (!area) return;
    // A reference into _pages, so the page made below is kept there for the next visit.
    NodeHandle& page = _pages[_selected];
    const HallActivity& activity = _content.activities[_selected];
    if (!page && activity.page)
        if (Own<Node> made = activity.page()) {
            page = area->addChild(std::move(made));
            page->setPosition(kPageMiddle);
        }
    // An activity may have no page yet. The picture that stands in for it is made once and
    // afterwards only shown or hidden.
    if (!page && !_waiting)
        _waiting = libUI::createSprite(*area, "event_and_offer/nopack/defualt_loading.png",
                                       {.position = {kPageMiddle.x, area->size().height / 2}});
    libUI::setNodeVisible(page.get(), true);
    if (_waiting) _waiting->setVisible(!page);
    focusPage(true);
}

// Tells the selected activity's page whether it is in front. Without a selection, a finished page
// or a focus function it does nothing, so callers need not check.
void EventHall::focusPage(bool shown) {
    if (_selected >= _pages.size() || !_pages[_selected]) return;
    if (const auto& focus = _content.activities[_selected].focus) focus(*_pages[_selected], shown);
}

// ---- The weekly box ----

void EventHall::setWeek(bool collected, double end) {
    _content.weekCollected = collected;
    _content.weekEnd = end;
    // Before the layout is loaded the values are only stored; loadControls shows them later.
    if (root()) showWeek();
}

void EventHall::showWeek() {
    constexpr double kWeek = 7 * 86400;
    // The end time is copied into the function, so a running countdown keeps the old end until
    // showWeek sets up a new one.
    const auto left = [end = _content.weekEnd] { return getTsLeftTime(end); };
    const bool waits = _content.weekCollected && left() > 0;
    libUI::setNodeVisible(root()->item("cd_disable_node"), waits);
    if (auto* box = root()->item<Button>("box_btn")) box->setEnabled(!waits);
    if (Node* place = root()->item("nd_progress")) {
        place->removeAllChildren();
        if (auto bar = libUI::createProgressBar("event_and_offer/nopack/eventoffer_bar01.png")) {
            // The bar fills as the week passes: with half of the 7 days left it stands at 100 * (1
            // - 0.5) = 50. When the box can be opened it is full.
            bar->setPercentage(waits ? static_cast<float>(100 * (1 - left() / kWeek)) : 100);
            place->addChild(std::move(bar));
        }
    }
    constexpr const char *kDay = "COMMON.x_day_uppercase", *kDays = "COMMON.x_days_uppercase";
    libUI::configLanguageCountDownFormat(root()->item("tip_node.left_label"), left, {}, kDay, kDays);
    if (waits)
        libUI::configLanguageCountDownFormat(
            root()->item("cd_disable_node.time_label"), left, [this] { showWeek(); }, kDay, kDays);
}

// Keeps _tip in step with what is visible, since the info buttons toggle by it. Selecting a tab
// closes the tip through here too.
void EventHall::showTip(bool shown) {
    _tip = shown;
    libUI::setNodeVisible(root()->item("tip_node"), shown);
    libUI::setNodeVisible(root()->item("info_node.pressed_sp"), shown);
    libUI::setNodeVisible(root()->item("info_node.normal_sp"), !shown);
}

}
