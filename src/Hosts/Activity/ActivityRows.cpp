/*
 * Turns the JSON tables of activities into ActivityConfigEntry values. readActivityRows walks a
 * module's table and hands each row to an ActivityRowReader, which fills one entry group by group.
 * Plain constants go into the entry's fields, while those that answer a rule are wrapped into
 * functions, so that they look like rules from the code tables. Names are matched against the
 * fixed lists below, and one that isn't listed is reported while reading goes on. One bad field
 * thus doesn't cost the rest of its row; only a row without a numeric id is dropped.
 */
#include "src/Hosts/Activity/ActivityRows.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/LobbyControl.h"

#include <algorithm>
#include <span>

namespace ravo {

namespace {

// Pairs a name that `show_lock` may give with the LobbyControl getter that knows the level. The
// getter is kept as a pointer and not called while rows are read.
struct UnlockFeature {
    std::string_view name;
    int (LobbyControl::*level)() const;
};
constexpr UnlockFeature kUnlockFeatures[] = {
    {"dashboard", &LobbyControl::getDashboardLevel},
    {"badge", &LobbyControl::getBadgeLevel},
    {"mission_pass", &LobbyControl::getMissionPassLevel},
    {"bc", &LobbyControl::getBCNeedLevel},
    {"stamp", &LobbyControl::getStampLevel},
    {"atw", &LobbyControl::getAtwLevel},
    {"cash_club", &LobbyControl::getCashClubLevel},
    {"mansion", &LobbyControl::getMansionLevel},
    {"lounge", &LobbyControl::getLoungeLevel},
};

// Pairs a part's name in `eventList` with the flag it raises, so that readEvents needs no branch
// for each part.
struct RefreshFlag {
    std::string_view name;
    bool LobbyCardRefresh::*flag;
};
constexpr RefreshFlag kRefreshFlags[] = {
    {"label", &LobbyCardRefresh::refreshLabel},       {"spine", &LobbyCardRefresh::refreshSpine},
    {"sprite", &LobbyCardRefresh::refreshSprite},     {"button", &LobbyCardRefresh::refreshButtonSprite},
    {"progress", &LobbyCardRefresh::refreshProgress}, {"card", &LobbyCardRefresh::refreshLobbyDisplay},
    {"language", &LobbyCardRefresh::refreshLanguage}, {"language_label", &LobbyCardRefresh::refreshLanguageLabel},
    {"func", &LobbyCardRefresh::refreshFunc},
};

struct PopupDestination {
    std::string_view name;
    LeadsTo place;
};
// LeadsTo::Nowhere has no name here: it is what an entry has when its row leaves `leads_to` out.
constexpr PopupDestination kPopupDestinations[] = {
    {"store", LeadsTo::Store},         {"emeralds", LeadsTo::Emeralds},      {"emerald_bank", LeadsTo::EmeraldBank},
    {"dashboard", LeadsTo::Dashboard}, {"daily_prize", LeadsTo::DailyPrize}, {"vault", LeadsTo::Vault},
    {"atw", LeadsTo::AroundTheWorld},
};

// Compared with their braces, exactly as checkedPath cuts them out of a path.
constexpr std::string_view kPathPlaceholders[] = {"{season}", "{language}", "{current_language}", "{tid}", "{package}"};

constexpr std::string_view kSeasonalGameTags[] = {"ARCHER",  "BINGO",    "BLAST", "COIN_MANIA", "COOKING", "GOF",
                                                  "JOURNEY", "MAKEOVER", "MOW",   "ROCKET",     "TOWER"};

/// Reads one row into an entry.
class ActivityRowReader {
public:
    // _row is built from the parameter `place`, since the member _place is declared after it and
    // not yet bound at that point. Row, place and entry must all outlive the reader.
    ActivityRowReader(const Value& row, DataPlace& place, ActivityConfigEntry& entry)
        : _row(row, place), _place(place), _entry(entry) {}

    // readPackages has to run before readArt: it sets `game`, which checkedPath needs in order to
    // accept "{season}". The name of the entry must be set before this call, as it serves as the
    // default resource key.
    void read() {
        readIds();
        readPackages();
        readDialogs();
        readAvailability();
        readUnlockLevel();
        readLook();
        _entry.isOffer = _row.flag("offer");
        readCard();
        readArt();
        readButton();
        readEvents();
        if (const Value& overlay = _row.record("promotion_config")) _entry.promotion_config = overlay;
        _row.done();
    }

private:
    /// A function that always gives the same answer.
    template <class T>
    static auto always(T answer) {
        // The answer is copied out on each call, so a caller may change what it gets without
        // touching the stored one.
        return [answer = std::move(answer)] { return answer; };
    }

