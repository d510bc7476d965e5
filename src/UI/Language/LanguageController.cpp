/*
 * Keeps the player's language, looks up texts in it with English as the fallback, and applies its
 * overrides to screens. Language and strings are both loaded on first use; emptying `_strings`
 * makes the next lookup decide anew whether the language's package is there. A change of language
 * is stored first, then announced by an event, then handed to the registered listeners. A screen
 * whose art still has to be downloaded waits for the event of its arrival and then goes through
 * the same update again.
 */
#include "src/UI/Language/LanguageController.h"

#include "engine/base/Guard.h"
#include "engine/platform/Device.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/DataFile.h"
#include "src/Common/PackageHook.h"
#include "src/Event/EventCenter.h"
#include "src/UI/Language/LanguageRow.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kSetting = "language";

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

bool isLanguage(std::string_view name) { return std::ranges::find(LANGUAGE::ALL, name) != std::end(LANGUAGE::ALL); }

/// Without a window, as in tests and journeys, it is English on every machine.
std::string_view languageOfDevice() {
    const std::string code = app().options().headless ? "en" : app().device().language();
    // Any code but these three gives English.
    return code == "de"   ? LANGUAGE::GERMAN
           : code == "zh" ? LANGUAGE::CHINESE
           : code == "ja" ? LANGUAGE::JAPANESE
                          : LANGUAGE::ENGLISH;
}

}

const std::string& LanguageController::getLanguageKey() const {
    // Read on the first use and again after reset(). A stored name that is missing or unknown
    // gives way to the device's language, which is not written to the settings.
    if (_language.empty()) {
        _language = app().settings().text(kSetting);
        if (!isLanguage(_language)) _language = languageOfDevice();
    }
    return _language;
}

void LanguageController::setLanguageKey(std::string_view language) {
    // One whose texts have not come is asked for again.
    const bool isShown = language == getLanguageKey() && (language == LANGUAGE::ENGLISH || isTranslated());
    // An unknown name leaves before anything is stored or announced.
    if (!isLanguage(language) || isShown) return;
    _language = language;
    _changed = true;
    app().settings().setText(kSetting, language);
    packageHook().setDownloadLanguageConfig(language);
    _strings = LanguageStrings("");  // those who hear of it ask for the new texts at once
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::LANGUAGE_CHANGED);
    showTexts();
}

void LanguageController::showTexts() {
    // An earlier lookup may have settled on English because the package was not there yet;
    // emptying the strings lets the next lookup check again.
    _strings = LanguageStrings("");
    std::erase_if(_listeners, [](const Listener& each) { return !each.node; });
    const auto listeners = _listeners;  // one may add another
    // The handle is checked again for each listener, as an earlier callback may have destroyed a
    // later one's node.
    for (const Listener& each : listeners)
        if (each.node) each.change(getLanguageKey());
}

std::string LanguageController::getActivityLanguageResSuffix(std::string_view language) const {
    if (language.empty()) language = getLanguageKey();
    // German gives "_german", English an empty string.
    return language == LANGUAGE::ENGLISH ? std::string() : "_" + _getLanguageResKey(language);
}

std::string LanguageController::_getLanguageResKey(std::string_view language) const { return lowerCase(language); }

std::string LanguageController::getResLanguageKey(std::string_view resKey) const {
    for (const std::string_view language : LANGUAGE::ALL)
        if (lowerCase(language) == resKey) return std::string(language);
    return {};
}

std::string LanguageController::getResAvailableLanguageKey(std::string_view packageKey, int down_type_enum) const {
    // For a package "shop" and German this is "shop_german". That package has to exist and need no
    // download; otherwise the answer is English.
    const std::string key = std::string(packageKey) + getActivityLanguageResSuffix();
    const auto isHereAs = [&](int type) {
        return packageHook().isResExist({type, key}) && !packageHook().needDownload({type, key});
    };
    const bool isHere = down_type_enum ? isHereAs(down_type_enum) : std::ranges::any_of(allDownloadTypes(), isHereAs);
    return isHere ? getLanguageKey() : std::string(LANGUAGE::ENGLISH);
}

std::string LanguageController::getLanguageImage(std::string_view image) const {
    std::string own(image);
    // The suffix goes before the first slash: "shop/title.png" becomes "shop_german/title.png".
    // Without a slash find() gives npos, and min() turns that into the end of the text, as
    // insert() would throw on npos.
    own.insert(std::min(own.find('/'), own.size()), getActivityLanguageResSuffix());
    return app().files().exists(own) ? own : std::string(image);
}

bool LanguageController::isTranslated() {
    // An empty language means that nothing is decided yet. The outcome is kept, even when it is
    // English for want of the package, until `_strings` is emptied again.
    if (_strings.language().empty()) {
        const Package package(DOWNLOAD_TYPE::SYSTEM, "language" + getActivityLanguageResSuffix());
        const bool isHere = !packageHook().needDownload(package);
        _strings = LanguageStrings(isHere ? getLanguageKey() : std::string(LANGUAGE::ENGLISH));
    }
    return _strings.language() != LANGUAGE::ENGLISH;
}

LanguageStrings& LanguageController::stringsFor(std::string_view key) {
    // The choice is made for each key, so a partly translated language mixes in English texts only
    // where its own are missing.
    return hasTranslation(key) ? _strings : _english;
}

std::string LanguageController::getLanguageString(std::string_view key, std::span<const Value> values) {
    // An empty key is not reported.
    if (!key.empty() && !hasLanguageString(key)) reportFault("language key " + std::string(key), "is unknown");
    return stringsFor(key).text(key, values);
}

bool LanguageController::hasLanguageString(std::string_view key) { return stringsFor(key).has(key); }

