#pragma once
// What sells the deluxe spin: the golden machine's buttons, and the last offer to a player who wants to leave.

#include "src/Systems/DailyBonus/Slot/WheelAwards.h"

namespace ravo {

class WheelDeluxeOffer {
public:
    WheelDeluxeOffer(CreatorNode& view, WheelAwards& awards, std::function<void()> onSpin)
        : _view(view), _awards(awards), _onSpin(std::move(onSpin)) {}
    void build();

    void enter();           ///< reads the price, and sets the buttons
    void popIn();           ///< the buttons, once the values stand
    void updatePayState();  ///< the button spins from now on
    bool isPayed() const { return _isPayed; }
    void onBackKey();

private:
    struct VideoButton {
        std::string button, closeButton;
        std::string_view clickPage;
        bool wasClicked = false;
    };
    void onSpinButton();
    void showCloseNode();
    void showLuckyCharmBubble(Node& buttons) const;
    void watchVideo(VideoButton& video);
    void showGoldenSpinButton();
    void showGoldenSpinCloseButton();
    void showMachinePrice();
    void showOfferPrice();
    void showFormerPrice(const std::string& holder, const std::string& label, float maxWidth, Vec2 mark);
    void hideCloseNode();
    bool hasFormerPrice() const { return socDeluxePriceData["origin_price"].asNumber() > 0; }

    CreatorNode& _view;
    WheelAwards& _awards;
    std::function<void()> _onSpin;
    Value socDeluxePriceData;  // the free spin's record
    bool _isPayed = false;
    VideoButton _machineVideo, _offerVideo;
};

}
