#pragma once
// The packages of the daily slot and of the pachinko's loading screen, and the dialogs that each brings.

#include "src/Hosts/FeatureController.h"
#include "src/UI/PopupController.h"

namespace ravo {

class GameController : public FeatureController {
public:
    using DialogClass = Own<Dialog> (*)(const PopupData& data);
    struct Entry {
        std::string_view name;  ///< empty: any
        DialogClass make;
    };
    GameController(std::vector<std::string> keys, std::vector<Entry> dialogs)
        : _keys(std::move(keys)), _dialogs(std::move(dialogs)) {}

    static GameController& wheel();
    static GameController& wheelLoading();
    static GameController& pachinkoLoading();

    std::vector<Package> getResource() const override;
    DialogClass getActivityClassByName(std::string_view name) const;  ///< nullptr for a name that it lacks
    Popup popupOf(std::string_view name) const;

private:
    std::vector<std::string> _keys;  // its own first
    std::vector<Entry> _dialogs;
};

void addDailyGamePopups();

}
