#pragma once
// What greets a player who returns: a quest, offers, a look at what is new, and the anniversary gift.

#include "src/Systems/ActComps/WelcomeBack/AnniversaryGift.h"
#include "src/Systems/ActComps/WelcomeBack/ComebackOffers.h"
#include "src/Systems/ActComps/WelcomeBack/WelcomeHome.h"

namespace ravo {

class ActivityComponent_WelcomeBack : public ActivityComponent, public Single<ActivityComponent_WelcomeBack> {
public:
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    void setStoreInfo(const Value& store_info) override;
    void onEnterLobby(const Value& data) override { setNewThemeIds(data); }
    void actionOnEnterTheme(int themeId) override;
    void actionOnFinishSpin(const Value&) override { quest.onFinishSpin(); }
    void showCollectStorePrize(const Value& prize) override;
    void afterCollectCommonReward() override { quest.showBoughtItem(); }

    int getComebackUserType() const;  ///< 0: he is not returning
    std::vector<std::string> getComebackAcList() const;
    bool canHotTodayAutoPop() const { return getComebackUserType() != 3 && getComebackUserType() != 4; }
    bool isFirstRegressionLoginV2() const;  ///< a returning player's guide holds back the login's popups

    // The notice of what is new.
    int64_t getWHP4Time() const { return _newFunctions["end_ts"].asInt(); }
    bool isWHP4Available() const { return getWHP4Time() > serverSeconds(); }
    const std::vector<int>& getNewThemeIds() const { return _newThemeIds; }

    const Value& getMbWildPoints() const { return _moneyBank; }  ///< its `welcome_back_flag` is the offer's end

    WelcomeHome quest;
    WelcomeBackBundle bundle;
    WelcomeBackUpgrade upgrade;
    AnniversaryGift anniversary;

private:
    void addPopups();
    void addLobbyEntries();
    void showBundleAtLogin(const Value& config, Once<> next);
    void showUpgradeAtLogin(const Value& config, Once<> next);
    void setWHP4Data(const Value& data, bool is_login);
    void setNewThemeIds(const Value& data);

    Value _newFunctions, _moneyBank;
    std::vector<int> _newThemeIds;
};

}
