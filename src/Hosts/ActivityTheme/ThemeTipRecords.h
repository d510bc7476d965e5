#pragma once
// Which bubbles have shown today. Three rules that know nothing of each other, all kept in the local settings.

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class ThemeTipRecords {
public:
    // An id's bubble shows in at most two visits to a slot per server day.
    bool isThemeTipCountEnable(std::string_view id) const;
    void updateThemeTipCount(std::string_view id);  ///< one visit counts once
    void startVisit() { _tipShowedId.clear(); }

    /// A key greets the player on entering once per server day. Returns false when it has, else records it.
    static bool claimFirstTip(std::string_view key);

    // On entering, each pop order shows once per day, and only when no waiting bubble of a lower order is due.
    struct TipShow {
        bool show;
        int order;
    };
    void addEnterThemeShowTip(std::string_view id);
    void setEnterThemeShowTipList(std::vector<std::string> ids) { _enterThemeShowList = std::move(ids); }
    const std::vector<std::string>& getEnterThemeShowTipList() const { return _enterThemeShowList; }
    void refreshEnterThemeKey();  ///< forgets the shown orders when none was recorded today
    TipShow getTipShow(std::string_view id) const;
    void refreshKey(int order);  ///< records the order as shown, and empties the waiting list

private:
    std::set<std::string, std::less<>> _tipShowedId;
    std::vector<std::string> _enterThemeShowList;
};

}
