/*
 * Lays out the lobby: a hall picture, a scrolling table of slot and activity cards, and the
 * footer. All sizes derive from the window, with one row of cards when it is wide and two when it
 * is upright, so place() runs again on each window change. Cards share one running index in which
 * activities stand before and after the slots; activityAt() splits it, and the table's columns
 * group it by rowCount(). Other code asks for a redraw through the builders registered with
 * screenRefresh().
 */
#include "src/Controllers/Lobby/View/LobbyView.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "src/Common/GameScene.h"
#include "src/Common/Touch.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/View/ASetFooterNode.h"
#include "src/Controllers/Lobby/View/Header.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Include/Screen.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"
#include "src/UI/Adapt.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/PopupController.h"
#include "src/UI/TouchEvents.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr float kHeader = 84, kFooter = 104;
constexpr Size kCard{250, 340};
constexpr float kCardGap = 26, kAroundCards = 140;
constexpr Vec2 kFarEnd{780, 420};  // of the hall, in its picture
constexpr float kNameWidth = 205;

/// A desktop window can be dragged upright without the device being turned.
bool isWindowUpright() { return app().view().size().width < app().view().size().height; }

/// Two rows stand in an upright window, and two slots beside each other.
int rowCount() { return isWindowUpright() ? 2 : 1; }
// Half the window for each card, less the gap: a window 600 wide gives (300 - 26) / 250 = 1.096.
float uprightCardScale() { return (app().view().size().width / 2 - kCardGap) / kCard.width; }

/// The rows fill the room between header and footer, and their cards grow with it.
float rowHeight() {
    // In one row the cards get all the height that header and footer leave.
    if (!isWindowUpright()) return FRAME_HEIGHT() - (kHeader + kFooter) * HEADER_FOOTER_SCALE_H();
    const float room = app().view().size().height - (kHeader + kFooter) * wideBarScale();
    // Half the room, but no more than the widest possible card needs. In a window of 600 by 1200
    // with bars at 0.5, half the room is 553 and the card needs 340 * 1.096 + 140, about 513, so
    // 513 it is.
    return std::min(room / 2, kCard.height * uprightCardScale() + kAroundCards);
}
float cardScale() {
    // The height decides alone here: a row of 480 gives (480 - 140) / 340 = 1.
    if (!isWindowUpright()) return (rowHeight() - kAroundCards) / kCard.height;
    // In a low window the height limits the card instead: a row of 403 allows (403 - 70) / 340,
    // about 0.98, even if the width allows 1.5. rowHeight() may not call cardScale() in turn, or
    // the two would never return.
    return std::min(uprightCardScale(), (rowHeight() - kAroundCards / 2) / kCard.height);
}
Size cellSize() { return {kCard.width * cardScale() + kCardGap, rowHeight()}; }
// Makes an activity card one gap taller than a slot's: at card scale 1 it stands 366 high,
// whatever its own design size.
float activityScale() { return cardScale() * (kCard.height + kCardGap) / LobbyRow::kCardSize.height; }
Size activityCellSize() { return {LobbyRow::kCardSize.width * activityScale() + kCardGap, rowHeight()}; }
int slotCount() { return static_cast<int>(LobbyThemeControl::getInstance().getThemeInfo().size()); }

}

