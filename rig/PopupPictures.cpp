#include "rig/PopupPictures.h"

#include "rig/PopupSteps.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/UI/PopupController.h"

#include <regex>
#include <set>

namespace ravo {

namespace {

constexpr int kSlot = 102;

/// A festival's `tid` names its skin.
std::string orderForPictures(const ActivityConfigEntry& entry) {
    const int tid = checkIsAcFestival(entry.download_type) ? 1 : kSlot;
    return fmt::format("server activity on {} tid={} store_bonus=200 emerald_bonus=100", entry.name, tid);
}

std::set<std::string> keysOfPopups() {
    std::set<std::string> keys;
    for (const auto& [key, row] : PlainRows::getInstance().rows()) keys.insert(key);
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (entry.id() > 0) keys.insert(entry.name + "_popup");
    return keys;
}

}

std::string PopupPictures::save(const GameOptions& options, const std::string& folder) const {
    Playthrough playthrough(options, folder);
    Journey& journey = playthrough.journey();
    app().frame();  // the features load, and name their activities
    std::vector<std::string> steps{"server on all", "server off calendar daily_prize", "server level 30"};
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (entry.id() > 0) steps.push_back(orderForPictures(entry));
    steps.insert(steps.end(), {"login", "close popups"});
    if (!language.empty()) steps.push_back("language " + language);
    if (portrait) steps.push_back("turn");
    if (std::string fault = journey.steps(steps); !fault.empty()) return fault;

    std::string faults;
    int pictures = 0;
    const std::regex wanted(pattern);
    for (const std::string& key : keysOfPopups()) {
        if (!std::regex_search(key, wanted)) continue;
        popups().popupDialogDirectly(key, Value::map({{"delay", 0}}));
        app().play(1);
        if (Dialog* dialog = popups().getDialog(key)) {
            faults += journey.step("picture " + key);
            dialog->hide();
            ++pictures;
        }
        app().play(0.5);
        if (frontDialog()) faults += journey.step("close popups");
    }
    return pictures > 0 ? faults : "no such popup could be opened";
}

}
