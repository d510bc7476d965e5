/*
 * Keeps what the client knows of the player's VIP status and decides which screen opens. Level and
 * points live in User; this class adds the boost, looks up tiers, art and benefits, and holds the
 * record of the yearly rule. The server's messages arrive through setVipNewValue(), while gains
 * arrive through playVipLevelUp(), which updates User, plays the points and then announces a new
 * tier. A change of tier comes back as the event REFRESH_VIP, on which the lobby emblem and
 * followTier() depend.
 */
#include "src/Hosts/Vip/VipDetailControl.h"

#include "engine/scene/Sprite.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Prices.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Vip/VipDialogs.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <fmt/format.h>
#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kRuleSeenKey = "vip_reset_rule";
constexpr int kVipFooterId = 4;
constexpr std::string_view kPointsPopup = "collect_common_reward_jdt_dialog";

/// The boosted top tier has the top tier's art.
std::string tierArt(std::string_view before, int level, std::string_view after) {
    // Outside the range the text is empty. Level 8, the boosted top tier, is inside it but is
    // drawn with the number 7: "ico_common_vip" and "_1" give commonpics/ico_common_vip7_1.png.
    if (level < 1 || level > kMaxVipBoostLevel) return {};
    return fmt::format("commonpics/{}{}{}.png", before, std::min(level, kMaxVipLevel), after);
}

void openVipPopup(std::string_view key, Value data, bool directly, Once<> callback = {}) {
    // Directly means now, over what is open; otherwise the popup goes to the front of the queue.
    if (directly)
        popups().popupDialogDirectly(key, std::move(data), std::move(callback));
    else
        popups().addDialogToPopupFront(key, std::move(data), std::move(callback));
}

/// Follows the player's tier while the lobby is open.
Own<Node> makeTierEmblem() {
    Own<Node> face = Node::create();
    Sprite* emblem = libUI::createSprite(*face, VipDetailControl::getInstance().getVipLargeHead());
    libUI::shrinkImage(emblem, {96, 96});
    // The event is registered for the emblem itself, whose pointer the handler uses.
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::USER::REFRESH_VIP,
        [emblem] { emblem->setImage(VipDetailControl::getInstance().getVipLargeHead()); }, emblem);
    return face;
}

void refreshStampSection() {
    constexpr int kSeasonsInSection = 4, kUsualSeason = 16;
    AmazingStampController& stamps = AmazingStampController::getInstance();
    // Four seasons make a section, rounded up: season 16 is in (16 + 3) / 4 = 4, season 17 in 5.
    // Without a known season 16 is taken.
    const int season = stamps.getCurrentSeason().value_or(kUsualSeason);
    stamps.sendGetSectionStampInfo(Value::map({{"section", (season + kSeasonsInSection - 1) / kSeasonsInSection}}));
}

}

VipDetailControl::VipDetailControl() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "vipcard"}) {}

void VipDetailControl::load() {
    // Both messages may carry the yearly record and end in setVipNewValue().
    route("keepalive", &VipDetailControl::onKeepAlive);
    route("status_sync", &VipDetailControl::onStatusSync);
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::USER::REFRESH_VIP, "VipDetailControl", [this](const Value& level) { followTier(level); }, this);
    addLobbyEntry({.id = kVipFooterId,
                   .key = "vip",
                   .open = [this] { clickHeadVipBtn(); },
                   .face = makeTierEmblem,
                   .markedBy = "vip"});
}

void VipDetailControl::reset() {
    vip_new_data = {};
    pointsDialog = nullptr;
    // With 0 the first tier after the next login counts as news of the account, not as a change.
    _knownLevel = 0;
}

/// What every offer brings depends on it, and a heartbeat tells what that is now. After a login he knows.
void VipDetailControl::followTier(const Value& level) {
    const int64_t before = std::exchange(_knownLevel, level.asInt());
    // From 0 to 3 is a login and stays quiet; from 3 to 4 asks for a heartbeat at once; 4 again
    // does nothing.
    if (before > 0 && before != _knownLevel) JackpotControl::getInstance().keepAliveFunc();
}

// ---- Levels and benefits ----

int VipDetailControl::getLevel() const { return std::max(1, User::getInstance().vip_level); }

bool VipDetailControl::isStatusBoosted() const {
    return ActivityCenterControl::getInstance().canShowPart("vip", "levelup");
}

int VipDetailControl::getStatusBoostLevel() const {
    // The level is limited before the boost is added: 3 becomes 4, and 7 becomes 8, the one level
    // beyond the real tiers.
    return std::min(getLevel(), kMaxVipLevel) + (isStatusBoosted() ? 1 : 0);
}

