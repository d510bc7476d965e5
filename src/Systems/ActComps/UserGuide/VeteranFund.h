/*
 * Ties the shared logic of FundActivity to the veteran fund's own popups: the game's handlers
 * bring in records, and the overrides supply what to show at the fund's turning points.
 */
#pragma once
// The fund of players at high levels: a free and a paid track.

#include "src/Systems/ActComps/UserGuide/FundActivity.h"

namespace ravo {

class VeteranFund : public FundActivity {
public:
    VeteranFund();
    void load();

    void onLogin(const Value& data);
    void onPurchase(const Value& data);
    void onBatchSpin(const Value& data);
    // Also decides whether the side icon shows.
    bool canShowVeteranFund() const { return fund().isOffered() && activities::canPlay("veteran_fund"); }

private:
    void onLastDayOrHour() override { showVeteranFundDialog("auto_pop"); }
    void onEnd() override;
    void showComplete() override { activities::openPopup("veteran_fund_complete_popup", true); }

    void showLoginPopup(Once<> next);
    static void showVeteranFundDialog(std::string_view from, Once<> callback = {});
};

}