LobbyView::LobbyView() {
    setName("lobby");
    app().frames().loadSheet("lobby/textures/lobby.plist");
    const std::string& ofTheDay = User::getInstance().getLobbyBg();
    auto hall = ofTheDay.empty() ? nullptr : Sprite::create(ofTheDay);
    // If the picture of the day can't be loaded, the standard one is tried, and after that an
    // empty sprite: _hall is used below without a check.
    if (!hall) hall = Sprite::create("lobby/nopack/lobby_bg.png");
    _hall = addChild(hall ? std::move(hall) : std::make_unique<Sprite>(nullptr));

    if (auto light = Skeleton::create("commonpics/spines/light_ring/spine")) {
        light->play("animation", true);
        light->setPosition(kFarEnd);
        light->setScale(3);
        light->setOpacity(120);
        // As a child of the hall the light keeps its spot in the picture when the background is
        // fitted to the window.
        _hall->addChild(std::move(light));
    }

    // Comes before the table, whose count and cell sizes depend on the activities.
    listActivities();
    _cards = addChild(
        std::make_unique<TableView>(Size{}, Direction::Horizontal,  // place() gives it its size, and its cells
                                    TableView::Source{
                                        .count = [this] { return (cardCount() + rowCount() - 1) / rowCount(); },
                                        .cellSize = [this](int column) { return columnSize(column); },
                                        .fill = [this](Node& cell, int column) { fillColumn(cell, column); },
                                    }));
    _cards->setName("cards");

    auto bar = Scale9Sprite::create("#lobby/textures/lobby/footer_bar.png", {100, 40, 1360, 4});
    _bar = addChild(bar ? std::move(bar) : std::make_unique<Scale9Sprite>(nullptr, Rect{}));
    _bar->setAnchor({0.5f, 0});
    _footer = addChild(Node::create());
    _footer->setName("footer");
    // Needs all the nodes made above, and gives the table its first real size.
    place();
    onWindowChanged(*this, [this] { place(); });
    // The builders are kept outside this node. The handle lets a call that comes after the view
    // has gone do nothing.
    const Handle<LobbyView> view(this);
    screenRefresh().setBuilder(ScreenPart::Cards, [view] {
        if (view) view->refreshCards();
    });
    screenRefresh().setBuilder(ScreenPart::Footer, [view] {
        if (view) view->refreshFooter();
    });
    screenRefresh().setBuilder(ScreenPart::FooterBadges, [view] {
        if (view) view->refreshBadges();
    });
    addKeyboardEvent(this, [] { popups().popupDialogDirectly("exit"); }, {.onetimeonly = false});
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::LOBBY::SHOW_GAME_MASTER_SIDER, [this](const Value&) { scrollToGameMasters(); }, this);
}

/// Everything comes to its place: the cards one after the other.
void LobbyView::entered() {
    constexpr float kDelay = 0.1f, kEach = 0.07f;
    // Card 0 starts after 0.1 seconds, card 3 after 0.31. A card that is not drawn is passed on as
    // null.
    for (int i = 0; i < cardCount(); ++i) libUI::nodePopupAction(drawnCard(i), kDelay + kEach * static_cast<float>(i));
    for (Node* part : {static_cast<Node*>(_bar.get()), _footer.get()}) slideIn(*part, {0, -kFooter});
}

void LobbyView::place() {
    const float scale = wideBarScale(), width = app().view().size().width;
    adaptBackground(_hall.get());
    placeCards();
    _bar->setScale(scale);
    // The bar itself is scaled, so its width is divided by the scale to span the window, with 4
    // units to spare.
    _bar->setSize({width / scale + 4, kFooter});
    _bar->setPosition({width / 2, 0});
    _footer->setScale(scale);
    _footer->setPosition({width / 2, 0});
    refreshFooter();
}

// ---- Cards ----

void LobbyView::listActivities() {
    LobbyRow row = LobbyThemeControl::getInstance().activityRow();
    _activities = std::move(row.places);
    // The old watch goes with the list it was made for; otherwise both would stay in the view. A
    // row without a watch leaves the handle empty.
    libUI::removeNode(_activityWatch.get());
    _activityWatch = row.watch ? addChild(std::move(row.watch)) : nullptr;
}