bool LanguageController::hasTranslation(std::string_view key) { return isTranslated() && _strings.has(key); }

std::string LanguageController::getLanguageDateString(int year, int month, int day, std::string_view language) {
    // For day 5 and month 3 German starts with "05.03." and English with "03/05/". Every other
    // language, known or not, gets the year first and no leading zeros: "3月5日".
    if (language == LANGUAGE::GERMAN) return fmt::format("{:02}.{:02}.{}", day, month, year);
    if (language == LANGUAGE::ENGLISH) return fmt::format("{:02}/{:02}/{}", month, day, year);
    return fmt::format("{}年{}月{}日", year, month, day);
}

Value LanguageController::loadTable(std::string_view path) {
    DataPlace place(path);
    return readData(place);
}

const Value& LanguageController::languageRow(const Value& rows, std::string_view language) {
    // The result can refer into `rows`, so the table has to outlive it.
    const Value& own = rows[language];
    return own.isNone() ? rows["default"] : own;
}

void LanguageController::updateLanguageByConfig(Node& node, const LanguageConfig& config,
                                                const std::function<void(bool)>& done) {
    // While the art is awaited nothing is applied and `done` is not called; both happen when this
    // method runs again after the download.
    if (awaitArt(node, config, done)) return;
    for (const auto& [path, rows] : config.node.fields()) {
        const Value& row = languageRow(rows, getLanguageKey());
        // Nodes with neither a row for the language nor a default stay as they are, and paths that
        // the screen lacks are skipped.
        Node* target = row.isNone() ? nullptr : node.find(path);
        if (target) _updateLanguageUI(*target, getLanguageKey(), row, config);
    }
    // The mark sits on the node itself, so a later update with another table no longer counts as
    // the first.
    const bool first = !node.mark("hasLanguage");
    node.setMark("hasLanguage", true);
    if (done) done(first);
}

bool LanguageController::updateLanguageByLayout(Node& node, std::string_view layout) {
    // "shop/ui/Main" gives the package "shop" and the table "shop/src/LanguageConfig/Main"; the 4
    // skips the "/ui/". The last "/ui/" counts if there are several.
    const size_t ui = layout.rfind("/ui/");
    if (ui == std::string_view::npos) return false;
    const std::string package(layout.substr(0, ui));
    const std::string table = package + "/src/LanguageConfig/" + std::string(layout.substr(ui + 4));
    if (!app().files().exists(table + ".json")) return false;
    updateLanguageByConfig(node, {.down_key = package, .node = loadTable(table)});
    return true;
}

/// Until the language's package is there, the screen stays English.
bool LanguageController::awaitArt(Node& node, const LanguageConfig& config, const std::function<void(bool)>& done) {
    const std::string suffix = getActivityLanguageResSuffix();
    const Package art(config.down_type_enum, config.down_key + suffix);
    // English needs no art of its own, and a table without a package key has none to wait for.
    if (suffix.empty() || config.down_key.empty()) return false;
    // Waiting makes sense only for a package that exists and still has to be downloaded; in other
    // cases the rows are applied right away.
    if (!packageHook().isResExist(art) || !packageHook().needDownload(art)) return false;
    // The counter gives each wait its own tag, so one that ends does not unregister the others.
    const std::string tag = fmt::format("LanguageController {}", ++_awaited);
    const auto arrived = [this, tag, art, config, done, node = NodeHandle(&node)](const Value& package) {
        // The event tells of any language package that has arrived, so those with another type or
        // key are passed over.
        if (Package(static_cast<int>(package["down_type_enum"].asInt()), package["down_key"].text()) != art) return;
        // Unregistered before the update, which goes by the language of that moment: if it has
        // changed meanwhile, the update may start a new wait under a new tag.
        EventCenter::getInstance().removeEvent(EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH, tag);
        updateLanguageByConfig(*node, config, done);
    };
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH, tag, arrived, &node);
    return true;
}

void LanguageController::updateLanguageByFunc(Node& node, std::function<void(std::string_view)> change) {
    // Listeners of dead nodes are cleared out at each registration too, so they don't pile up
    // while the language stays the same.
    std::erase_if(_listeners, [](const Listener& each) { return !each.node; });
    // The list gets a copy of `change`, which leaves the original valid for the first call below.
    _listeners.push_back({&node, change});
    change(getLanguageKey());
}

void LanguageController::_updateLanguageUI(Node& node, std::string_view language, const Value& row,
                                           const LanguageConfig& package) {
    DataPlace place("language " + std::string(language) + " of " + package.down_key);
    const DataPlace::Step step(place, node.name());
    applyLanguageRow(node, row, rootFolder(package, language), place);
}

Own<Skeleton> LanguageController::createLanguageSpineByConfig(const Value& config) {
    const std::string& language = getLanguageKey();
    const std::string path = languageRow(config, language)["path"].asText();
    // A row without a path counts as no skeleton.
    if (path.empty()) return nullptr;
    const LanguageConfig package{static_cast<int>(config["down_type_enum"].asInt()), config["down_key"].asText(), {}};
    auto skeleton = Skeleton::create(rootFolder(package, language) + "/" + path);
    if (skeleton) skeleton->setMark("__language", language);
    return skeleton;
}

/// A package's art for another language lies in a package beside it.
std::string LanguageController::rootFolder(const LanguageConfig& package, std::string_view language) const {
    std::string key = package.down_key + getActivityLanguageResSuffix(language);
    std::string folder = packageHook().getResRootPath({package.down_type_enum, key});
    // Without a root path the key itself serves as the folder. Otherwise the last character is cut
    // off, because createLanguageSpineByConfig puts its own "/" after the folder.
    if (folder.empty()) return key;
    folder.pop_back();
    return folder;
}

}
