#pragma once
// The popup "store": a page of coin packs and one of chip packs, and the ways to the deal and the banks.

#include "src/UI/CreatorNode.h"

namespace ravo {

class StoreDialog : public CreatorNode {
public:
    explicit StoreDialog(const Value& options);  ///< those of showStoreDialog and showBuyChipPop
    void loadControls() override;
    void comeForward(const Value& options);  ///< above the popup that asks for the store again, on the page it wants
    void onClose() override;                 ///< who has bought nothing may be offered a video

private:
    enum class Page { Coins, Chips };
    static Page pageOf(const Value& options);
    void showPage(Page page);
    void showPack(const std::string& path, const Value& item, int size);
    void showShortcuts();
    void showSale();
    void recordSource() const;
    void onClosing() override;

    Value _options;
    Page _page;
    bool _hasBought = false;
};

}
