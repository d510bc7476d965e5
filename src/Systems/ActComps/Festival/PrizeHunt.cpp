/*
 * Sells packs of the prize hunt and leads a bought one to its prize, in a plain and a halloween
 * skin. Offers arrive through take and are kept in _data, from which the saved pack option picks
 * the one for sale. A purchase enters at showStampGiftPackDialog, which gathers its stamps in
 * _stamps and opens the pack popup; closing that leads to the box popup, and closing the box to
 * collectPrizeHuntPrize. That last step pays, reports to the server, runs the caller's callback
 * and empties _stamps, so the stamps must stay until then.
 */
#include "src/Systems/ActComps/Festival/PrizeHunt.h"

#include "src/Common/libMM.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityServices.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityCenter/StoreOffer.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr std::string_view kBuyOptionSetting = "prize_hunt_buy_option";
constexpr const char* kHuntOffersChanged = "prize_hunt_offers";
// Besides being the number on the larger choice, this is the key under which chosenOffer looks up
// its offer.
constexpr int kManyPacks = 10;

// Gives the plain hunt when both can be played, and an empty name when neither can, which callers
// take as a reason to stop.
std::string_view playableHunt() { return activities::firstPlayable({"prize_hunt", "halloween_prize_hunt"}); }

}

void PrizeHunt::load() {
    addRewardKinds({{.name = "genie_stamp_list",
                     .amount = RewardKind::Amount::Items,
                     .icon = "base_rank/textures/common_reward/stamp_genie.png",
                     .info = "COMMON_REWARD.content_stamp_genie"}});

    // Each opening hands over the popup now on screen, through which new offers refresh the shop
    // and a purchase starts its effect. Here the effect is only a sound, so done runs at once.
    const auto registerView = [this](ActivityBaseDialog& popup) {
        setPrizeHuntUI({.node = NodeHandle(&popup),
                        .updateLabelNode = [] { activityCenter().updateEvent(kHuntOffersChanged); },
                        .showBuyAction =
                            [](Once<> done) {
                                prizeHuntPlayMusic("open_pack");
                                done();
                            }});
    };
    addPlainPopups({"prize_hunt_popup", "halloween_prize_hunt_popup"},
                   {.fill = [this](PlainPage& page) { fillShop(page); },
                    .refreshOn = festival::events({kHuntOffersChanged, EVENTNAMES::PRIZE_HUNT::ON_COLLECT_STORE}),
                    .onOpen = registerView});

    // The skins name their popups crosswise: the halloween pack page is the one called open_box,
    // and its box page the one called collect. Match them by their fill function, not by name.
    addPlainPopups({"prize_hunt_collect_popup", "halloween_prize_hunt_open_box_popup"},
                   {.fill = [this](PlainPage& page) { fillPack(page); }, .outlasts = true});

    // The page shows _stamps and not the data it was opened with, so it includes the stamps of
    // every pack gathered so far.
    const auto fillBox = [this](PlainPage& page) {
        page.closed = !page.data.has("pull_prize");
        page.headline = {"PLAIN_POPUP.you_won"};
        page.prize = _stamps;
        page.buttons = {plain::collect({}).closing()};
    };
    // The second key's spelling is the one showHalloweenPrizeHuntCollectBoxPrizeDialog opens, so
    // both have to change together.
    addPlainPopups({"prize_hunt_open_box_popup", "hallowee_prize_hunt_collect_popup"},
                   {.activities = {"prize_hunt", "halloween_prize_hunt"}, .fill = fillBox, .outlasts = true});
}

void PrizeHunt::reset() {
    _data = {};
    resetPrizeHuntCollectAllPrize();
}

// ---- Offers ----

void PrizeHunt::take(const Value& record, std::string_view from) {
    if (!record) return;
    setPrizeHuntData(record);
    // Sent after the offers are kept, because the shop page fills itself again on this event.
    if (from == FROM::COLLECT_STORE) activities::pushEvent(EVENTNAMES::PRIZE_HUNT::ON_COLLECT_STORE, Value::map());
}

