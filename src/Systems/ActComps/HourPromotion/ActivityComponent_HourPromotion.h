#pragma once
// The two paid check-ins, "pay_to_sign_in" and "four_hours_to_check_in". CheckIn.h has their rules.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/HourPromotion/CheckIn.h"

namespace ravo {

class ActivityComponent_HourPromotion : public ActivityComponent, public Single<ActivityComponent_HourPromotion> {
public:
    static constexpr int kPayToSignInId = 21088, kDailySignId = 20093;
    CheckIn hourPromotion, dailySign;

    ActivityComponent_HourPromotion();
    void load() override;
    void reset() override;
    void setData(const Value& data, std::string_view from) override;
    /// Appends the id of a card that outlasts its schedule. Only the first check-in's record is asked.
    void addAdvertiseNotConfigButShowHourPromotion(const std::function<bool(int id)>& isPresent,
                                                   std::vector<int>& ids) const;

    // "pay_to_sign_in"
    const Value& getHourPromotionInfo() const { return hourPromotion.record(); }
    int64_t getHourPromotionPrizeGiftTs() const { return hourPromotion.prizeGiftTs(); }
    int64_t getHourPromotionPrizeGetTime() const { return hourPromotion.prizeGetTime(); }
    bool getHourPromotionActive() const { return hourPromotion.isActive(); }
    bool isHourPromotionAllCollected() const { return hourPromotion.isAllCollected(); }
    int getHourPromotionPrizeIndex() const { return hourPromotion.prizeIndex(); }
    Value getHourPromotionPrizeList() const { return hourPromotion.prizeList(); }
    bool getHourPromotionBonusCoins() const { return hourPromotion.hasEgg(); }
    int64_t getHourPromotionInfoEndTime() const { return hourPromotion.endTime(); }
    int64_t getHourPromotionInfoLeftTime() const { return hourPromotion.leftTime(); }
    bool isHourPromotionInfoPrizeCollect() const { return hourPromotion.isPrizeReady(); }
    int getPayToSignInActivityType() const { return hourPromotion.activityId(); }
    std::string getPayToSignInActivityName() const { return hourPromotion.activityName(); }
    bool getHourPromotionInfoCanPlay(std::string_view name) const { return hourPromotion.canPlay(name); }
    bool canAddFourPromotionToEvents(int activity_type) const { return hourPromotion.canAddToEvents(activity_type); }
    bool canAddFourPromotionToLobby(int activity_type) const { return hourPromotion.canAddToLobby(activity_type); }
    void setHourPromotionInfo(const Value& record) { hourPromotion.keep(record); }
    void SendHourPromotion() const { hourPromotion.sendCollect(); }
    static void sendCollectHourPromotionBonusCoins();

    // "four_hours_to_check_in"
    const Value& getDailySignInfo() const { return dailySign.record(); }
    int64_t getDailySignPrizeGiftTs() const { return dailySign.prizeGiftTs(); }
    int64_t getDailySignPrizeGetTime() const { return dailySign.prizeGetTime(); }
    bool getDailySignActive() const { return dailySign.isActive(); }
    bool isDailySignAllCollected() const { return dailySign.isAllCollected(); }
    int getDailySignPrizeIndex() const { return dailySign.prizeIndex(); }
    Value getDailySignPrizeList() const { return dailySign.prizeList(); }
    bool getDailySignBonusCoins() const { return dailySign.hasEgg(); }
    int64_t getDailySignInfoEndTime() const { return dailySign.endTime(); }
    int64_t getDailySignInfoLeftTime() const { return dailySign.leftTime(); }
    bool isDailySignPrizeCollect() const { return dailySign.isPrizeReady(); }
    int getDailySignActivityType() const { return dailySign.activityId(); }
    std::string getDailySignActivityName() const { return dailySign.activityName(); }
    bool getDailySignInfoCanPlay(std::string_view name) const { return dailySign.canPlay(name); }
    bool canAddDailySignToEvents(int activity_type) const { return dailySign.canAddToEvents(activity_type); }
    bool canAddDailySignToLobby(int activity_type) const { return dailySign.canAddToLobby(activity_type); }
    void setDailySignInfo(const Value& record) { dailySign.keep(record); }
    void SendCollectDailySignPrize() const { dailySign.sendCollect(); }
    bool getFourHoursToCheckInABTest() const { return true; }

private:
    void onCollectHourPromotionBonusCoins(const Value& reply);
};

}