/// Cards that do not fill the window stand in its middle.
void LobbyView::placeCards() {
    const Size window = app().view().size();
    float length = 0;
    // Steps from column to column: the index moves on by a whole column of cards each time.
    for (int i = 0; i < cardCount(); i += rowCount()) length += columnSize(i / rowCount()).width;
    // A longer row is cut to the window and scrolls. Without any cards the table takes the whole
    // width.
    const float width = length > 0 ? std::min(length, window.width) : window.width;
    const float height = rowHeight() * static_cast<float>(rowCount());
    // The footer is 20 units higher than the header, so the middle of the free room lies 10 units,
    // times the bar scale, above the window's middle.
    _cards->setPosition(
        {(window.width - width) / 2, (window.height - height + (kFooter - kHeader) * wideBarScale()) / 2});
    _cards->setSize({width, height});  // draws the cells anew
}

int LobbyView::cardCount() const { return slotCount() + static_cast<int>(_activities.size()); }

Size LobbyView::cardSize(int index) const { return activityAt(index) ? activityCellSize() : cellSize(); }

Size LobbyView::columnSize(int column) const {
    Size size{0, rowHeight() * static_cast<float>(rowCount())};
    // A column is as wide as its widest card, since slots and activities may share one. The last
    // column may hold fewer cards than there are rows.
    for (int index = column * rowCount(); index < std::min((column + 1) * rowCount(), cardCount()); ++index)
        size.width = std::max(size.width, cardSize(index).width);
    return size;
}

void LobbyView::fillColumn(Node& column, int number) const {
    // With five cards in two rows, column 2 begins at card 4 and holds just that one. The cell may
    // come from another column, so its children are first brought to this number.
    const int first = number * rowCount(), count = std::min(rowCount(), cardCount() - first);
    while (std::ssize(column.children()) > count) column.children().back()->removeFromParent();
    while (std::ssize(column.children()) < count) column.addChild(Node::create());
    const Size size = columnSize(number);
    for (int row = 0; row < count; ++row) {
        Node& cell = *column.children()[row];
        fillCell(cell, first + row);
        cell.setAnchor({});
        // Rows count from the top while y grows upward: with rows of 400 in a column of 800 they
        // stand at 400 and 0. Narrower cards are centred.
        cell.setPosition(
            {(size.width - cell.size().width) / 2, size.height - rowHeight() * static_cast<float>(row + 1)});
    }
}

/// In a window that has just turned there may be other rows than the cards have been drawn in.
Node* LobbyView::drawnCard(int index) const {
    // Only columns that the table has drawn at the moment have a cell, so callers must expect
    // null.
    const Node* column = _cards->cellAtIndex(index / rowCount());
    const int row = index % rowCount();
    return column && row < std::ssize(column->children()) ? column->children()[row]->childByName("card") : nullptr;
}

int LobbyView::placesAhead() const {
    constexpr size_t kMostAhead = 2;  // more would push the slots off the first screen
    return static_cast<int>(std::min(_activities.size(), kMostAhead));
}

const LobbyRow::Place* LobbyView::activityAt(int index) const {
    // With five activities and ten slots, indices 0 and 1 are the first two activities, 2 to 11
    // the slots, and 12 to 14 the other three activities, as 12 - 10 = 2. An index past the end
    // gives null, just as a slot does.
    const int ahead = placesAhead();
    if (index >= ahead && index < ahead + slotCount()) return nullptr;
    const int place = index < ahead ? index : index - slotCount();
    return place < std::ssize(_activities) ? &_activities[place] : nullptr;
}

void LobbyView::fillCell(Node& cell, int index) const {
    const LobbyRow::Place* activity = activityAt(index);
    // A slot's layout is kept when its cell is used again, and fillCard() only changes what it
    // shows. An activity's card is made anew each time.
    if (activity || !cell.item("card.root")) {
        cell.removeAllChildren();
        Node* card = cell.addChild(Node::create());
        card->setName("card");
        if (!activity) CreatorUITools::getInstance().createUi("lobby/ui/theme_card", *card);
    }
    // The slots begin after the leading activities, so their number is taken off: with two ahead,
    // index 2 is the first slot.
    if (!activity) return fillCard(cell, LobbyThemeControl::getInstance().getThemeInfo().at(index - placesAhead()));

    cell.setName("activity");
    cell.setSize(activityCellSize());
    Node& card = *cell.childByName("card");
    card.setScale(activityScale());
    card.setPosition(activityCellSize().center());
    card.addChild(activity->make());
}