// A record without a sale list leaves the offers as they are.
void PrizeHunt::setPrizeHuntData(const Value& record) {
    const Value& sale_list = record["sale_list"];
    if (!sale_list) return;
    // An entry without a price, or one that gives no offer, is kept as an empty map, so that an
    // earlier offer under the same key does not stay for sale.
    const auto keep = [this](std::string_view key, const Value& entry) {
        const Value offer = entry.has("price") ? StoreOffer::describe(entry) : Value();
        _data.set(key, offer ? offer : Value::map());
    };
    for (const auto& [key, entry] : sale_list.fields()) keep(key, entry);
    // A list counts from 0 but the offers from 1, so its first entry goes under "1", the default
    // buy option.
    for (size_t i = 0; sale_list.isList() && i < sale_list.size(); ++i) keep(std::to_string(i + 1), sale_list[i]);
    _data.set("count", record["count"]);
    _data.set("pull_prize_type", record["pull_prize_type"]);
    // The popup may have closed since it registered, so its handle is tested before the call.
    if (_view.node && _view.updateLabelNode) _view.updateLabelNode();
}

void PrizeHunt::setBuyPrizeHuntOption(int packs) { libMM::setIntegerForKey(kBuyOptionSetting, packs); }
int PrizeHunt::getBuyPrizeHuntOption() { return static_cast<int>(libMM::getIntegerForKey(kBuyOptionSetting, 1)); }
const Value& PrizeHunt::chosenOffer() const { return _data[getBuyPrizeHuntOption()]["benefit"]; }

// ---- A bought pack ----

void PrizeHunt::showStampGiftPackDialog(Value data, Once<> callback) {
    if (playableHunt().empty()) return callback.drop();
    // Adds to what an earlier pack may have left uncollected; whichever pack is collected first
    // then pays for both.
    setPrizeHuntCollectAllPrize(data["pull_prize"]);
    data.set("sale_list", _data);
    showPrizeHuntCollectDialog(data, std::move(callback));
}

void PrizeHunt::showPrizeHuntCollectDialog(const Value& data, Once<> callback, bool overlap) {
    const std::string_view skin = playableHunt();
    if (skin.empty()) return callback.drop();
    const char* key = skin == "prize_hunt" ? "prize_hunt_collect_popup" : "halloween_prize_hunt_open_box_popup";
    // The purchase goes on to its collect whatever becomes of the popups, also when the scene changes below them.
    const SharedCallback closed(
        Once<>(User::getInstance().account(), [this, skin, data, callback = std::move(callback)]() mutable {
            // The box is skipped when nothing is left to show, but the collect still runs, since
            // this purchase has its own report to the server and its own callback.
            if (_stamps.empty()) return collectPrizeHuntPrize(data, std::move(callback));  // a later pack took them
            if (skin == "prize_hunt") return showPrizeHuntCollectBoxPrizeDialog(data, std::move(callback));
            showHalloweenPrizeHuntCollectBoxPrizeDialog(data, std::move(callback));
        }));
    // Unlike elsewhere, `overlap` queues this popup.
    if (!_view.node || !_view.showBuyAction) return activities::openPopup(key, !overlap, data, closed);
    // The pack popup opens only when the effect calls back, so a buy action must always call what
    // it is given. On this way overlap has no say.
    _view.showBuyAction([key, data, closed] { activities::openPopup(key, true, data, closed); });
}

void PrizeHunt::showPrizeHuntCollectBoxPrizeDialog(const Value& data, Once<> callback) {
    showBox("prize_hunt_open_box_popup", data, std::move(callback));
}

void PrizeHunt::showHalloweenPrizeHuntCollectBoxPrizeDialog(const Value& data, Once<> callback) {
    showBox("hallowee_prize_hunt_collect_popup", data, std::move(callback));
}

// The collect hangs on the popup's closing and not on its button, which has no action of its own.
void PrizeHunt::showBox(std::string_view key, const Value& data, Once<> callback) {
    activities::openPopup(key, true, data,
                          Once<>(User::getInstance().account(), [this, data, callback = std::move(callback)]() mutable {
                              collectPrizeHuntPrize(data, std::move(callback));
                          }));
}

