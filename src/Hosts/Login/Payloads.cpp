/*
 * Gathers what the server is told at pre-login, login and reconnect, from the settings, the
 * device, the deep link and the open slot. The payload builders share the helpers above them,
 * which leave out empty texts, and the cached credential and advertising id. The memory figures
 * read here also decide on low quality. The time zone topic and the loading curtain stand apart
 * from the payloads.
 */
#include "src/Hosts/Login/Payloads.h"

#include "engine/platform/Device.h"
#include "engine/scene/Action.h"
#include "engine/scene/Skeleton.h"
#include "engine/storage/Settings.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Include/VersionConfig.h"
#include "src/Model/Themes.h"
#include "src/Model/User.h"

#include <algorithm>
#include <cctype>
#include <ctime>

namespace ravo {

namespace {

constexpr double kMemoryUnit = 1'050'000;

void add(Value& payload, std::string_view key, const std::string& text) {
    if (!text.empty()) payload.set(key, text);
}

std::string localDate() {
    const auto now = static_cast<std::time_t>(app().clock().now());
    std::tm local{};
    localtime_r(&now, &local);
    char text[32];
    // The length returned by strftime bounds the string; this format needs 19 characters, so 32
    // are enough.
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local)};
}

void addBuild(Value& payload) {
    const Config& config = Config::getInstance();
    payload.set("package", config.package()).set("version", config.version()).set("platform", config.platform());
}

/// Which push message opened the app, for the server to pay its reward.
void addNotification(Value& payload) {
    const Value pair = DeepLinkControl::getInstance().getNotificationData(true);
    if (pair[0]) payload.set("send_msg_rewardid", pair[0]);
    if (pair[1]) payload.set("notification", pair[1]);
}

}

Value preLoginPayload() { return Value::map({{"uuid", state().UUID}}); }

// Sorts a link by the marks in it. A text with neither mark is both deep_link and gift_id; one
// with "clubId_" is deep_link only. With "sharecode_" the text moves to invite_link and deep_link
// becomes empty, because the swap trades it for the still empty field; gift_id keeps it unless
// "clubId_" is there too.
DeepLink classified(const std::string& parameter) {
    const auto holds = [&](std::string_view part) { return parameter.find(part) != std::string::npos; };
    DeepLink link{.deep_link = parameter};
    if (!holds("clubId_")) link.gift_id = parameter;
    if (holds("sharecode_")) std::swap(link.deep_link, link.invite_link);
    return link;
}

int deviceType(std::string_view model) {
    std::string plain(model);
    // The parameter is unsigned char because std::tolower is undefined for negative values, which
    // a plain char may hold. "iPad7,3" becomes "ipad7,3" and gives 2.
    std::ranges::transform(plain, plain.begin(), [](unsigned char c) { return std::tolower(c); });
    return plain.find("iphone") != plain.npos ? 1 : plain.find("ipad") != plain.npos ? 2 : 3;
}

std::string advertisingId() {
    struct Known : Single<Known> {
        std::string id;
    };
    std::string& id = Known::getInstance().id;
    // Asked again on each call until an id comes, then kept for the rest of the run.
    if (id.empty()) id = Adjust::getInstance().getAdid();
    return id;
}

Value loginPayload(const Value& extra) {
    Value payload = Value::map({{"macaddr", getMacID()}, {"uuid", state().UUID}});
    add(payload, "adid", advertisingId());
    add(payload, "credential", loadCredentialFromCache());
    if (isHuawei())
        add(payload, "hms_id", LoginControl::getInstance().accounts().platform(ACCOUNT_PLATFORM::HUAWEI).getPlayerId());
    // The caller's fields come after the identity and before the build and device fields. So a
    // credential in extra takes the place of the cached one, while a version in extra gives way to
    // the real one.
    for (const auto& [key, field] : extra.fields()) payload.set(key, field);
    addBuild(payload);

    const std::string model = getDeviceModel();
    const DeepLink link = classified(DeepLinkControl::getInstance().getDeeplinkParam());
    payload.set("hotv", CODE_VERSION)
        .set("ip", getIPAddress())
        .set("country", getCountry())
        .set("date", localDate())
        .set("device_model", model)
        .set("device", deviceType(model))
        .set("deep_link", link.deep_link);
    // Unlike deep_link, which is sent even when empty, these two are left out then.
    add(payload, "gift_id", link.gift_id);
    add(payload, "invite_link", link.invite_link);
    addNotification(payload);
    payload.set("sysV", getSysVersion()).set("la", app().device().language());
    if (isWinRT() && Config::getInstance().versionCode() > 290) payload.set("old_uuid", getOldDeviceId());
    return payload.set("ad_client_status", ADSControl::getInstance().getUserCode());
}

