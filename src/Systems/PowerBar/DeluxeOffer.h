#pragma once
// The offer of the deluxe tapping game: the logo show, the offer itself, and the question whether to leave.

#include "src/Systems/PowerBar/PowerBarGame.h"
#include "src/UI/CreatorNode.h"

#include <optional>

namespace ravo {

class DeluxeOffer {
public:
    /// `onBought` runs when the deluxe game is paid for and the panel has gone. Leaving hides the dialog.
    DeluxeOffer(CreatorNode& dialog, std::function<void()> onBought);

    void showLogoNode(std::function<void()> then);
    /// With `before` the totals roll up from it, unless the offer has a discount to show.
    void showBuyNode(const PowerBarGame::Terms& top, const std::optional<PowerBarGame::Terms>& before);
    void onBackKey();  ///< as the close button of the panel that shows

private:
    Node& at(std::string_view path) const { return _dialog.at("root." + std::string(path)); }
    Label& label(std::string_view path) const { return _dialog.at<Label>("root." + std::string(path)); }
    void showPrice(std::string_view path, double price, float chineseWidth) const;
    void showOriginalPrice(double price) const;
    void showButtons(Node* benefits, bool discounted) const;
    void dropPrice() const;
    void raiseTotals(const PowerBarGame::Terms& top) const;
    void closeBuyNode();
    void showSureNode();
    void buy(std::string_view touch_btn);
    void refreshButtons() const;
    void bought(const std::string& touch_btn);

    CreatorNode& _dialog;
    std::function<void()> _onBought;
    enum class Panel { None, Offer, Leave } _panel = Panel::None;
};

}
