/*
 * Builds two pieces shared by the weekly reward's dialogs: the looping phone animation, chosen by
 * platform and orientation, and the coin amount with its icon.
 */
#include "src/Systems/Notification/GiftPushParts.h"

#include "src/Common/Fonts.h"
#include "src/Common/Native.h"
#include "src/Systems/Notification/NotificationController.h"
#include "src/UI/libUI.h"

namespace ravo {

void addGiftPushPhone(Node& holder, bool isPortrait, PhonePlace ios, PhonePlace other) {
    constexpr Vec2 kUprightIos{-30, -120}, kUprightOther{0, -100};
    const PhonePlace place = isIOS() ? ios : other;
    const Vec2 upright = isIOS() ? kUprightIos : kUprightOther;
    // Only iOS has separate art for upright; elsewhere "phone" serves both orientations.
    const char* iosName = isPortrait ? "phone_ios_v" : "phone_ios";
    Skeleton* phone =
        addSpineAnimation(&holder, notificationController().getSpinePath(isIOS() ? iosName : "phone"),
                          {.pos = isPortrait ? upright : place.landscape, .isRetain = true, .isLoop = true});
    // The scale applies in both orientations, while the place's position counts only in landscape.
    if (phone) phone->setScale(place.scale);
}

void showGiftPushCoins(Node& icon, Label& label, double coins, float maxWidth, Vec2 middle) {
    label.setText(FONTS::format(coins, true));
    icon.setPosition(middle);
    label.setPosition(middle);
    libUI::adaptForTwoElement(&icon, &label, {.maxWidth = maxWidth, .gap = 5, .middle = middle.x});
}

}
