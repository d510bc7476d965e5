/*
 * Shows one slot with a heart to tap, above a grid of the favourites. The dialog works on its own
 * copies: a tap flips isFavorite and redraws, while the shared list stays as it was. Closing calls
 * commit(), which compares the flag with the shared list and sends only a real difference. The
 * grid's list keeps this slot at the front all the time, and isFavorite decides whether that first
 * place is shown or skipped.
 */
#include "src/Systems/Favourites/ActivityThemeFavoriteDialog.h"

#include "engine/scene/Lists.h"
#include "src/Common/Rooms.h"
#include "src/Controllers/Lobby/ThemeIcon.h"
#include "src/Include/Screen.h"
#include "src/Model/Themes.h"
#include "src/Systems/Favourites/FavouriteThemes.h"
#include "src/UI/libUI.h"

namespace ravo {

namespace {

constexpr int kIconsInRow = 4;
constexpr Size kFavouriteRow{820, 200}, kFavouriteIcon{170, 186};
constexpr float kSentenceWidth = 500;

}

// The id is brought to its normal form first, because the shared list holds normal ids and the
// next member looks it up there.
ActivityThemeFavoriteDialog::ActivityThemeFavoriteDialog(const Value& data)
    : CreatorNode("slot/ui/theme_favorite"),
      themeid(getNormalThemeId(static_cast<int>(data["themeid"].asInt()))),
      isFavorite(FavouriteThemes::getInstance().contains(themeid)),
      allFavoriteThemes(FavouriteThemes::getInstance().getselfSelectedThemeData()) {
    // Taking the slot out before putting it in front leaves it there exactly once, favourite or
    // not. For slot 7, {3, 7, 9} becomes {7, 3, 9}, and {3, 9} becomes {7, 3, 9} too.
    std::erase(allFavoriteThemes, themeid);
    allFavoriteThemes.insert(allFavoriteThemes.begin(), themeid);
}

void ActivityThemeFavoriteDialog::loadControls() {
    at<Label>("root.node_desc.label_theme").setText(themeRow(themeid).name);
    at<Label>("root.node_desc.label_add").setText(LanguageText{"THEME_TIP.add_to_favorite", {1}}.text());
    libUI::updateThemeIconByType({.node = &at("root.node_now"), .themeId = themeid, .box = {120, 140}});
    refreshFavoriteIcon();
    initFavoriteItems();
    onTap("root.favorite_node.btn_favorite", [this] { toggle(); });
}

void ActivityThemeFavoriteDialog::place() {
    constexpr float kUprightScale = 0.8f;
    CreatorNode::place();
    // Set after the base class has placed the dialog, so that this scale is the one that stays.
    if (isPortrait) node().setScale(SHRINKSCALE_H() * kUprightScale);
}

void ActivityThemeFavoriteDialog::initFavoriteItems() {
    Node& place = at("root.node_list");
    // Rounds up: 5 slots make (5 + 3) / 4 = 2 rows. This slot is counted even while it isn't a
    // favourite, so the number of rows holds for both states of the heart and a reload needs no
    // new source.
    const int rows = (static_cast<int>(allFavoriteThemes.size()) + kIconsInRow - 1) / kIconsInRow;
    TableView::Source source{.count = [rows] { return rows; },
                             .cellSize = [](int) { return kFavouriteRow; },
                             .fill = [this](Node& row, int index) { displayThemeItem(row, index * kIconsInRow); }};
    _grid = place.addChild(std::make_unique<TableView>(place.size(), Direction::Vertical, std::move(source)));
}

void ActivityThemeFavoriteDialog::displayThemeItem(Node& row, int firstIndex) const {
    // Without this, filling a row again after a tap would put new icons over the old ones.
    row.removeAllChildren();
    for (int column = 0; column < kIconsInRow; ++column) {
        const auto theme = getThemeidByIndex(firstIndex + column);
        // Indices only grow along the row, so the first one past the end leaves the rest of the
        // row empty.
        if (!theme) return;
        // The middle of the column: with 820 / 4 = 205 for each, the icons stand at 102.5, 307.5,
        // 512.5 and 717.5.
        const float x = (static_cast<float>(column) + 0.5f) * kFavouriteRow.width / kIconsInRow;
        Node* item = libUI::createNode(row, {.position = {x, kFavouriteRow.height / 2}});
        item->setName("item_" + std::to_string(column + 1));
        libUI::updateThemeIconByType({.node = item, .themeId = *theme, .withName = true, .box = kFavouriteIcon});
    }
}

// While this slot isn't a favourite, its first place is skipped. With {7, 3, 9}, index 0 gives 7
// for a favourite and 3 otherwise. Past the end there is no id.
std::optional<int> ActivityThemeFavoriteDialog::getThemeidByIndex(int index) const {
    const auto place = static_cast<size_t>(isFavorite ? index : index + 1);
    if (place >= allFavoriteThemes.size()) return {};
    return allFavoriteThemes[place];
}

void ActivityThemeFavoriteDialog::refreshFavoriteIcon() {
    at("root.favorite_node.img_favorite").setVisible(isFavorite);
    at("root.favorite_node.img_not_favorite").setVisible(!isFavorite);
    at("root.node_desc.label_add").setVisible(!isFavorite);
    // The hint shows when the grid is empty, which takes both no other favourite and this slot not
    // being one.
    at("root.hint").setVisible(!getThemeidByIndex(0));
    const LanguageText after = isFavorite ? LanguageText{"THEME_TIP.already_in_your_favorites"}
                                          : LanguageText{"THEME_TIP.add_to_favorite", {3}};
    at<Label>("root.node_desc.label_favorite").setText(after.text());
    // Comes last, because the children's widths and visibility have to be settled before they are
    // lined up.
    libUI::adaptChildrenHorizontally(&at("root.node_desc"), {.maxWidth = kSentenceWidth, .gap = 8});
}

// The flag has to change first: both the icons and the reloaded grid read it.
void ActivityThemeFavoriteDialog::toggle() {
    isFavorite = !isFavorite;
    refreshFavoriteIcon();
    _grid->reloadData();
    Node& sparkles = at("root.favorite_node.spine_favorite");
    // Old sparkles go at every tap, so quick taps don't pile them up and a slot taken out shows
    // none.
    sparkles.removeAllChildren();
    if (isFavorite) addSpineAnimation(&sparkles, "kit/spines/sparkle/spine");
}

// Two taps cancel out and send nothing. The change has to be noted before the sending, which takes
// only what is noted.
void ActivityThemeFavoriteDialog::commit() {
    FavouriteThemes& favourites = FavouriteThemes::getInstance();
    if (isFavorite == favourites.contains(themeid)) return;
    favourites.refreshSelectedThemeData(themeid, isFavorite);
    favourites.sendSelectFavouriteTheme();
}

void ActivityThemeFavoriteDialog::onClosing() {
    commit();
    CreatorNode::onClosing();
}

}
