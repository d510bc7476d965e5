/*
 * Turns one step of a chain into a popup line, whose text, lock and button follow from the step's
 * flags.
 */
#include "src/Systems/ActComps/EndlessDeal/ChainLine.h"

#include "src/Controllers/Reward/CommonReward.h"

namespace ravo {

PlainLine ChainLine::line(PlainCall collect) const {
    PlainLine line{.text = {isFree ? "STORE_DEALS.free_step" : "PLAIN_POPUP.step_x", {number}},
                   .prize = prize,
                   .locked = !isNext,
                   .lit = isNext};
    // The purchase itself pays the product's coins.
    if (product && !isBought) mergeCommonReward(Value::map({{"coins", product["coins"]}}), line.prize);
    // Free is tested first, then bought, so a paid step offers its collect instead of a second
    // purchase.
    if (isFree)
        line.button = plain::collect(std::move(collect)).saying({"COMMON_BUTTON.free"});
    else if (isBought)
        line.button = plain::collect(std::move(collect));
    else
        line.button = plain::buy(product, {.stays = true});
    return line;
}

}