    // Keeps an absent field apart from a 0: the first gives nullopt, the second a value.
    static std::optional<int> whole(Fields& fields, std::string_view key) {
        const auto number = fields.numberIfAny(key);
        if (!number) return std::nullopt;
        return static_cast<int>(*number);
    }

    /// Takes the field when it is one of the choices.
    void choose(Fields& fields, std::string_view key, std::span<const std::string_view> choices, std::string& chosen) {
        // On an unknown name `chosen` keeps what it had, which is the default for a look and an
        // empty tag for `game`. An absent field is looked up as well, so for an optional one the
        // caller asks has() first.
        const std::string name = fields.text(key);
        if (std::ranges::find(choices, name) == choices.end()) return _place.fault("no such {}: \"{}\"", key, name);
        chosen = name;
    }

    std::string checkedPath(std::string path) const {
        const std::string_view text = path;
        // In "a/{season}/b" the brace is at 2 and its partner 7 further on, so 8 characters are
        // cut out: "{season}". Without a closing brace npos + 1 wraps to 0, and the empty piece
        // matches no placeholder, so that is reported too.
        for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
            const std::string_view placeholder = text.substr(at, text.substr(at).find('}') + 1);
            if (std::ranges::find(kPathPlaceholders, placeholder) == std::end(kPathPlaceholders))
                _place.fault("unknown placeholder in \"{}\"", path);
            if (placeholder == "{season}" && _entry.game.empty()) _place.fault("\"{}\" needs a game", path);
        }
        // The path comes back unchanged even after a fault; the placeholders are still in it.
        return path;
    }

    std::string checkedKey(std::string key) const {
        // Empty passes without a fault, because it stands for "no package". A malformed key is
        // reported and becomes empty as well.
        if (key.empty() || isPackageKey(key)) return key;
        _place.fault("\"{}\" is no package key", key);
        return {};
    }

    int packageType(std::string_view name) const {
        // A type of 0 counts as unknown, which makes the package an ordinary SYSTEM one after the
        // report.
        if (const int type = getDownTypeEnum(name)) return type;
        _place.fault("no such package type: \"{}\"", name);
        return DOWNLOAD_TYPE::SYSTEM;
    }

    void readIds() {
        // Order matters: the first number becomes the activity's own id. Items that aren't numbers
        // are skipped, so ["x", 7] yields the single id 7.
        for (const Value& id : _row.list("ids").items()) {
            if (id.isNumber())
                _entry.activity_type.push_back(static_cast<int>(id.asInt()));
            else
                _place.fault("an id should be a number");
        }
        if (_entry.activity_type.empty()) _place.fault("has no ids");
    }

    void readPackages() {
        _entry.resource_key = checkedKey(_row.text("resource_key", _entry.name));
        if (_row.has("download_type")) _entry.download_type = packageType(_row.text("download_type"));
        if (_row.has("game")) choose(_row, "game", kSeasonalGameTags, _entry.game);
        _entry.default_tid = whole(_row, "default_tid");

        std::vector<Package> related;
        // An item is either a pair of type and key or a bare key, which then has the type SYSTEM.
        for (const Value& package : _row.list("relative_resource_key").items()) {
            if (package.isList())
                related.emplace_back(packageType(package[0].text()), checkedKey(package[1].asText()));
            else
                related.emplace_back(DOWNLOAD_TYPE::SYSTEM, checkedKey(package.asText()));
        }
        // Left unset when there are none, so that a table of rules can give the function without
        // being logged as a duplicate.
        if (!related.empty()) _entry.relative_resource_key = always(std::move(related));
    }

    void readDialogs() {
        if (_row.has("popup_dialog")) _entry.popup_dialog = always(_row.text("popup_dialog"));
        _entry.levelup_dialog = _row.text("levelup_dialog");
        _entry.client_dialog = _row.flag("client_dialog");
        _entry.eao_dialog = _row.text("eao_dialog");
        _entry.eao_resource = checkedKey(_row.text("eao_resource"));
        _entry.no_eao = _row.flag("no_eao");
        // Ends the method for rows without a destination; a field that is read further down would
        // be missed for them.
        if (!_row.has("leads_to")) return;
        const std::string name = _row.text("leads_to");
        const auto destination = std::ranges::find(kPopupDestinations, name, &PopupDestination::name);
        if (destination == std::end(kPopupDestinations)) return _place.fault("a popup can't lead to \"{}\"", name);
        _entry.leadsTo = destination->place;
    }