// The card may have shown another slot before, so whatever depends on the slot is set in both
// directions, for open and for locked.
void LobbyView::fillCard(Node& cell, const LobbyTheme& theme) const {
    cell.setName(fmt::format("theme_{}", theme.theme_id));
    cell.setSize(cellSize());
    Node& card = *cell.childByName("card");
    card.setScale(cardScale());
    card.setPosition(cellSize().center());
    const ThemeRow& row = themeRow(theme.theme_id);
    const bool open = LobbyThemeControl::getInstance().isThemeOpen(theme.theme_id);

    if (auto* picture = card.item<Sprite>("root.picture")) picture->setImage(row.picture());
    if (auto* name = card.item<Label>("root.label_name")) {
        name->setText(row.name);
        // The limit applies to the name just set, so this has to follow setText().
        shrinkLabel(name, kNameWidth, 1);
    }
    libUI::setNodeVisible(card.item("root.shade"), !open);
    libUI::setNodeVisible(card.item("root.lock"), !open);
    LobbyThemeControl::getInstance().drawCardParts(card, theme.theme_id, open);
    if (auto* sparkle = card.item<Skeleton>("root.sparkle")) {
        sparkle->setVisible(open);
        // The id picks one of four speeds, from 0.55 to 0.91, so neighbours with different
        // remainders drift apart.
        sparkle->setTimeScale(0.55f + 0.12f * static_cast<float>(theme.theme_id % 4));  // each card in its own time
    }
    ctorUIComponent<LanguageLabel>(card.item("root.lock.label"))
        .setOriginMaxWidth(kNameWidth)
        .setStringConfig({"LOBBY.header_level", {theme.level}});
    addTouchEventZoom(card.item("root.btn"),
                      [id = theme.theme_id] { LobbyThemeControl::getInstance().clickLobbyTheme(id, "lobby"); }, 1.04f,
                      {&card});
}

void LobbyView::refreshCards() {
    // The new list has to be there before placeCards() measures the columns and has the cells
    // drawn.
    listActivities();
    placeCards();
}

// The light way to refresh: it touches only the parts on slot cards that are drawn, and leaves
// layout and scroll position alone. Cards drawn later get theirs in fillCard().
void LobbyView::refreshCardParts() {
    const LobbyThemeControl& themes = LobbyThemeControl::getInstance();
    for (int index = 0; index < cardCount(); ++index) {
        Node* card = activityAt(index) ? nullptr : drawnCard(index);
        // getThemeId() counts from 1: with two activities ahead, index 2 asks for slot 1.
        const int id = themes.getThemeId(index - placesAhead() + 1);
        if (card) themes.drawCardParts(*card, id, themes.isThemeOpen(id));
    }
}

bool LobbyView::scrollToActivity(int id) {
    for (int index = 0; index < cardCount(); ++index) {
        const LobbyRow::Place* place = activityAt(index);
        if (!place || place->id != id) continue;
        // The table scrolls by columns, so the card's index is divided by the rows. False at the
        // end tells the caller that no such activity is in the row.
        _cards->scrollToIndex(index / rowCount());
        return true;
    }
    return false;
}

void LobbyView::scrollTo(int themeId) {
    const std::vector<int> ids = LobbyThemeControl::getInstance().getThemeIds();
    // An unknown slot leaves the table where it is. With two activities ahead, the third slot has
    // index 4, which is column 2 in two rows and column 4 in one.
    if (const auto found = std::ranges::find(ids, themeId); found != ids.end())
        _cards->scrollToIndex((placesAhead() + static_cast<int>(found - ids.begin())) / rowCount(), 0.3f);
}

