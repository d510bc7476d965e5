/*
 * Offers the gift in one popup and pays it out through a second. Collecting in the first sends a
 * command; the reply fills the memoir and books the prize, and the memoir opens over it. Both the
 * memoir's button and its closing end in onCollectBirthdayGiftReal, so the booking has to be
 * emptied by whichever comes first.
 */
#include "src/Systems/ActComps/WelcomeBack/AnniversaryGift.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

namespace {

constexpr const char* kCollectAnniversaryGift = "collect_anniversary_gift";
constexpr int kIconShownLast = 125;

}

void AnniversaryGift::load() {
    systems().addRoutes({{kCollectAnniversaryGift, [this](const Value& data) {
                              onCollectBirthdayGift(data);
                              // Who closes the memoir without collecting gets the prize all the same.
                              activities::openPopup("anniversary_memoir", true, {},
                                                    [this] { onCollectBirthdayGiftReal(); });
                          }}});
    const ActivityLook look{"PLAIN_POPUP.title_anniversary", "pink", "stars", "cake"};
    addPlainPopup({.key = "anniversary_gift", .look = look, .fill = [this](PlainPage& page) {
                       page.text = {"WELCOME_HOME.anniversary"};
                       page.prize = _gift["prize_info"];
                       page.buttons = {plain::collect([] { activities::send(kCollectAnniversaryGift); }).closing()};
                   }});
    addPlainPopup({.key = "anniversary_memoir",
                   .look = look,
                   .fill =
                       [this](PlainPage& page) {
                           page.text = {"WELCOME_HOME.memoir", {_memoir["days"].asInt(), _memoir["logins"].asInt()}};
                           // The button depends on a held prize, so a reply that brought none
                           // still shows the memoir, but without a collect button.
                           page.buttons = {plain::collect([this] {
                                               onCollectBirthdayGiftReal();
                                           }).onlyIf(static_cast<bool>(_heldPrize))};
                       },
                   .closeOn = {std::string(EVENTNAMES::MEMOIR::CLOSE)}});
    activities::addEnterHandler("anniversary_gift", [](const Value&, Once<> next) {
        activities::openPopup("anniversary_gift", false, {}, std::move(next));
    });
}

void AnniversaryGift::setBirthdayGiftData(const Value& gift, bool is_login) {
    if (keepBlock(gift, _gift) && is_login) activities::addEnterHandleData("anniversary_gift");
}

void AnniversaryGift::onCollectBirthdayGift(const Value& data) {
    keepBlock(data["birthday_memoir"], _memoir);
    if (!keepBlock(data["birthday_reward"], _heldPrize)) return;
    _booked = BookedPrize(_heldPrize);
    const Value icons = _heldPrize["zorlex_icon_reward_list"];
    // Just the first icon decides. With ids 125, 7, 9 the list becomes 9, 7, 125; with 7, 125, 9
    // it stays as it came.
    if (icons[0]["new_icon_id"] != kIconShownLast) return;
    Value reversed = Value::list();
    for (size_t left = icons.size(); left > 0; --left) reversed.push(icons[left - 1]);
    _heldPrize.set("just_first", true).set("zorlex_icon_reward_list", reversed);
}

void AnniversaryGift::onCollectBirthdayGiftReal() {
    const auto close = [] { activities::pushEvent(EVENTNAMES::MEMOIR::CLOSE); };
    _heldPrize = {};
    // The booking is swapped out before it is shown. The close event shuts the memoir, whose
    // callback runs this method again, and that second run must find an empty booking or the prize
    // would show twice.
    std::exchange(_booked, {}).show(close);
}

}
