#pragma once
// Asks the player to rate the app, and pays him for it once.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Controllers/SystemController.h"

#include <string_view>

namespace ravo {

class NewRateUsControl : public Single<NewRateUsControl>, public SlotHooks {
public:
    static constexpr double REWARD_COINS = 100000;

    NewRateUsControl() { reset(); }
    void reset();
    void setRewardStatus(const Value& data);  ///< takes `has_rated`
    bool isRewardDue() const { return rewardStatus == 0; }
    double getRewardCoin() const { return REWARD_COINS; }

    /// Queues the prompt: in a slot, to who has not rated, and once a level.
    void showRateUsDialog(std::string_view from);
    void saveLastLevel(int level);  ///< kept on the device, for every account

    void rateUs();
    void contactUs();
    std::pair<int, int> getCompareThemeId() const;
    void collectRewardCoins();
    void onCollectRateCoins(const Value& data);

    void actionOnEnterTheme(int /*themeId*/) override { bTheme = true; }

private:
    int64_t lastLevel = 0;
    int64_t rewardStatus = 1;  // 0: not rated yet
    bool bTheme = false;       // a slot was entered since the login
};

}
