#pragma once
// The three deals of the archer challenge. Each sells `store_info.archer_deal`, as it is when the popup is built.

#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"

namespace ravo {

class ArcherDealDialog : public ActivityBaseDialog {
public:
    ArcherDealDialog(int deal, const Value& data);  ///< deal: 1 to 3
    void loadControls() override;
    void onBackKey() override { close(); }

private:
    void addSkeletons();
    void fillLabels();
    void addStamps();

    const std::string _folder;
    const Value _record;
};

/// The popup "purchase_benefits": what the deal in its data gives.
void loadPurchaseBenefitsDialog();

}
