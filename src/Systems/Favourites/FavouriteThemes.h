#pragma once
// The player's favourite slots. The list comes with the login; a change counts at once and is sent until it arrives.

#include "engine/App.h"
#include "engine/scene/Node.h"

namespace ravo {

class FavouriteThemes : public Single<FavouriteThemes> {
public:
    const std::vector<int>& getselfSelectedThemeData() const { return _themes; }  ///< normal ids, the latest first
    bool contains(int themeId) const;
    void onLogin(const Value& reply);

    void refreshSelectedThemeData(int tid, bool add);  ///< changes the list, and notes the change
    void sendSelectFavouriteTheme();                   ///< the noted changes

private:
    std::vector<int> _themes;
    Value _pending = Value::list();  // of {tid, act}
};

void addFavouriteButton(Node& header, Vec2 position);  ///< opens the dialog for the slot that is played
void loadFavourites();

}