std::pair<int, double> VipDetailControl::getCurVipLevelAndPoints() const {
    const User& user = User::getInstance();
    return {user.vip_level, user.vip_points};
}

double VipDetailControl::getTargetPointsByLevel(int level) const {
    // The table counts from 0, so level 3 reads entry 2. A level without a tier, such as 8, reads
    // entry 6, the top tier's.
    return storeTables()["VIP_POINTS_THRESHOLD"][(vipTier(level) ? level : kMaxVipLevel) - 1].asNumber();
}

std::optional<double> VipDetailControl::getRewardMutiplier(VIP_REWARD_TYPE type) const {
    // Goes by the boosted level, so a running boost raises the rewards too.
    return vipMutiplier(type, getStatusBoostLevel());
}

std::string_view VipDetailControl::getInboxBonusVoucherBenefits() const {
    const auto rows = getVipRewardsData();
    // The table must have this row, and the row an entry for each boosted level up to 8.
    const VipBenefit& vouchers = *std::ranges::find(rows, "VIP.bonus_voucher", &VipBenefit::name);
    return vouchers.rewards.at(static_cast<size_t>(getStatusBoostLevel() - 1));
}

// ---- Names and art ----

std::string_view VipDetailControl::getVipName(int level) { return vipTier(level) ? vipTier(level)->name : ""; }

std::optional<VipNamePair> VipDetailControl::getVipHeadName(int level) {
    if (!vipTier(level)) return {};
    return vipTier(level)->headName;
}

std::optional<VipNamePair> VipDetailControl::getVipHeadLanguageName(int level) {
    const VipTier* tier = vipTier(level);
    if (!tier) return {};
    return VipNamePair{tier->nameKey, "", tier->headName.landscape, tier->headName.portrait};
}

std::optional<VipNamePair> VipDetailControl::getVipActivityName(int level) {
    if (!vipTier(level)) return {};
    return vipTier(level)->activityName;
}

std::string VipDetailControl::getVipLogo(int level) { return vipTier(level) ? getVipSmallHeadByLevel(level) : ""; }

std::string VipDetailControl::getVipNameImg(int level) {
    if (!vipTier(level)) return {};
    const LanguageController& languages = LanguageController::getInstance();
    const std::string language = languages.getResAvailableLanguageKey("commonpics");
    return fmt::format("commonpics{}/vip_{}_title.png", languages.getActivityLanguageResSuffix(language), level);
}

std::string VipDetailControl::getVipSmallHeadByLevel(int level) { return tierArt("card", level, "_vip_1"); }

std::string VipDetailControl::getVipLargeTitleByLevel(int level) { return tierArt("vip_", level, "_title_big"); }

// The limit keeps the tier lookup inside its table, as its result is used without a check.
Color VipDetailControl::getVipColor() const { return vipTier(std::min(getLevel(), kMaxVipLevel))->color; }

std::string VipDetailControl::getVipSmallTitle() const { return tierArt("vip_", getLevel(), "_title"); }

std::string VipDetailControl::getVipWhiteTitle() const { return tierArt("vip_", getLevel(), "_tile"); }

std::string VipDetailControl::getVipLargeHead() const { return tierArt("ico_common_vip", getStatusBoostLevel(), "_1"); }

// ---- Screens ----

std::vector<int> VipDetailControl::getVipPageSet(int page) {
    // The two pages overlap in tiers 3 to 5, so that each fills five columns.
    if (page == 1) return {1, 2, 3, 4, 5};
    if (page == 2) return {3, 4, 5, 6, 7};
    return {};
}

std::vector<int> VipDetailControl::getVipPageSet_v(int page) {
    if (page == 1) return {1, 2, 3, 4, 5, 6, 7};
    return {};
}

// Page 1 ends with tier 5; from a boosted level of 6 on the second page opens first.
int VipDetailControl::getInitialPage() const { return getStatusBoostLevel() <= getVipPageSet(1).back() ? 1 : 2; }

void VipDetailControl::clickHeadVipBtn() {
    RecordControl::getInstance().recordSpecialUser(CLICK_TYPE::Button_VIP);
    // Forgets the screen of an earlier visit; the new one enters itself when it loads.
    pointsDialog = nullptr;
    UserGuideControl::getInstance().showUserGuideVipDialog({this, [this] { showVipDialog(true); }});
}

