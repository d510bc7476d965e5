// Buys what the rotation's popups sell, and compares the coins and VIP points that they promise with the ledger's.

#include "engine/scene/Button.h"
#include "server/Account.h"
#include "server/GameServer.h"
#include "server/Tables.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <algorithm>

namespace ravo {
namespace {

/// Its parameter is a lane of the calendar.
struct OffersTest : LiveGame, testing::WithParamInterface<const char*> {
    /// A part of the coins waits for a tap of its own.
    static constexpr std::string_view kCollectedLater[] = {"coin_bonanza", "new_year_combination_promotion",
                                                           "welcome_back_bundle", "welcome_home_v2"};

    int64_t amountAt(const std::string& path) const {
        std::string digits = textOf(path);
        std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
        return Value(digits).asInt();
    }

    /// The first button with a price, in the lines or below them; empty without one.
    std::string offerOnScreen() const {
        for (const std::string path : {"line1.btn", "line2.btn", "btn_buy"})
            if (textOf(path + ".label").starts_with('$')) return path;
        return {};
    }

    bool isForSale(const std::string& offer) const {
        const auto* button = dynamic_cast<const Button*>(shown(offer));
        return button && button->enabled() && textOf(offer + ".label").starts_with('$');
    }

    /// In its line, or in the popup's prize and below the price.
    int64_t promised(const std::string& offer, const std::string& kind) const {
        const std::string amount = ".icons." + kind + ".count_label";
        if (offer.starts_with("line")) return amountAt(offer.substr(0, offer.find('.')) + ".prize" + amount);
        return amountAt("root.body.prize.items" + amount) + amountAt(offer + ".brings" + amount);
    }

    void expectWhatItShows(const std::string& activity, const std::string& offer) {
        const int64_t coins = promised(offer, "coin"), before = account().balance();
        const int64_t points = promised(offer, "vip_point") + account()["vip_points"].asInt();
        tap(offer);
        play(1.5);
        if (!shown("btn_pay")) return;  // first he picks what he buys
        tap("btn_pay");
        play(2);
        EXPECT_FALSE(isForSale(offer)) << "it is paid for";
        step("close popups");
        const int64_t paid = account().balance() - before;
        EXPECT_GT(coins, 0) << "it pays " << paid;
        if (std::ranges::count(kCollectedLater, activity) == 0) EXPECT_GE(paid, coins);
        EXPECT_EQ(account()["vip_points"], points);
        ++bought;
    }

    int bought = 0;
};

TEST_P(OffersTest, PayTheCoinsAndPointsThatTheyShow) {
    const Value lane = gameServer().tables().table(std::string("calendar/") + GetParam());
    for (const auto& [name, row] : lane.fields()) {
        const std::string activity = Value(name).asText();
        SCOPED_TRACE(activity);
        logIn({"on store", "on challenge", "level 30", "activity on " + activity + " tid=102"});
        step("close popups");
        popups().popupDialogDirectly(activity + "_popup");
        play(1);
        if (const std::string offer = offerOnScreen(); !offer.empty()) expectWhatItShows(activity, offer);
        order("activity off " + activity);
    }
    EXPECT_GT(bought, 0);
}

INSTANTIATE_TEST_SUITE_P(All, OffersTest,
                         testing::Values("always", "challenge", "deals", "features", "festivals", "purchase_games"));

}
}