    void readAvailability() {
        // Asks has() first, since an absent field must leave the rule unset while an explicit
        // false has to become a rule that answers false.
        if (_row.has("enabled")) _entry.enable_func = always(_row.flag("enabled"));
        if (_row.has("no_card")) _entry.no_show_lobby = always(_row.flag("no_card"));
        if (const auto seconds = whole(_row, "open_for")) {
            // The clock is in milliseconds, the end in seconds. With the clock at 10500 and
            // `open_for` 3600 the answer is 10 + 3600 = 3610, and a second later 3611. The end
            // stays equally far ahead, which hasNoEnd tells the readers.
            _entry.end_time = [seconds = *seconds] { return static_cast<int64_t>(getServerTime() / 1000) + seconds; };
            _entry.hasNoEnd = true;
        }
    }

    // Accepts a number as a fixed level or the name of a feature. A name that isn't in
    // kUnlockFeatures is reported and leaves the activity without this rule.
    void readUnlockLevel() {
        const Value& lock = _row.any("show_lock");
        if (lock.isNone()) return;
        if (lock.isNumber()) {
            _entry.show_lock = always(static_cast<int>(lock.asInt()));
            return;
        }
        const auto feature = std::ranges::find(kUnlockFeatures, lock.text(), &UnlockFeature::name);
        if (feature == std::end(kUnlockFeatures)) return _place.fault("no such feature: \"{}\"", lock.text());
        // Only the getter is captured. LobbyControl is asked on each call, so the answer follows
        // its present level and loading doesn't touch it.
        _entry.show_lock = [level = feature->level] { return (LobbyControl::getInstance().*level)(); };
    }

    void readLook() {
        const DataPlace::Step step(_place, "look");
        Fields fields(_row.record("look"), _place);
        ActivityLook& look = _entry.look;
        look.title = fields.text("title");
        // A fault here doesn't reject the title, which was already stored.
        if (look.title.empty() || look.title.size() > kLongestActivityTitle)
            _place.fault("title should have 1 to {} characters", kLongestActivityTitle);
        choose(fields, "palette", kActivityPalettes, look.palette);
        choose(fields, "backdrop", kActivityBackdrops, look.backdrop);
        choose(fields, "motif", kActivityMotifs, look.motif);
        // An absent accent would reach `choose` as a name that isn't in the list and be reported,
        // hence the check.
        if (fields.has("accent")) choose(fields, "accent", kActivityMotifs, look.accent);
        fields.done();
    }

    void readCard() {
        _entry.pos = whole(_row, "pos");
        _entry.isFront = _row.flag("isFront");
        _entry.url = _row.path("url");
        _entry.lobbyNode = _row.text("lobby_node");
        _entry.noDefaultSpine = _row.flag("noDefaultSpine");
        _entry.spineNewPath = _row.flag("spineNewPath");
        _entry.zOrder = whole(_row, "zOrder");
    }

    void readArt() {
        if (_row.has("background")) _entry.bgFunc = always(checkedPath(_row.path("background")));
        for (const Value& path : _row.list("spines").items()) _entry.spines.push_back(checkedPath(path.asText()));

        std::vector<LobbyCardSpine> skeletons;
        for (const Value& record : _row.list("skeletons").items()) skeletons.push_back(skeleton(record));
        // The test is for the field, not for content: an empty list still sets the rule, which
        // then answers with no skeletons in place of the default one. The same holds for sprites
        // below.
        if (_row.has("skeletons")) _entry.spineConfigFunc = always(std::move(skeletons));

        std::vector<LobbyCardSprite> sprites;
        for (const Value& record : _row.list("sprites").items()) sprites.push_back(sprite(record));
        if (_row.has("sprites")) _entry.showSpriteFunc = always(std::move(sprites));
    }

    // Builds one skeleton from its record. Without the fields it plays "animation" at scale 1, and
    // the two z orders stay unset.
    LobbyCardSpine skeleton(const Value& record) const {
        Fields fields(record, _place);
        LobbyCardSpine skeleton{.path = checkedPath(fields.path("path")),
                                .animationName = fields.text("animationName", "animation"),
                                .pos = fields.point("pos"),
                                .scale = fields.number("scale", 1),
                                .zOrder = whole(fields, "zOrder"),
                                .node_zorder = whole(fields, "node_zorder"),
                                .no_language = fields.flag("no_language")};
        fields.done();
        return skeleton;
    }