void VipDetailControl::showVipDialog(bool directly, bool pop) {
    // A record with popup 0 goes before everything else: the new year's screen opens in place of
    // the details.
    if (vip_new_data["popup"] == Value(0)) return openVipPopup("vip_new_collect", vip_new_data, directly);

    const Value detail = Value::map({{"delay", 0}});
    // The rule shows while the server's record says so, once per device, or again on request
    // through pop.
    const bool isRuleDue = showVipKickOffInfo() && (pop || libMM::getIntegerForKey(kRuleSeenKey) == 0);
    if (!isRuleDue) return openVipPopup("vip_detail", detail, directly);
    // A requested showing leaves the mark alone, so it does not use up the automatic one.
    if (!pop) libMM::setIntegerForKey(kRuleSeenKey, 1);
    // Both popups need the package, so they wait for the download. The order matters: the details
    // open first and the rule after them.
    downloadResource([this, detail] {
        popups().popupDialogDirectly("vip_detail", detail);
        popups().popupDialogDirectly("vip_new_rule", vip_new_data);
    });
}

void VipDetailControl::benefitsBackCallback() {
    // The handle is empty when the screen is closed, and then there is nothing to turn back to.
    if (pointsDialog) pointsDialog->showContent();
}

bool VipDetailControl::getUserStatus() const { return libMM::getIntegerForKey(VIP_INTRODUCTION_KEY_POINTS) == 0; }

void VipDetailControl::setUserStatus(int olduser) { libMM::setIntegerForKey(VIP_INTRODUCTION_KEY_POINTS, olduser); }

// ---- Rising ----

void VipDetailControl::playVipLevelUp(const Value& levelUpData, Once<> endCallFunc, bool sign, bool showDialog) {
    // Read before refreshVip() overwrites them: the check for a late gain, the start of the bar
    // and the test for a new tier need the old values.
    const auto [levelBefore, pointsBefore] = getCurVipLevelAndPoints();
    User& user = User::getInstance();
    // A gain may show late, when a login or another gain has brought a higher total.
    const Value& newest = sign ? levelUpData[levelUpData.size() - 1] : levelUpData;
    // With 500 points now, a late gain that ends at 450 is dropped, and the caller still gets its
    // end. An equal total goes on, and so does a gain without a total.
    if (amount(newest["vip_points"], pointsBefore) < pointsBefore) return endCallFunc();
    user.refreshVip(levelUpData, sign);

    const int level = user.vip_level;
    const bool isNewTier = level != levelBefore && vipTier(level);
    // Remembers the scene of the gain. The points may play for a while, and a new tier is not
    // celebrated in another scene.
    Once<> afterPoints = [this, level, isNewTier, where = NodeHandle(scene()), end = std::move(endCallFunc)]() mutable {
        isNewTier ? announceLevel(level, where.get() == scene(), std::move(end)) : end();
    };
    // Without points to play, the announcement or the caller's end follows at once.
    if (!showDialog || user.vip_points_delta <= 0) return afterPoints();

    // Level and points are those from before the gain, so that the bar starts there and add_num
    // fills it.
    const Value points = Value::map({{"name", "vip_point"},
                                     {"add_num", user.vip_points_delta},
                                     {"level", levelBefore},
                                     {"cur_num", pointsBefore},
                                     {"maxLevel", kMaxVipLevel}});
    popups().resetDialog(kPointsPopup);
    // A gain marked with to_front waits at the front of the queue; others open over the present
    // screen.
    openVipPopup(kPointsPopup, points, !levelUpData.has("to_front"), std::move(afterPoints));
}

void VipDetailControl::announceLevel(int level, bool isSameScene, Once<> endCallFunc) {
    // Reported for every new tier, even if its popup cannot show.
    Attribution::getInstance().vipLevelReached(User::getInstance(), level, getVipName(level));
    // The caller's end waits for the popup to close. Without a popup it comes right away, so that
    // whatever waits for it goes on.
    if (isSameScene && hasDownloaded())
        popups().popupDialogDirectly("vip_levelup", {}, std::move(endCallFunc));
    else
        endCallFunc();
    refreshStampSection();
}

// ---- The yearly rule ----

void VipDetailControl::setVipNewValue(const Value& data) {
    // A message without a record for this year leaves the old one in place; the event goes out
    // either way.
    if (const Value& record = data["vip_" + std::to_string(VIP_YEAR)]) vip_new_data = record;
    EventCenter::getInstance().pushEvent(EVENTNAMES::VIP_RESET::REFRESH_DATA);
}

void VipDetailControl::sendPopupSign() {
    vip_new_data = {};
    // The empty value changes nothing in the record, which is cleared above; the call is there for
    // its event, so that listeners read the cleared record.
    setVipNewValue({});
    potp().send("vip_new_rule", Value::map(), false);
}

}
