/*
 * Turns short resource names into paths, looked up first in the current season's folder and then
 * in the common one. The private find() makes that choice for the path getters, and getResPath()
 * picks a getter by the type of a table entry, so that updateRes() can put the entry on a node.
 * The table is built on first use and again when the season or the download state changes. A
 * returned path is no proof that its file exists, because find() does not check the common folder.
 */
#include "src/Systems/AroundTheWorld/SeasonResources.h"

#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Config.h"
#include "src/Common/Music.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

constexpr const char* kAtwCommonFolder = "around_the_world";
constexpr const char* kAtwTables[] = {"common", "map", "bags", "wild_bag"};

// The skeleton is a child named "spine" that carries its path as a mark. The same path keeps the
// node and plays on it again; another path removes it before the new one is made, so a failed
// creation leaves the holder without a skeleton. An entry without "scale" leaves the scale of a
// kept skeleton as it was.
Skeleton* showAtwSkeleton(Node& holder, const std::string& path, const Value& entry) {
    auto* skeleton = dynamic_cast<Skeleton*>(holder.childByName("spine"));
    if (skeleton && skeleton->mark("path") != Value(path)) std::exchange(skeleton, nullptr)->removeFromParent();
    if (!skeleton) {
        auto made = Skeleton::create(path);
        if (!made) return nullptr;
        skeleton = holder.addChild(std::move(made));
        skeleton->setName("spine");
        skeleton->setMark("path", path);
    }
    if (entry.has("scale")) skeleton->setScale(static_cast<float>(entry["scale"].asNumber()));
    skeleton->play(entry["ani"].asText("animation"), entry["loop"].asBool(true));
    return skeleton;
}

}

// Season 1 lives in the common folder itself; season 12 gives "around_the_world_season_12".
std::string atwSeasonFolder(int season) {
    return season == 1 ? kAtwCommonFolder : fmt::format("around_the_world_season_{}", season);
}

// ---- Paths ----

std::string SeasonResources::folder() const { return atwSeasonFolder(atwModel().getCurrentSeason()); }

/// `probe` is the file whose presence decides; left out, the path itself.
std::string SeasonResources::find(const std::string& path, std::string_view probe) const {
    // Only the season's folder is probed. A miss yields the common path unchecked, so a caller
    // that must be sure tests for the file itself, as getRoundUIPath() does.
    const bool isSeasons = app().files().exists(fmt::format("{}/{}", folder(), probe.empty() ? path : probe));
    return fmt::format("{}/{}", isSeasons ? folder() : kAtwCommonFolder, path);
}

std::string SeasonResources::getUIPath(std::string_view layout) const {
    const std::string path = fmt::format("ui/{}", layout);
    return find(path, path + ".json");
}

std::string SeasonResources::getRoundUIPath(std::string_view layout) const {
    const std::string plus = getUIPath(fmt::format("{}_plus", layout));
    // For a plus layout that neither folder has, getUIPath() still answers with a common path,
    // hence the second check. A plus layout in the common folder wins over a plain one in the
    // season's folder.
    return atwModel().isAtwPlus() && app().files().exists(plus + ".json") ? plus : getUIPath(layout);
}

std::string SeasonResources::getImagePath(std::string_view name, bool is_texture) const {
    if (is_texture) return find(fmt::format("nopack/{}.png", name));
    // A packed frame is no file of its own, so its sheet decides: "shop/icon" probes
    // textures/shop.plist and returns the path of textures/shop/icon.png. A name without a slash
    // is its own sheet name.
    return find(fmt::format("textures/{}.png", name), fmt::format("textures/{}.plist", name.substr(0, name.find('/'))));
}

std::string SeasonResources::getSpinePath(std::string_view name) const {
    const std::string path = fmt::format("spines/{}/spine", name);
    return find(path, path + ".json");
}

std::string SeasonResources::getSpinePathPlus(std::string_view name) const {
    const std::string path = fmt::format("spines_plus/{}/spine", name);
    const std::string plus = find(path, path + ".json");
    // The round plays no part here: a plus spine is taken wherever one exists.
    return app().files().exists(plus + ".json") ? plus : getSpinePath(name);
}

std::string SeasonResources::getFntPath(std::string_view name) const { return find(fmt::format("fonts/{}.fnt", name)); }

std::string SeasonResources::getParticlePath(std::string_view name) const {
    return find(fmt::format("particles/{}.plist", name));
}

std::string SeasonResources::getPackPath(std::string_view sheet) const {
    return find(fmt::format("textures/{}.plist", sheet));
}

std::string SeasonResources::getResPath(const Value& entry) const {
    const std::string_view type = entry["type"].text();
    const std::string_view name = entry["name"].text();
    // An entry without a name, like one of an unknown type below, gives an empty path, which
    // updateRes() treats as nothing to show.
    if (name.empty()) return {};
    if (type == "csb") return getUIPath(name);
    if (type == "sprite" || type == "texture") return getImagePath(name, type == "texture");
    if (type == "spine") return getSpinePath(name);
    return type == "font" ? getFntPath(name) : std::string();
}

