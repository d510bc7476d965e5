#pragma once
// Makes the slot that is played a favourite, or takes it out, above a grid of all favourites. Data: {themeid}.
// The change counts when the dialog closes.

#include "src/UI/CreatorNode.h"

namespace ravo {

class TableView;

class ActivityThemeFavoriteDialog : public CreatorNode {
public:
    explicit ActivityThemeFavoriteDialog(const Value& data);
    void loadControls() override;
    void place() override;

private:
    void initFavoriteItems();
    void displayThemeItem(Node& row, int firstIndex) const;
    std::optional<int> getThemeidByIndex(int index) const;  ///< from 0
    void refreshFavoriteIcon();
    void toggle();
    void commit();
    void onClosing() override;

    int themeid;
    bool isFavorite;
    std::vector<int> allFavoriteThemes;  // this slot first, favourite or not
    Handle<TableView> _grid;
};

}