/// This lobby has no list of them. Where no slot is marked, all are meant.
void LobbyView::scrollToGameMasters() {
    const LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    const std::vector<int> ids = lobby.getThemeIds();
    const auto marked = std::ranges::find_if(ids, [&lobby](int id) { return lobby.getIsGameMasterThemeId(id); });
    scrollTo(marked != ids.end() ? *marked : lobby.getThemeId(1));
}

// ---- Footer ----

static Own<Node> makeFooterNode(const FooterEntry& entry) {
    // The group's entry needs the node that can open a bubble; the others get the plain one.
    if (entry.id == LobbyFooterControl::kASetId) return std::make_unique<ASetFooterNode>();
    return std::make_unique<FooterEntryNode>(entry);
}

void LobbyView::refreshFooter() {
    constexpr float kEntryWidth = 156;  // the widest title and a gap; a crowded footer shrinks its entries
    // Has to be read before the children go, because the open bubble goes with them.
    const bool bubbleWasShown = aSetNode() && aSetNode()->isBubbleShown();
    _footer->removeAllChildren();
    const auto entries = LobbyFooterControl::getInstance().shown();
    // An empty footer counts as one entry, which avoids a division by zero.
    const float room = DESIGN_WIDTH * HEADER_FOOTER_RATE_H() / static_cast<float>(std::max<size_t>(entries.size(), 1));
    for (size_t i = 0; i < entries.size(); ++i) {
        Node* entry = _footer->addChild(makeFooterNode(*entries[i]));
        // Spreads the entries evenly around the middle: four of them stand at -1.5, -0.5, 0.5 and
        // 1.5 times the room.
        entry->setPosition({(static_cast<float>(i) + 0.5f - static_cast<float>(entries.size()) / 2) * room, 0});
        // A room of 117 shrinks an entry to 117 / 156 = 0.75; it is never enlarged.
        entry->setScale(std::min(1.f, room / kEntryWidth));
    }
    // Asked again, since the new row may no longer have the group's button.
    if (bubbleWasShown && aSetNode()) aSetNode()->showSetBubble(true);
}

void LobbyView::refreshBadges() {
    for (const auto& child : _footer->children())
        if (auto* entry = dynamic_cast<FooterEntryNode*>(child.get())) entry->refresh();
}

Node* LobbyView::footerEntry(std::string_view key) const {
    if (Node* inRow = _footer->childByName(key)) return inRow;
    // An entry missing from the row may stand in the bubble. memberEntry() builds that if need be,
    // so even this lookup can create nodes.
    return aSetNode() ? aSetNode()->memberEntry(key) : nullptr;
}

ASetFooterNode* LobbyView::aSetNode() const {
    // Null both when no child has this name and when it is of another type.
    return dynamic_cast<ASetFooterNode*>(_footer->childByName(ASetFooterNode::entry().key));
}

void slideIn(Node& node, Vec2 from) {
    constexpr float kSeconds = 0.4f;
    Vec2 place = node.position();
    // Comes before the action is made, whose capture reads the position back into left as the last
    // one set here.
    node.setPosition(place + from);
    node.run(action::tween(kSeconds, [from, place, left = node.position()](Node& each, float way) mutable {
                 // If something else, such as place(), has moved the node since the last step, its
                 // new position becomes the goal. Moved to x = 400 halfway in, it goes on from 400
                 // plus half the offset, and at the end stands exactly on its place.
                 if (each.position() != left) place = each.position();
                 left = place + from * (1 - way);
                 each.setPosition(left);
             }).eased(ease::sineOut()));
}

LobbyView* lobbyView() {
    // The name is the one that the LobbyView constructor sets. Outside the lobby, or with another
    // kind of node there, the answer is null.
    return isInLobby() ? dynamic_cast<LobbyView*>(scene()->layer().childByName("lobby")) : nullptr;
}

}
