#pragma once
// Early access to a coming slot, for money.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class ThemePreSale {
public:
    /// Takes `presale_gm_prize` and `recent_unlock_theme_info`.
    void setExtraData(const Value& data);
    void setThemePreSaleUnlockThemeData(const Value& unlock_theme, bool isUnlockTheme);
    const Value& getThemePreSaleExtraData() const { return themePreSaleExtraData; }
    const Value& getPreUnlockThemeData() const { return preUnlockThemeData; }

    Value getThemePreSaleUnlockThemeDataThemeId() const;  ///< a list of ids, or the single record's
    /// Of an unknown slot, the first entry's flag.
    Value getThemePreSaleUnlockThemeDataUnlock(std::optional<int> themeId) const;
    bool isThemePreSaleUnlock(std::optional<int> themeId) const;
    bool isBoughtThemePreSale(std::optional<int> themeId) const { return themeId && isThemePreSaleUnlock(themeId); }
    bool isUserBuyThemePreSale(std::optional<int> themeId) const;
    bool isThemeIdNeedPreSale(int themeId) const;
    bool cannotPlayPreSaleTheme(std::optional<int> themeId = {}) const;  ///< left out: the pre-sale's own slot
    bool isNewThemeLock() const;

    static bool isShowThemePreSaleMbType();  ///< it is sold with the money bank
    bool isShowThemePreSale(bool is_mb = false) const;
    bool isShowThemePreSaleMB() const { return isShowThemePreSale(true); }
    static void showThemePreSaleCollectDialog(const Value& data, Once<> callback = {});

private:
    Value themePreSaleData;
    Value themePreSaleExtraData = Value::map(), preUnlockThemeData = Value::map();
};

}
