#pragma once
// The player's language: its texts, and what it changes on a screen.

#include "engine/App.h"
#include "engine/scene/Node.h"
#include "src/UI/Language/LanguageStrings.h"

#include <functional>

namespace ravo {

class Skeleton;

namespace LANGUAGE {
inline constexpr std::string_view ENGLISH = "English", GERMAN = "German", CHINESE = "Chinese", JAPANESE = "Japanese";
inline constexpr std::string_view ALL[] = {ENGLISH, GERMAN, CHINESE, JAPANESE};
}

/// A package and the override table of one of its screens: node path -> language -> what changes. docs/screens.md.
struct LanguageConfig {
    int down_type_enum = 0;  ///< the package's type and key
    std::string down_key;
    Value node;  ///< the table
};

class LanguageController : public Single<LanguageController> {
public:
    // The current language.
    const std::string& getLanguageKey() const;           ///< one of LANGUAGE; the device's until the player chooses
    void setLanguageKey(std::string_view language);      ///< kept for the next start; an unknown one changes nothing
    void showTexts();                                    ///< anew, everywhere: a package of the language has come
    bool isChangedLanguage() const { return _changed; }  ///< in this run
    void reset() { _language.clear(); }                  ///< a login: the language is read from the settings again

    // Names of a language's packages: "<package>" + "_german". English is the packages' own language: no suffix.
    std::string getActivityLanguageResSuffix(std::string_view language = {}) const;  ///< none given: the current one
    std::string _getLanguageResKey(std::string_view language) const;                 ///< "german"
    std::string getResLanguageKey(std::string_view resKey) const;                    ///< "German"; empty when unknown
    /// The language whose art the package has on this device: the player's, else English. Type 0: found by its key.
    std::string getResAvailableLanguageKey(std::string_view packageKey, int down_type_enum = 0) const;
    /// An image, "<package>/<file>": the current language's own one where there is one.
    std::string getLanguageImage(std::string_view image) const;

    // Texts, by language key ("COMMON.days"); docs/texts.md. A key that the language lacks gives its English text, one
    // that English lacks too is a fault and gives an empty text.
    std::string getLanguageString(std::string_view key, std::span<const Value> values = {});
    bool hasLanguageString(std::string_view key);  ///< for keys that are put together and need not exist
    bool isTranslated();                           ///< false also until the texts of the player's language are there
    bool hasTranslation(std::string_view key);     ///< the player's language is not English, and has a text of its own
    static std::string getLanguageDateString(int year, int month, int day, std::string_view language);

    // Screens. An override table lies at "<package>/src/LanguageConfig/<layout>".
    static Value loadTable(std::string_view path);
    static const Value& languageRow(const Value& rows, std::string_view language);  ///< else "default", else none
    /// Applies the current language's rows to the nodes below `node`, then calls `done`; its argument tells whether it
    /// is the first time for this node.
    void updateLanguageByConfig(Node& node, const LanguageConfig& config,
                                const std::function<void(bool first)>& done = {});
    /// With the table that has the layout's name: "<package>/ui/<layout>". False when there is none.
    bool updateLanguageByLayout(Node& node, std::string_view layout);
    /// Calls `change` with the current language, and again after each change of it for as long as the node lives.
    void updateLanguageByFunc(Node& node, std::function<void(std::string_view language)> change);
    /// One row ({label = ..., pos_x = ...}) on one node, for the art of `language`.
    void _updateLanguageUI(Node& node, std::string_view language, const Value& row, const LanguageConfig& package = {});
    /// The skeleton of the current language's row, else of "default": {down_type_enum, down_key, German = {path}, ...}.
    /// Its mark "__language" names the row. nullptr when there is none.
    Own<Skeleton> createLanguageSpineByConfig(const Value& config);

private:
    LanguageStrings& stringsFor(std::string_view key);
    bool awaitArt(Node& node, const LanguageConfig& config, const std::function<void(bool first)>& done);
    std::string rootFolder(const LanguageConfig& package, std::string_view language) const;
    mutable std::string _language;
    bool _changed = false;
    int _awaited = 0;
    LanguageStrings _strings{""};
    LanguageStrings _english{std::string(LANGUAGE::ENGLISH)};
    struct Listener {
        NodeHandle node;
        std::function<void(std::string_view language)> change;
    };
    std::vector<Listener> _listeners;
};

}
