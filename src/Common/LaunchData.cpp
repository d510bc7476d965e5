/*
 * Passes launch texts from the device to the game through the settings, so neither side has to
 * wait for the other. A push is held as two records, id and key, and an id of "-1" means that
 * there is none.
 */
#include "src/Common/LaunchData.h"

#include "engine/App.h"
#include "engine/storage/Settings.h"
#include "src/Common/Native.h"

namespace ravo::launchData {

namespace {

constexpr size_t kLongestLaunchText = 256;
constexpr std::string_view kNoRewardId = "-1";

void keep(std::string_view key, std::string_view text) {
    app().settings().setText(key, std::string(text.substr(0, kLongestLaunchText)));
}

}

void deliverLink(std::string_view parameter) { keep("deeplink_scheme", parameter); }

void deliverDeferredLink(std::string_view parameter) { keep("deferred_deeplink_scheme", parameter); }

// Splits at the first "#", so "12#ab#c" gives id "12" and key "ab#c". Without a "#" the push kept
// before stays.
void deliverPush(std::string_view idAndKey) {
    const size_t mark = idAndKey.find('#');
    if (mark == std::string_view::npos) return;
    keep("rewardId", idAndKey.substr(0, mark));
    keep("rewardkey", idAndKey.substr(mark + 1));
}

std::string link() { return app().settings().text("deeplink_scheme"); }

void clearLink() { deliverLink(""); }

std::string deferredLink() { return app().settings().text("deferred_deeplink_scheme"); }

std::string takeGiftRewardId() {
    const std::string id = app().settings().text("rewardId", kNoRewardId);
    if (id == kNoRewardId) return id;
    // Only the id is reset; the key's record stays, so it can still be read in the next line.
    if (isIOS()) clearGiftRewardId();
    return id + "#" + app().settings().text("rewardkey");
}

void clearGiftRewardId() { keep("rewardId", kNoRewardId); }

void clearPush(std::string_view id, std::string_view key) {
    const std::string held = app().settings().text("rewardkey");
    // The held key counts up to its first "#": "ab#c" matches the key "ab". A newer push with
    // another id or key is left alone.
    if (app().settings().text("rewardId") == id && held.substr(0, held.find('#')) == key) clearGiftRewardId();
}

}
