/*
 * Finds the language key of an activity's name and makes one line of text from it.
 * ActivityConfigEntry::title gets its key from activityNameKey and falls back on the English title
 * of the look when there is no translation.
 */
#include "src/Hosts/Activity/ActivityNames.h"

#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Activity/ScheduledSlots.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

/// A word that is parted by a hyphen at the end of its line becomes whole again.
std::string onOneLine(std::string text) {
    // The search resumes at `end` itself: where a line break was removed, the next character has
    // moved there and may be another break. A break at the very start has nothing before it and
    // becomes a space.
    for (size_t end = text.find('\n'); end != text.npos; end = text.find('\n', end))
        text.replace(end, 1, end > 0 && text[end - 1] == '-' ? "" : " ");
    return text;
}

}

std::string activityNameKey(int id, int tid) {
    LanguageController& languages = LanguageController::getInstance();
    if (const ActivityConfigEntry* entry = ActivityRegistry::getInstance().findById(id)) {
        const std::string own = "ACTIVITY_TITLE." + entry->name;
        if (languages.hasTranslation(own)) return own;
    }
    // Id -12 with tid 3 tries "EAO.c_a12_3" and falls back on "EAO.c_a12"; the "a" keeps it apart
    // from id 12.
    const std::string plain = (id < 0 ? "EAO.c_a" : "EAO.c_") + std::to_string(std::abs(id));
    const std::string reskin = plain + "_" + std::to_string(tid);
    return languages.hasLanguageString(reskin) ? reskin : plain;
}

std::string ActivityConfigEntry::title() const {
    LanguageController& languages = LanguageController::getInstance();
    // Has to come before id(), which takes the front of this list.
    if (activity_type.empty()) return languages.getLanguageString("PLAIN_POPUP.title_event");
    if (!languages.isTranslated()) return look.title;
    const std::string key = activityNameKey(id(), scheduledSlots().getActivityThemeID(name).value_or(0));
    if (!languages.hasTranslation(key)) return look.title;
    // The argument picks the line of the name, 1 or 2; an empty second line means that the name
    // has just one.
    std::string words = languages.getLanguageString(key, std::vector<Value>{1});
    const std::string second = languages.getLanguageString(key, std::vector<Value>{2});
    if (!second.empty()) words += '\n' + second;
    return onOneLine(std::move(words));
}

}