Value reconnectPayload() {
    Value payload = Value::map();
    // The slot tells what it is played as (a quest, a tournament) and where the player sits.
    const int themeId = LobbyThemeControl::getInstance().currentThemeId;
    if (inTheme() && themeId > 0) {
        // A theme may be played under another's id: with themeId 12 and useThemeID 7 the server
        // gets 7, with useThemeID 0 it gets 12.
        const int alias = themeRow(themeId).useThemeID;
        payload.set("theme_id", alias ? alias : themeId);
        const auto copy = [&](const char* key, const Value& field) {
            if (!field.isNone()) payload.set(key, field);
        };
        // The cast gives null when the running scene is not a ThemeScene; the flags are left out
        // then, but theme_id is sent all the same.
        if (const auto* slot = dynamic_cast<const ThemeScene*>(scene())) {
            copy("is_quest", slot->is_quest);
            copy("is_mansion_quest", slot->is_mansion);
            copy("is_mq_rank", slot->is_mansion_tournament);
            copy("is_golden_theme", slot->is_golden_theme);
        }
        const Theme* slot = themeCtl() ? themeCtl()->getCurTheme() : nullptr;
        const Value extra = slot ? slot->getReconnectExtraData() : Value();
        for (const char* key : {"theme_room_id", "theme_seat_id", "in_deda_ve"}) copy(key, extra[key]);
    } else if (const int awaited = UserGuideControl::getInstance().getReconnectPreSendThemeID()) {
        // Used only when no slot with a positive id is open; an awaited id of 0 sends no theme_id.
        payload.set("theme_id", awaited);
    }
    add(payload, "credential", loadCredentialFromCache());
    const std::string model = getDeviceModel();
    // The login sends an empty model as it is; here it is replaced by a word.
    payload.set("device_model", model.empty() ? "unknow" : model).set("uuid", state().UUID);
    add(payload, "adid", advertisingId());
    addBuild(payload);
    return payload.set("sysV", getSysVersion())
        .set("ad_client_status", ADSControl::getInstance().getUserCode())
        .set("today_date_ts", User::getInstance().getLastDayTs());
}

// Expects the memory text as total and available bytes with "&" between them.
// "2100000000&1050000000" gives 2000 and 1000 units. Without the "&" both stay 0, which
// needLowQualityDirectly takes as unknown.
DeviceFacts deviceFacts() {
    const std::string memory = getDeviceInfo(6);
    const size_t both = memory.find('&');
    DeviceFacts facts{.sysModel = getDeviceModel(), .sysVersion = getSysVersion()};
    if (both == memory.npos) return facts;
    facts.sysMemory = Value(memory.substr(0, both)).asNumber() / kMemoryUnit;
    facts.availMemory = Value(memory.substr(both + 1)).asNumber() / kMemoryUnit;
    return facts;
}

// Unreadable memory never lowers the quality, not even on an old system. With 2000 units and
// version code 251, iOS keeps full quality, as 2000 is not below 1500, while the other platforms
// that get this far go low, being below 2500. There a main version under 7 is enough by itself.
bool needLowQualityDirectly() {
    if (isWindows() || isWeb()) return false;
    const double memory = deviceFacts().sysMemory;
    if (memory <= 0) return false;
    const bool newBuild = Config::getInstance().versionCode() > 250;
    if (isIOS()) return newBuild && memory < 1500;
    return getMainVersion() < 7 || (newBuild && memory < 2500);
}

void registerTimeZone() {
    Settings& settings = app().settings();
    const bool isTest = state().appDebugMode && Config::getInstance().all()["allowDebugNotification"].asBool(true);
    const std::string topic = isTest ? "RavoTestZone" : getZoneType();
    const std::string old = settings.text("registeredZone", "none");
    // The stored topic is the only record of the last subscription, so it must be left before the
    // new one overwrites it. "none" stands for a device that has not registered yet.
    if (old != "none" && old != topic) unSubscribeToTopic(old);
    subscribeToTopic(topic);
    settings.setText("registeredZone", topic);
}

void showLoading(std::function<void()> callback) {
    constexpr float kClosed = 2, kGone = 0.5f;
    Node& overlay = app().overlay();
    if (auto curtain = Skeleton::create("mansion_quest/spines/loading_bg/spine")) {
        const bool upright = scene() && scene()->size().height > scene()->size().width;
        curtain->setPosition(overlay.size().center());
        curtain->play(upright ? "animation3" : "animation1");
        // By itself: the scene that it hides may be gone by then.
        curtain->run(action::sequence(action::wait(kClosed + kGone), action::removeSelf()));
        // Comes last, since the pointer is moved from and curtain can't be used afterwards.
        overlay.addChild(std::move(curtain));
    }
    // The callback runs at 2 seconds, half a second before the curtain goes. It does not depend on
    // the curtain having loaded, but it needs a running scene: without one it is not called.
    if (scene() && callback) scene()->run(action::sequence(action::wait(kClosed), action::call(std::move(callback))));
}

}
