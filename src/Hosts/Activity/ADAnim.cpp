/*
 * Finds the decoration of an ad card and builds it from skeletons and button sprites. A type
 * number leads to a row of ADTypeConfig, whose names, together with the slot that is scheduled for
 * the activity, are the keys into data read once. Both getters resolve the skeleton paths before
 * they return; addADAnimH() and addADAnimV() put the result under a parent node.
 */
#include "src/Hosts/Activity/ADAnim.h"

#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/Activity/ScheduledSlots.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

struct AdType {
    int type;
    std::string_view activity, pathName;
};

// Each type stands here once, since findAdType() takes the first match. Activities may repeat:
// 41001 and 4100101 share one and differ in the path name.
constexpr AdType ADTypeConfig[] = {
    {8, "mega77", "mega77_v"},
    {10, "new_theme", "zorlex_theme_v"},
    {83, "theme_video", "new_theme_v"},
    {41001, "game_master_deal", "game_master_deal_v"},
    {42003, "badge_challenge_new_game", "badge_challenge_new_game_v"},
    {4100101, "game_master_deal", "game_master_deal_h"},
    {42007, "mega77_extend", "lobby_v"},
    {42008, "badge_challenge_new_game_extend", "lobby_v"},
    {42009, "badge_open_extend", "lobby_v"},
    {42010, "raffle_winner_new_extend", "lobby_v"},
    {42011, "ultimate_quest_extend", "lobby_v"},
};

const AdType* findAdType(int type) {
    const AdType* row = std::ranges::find(ADTypeConfig, type, &AdType::type);
    return row == std::end(ADTypeConfig) ? nullptr : row;
}

/// As a key of the data; empty without a slot.
std::string slotOfAd(const AdType& row) {
    const std::optional<int> themeId = scheduledSlots().getActivityThemeID(row.activity);
    return themeId ? std::to_string(*themeId) : std::string();
}

Value withSkeletonPaths(Value decoration) {
    Value skeletons = Value::list();
    for (const Value& entry : decoration["spine"].items()) {
        const Value& where = entry[0];
        // The data may give the id as a number or as text; the path lookup gets text either way.
        const std::string id = where[3].isNumber() ? std::to_string(where[3].asInt()) : where[3].asText();
        const std::string path = ActivityUtils::getActiveResPath_Anim(
            {where[0].asText(), where[1].asText(), where[2].asText(), id, where[4].asBool(), where[5].asBool()});
        if (path.empty()) continue;
        // The path parts in front give way to one finished path, and the rest keeps its index:
        // [[parts], 3] becomes [path, 3]. Entries without a path are dropped, so positions in the
        // list may shift.
        Value resolved = Value::list({path});
        for (size_t i = 1; i < entry.size(); ++i) resolved.push(entry[i]);
        skeletons.push(std::move(resolved));
    }
    decoration.set("spine", std::move(skeletons));
    return decoration;
}

/// Its buttons are pictures only: a tap reaches the card beneath.
void addAdDecoration(Node& parent, int adID, Vec2 at, libUI::Place buttonPlace) {
    Node& holder = *libUI::createNode(parent, {.position = at});
    const Value decoration = getADAnimConfig(adID);
    for (const Value& entry : decoration["spine"].items()) {
        const std::string path = entry[0].asText();
        // An entry without its .json file, or whose skeleton can't be created, is passed over and
        // the others still show.
        if (Own<Skeleton> skeleton = app().files().exists(path + ".json") ? Skeleton::create(path) : nullptr)
            holder.addChild(std::move(skeleton), static_cast<int>(entry[1].asInt()))->play("animation", true);
    }
    for (const Value& entry : decoration["btn"].items()) {
        if (!entry[1] || !app().files().exists(entry[0].text())) continue;
        libUI::Place place = buttonPlace;
        // The caller's place is the default: the entry's third element can replace z, and its
        // fourth the position.
        place.z = static_cast<int>(entry[2].asInt(place.z));
        if (const Value& point = entry[3])
            place.position = {static_cast<float>(point["x"].asNumber()), static_cast<float>(point["y"].asNumber())};
        libUI::createSprite(holder, entry[0].text(), place);
    }
}

}

const Value& ActiveADAnimConfig() {
    // Read at the first call and kept until the program ends, so callers may hold references into
    // it.
    static const Value kConfig = [] {
        DataPlace file("config/ad_animations");
        return Value(readData(file));
    }();
    return kConfig;
}

Value getADAnimConfig(int activeType) {
    const AdType* row = findAdType(activeType);
    if (!row) return {};
    const Value& decoration = ActiveADAnimConfig()[row->pathName][slotOfAd(*row)];
    return decoration.empty() ? Value() : withSkeletonPaths(decoration);
}

Value getADAnimConfigExtend(int activeType, std::string_view pathName, const Value& addData) {
    const AdType* row = findAdType(activeType);
    if (!row) return {};
    // The keys nest in another order than in getADAnimConfig(): slot, activity, path name. A
    // pathName that is given takes the place of the row's.
    const Value& stored =
        ActiveADAnimConfig()[slotOfAd(*row)][row->activity][pathName.empty() ? row->pathName : pathName];
    if (stored.empty()) return Value::map();

    Value decoration = withSkeletonPaths(stored);
    // addData has two forms. With a key and a value, that field is set in each record of "list":
    // key "n" and value 5 put n = 5 into all of them. Otherwise it is itself appended to both
    // "spine" and "list", after the paths were resolved, so a skeleton added this way must already
    // carry its finished path.
    if (addData.has("key") && !addData["value"].isNone()) {
        Value records = Value::list();
        for (Value record : stored["list"].items()) records.push(record.set(addData["key"].text(), addData["value"]));
        decoration.set("list", std::move(records));
    } else if (addData) {
        for (const char* list : {"spine", "list"}) decoration.edit(list).push(addData);
    }
    return decoration;
}

void addADAnimH(Node& parent, int adID) { addAdDecoration(parent, adID, {117, 233}, {.position = {0, -162}, .z = 2}); }

void addADAnimV(Node& parent, int adID, const std::function<Vec2(Vec2)>& pos_func) {
    // pos_func gets the origin and returns where the holder goes. It must be set, as calling an
    // empty std::function throws.
    addAdDecoration(parent, adID, pos_func({}), {.position = {0, -63}, .z = 1});
}

}
