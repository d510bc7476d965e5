/*
 * Builds the archer's deal popup from one store record, which the constructor reads and the
 * labels, stamps, purchase and benefits page then share. The deal number only chooses the package
 * folder; what is sold comes from the record. Since layouts and records differ in what they
 * contain, most parts are looked up first and skipped when missing. The benefits page is a
 * separate popup that gets the same record as its data.
 */
#include "src/Systems/ActivityC/ArcherDealDialog.h"

#include "engine/scene/Label.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Common/Fonts.h"
#include "src/Common/Nodes.h"
#include "src/Common/Prices.h"
#include "src/Common/Spine.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/PopupController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

// Takes seconds: 1800 gives 30.
std::string boosterMinutes(const Value& seconds) { return int2String(seconds.asNumber() / 60); }

// Adds a line for each field that the deal has, in this fixed order. The amounts are worked out
// before `list` looks at the field, so the conversions also run for fields that are missing. For
// stamps the amount is the length of the list, not a value from it.
void fillPurchaseBenefits(PlainPage& page) {
    const Value& deal = page.data;
    const auto list = [&](const Value& field, const char* key, const std::string& amount) {
        if (field) page.lines.push_back({.text = {key, {amount}}, .done = true});
    };
    list(deal["credits"], "ARCHER_DEAL.coins", COIN_PARSER(deal["credits"].asNumber()));
    list(deal["arrow"], "ARCHER_DEAL.arrows", deal["arrow"].asText());
    list(deal["super_arrow"], "ARCHER_DEAL.super_arrows", deal["super_arrow"].asText());
    list(deal["boosters"][0], "ARCHER_DEAL.arrow_booster", boosterMinutes(deal["boosters"][0]));
    list(deal["boosters"][1], "ARCHER_DEAL.prize_booster", boosterMinutes(deal["boosters"][1]));
    list(deal["spin_token_booster"], "ARCHER_DEAL.spin_token_booster", deal["spin_token_booster"].asText());
    list(deal["race_stamp_list"], "ARCHER_DEAL.stamps", std::to_string(deal["race_stamp_list"].size()));
}

}

void loadPurchaseBenefitsDialog() {
    addPlainPopup({.key = "purchase_benefits",
                   .look = ActivityLook{"PLAIN_POPUP.title_benefits", "green", "rays", "gift"},
                   .fill = fillPurchaseBenefits});
}

// Deal 2 loads "activities/archer_deal2/archer_deal2". The base is built before `_folder`, so the
// path has to be formatted from the number again. Only the activity's name is passed on to the
// base; `force_landscape` must therefore be read from the data here.
ArcherDealDialog::ArcherDealDialog(int deal, const Value& data)
    : ActivityBaseDialog(fmt::format("activities/archer_deal{0}/archer_deal{0}", deal),
                         Value::map({{"activity_name", data["activity_name"]}}), Kind::Studio),
      _folder(fmt::format("archer_deal{}", deal)),
      _record(StoreControl::getInstance().getStoreInfo()["archer_deal"]) {
    forceLandscape = static_cast<bool>(data["force_landscape"]);
    preCountDownLabel.clear();
}

void ArcherDealDialog::loadControls() {
    addSkeletons();
    fillLabels();
    addStamps();
    labelTime = item<Label>("root.time_label");
    if (Node* mark = item("root.final_sp")) mark->setVisible(activityCenter().getActivityFinalDayByName(activityName));

    // A record without an id leaves the button without effect, so no purchase starts for an
    // unknown store item.
    addTouchEvent(item("root.buy_btn"), [this] {
        if (_record.has("id")) startPurchase({.storeId = _record["id"].asInt()});
    });
    addTouchEvent(item("root.close_btn"), [this] { close(); });
    addTouchEvent(item("root.benefit_btn"), [this] { popups().popupDialogDirectly("purchase_benefits", _record); });
}

void ArcherDealDialog::addSkeletons() {
    const auto loop = [](Node* holder, const std::string& folder, const char* name) {
        addSpineAnimation(holder, ActivityUtils::getPromotionSpinePath(folder, name),
                          {.isRetain = true, .isLoop = true});
    };
    // The light comes from the first deal's folder whichever deal is shown, so that package is
    // needed for deals 2 and 3 as well. The button and the background come from the deal's own
    // folder.
    loop(item("root.spine"), "archer_deal1", "light");
    loop(item("root.spine_1"), _folder, "btn");
    loop(root(), _folder, "bg");
}

/// Each layout has only the labels of what its deal gives.
void ArcherDealDialog::fillLabels() {
    // Writes only when both the label and the field exist. A label whose field is missing keeps
    // the text that its layout gave it.
    const auto fill = [this](const std::string& name, const Value& field, const std::string& text) {
        if (auto* label = item<Label>("root." + name); label && field) label->setText(text);
    };
    const Value& boosters = _record["boosters"];
    fill("buy_label", _record["price"], "ONLY " + convertPrice(_record["price"].asNumber()));
    fill("coin_label", _record["credits"], FONTS::format(_record["credits"].asNumber(), true));
    fill("arrow_label", boosters[0], boosterMinutes(boosters[0]));
    fill("prize_label", boosters[1], boosterMinutes(boosters[1]));
    fill("arrows_label", _record["arrow"], "x" + _record["arrow"].asText());
    fill("super_arrow", _record["super_arrow"], _record["super_arrow"].asText());
    // Layouts may use either name for this label; both get the same text.
    for (const char* name : {"label_spin_token", "spin_token_booster"})
        fill(name, _record["spin_token_booster"], _record["spin_token_booster"].asText());
    // Follows the fills, so that it works on the final text.
    if (Node* coins = item("root.coin_label")) shrinkLabel(coins, 265, 1);
}

// Puts stamps into the layout's slots in list order, up to the shorter of the two: five stamps and
// three slots show the first three. A stamp is a list of three numbers, of which a missing first
// counts as 1 and the others as 0. When the album can't be played, or gives no node, the slots
// stay empty.
void ArcherDealDialog::addStamps() {
    auto& album = AmazingStampController::getInstance();
    const Node* slots = item("root.stamp_node");
    if (!slots || !album.canPlay()) return;
    const Value look = Value::map({{"new", false}, {"count", false}, {"zorlex", false}, {"all", true}});
    const Value& stamps = _record["race_stamp_list"];
    for (size_t i = 0; i < std::min(stamps.size(), slots->children().size()); ++i) {
        const auto number = [&](int place, int fallback) { return static_cast<int>(stamps[i][place].asInt(fallback)); };
        if (Own<Node> stamp = album.getBaseStampNode(number(0, 1), number(1, 0), number(2, 0), look))
            slots->children()[i]->addChild(std::move(stamp));
    }
}

}
