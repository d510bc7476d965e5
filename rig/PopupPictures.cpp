/*
 * Opens popups one after another in a playthrough and takes a picture of each. save() gathers the
 * keys that match the pattern, walks the server's calendar day by day, and draws the keys whose
 * activity runs that day. With a pattern, keys that are left over are drawn at the end, with the
 * calendar off and the activities switched on by order. Faults of the steps are joined into one
 * text and do not stop the run.
 */
#include "rig/PopupPictures.h"

#include "rig/PopupSteps.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

#include <regex>
#include <set>

namespace ravo {

namespace {

/// The one that the popup key begins with; the longest where several do.
const ActivityConfigEntry* activityOf(std::string_view key) {
    // With activities "wheel" and "wheel_gold", the key "wheel_gold_popup" belongs to the second.
    // It stays null when no name fits.
    const ActivityConfigEntry* owner = nullptr;
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (key.starts_with(entry.name) && (!owner || entry.name.size() > owner->name.size())) owner = &entry;
    return owner;
}

std::set<std::string> keysOfPopups(const std::string& pattern) {
    std::set<std::string> keys;
    // An empty pattern matches every key; one that is no valid expression throws std::regex_error.
    const std::regex wanted(pattern);
    const auto add = [&](const std::string& key) {
        // A match anywhere in the key is enough: "sale" finds "big_sale_popup". The set keeps a
        // key once, even if both loops below offer it.
        if (std::regex_search(key, wanted)) keys.insert(key);
    };
    for (const auto& [key, row] : PlainRows::getInstance().rows()) add(key);
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
        if (entry.id() > 0) add(entry.name + "_popup");
    return keys;
}

/// A festival's `tid` names its skin.
std::string orderForPictures(const ActivityConfigEntry& entry) {
    constexpr int kSlot = 102;
    std::string order = fmt::format("server activity on {} store_bonus=200 emerald_bonus=100", entry.name);
    // Festivals are settled first, so one with the motif "slot" still gets tid=1.
    if (checkIsAcFestival(entry.download_type)) return order + " tid=1";
    return entry.look.motif == "slot" ? fmt::format("{} tid={}", order, kSlot) : order;
}

/// What the openers of prizes and results hand over.
Value dataForPictures() {
    const Value prize = Value::map({{"coins", 1'200'000}, {"chips", 50}});
    Value data = Value::map({{"delay", 0}, {"coins", 1'200'000}, {"chips", 50}, {"index", 1}});
    for (const char* field : {"prize", "prize_data", "prize_info", "rewardInfo"}) data.set(field, prize);
    for (const char* count : {"diff_count", "ticket", "multiple", "points"}) data.set(count, 5);
    data.set("item_data", Value::map({{"prize", prize}})).set("reward_index", 1);
    data.set("wheel_list", Value::list({2, 3, 5, 10})).set("win_index", 1);
    const Value wheel = Value::list({600'000, 900'000, 1'200'000, 1'800'000, 2'400'000, 3'000'000});
    data.set("spinup", Value::map({{"wheel", wheel}}));
    data.set("spinup_item",
             Value::map({{"item_id", 1}, {"price", 4.99}, {"coins", 3'000'000}, {"level", 1}, {"wheel", wheel}}));
    return data.set("boost_ratio", 50).set("max_bet", 10'000).set("limit_times", 20);
}

}

std::string PopupPictures::save(const GameOptions& options, const std::string& folder) const {
    Playthrough playthrough(options, folder);
    Journey& journey = playthrough.journey();
    app().frame();  // the features load, and name their activities
    // Has to follow that first frame, since the activities' keys are read from the registry.
    std::set<std::string> waiting = keysOfPopups(pattern);
    std::string faults;
    size_t pictures = 0;

    const auto logIn = [&] {
        faults += journey.steps({"relogin", "close popups"});
        if (!language.empty()) faults += journey.step("language " + language);
        // Turns only while the orientation differs from the wanted one, so a later login does not
        // turn the screen back.
        if (portrait != ScreenControl::getInstance().isPortrait) faults += journey.step("turn");
    };
    const auto draw = [&](const std::string& key) {
        popups().popupDialogDirectly(key, dataForPictures());
        app().play(1);
        // A popup that did not open adds no fault here; it is just not counted.
        if (Dialog* dialog = popups().getDialog(key)) {
            faults += journey.step("picture " + key);
            dialog->hide();
            ++pictures;
        }
        app().play(0.5);
        // Whatever is still in front, or came after it, would cover the next picture.
        if (frontDialog()) faults += journey.step("close popups");
    };

    faults += journey.steps({"server on all", "server off daily_prize", "server level 30"});
    for (int day = 0; day < server::Calendar::kRotationDays; ++day) {
        // The day's keys are gathered first because drawing erases them from `waiting`, which must
        // not happen while a loop walks over it.
        std::vector<std::string> ofToday;
        // Keys that belong to no activity are passed over on every day and so stay in `waiting`.
        for (const std::string& key : waiting)
            if (const ActivityConfigEntry* activity = activityOf(key))
                if (playthrough.server().calendar().find(activity->name)) ofToday.push_back(key);
        if (!ofToday.empty()) logIn();
        for (const std::string& key : ofToday) {
            draw(key);
            waiting.erase(key);
        }
        // One day in seconds. The client learns of it too, through the keep-alive that this step
        // sends.
        faults += journey.step("server clock 86400");
    }
    // An empty pattern asks for the rotation alone, so what the calendar never had is left out.
    if (!pattern.empty() && !waiting.empty()) {
        faults += journey.step("server off calendar");
        // The orders come before the login, so that the client logs in with all of these
        // activities already running.
        for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
            if (entry.id() > 0) faults += journey.step(orderForPictures(entry));
        logIn();
        for (const std::string& key : waiting) draw(key);
    }
    return pictures > 0 ? faults : "no such popup could be opened";
}

}