std::string SeasonResources::getBagIcon(int kind) {
    return fmt::format("{}/nopack/{}.png", kAtwCommonFolder, getItemNameByIndex(kind));
}

void SeasonResources::playMusic(std::string_view name, bool loop) const {
    // The season's sounds come first, then the common ones. The general "sounds/" folder is the
    // last resort and is used without a check.
    for (const std::string& sounds : {folder() + "/sounds/", kAtwCommonFolder + std::string("/sounds/")})
        if (!soundFile(fmt::format("{}{}.mp3", sounds, name)).empty()) return ravo::playMusic(name, sounds, loop);
    ravo::playMusic(name, "sounds/", loop);
}

// ---- The table ----

const Value& SeasonResources::table() {
    // The key is stored before the comparison returns, so the files are read once per season and
    // download state. When the package arrives, the flag differs and the next call rebuilds the
    // table.
    const std::pair wanted{atwModel().getCurrentSeason(), atw().hasDownloaded()};
    if (std::exchange(_tableOf, wanted) == wanted) return _table;
    _table = Value::map();
    // The season's folder comes second, so its tag replaces the common one whole. If the common
    // tag lists five shops and the season's lists two, two remain.
    for (const std::string& from : {std::string(kAtwCommonFolder), folder()}) {
        for (const char* name : kAtwTables) {
            const auto text = app().files().read(fmt::format("{}/config/{}.json", from, name));
            if (!text) continue;
            for (const auto& [tag, value] : json::parse(*text).fields()) _table.set(tag, value);
        }
    }
    return _table;
}

Value SeasonResources::getSeasonRes(std::string_view tag, int level, int index) {
    const Value& value = table()[tag];
    if (level == 0) return value;
    // Callers count from 1 and the table from 0: level 2, index 3 reads value[1][2].
    return index == 0 ? value[level - 1] : value[level - 1][index - 1];
}

Value SeasonResources::getRoundRes(std::string_view tag, int level, int index) {
    const Value plus = atwModel().isAtwPlus() ? getSeasonRes(fmt::format("{}_plus", tag), level, index) : Value();
    // The fallback is decided for the single entry asked for, so a plus tag may cover just some of
    // the shops or goods.
    return plus ? plus : getSeasonRes(tag, level, index);
}

int SeasonResources::getCommodityStars(int level, int index) {
    return static_cast<int>(std::clamp<int64_t>(getSeasonRes("commodity_star", level, index).asInt(), 0, 5));
}

float SeasonResources::getCommodityIconDetialScale(int level, int index) {
    return static_cast<float>(getSeasonRes("commodity_icon_detial_scale", level, index).asNumber(1));
}

// ---- Applying entries ----

Skeleton* SeasonResources::updateRes(Node* node, const Value& entry) const {
    const std::string path = getResPath(entry);
    if (!node || path.empty()) return nullptr;
    const std::string_view type = entry["type"].text();
    if (type == "spine") return showAtwSkeleton(*node, path, entry);
    if (auto* label = dynamic_cast<Label*>(node); label && type == "font") label->setFont(path);
    auto* sprite = dynamic_cast<Sprite*>(node);
    if (sprite && type == "texture") sprite->setImage(path);
    if (sprite && type == "sprite") {
        // The sheet has to be loaded before the sprite asks for one of its frames. An entry
        // without "pack" relies on a sheet that is loaded already.
        if (entry.has("pack")) app().frames().loadSheet(getPackPath(entry["pack"].text()));
        sprite->setImage("#" + path);
    }
    return nullptr;
}

void SeasonResources::setSpineRes(Skeleton* skeleton, const Value& entry) {
    if (!skeleton) return;
    bool first = true;
    for (const Value& step : entry["actionList"].items()) {
        const std::string name = step["name"].asText("animation");
        // The first step replaces what is playing and the later ones wait their turn. An empty
        // list leaves the skeleton as it is.
        if (std::exchange(first, false))
            skeleton->play(name, step["loop"].asBool());
        else
            skeleton->queue(name, step["loop"].asBool());
    }
}

void SeasonResources::deleteUnuseResource() const {
    Files& files = app().files();
    const auto remove = [&](const std::string& key) {
        const std::string path = fmt::format("{}{}/{}", files.writablePath(), Config::getInstance().cachedir(), key);
        if (!files.isFolder(path)) return;
        // The checksum goes before the folder, so that none is left to vouch for a package that is
        // gone.
        downloads().clearMD5({DOWNLOAD_TYPE::AATW, key});
        files.removeFolder(path);
        files.changed();
    };
    // In season 4 this removes 1, 2 and 3. The key is spelled out because atwSeasonFolder(1) would
    // name the common folder, which later seasons still need.
    for (int season = 1; season < atwModel().getCurrentSeason(); ++season)
        remove(fmt::format("around_the_world_season_{}", season));
}

}
