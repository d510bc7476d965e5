#pragma once
// The VIP screens.

#include "src/UI/CreatorNode.h"

#include <vector>

namespace ravo {

struct VipBenefit;
class TableView;

/// Two views: the player's tier and points, and the benefits of all tiers.
class VipDetailDialog : public CreatorNode {
public:
    VipDetailDialog() : CreatorNode("vipcard/ui/vip_detail") {}
    void loadControls() override;
    void onBackKey() override;
    void showContent();  ///< the points

private:
    void fillPoints();
    void fillTiers();
    void buildBenefits();
    void showBenefits();
    void listBenefits();
    void showPage(int page);
    void fillRow(Node& row, const VipBenefit& benefit);
    void explain(const VipBenefit& benefit);

    std::vector<const VipBenefit*> _benefits;
    std::vector<int> _levels;  // the columns of the page that shows
    Handle<TableView> _table;
};

/// The tier that the player has just reached. It closes by itself, so that automatic spins go on.
class VipLevelUpDialog : public CreatorNode {
public:
    VipLevelUpDialog() : CreatorNode("vipcard/ui/vip_levelup") { setMark("holdsPopups", true); }
    void loadControls() override;
    void onBackKey() override { hide(); }
};

/// A note about the VIP year. Closing it tells the server that it was seen.
class VipYearDialog : public CreatorNode {
public:
    VipYearDialog(LanguageText title, LanguageText text, std::string figure);
    void loadControls() override;
    void onClose() override;

private:
    LanguageText _title, _text;
    std::string _figure;
};

}