// One purchase can hold several pulls. Genie stamps are simply added, duplicates included, while
// the others go through addStamp for the wild one.
void PrizeHunt::setPrizeHuntCollectAllPrize(const Value& pull_prize) {
    for (const Value& pull : pull_prize.items()) {
        const Value& stamp_config = pull["stamp_config"];
        for (const Value& stamp : stamp_config["stamp_list"].items()) addStamp(stamp);
        for (const Value& stamp : stamp_config["genie_stamp_list"].items())
            _stamps.edit("genie_stamp_list").push(stamp);
    }
}

/// There is one wild stamp at most, with the latest value.
void PrizeHunt::addStamp(const Value& stamp) {
    // An ordinary stamp ends the loop at once and is added. For a wild one the list is searched:
    // with a wild 2 in it, a new wild 5 changes that entry to 5 and returns before the push.
    Value& list = _stamps.edit("stamp_list");
    for (int64_t i = 0; stamp.has("wild_stamp") && i < std::ssize(list); ++i) {
        if (!list[i].has("wild_stamp")) continue;
        list.edit(i).set("wild_stamp", stamp["wild_stamp"]);
        return;
    }
    list.push(stamp);
}

// Everything after the reward waits in its callback. The account is held along with it and tested
// there, because the user may have changed while the reward was showing.
void PrizeHunt::collectPrizeHuntPrize(const Value& data, Once<> callback) {
    collectCommonReward(_stamps, {},
                        [this, data, account = User::getInstance().account(), callback = std::move(callback)] {
                            sendCollectStorePrizeHunt(data);
                            if (account) purchaseCollector().giveVipPoints(data);
                            callback();
                            resetPrizeHuntCollectAllPrize();
                        });
}

void PrizeHunt::sendCollectStorePrizeHunt(const Value& data) {
    // Only an explicit 0 turns the report off.
    if (data["need_collect_store"] == 0) return;
    Value payload = Value::map({{"type", "prize_hunt"}, {"collect_type", 0}});
    if (data.has("p_identify")) payload.set("p_identify", data["p_identify"]);
    PurchaseControl::getInstance().sendCollectStore(payload);
}

void PrizeHunt::prizeHuntPlayMusic(std::string_view name) {
    // The sounds belong to the plain hunt, so its installation is what counts, also under the
    // halloween skin.
    if (!name.empty() && activities::isInstalled("prize_hunt")) activities::playMusic("prize_hunt", name);
}

// ---- Pages ----

void PrizeHunt::fillShop(PlainPage& page) const {
    page.text = {"FESTIVAL.hunt_about"};
    for (const int packs : {1, kManyPacks})
        page.choices.push_back({.text = {"FESTIVAL.x_packs", {packs}},
                                .icon = packs == 1 ? "gift" : "chest",
                                .tap = [packs] { setBuyPrizeHuntOption(packs); },
                                .lit = packs == getBuyPrizeHuntOption()});
    // The offer follows the saved option, so a tap on a choice decides what is sold when the page
    // is next filled.
    page.sell(chosenOffer(), {.stays = true});
}

void PrizeHunt::fillPack(PlainPage& page) const {
    // Without pulls there is no pack to open, so the page closes.
    page.closed = !page.data.has("pull_prize");
    page.headline = {"PLAIN_POPUP.congratulations"};
    page.text = {"FESTIVAL.hunt_bought"};
    // Each pull counts as one pack: ten entries read as 10 packs.
    page.choices = {{.text = {"FESTIVAL.x_packs", {page.data["pull_prize"].size()}}, .icon = "gift", .lit = true}};
    // Opening needs no action, because closing the popup runs the callback that leads to the box.
    // The second button sells the saved option once more.
    page.buttons = {plain::button("btn_open", {"COMMON_BUTTON.open"}, {}).closing(),
                    plain::buy(chosenOffer(), {.stays = true}).saying({"FESTIVAL.buy_more"})};
}

}
