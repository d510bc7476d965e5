#pragma once
// The player's VIP status: his tier and its art, the rise to a new one, the yearly rule, and which screen opens.
// A level or page outside its table gives nothing, or an empty text.

#include "src/Hosts/FeatureController.h"
#include "src/Hosts/Vip/VipTables.h"

namespace ravo {

class VipDetailDialog;

class VipDetailControl : public FeatureController, public Single<VipDetailControl> {
public:
    VipDetailControl();
    void load();
    void reset() override;

    // Levels.
    int getLevel() const;
    int getStatusBoostLevel() const;  ///< one higher, up to 8, while a status boost runs
    virtual bool isStatusBoosted() const;
    std::pair<int, double> getCurVipLevelAndPoints() const;
    double getTargetPointsByLevel(int level) const;  ///< outside 1 to 7: the top tier's
    static int getMaxVipLevel() { return kMaxVipLevel; }

    // Benefits.
    static const Value& getStatusBoostData(int level) { return vipStatusBoost(level); }
    static std::span<const VipBenefit> getVipRewardsData() { return vip_rewards_config(); }
    std::optional<double> getRewardMutiplier(VIP_REWARD_TYPE type) const;
    std::string_view getInboxBonusVoucherBenefits() const;

    // Names.
    static std::string_view getVipName(int level);
    static std::optional<VipNamePair> getVipHeadName(int level);
    static std::optional<VipNamePair> getVipHeadLanguageName(int level);  ///< its upper text is a language key
    static std::optional<VipNamePair> getVipActivityName(int level);

    // Art: image files. The large ones follow the boost level, the others the level itself.
    static std::string getVipLogo(int level);
    static std::string getVipNameImg(int level);
    static std::string getVipSmallHeadByLevel(int level);
    static std::string getVipLargeTitleByLevel(int level);
    Color getVipColor() const;
    std::string getVipSmallHead() const { return getVipSmallHeadByLevel(getLevel()); }
    std::string getVipSmallTitle() const;
    std::string getVipWhiteTitle() const;
    std::string getVipLargeHead() const;
    std::string getVipLargeTitle() const { return getVipLargeTitleByLevel(getStatusBoostLevel()); }

    // The levels that a page of benefits lists. Pages count from 1.
    static std::vector<int> getVipPageSet(int page);
    static std::vector<int> getVipPageSet_v(int page);
    int getInitialPage() const;
    static int getInitialPage_v() { return 1; }

    // Screens.
    void clickHeadVipBtn();                                       ///< the header's emblem, or the footer's entry
    void showVipDialog(bool directly = false, bool pop = false);  ///< `pop`: the yearly rule, although it was seen
    void benefitsBackCallback();
    bool getUserStatus() const;  ///< true until he has seen the introduction
    void setUserStatus(int olduser = 1);
    Handle<VipDetailDialog> pointsDialog;  ///< set by the screen itself

    /// Applies {vip_level, vip_points, vip_points_delta}, with `sign` a list of them. `showDialog` plays the points
    /// into the bar; a new tier has its popup either way. `endCallFunc` comes once, when all that is over.
    virtual void playVipLevelUp(const Value& levelUpData, Once<> endCallFunc = {}, bool sign = false,
                                bool showDialog = false);

    // The yearly rule: {popup, display, vip_lastm_mul}. Every call of the setter pushes VIP_RESET.REFRESH_DATA.
    virtual void setVipNewValue(const Value& data);
    const Value& getVipNewValue() const { return vip_new_data; }
    bool showVipKickOffInfo() const { return vip_new_data["display"] == Value(1); }
    void sendPopupSign();  ///< forgets the record, and tells the server that it was seen
    static int getVipCurrentYear() { return VIP_YEAR; }

private:
    void onKeepAlive(const Value& data) { setVipNewValue(data); }
    void onStatusSync(const Value& data) { setVipNewValue(data); }
    void followTier(const Value& level);
    void announceLevel(int level, bool isSameScene, Once<> endCallFunc);

    Value vip_new_data;
    int64_t _knownLevel = 0;
};

}
