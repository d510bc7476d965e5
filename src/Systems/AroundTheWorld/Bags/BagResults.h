#pragma once
// What an opening of bags brought: first the bags burst side by side, then the goods show, eight a page.

#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/UI/PopupController.h"

namespace ravo {

class PageView;

class ATW_Bag_Prize_Open_All_S10 : public AtwDialog {
public:
    explicit ATW_Bag_Prize_Open_All_S10(const PopupData& result);
    void loadControls() override;
    void onBackKey() override;

private:
    void onShown() override;
    void addBag(int kind, float x, float scale);
    void onSkip();
    void showPage(int page);
    void buildPage(int page);
    void collect();

    Value _result;
    SharedCallback _activityCallback;
    Handle<PageView> _pages;  // once the list shows
};

}