    // Builds one sprite from its record. `packPath` goes through checkedPath too, which lets an
    // empty path pass.
    LobbyCardSprite sprite(const Value& record) const {
        Fields fields(record, _place);
        LobbyCardSprite sprite{.path = checkedPath(fields.path("path")),
                               .scale = fields.number("scale", 1),
                               .rotation = fields.number("rotation"),
                               .zOrder = whole(fields, "zOrder"),
                               .packPath = checkedPath(fields.path("packPath")),
                               .isButton = fields.flag("isButton"),
                               .standInPicture = fields.text("standInPicture"),
                               .standInText = fields.text("standInText")};
        // Set afterwards and only when given, so that otherwise the value LobbyCardSprite starts
        // with remains.
        if (fields.has("pos")) sprite.pos = fields.point("pos");
        fields.done();
        return sprite;
    }

    void readButton() {
        if (!_row.has("button")) return;
        const DataPlace::Step step(_place, "button");
        Fields fields(_row.record("button"), _place);
        // {"text": "GO"} gives the literal "GO" with use_language_label false; {"key": ...} gives
        // a language key with it true. If both are there, `text` wins. ActivityRegistry::addRules
        // looks at this `str` to notice a second source of the button's text.
        const bool literal = fields.has("text");
        _entry.buttonSpriteConfig = LobbyCardButton{.str = fields.text(literal ? "text" : "key"),
                                                    .use_language_label = !literal,
                                                    .not_shrink = fields.flag("not_shrink"),
                                                    .width = fields.number("width"),
                                                    .type = whole(fields, "type"),
                                                    .zOrder = whole(fields, "zOrder")};
        fields.done();
    }

    // Makes one LobbyCardRefresh for each event of the record. ["label", "button"] raises
    // refreshLabel and refreshButtonSprite; an unknown part is reported and the others still
    // count.
    void readEvents() {
        for (const auto& [event, parts] : _row.record("eventList").fields()) {
            const DataPlace::Step step(_place, event);
            LobbyCardRefresh refresh{.name = std::string(event)};
            if (!parts.isList()) _place.fault("should be a list of the card's parts");
            for (const Value& part : parts.items()) {
                const auto known = std::ranges::find(kRefreshFlags, part.text(), &RefreshFlag::name);
                if (known == std::end(kRefreshFlags))
                    _place.fault("the card has no part \"{}\"", part.text());
                else
                    refresh.*(known->flag) = true;
            }
            // Added even if no part was recognised, so the event stays in the list without a flag
            // from here.
            _entry.eventList.push_back(std::move(refresh));
        }
    }

    Fields _row;
    DataPlace& _place;
    ActivityConfigEntry& _entry;
};

// Gives the folder and module without the ending, such as "config/activities/Bingo". Both
// overloads of readActivityRows build their place here, so faults carry the same origin whether
// the table was read from disk or handed in.
DataPlace placeOfActivityRows(std::string_view module) {
    return DataPlace(fmt::format("{}/{}", kActivityRowsFolder, module));
}

}

std::set<std::string> activityModuleFiles() {
    constexpr std::string_view kEnding = ".json";
    const Files& files = app().files();
    std::set<std::string> modules;
    // The same module may lie under several search paths; the set keeps its name once. Root and
    // folder are joined as they are, so a root has to bring its own closing slash. "Bingo.json"
    // loses its 5 last characters and gives "Bingo".
    for (const std::string& root : files.searchPaths())
        for (const std::string& file : files.list(root + std::string(kActivityRowsFolder)))
            if (file.ends_with(kEnding)) modules.insert(file.substr(0, file.size() - kEnding.size()));
    return modules;
}

std::vector<ActivityConfigEntry> readActivityRows(std::string_view module) {
    DataPlace place = placeOfActivityRows(module);
    return readActivityRows(module, readData(place));
}

std::vector<ActivityConfigEntry> readActivityRows(std::string_view module, const Value& rows) {
    DataPlace place = placeOfActivityRows(module);
    std::vector<ActivityConfigEntry> entries;
    entries.reserve(rows.size());
    for (const auto& [name, row] : rows.fields()) {
        const DataPlace::Step step(place, name);
        ActivityConfigEntry& entry = entries.emplace_back();
        // Name and module come before the reader runs: the name is the default resource key, and
        // addRules later accepts rules only from the same module.
        entry.name = name;
        entry.module = module;
        ActivityRowReader(row, place, entry).read();
        // ActivityConfigEntry::id() takes the front of this list, so an entry without ids must not
        // get out. The reference `entry` is dead after this.
        if (entry.activity_type.empty()) entries.pop_back();
    }
    return entries;
}

}
