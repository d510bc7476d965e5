/*
 * Keeps what the replies say about a slot sold before its release, and answers whether that slot
 * is bought, locked or on offer. The unlock data comes either as a list of entries or as a single
 * record, and the getters tell the two apart. A purchase is read from an entry's `is_unlock`,
 * while the lock also needs the activity to be playable. A fresh unlock is announced as an event
 * after the data is stored.
 */
#include "src/Systems/ActComps/Theme/ThemePreSale.h"

#include "src/Absent/ThemePubDownloadControl.h"
#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

namespace {

constexpr std::string_view kPreSale = "theme_pre_sale";

std::optional<int> preSaleSlot() { return activityCenter().getActivityThemeID(kPreSale); }

}

void ThemePreSale::setExtraData(const Value& data) {
    // A reply without the prize leaves the earlier one in place.
    if (const Value& prize = data["presale_gm_prize"]) themePreSaleExtraData.set("presale_gm_prize", prize);
    keepBlock(data["recent_unlock_theme_info"], preUnlockThemeData);
}

void ThemePreSale::setThemePreSaleUnlockThemeData(const Value& unlock_theme, bool isUnlockTheme) {
    themePreSaleData = unlock_theme;
    if (!isUnlockTheme) return;
    // Listeners run with the new record, because it was stored above.
    activities::pushEvent(EVENTNAMES::LOBBY::UNLOCK_PRE_SALE_THEME);
    ThemePubDownloadControl& skins = ThemePubDownloadControl::getInstance();
    if (skins.isNeedDownloadThemeSkin()) skins.downloadThemeSkin();
}

Value ThemePreSale::getThemePreSaleUnlockThemeDataThemeId() const {
    if (!themePreSaleData.isList()) return themePreSaleData["theme_id"];
    Value ids = Value::list();
    for (const Value& entry : themePreSaleData.items()) ids.push(entry["theme_id"]);
    return ids;
}

Value ThemePreSale::getThemePreSaleUnlockThemeDataUnlock(std::optional<int> themeId) const {
    if (!themePreSaleData.isList()) return {};
    for (const Value& entry : themePreSaleData.items())
        if (themeId && entry["theme_id"] == *themeId) return entry["is_unlock"];
    return themePreSaleData[0]["is_unlock"];
}

bool ThemePreSale::isThemePreSaleUnlock(std::optional<int> themeId) const {
    return getThemePreSaleUnlockThemeDataUnlock(themeId) == 1;
}

bool ThemePreSale::isUserBuyThemePreSale(std::optional<int> themeId) const {
    // Two empty optionals are equal, so without any slot it is the id check in
    // isBoughtThemePreSale that makes this false.
    return themeId == preSaleSlot() && isBoughtThemePreSale(themeId);
}

bool ThemePreSale::isThemeIdNeedPreSale(int themeId) const {
    const int normal = getNormalThemeId(themeId);
    for (const Value& id : getThemePreSaleUnlockThemeDataThemeId().items())
        if (id == normal) return !isBoughtThemePreSale(normal);
    return false;
}

bool ThemePreSale::cannotPlayPreSaleTheme(std::optional<int> themeId) const {
    const std::optional<int> slot = preSaleSlot();
    // Another slot than the pre-sale's is never held back here.
    if (!slot || (themeId && themeId != slot)) return false;
    return activities::canPlay(kPreSale) && !isUserBuyThemePreSale(getNormalThemeId(*slot));
}

bool ThemePreSale::isNewThemeLock() const {
    return activities::canPlay(kPreSale) && !isUserBuyThemePreSale(preSaleSlot());
}

bool ThemePreSale::isShowThemePreSaleMbType() {
    return activityCenter().getActivityDataByName(kPreSale)["prize_type"] == "piggy";
}

bool ThemePreSale::isShowThemePreSale(bool is_mb) const {
    if (!activities::canPlay(kPreSale)) return false;
    // Outside the bank type only the plain question gets a yes, bought or not. With the bank type
    // `is_mb` no longer matters: both questions are answered by whether the slot is still
    // unbought.
    if (!isShowThemePreSaleMbType()) return !is_mb;
    return preSaleSlot() && !isUserBuyThemePreSale(preSaleSlot());
}

void ThemePreSale::showThemePreSaleCollectDialog(const Value& data, Once<> callback) {
    activities::openPopup("theme_pre_sale_collect", true, data, std::move(callback));
}

}
