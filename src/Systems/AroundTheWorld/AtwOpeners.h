#pragma once
// Opens the feature's dialogs. While the feature cannot play an opener runs its callback at once. `overlap` shows the
// dialog over whatever is open; without it the dialog is queued.

#include "src/Common/DownloadTypes.h"
#include "src/Systems/AroundTheWorld/DialogHandOver.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace ATW_POPUP {
inline constexpr const char* LEVEL = "around_the_world_level_dialog";
inline constexpr const char* SHOP = "around_the_world_shop_dialog";
inline constexpr const char* SHOP_ITEM_DETAIL = "around_the_world_shop_item_detail_dialog";
inline constexpr const char* COMMODITY = "around_the_world_commodity_pop";
inline constexpr const char* INFO = "around_the_world_info_pop";
inline constexpr const char* PLUS = "around_the_world_plus_dialog";
inline constexpr const char* FULL_SEASON = "around_the_world_full_season";

inline constexpr const char* BAG_PRIZE_ALL = "around_the_world_bag_prize_all_s10_pop";
inline constexpr const char* BAG_PRIZE = "around_the_world_bag_prize_pop";
inline constexpr const char* BAG_PRIZE_SINGLE = "around_the_world_bag_prize_single_pop";
inline constexpr const char* BAGS_RECEIVED = "around_the_world_bag_prize_get_common_pop";
inline constexpr const char* COMMODITY_PRIZE = "around_the_world_commodity_prize_pop";
inline constexpr const char* SHOP_PRIZE = "around_the_world_shop_prize_pop";
inline constexpr const char* SEASON_PRIZE = "around_the_world_season_prize_pop";

inline constexpr const char* WILD_BAG = "around_the_world_wildbag_dialog";
inline constexpr const char* WILD_BAG_PRIZE = "around_the_world_wild_bag_prize_pop";
}

/// A row of the popup table. Its package follows the season.
template <class T>
Popup atwPopup() {
    return {popup<T>, {DOWNLOAD_TYPE::AATW, ""}};
}

struct AtwOpening {
    bool overlap_wild = false;
    bool overlap_level = false;
    bool pop_main = false;  ///< never the wild-bag dialog
};

class AtwOpeners : public Single<AtwOpeners> {
public:
    /// The way in: the plus-round intro when it is due, season 7's wild-bag dialog, else the main dialog.
    void showAtwDialog(Value data = {}, Once<> callback = {}, AtwOpening how = {});

    void showAtwPlusDialog(PopupData data = {}, Once<> callback = {});
    void showLevelDialog(PopupData data = {}, Once<> callback = {}, bool overlap = false);
    void showShopDialog(PopupData data, Once<> callback = {}, bool overlap = false);  ///< {level}
    void showInfoPop(PopupData data = {}, Once<> callback = {});                      ///< {pageKey}
    void showCommodityPop(PopupData data, Once<> callback = {});                      ///< {level, index}
    void showShopItemDetail(int level, int index, const Value& data = {});            ///< playable or not

    void showBagPrizePop(PopupData result, Once<> callback = {}, bool overlap = false);  ///< needs `bags_list`
    void showSpinBagPop(Value result);  ///< {bags_list, is_spin}, behind the spin
    void showBagPrizeCommonPop(Value counts, Once<> callback = {}, bool overlap = false);
    void showBagPrizeSinglePop(Value result, Once<> callback = {}, bool overlap = false);

    void showWildBagDialog(Value data = {}, Once<> callback = {}, bool overlap = false);
    void showWildBagPrizePop(Value bags, Once<> callback = {}, bool overlap = false);

    // These three dialogs are switched off.
    void showStoreDialog(Once<> callback = {}) { callback(); }
    void showLetterDialog(Once<> callback = {}) { callback(); }
    void showAtwExchangePointsDialog(Once<> callback = {}) { callback(); }

    void changeAtwDownloadKey();
    DialogHandOver& handOver() { return _handOver; }

private:
    enum class When { Now, First, Last };
    void open(std::string_view key, PopupData data, Once<> callback, When when);
    bool opensOnWildBag() const;

    DialogHandOver _handOver;
    bool _resourcesCleaned = false;
};

inline AtwOpeners& atwOpeners() { return AtwOpeners::getInstance(); }

}
