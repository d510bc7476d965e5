/*
 * Draws a prize centred on its parent, and turns a tap on its button into flying chips and coins
 * followed by one request to the server.
 */
#include "src/Systems/AdReward/AdPrize.h"

#include "engine/scene/Button.h"
#include "src/Common/Flights.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/AdReward/AdRewardController.h"

namespace ravo {

void drawAdPrize(Node& holder, const Value& prize, float scale) {
    if (!prize) return;
    const float width = updateCommonReward(&holder, prize, {.order = {"coin"}, .scale = scale});
    holder.setScale(scale);
    holder.setPosition({-width * scale / 2, holder.position().y});
}

float collectAdPrize(const Value& prize, Button& button, TapCollect request) {
    button.setEnabled(false);
    const double chips = amount(prize["chips"]);
    const float chipsFlight = chips > 0 ? flyChipsOnButton(&button, chips) : 0;
    request.coins = amount(prize["coins"]);
    // With coins, or with nothing to fly, the request goes out at once. A prize of chips alone
    // waits until they have landed, and the delayed copy is not given the button.
    if (request.coins > 0 || chipsFlight <= 0) {
        request.button = &button;
        return std::max(chipsFlight, collectAtTap(std::move(request)));
    }
    timers().addCallFunc(
        request.command, chipsFlight, [request] { collectAtTap(request); }, &adRewards());
    return chipsFlight;
}

}
