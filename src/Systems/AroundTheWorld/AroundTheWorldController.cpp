/*
 * Takes the server's replies into the season model and sends the commands that open bags, collect
 * prizes and spend a wild bag. load() routes replies to handlers. They cut out the fields they
 * need and pass them mostly through store(), which fires the events that belong to those fields.
 * Two shared states guard against double taps: _collecting holds the prizes whose request is still
 * open, and _bagFieldLocked covers bags from the request until the result popup ends. A season
 * change must be announced before the model takes the new number, and setCurrentSeason() keeps
 * that order.
 */
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"

#include "src/Common/SettingControl.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/AroundTheWorld/AtwEntries.h"
#include "src/Systems/AroundTheWorld/AtwLinks.h"
#include "src/Systems/AroundTheWorld/AtwLocalKeys.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/AtwRewards.h"
#include "src/Systems/AroundTheWorld/AtwStore.h"
#include "src/Systems/AroundTheWorld/PrizeChain.h"
#include "src/Systems/AroundTheWorld/SeasonLook.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"

namespace ravo {

namespace {

// Pairs a reply field with the event that store() fires for it, in this order when a reply brings
// several. A field without a row is stored without an event of its own.
constexpr std::pair<const char*, const char*> kFieldEvents[] = {
    {"curr_shop_index", "current_level"},  {"shop_collected", "level_collect"}, {"all_shop_goods", "commodity_data"},
    {"bag_progress", "bag_spin_progress"}, {"bag_spin_time", "bag_spin_times"}, {"atw_bag_list", "atw_bag_num"}};

// Narrows a reply to the named fields, so that store() neither takes anything else from it nor
// fires events for it.
Value onlyFields(const Value& block, std::initializer_list<const char*> fields) {
    Value picked = Value::map();
    for (const char* field : fields) picked.set(field, block[field]);
    return picked;
}

/// A bag from a prize has an estimated end until the server's list comes, so the ends may differ a little.
bool isSameWildBag(const Value& one, const Value& other) {
    // With an equal number of points, ends of 1000 and 1600 still count as the same bag, while
    // 1000 and 1601 do not.
    constexpr double kSecondsOff = 600;
    return one["points"] == other["points"] &&
           std::abs(one["end_ts"].asNumber() - other["end_ts"].asNumber()) <= kSecondsOff;
}

// Reaches listeners of the global EventCenter, such as the lobby entry. updateEvent() speaks to
// the controller's own bus instead, which the dialogs join through listenEvent().
void pushAtwEvent(std::string_view name) { EventCenter::getInstance().pushEvent(name); }

}

void AroundTheWorldController::load() {
    using Self = AroundTheWorldController;
    route("login", &Self::onLogin);
    route("keepalive", &Self::onKeepAlive);
    route("batch_spin", &Self::onBatchSpin);
    route("enter_theme", &Self::onEnterTheme);
    route("collect_dashboard", &Self::onCollectDashboard);
    route("atw_guide", &Self::onATWGuide);
    route("collect_atw_product", &Self::onCollectATWProduct);
    route("collect_atw_shop", &Self::onCollectATWShop);
    route("collect_atw_all_shop", &Self::onCollectATWAllShop);
    route("open_atw_bag", &Self::oncollectOpenBagOneType);
    route("open_all_atw_bag", &Self::oncollectOpenBagOneAll);
    route("consume_atw_wild_bag", &Self::onConsumeAtwWildBag);
    addLobbyEntry(atwEntries().lobbyEntry());
}

// Open collects are forgotten, so the same prizes can be requested again afterwards. A waiting
// _prizeCollectCallback is dropped without being run.
void AroundTheWorldController::reset() {
    _model = {};
    _wild.clearWildBagSendTbl();
    _enabled = false;
    _bagFieldLocked = false;
    _collecting.clear();
    _prizeCollectCallback = nullptr;
    atwStore().reset();
}

// ---- Availability ----

int AroundTheWorldController::getUnlockLevel() const { return LobbyControl::getInstance().getAtwLevel(); }

// Season 1 has no packages to fetch (see getResource()), so it counts as downloaded even while the
// feature is off.
bool AroundTheWorldController::hasDownloaded() const {
    return _model.getCurrentSeason() == 1 || (_enabled && FeatureController::hasDownloaded());
}

// Lets the download begin before the feature unlocks: with an unlock level of 20 it may start at
// level 16.
bool AroundTheWorldController::isDownloadResLevelAvailable() const {
    constexpr int kLevelsAhead = 4;
    return _enabled && User::getInstance().level >= getUnlockLevel() - kLevelsAhead;
}

// A later season needs two packages, its folder and the same name with "_outer"; the sidebar
// icon's picture comes from the outer one.
std::vector<Package> AroundTheWorldController::getResource() const {
    if (_model.getCurrentSeason() == 1) return {};
    const std::string key = atwSeasonFolder(_model.getCurrentSeason());
    return {{DOWNLOAD_TYPE::AATW, key}, {DOWNLOAD_TYPE::AATW, key + "_outer"}};
}

// A config without "available" changes nothing, so a keepalive that leaves it out doesn't switch
// the feature off.
void AroundTheWorldController::updateEnableState(const Value& dailyConfig) {
    const Value& config = dailyConfig["atw"];
    if (!config.has("available")) return;
    atwEntries().setRedDotMode(isOn(config["red_dot"]));
    const bool enabled = config["available"] == 1;
    // exchange() returns the old state, so the footer is rebuilt only when the state really flips
    // and not at each keepalive.
    if (std::exchange(_enabled, enabled) != enabled) LobbyFooterControl::getInstance().refreshFooter();
}

// ---- Storing ----

void AroundTheWorldController::setCurrentSeason(const Value& season) {
    // A missing or invalid season is ignored, and so is the current one; otherwise each block
    // would close the open dialogs again.
    if (!SeasonModel::isSeasonNumber(season) || season == _model.getCurrentSeason()) return;
    // Must come before the model changes: dialogs that close on this event may still read the old
    // season.
    updateEvent("season_change");
    _wild.clearWildBagSendTbl();
    _model.setCurrentSeason(smallNumber(season));
    atwOpeners().changeAtwDownloadKey();
}

// The season goes first, so that the rest of the block lands in the new one. store() goes last, so
// that its events fire when countdown, goods and prices are already in place.
void AroundTheWorldController::setAtwData(const Value& block) {
    setCurrentSeason(block["season"]);
    _model.setCountdown(block["countdown"]);
    atwStore().setAtwCommodityList(block["commodity_list"]);
    atwStore().setPriceList(block["price_list"]);
    store(block);
}

void AroundTheWorldController::store(const Value& fields) {
    // Taken before the model changes, to tell below whether the current wild bag has become
    // another one.
    const Value wildBag = _model.getCurrentWildBag();
    _model.store(fields);
    // An allocation survives only while it belongs to the same bag and still fits it. If a new
    // list moves the end by 300 seconds, the player's choice stays; if the points differ, it is
    // cleared.
    if (!isSameWildBag(_model.getCurrentWildBag(), wildBag) || !_wild.fitsWildBag()) _wild.clearWildBagSendTbl();
    for (const auto& [field, event] : kFieldEvents)
        if (fields.has(field)) updateEvent(event);
    if (fields.has("atw_bag_list") || fields.has("wild_bags")) pushAtwEvent(EVENTNAMES::ATW::UPDATE_RED);
}

// Without `add` the counts replace the old ones, and store() fires the events. With `add` they go
// to the model directly, past store(), so both events have to be fired here.
void AroundTheWorldController::setATWBagNum(const Value& counts, bool add) {
    if (!counts) return;
    if (!add) return store(Value::map({{"atw_bag_list", counts}}));
    _model.addBags(counts);
    updateEvent("atw_bag_num");
    pushAtwEvent(EVENTNAMES::ATW::UPDATE_RED);
}

void AroundTheWorldController::updateDataByBag(const Value& result) {
    // A result with neither bags nor points is no bag result, and its store_point is then ignored
    // too.
    if (!result.has("bags_list") && !result.has("target_list")) return;
    _model.addPoints(result);
    if (!result["store_point"].isNumber()) return;
    store(onlyFields(result, {"store_point"}));
    pushAtwEvent(EVENTNAMES::ATW::UPDATE_STORE_POINT);
}

// ---- Replies to other features' commands ----

void AroundTheWorldController::onLogin(const Value& reply) {
    // Used when login brings no block of its own: the season is then taken as the one after the
    // configured one, so 8 gives 9.
    const Value& lastSeason = reply["daily_config"]["atw"]["season"];
    if (reply.has("atw"))
        setAtwData(reply["atw"]);
    else if (lastSeason.isNumber())
        setCurrentSeason(lastSeason.asNumber() + 1);
    // setCurrentSeason() returns early for an unchanged season, so the key is set here in any
    // case.
    atwOpeners().changeAtwDownloadKey();
    updateEnableState(reply["daily_config"]);
    LobbyThemeControl::getInstance().addEnterHandleData("atw_collection_points");
}

void AroundTheWorldController::onKeepAlive(const Value& reply) {
    if (reply.has("atw")) {
        setAtwData(reply["atw"]);
        if (reply["atw"].has("countdown")) pushAtwEvent(EVENTNAMES::ATW::UPDATE_TIMER);
    }
    updateEnableState(reply["daily_config"]);
    refreshLobbyEntry();
}

void AroundTheWorldController::onBatchSpin(const Value& reply) {
    const Value& block = reply["atw"];
    store(onlyFields(block, {"bag_progress", "bag_spin_time"}));
    // Notices about bags are on until the player's setting holds something other than 1.
    const bool notify = libMM::getIntegerForKey("bagnotif", 1) == 1;
    // Each kind of reward is checked against the total it would change: opened bags against
    // all_shop_goods, new bags against atw_bag_list. Without this flag a spin's share could be
    // counted on top of a total that already has it.
    const Value later = screenRefresh().toldSinceSpin("atw");  // its totals hold this spin's bags
    if (block["atw"].has("bags_list"))
        collectOpenedSpinBags(block["atw"]["bags_list"], notify, later.has("all_shop_goods"));
    if (block.has("delta_bag")) collectSpinBags(block["delta_bag"], notify, later.has("atw_bag_list"));
    if (reply.has("atw_mini_bet_idx")) {
        store(onlyFields(reply, {"atw_mini_bet_idx"}));
        pushAtwEvent(EVENTNAMES::ATW::REFRESH_THEME_ICON);
    }
    atwKeys::resetLowestBetData();
}

void AroundTheWorldController::onEnterTheme(const Value& reply) {
    store(onlyFields(reply, {"atw_mini_bet_idx", "atw_bet_value"}));
}

void AroundTheWorldController::onCollectDashboard(const Value& reply) {
    // A copy, because the popup chain below runs its callbacks after this reply has been handled.
    const Value wildBags = reply["atw_wild_bags"];
    // The model takes the points and wild bags before any popup opens; the popups only show them.
    updateDataByBag(reply["atw"]);
    setWildBagInfo(wildBags);
    const auto announceWildBags = [wildBags] {
        if (wildBags) atwOpeners().showWildBagPrizePop(wildBags, [] { atwOpeners().showAtwDialog(); });
    };
    if (!reply.has("atw")) return announceWildBags();
    // What follows the bag popup depends on the prizes. With none due, the wild bags are
    // announced. With one due and a counted dialog open, checkPrizeCollectable() goes on in that
    // dialog and the wild bags are not announced. Otherwise the level dialog opens and gets the
    // announcement to pass on.
    atwOpeners().showBagPrizePop(reply["atw"], [announceWildBags] {
        if (!atwPrizes().checkPrizeCollectable(true))
            announceWildBags();
        else if (atwOpeners().handOver().getDialogCount() > 0)
            atwPrizes().checkPrizeCollectable();
        else
            atwOpeners().showLevelDialog({}, announceWildBags);
    });
}

// ---- The tutorial ----

void AroundTheWorldController::nextGuide() {
    const int step = _model.getGuideIndex();
    // A season with a short guide reports step 4 in place of step 1; other steps go out as they
    // are.
    sendATWGuide(step == 1 && seasonLook(_model.getCurrentSeason()).shortGuide ? 4 : step);
}

// The step is stored at once and not on the reply, so the views move on without waiting. The reply
// only brings bags.
void AroundTheWorldController::sendATWGuide(int index) {
    store(Value::map({{"guide", index}}));
    potp().send("atw_guide", Value::map({{"index", index}}));
    updateEvent("guide_index");
}

// The bags are a gain and not a total, so they are added to the counts.
void AroundTheWorldController::onATWGuide(const Value& reply) { setATWBagNum(reply["atw"]["delta_bag"], true); }

// ---- Prizes ----

bool AroundTheWorldController::sendCollectATWProduct(int level, int index, AnswerCall then) {
    return sendCollect({level, index}, "collect_atw_product", Value::map({{"product_idx", index}, {"shop_idx", level}}),
                       std::move(then));
}

bool AroundTheWorldController::sendCollectATWShop(int level, AnswerCall then) {
    // Index 0 stands for the shop's own prize, so it can't block the collect of one of its goods,
    // and a default id stands for the season's prize.
    return sendCollect({level, 0}, "collect_atw_shop", Value::map({{"shop_idx", level}}), std::move(then));
}

bool AroundTheWorldController::sendCollectATWAllShop(AnswerCall then) {
    // Fired before sendCollect() marks the prize, and only for the first tap; a repeated one is
    // refused below and must not be announced.
    if (!isCollecting({})) pushAtwEvent(EVENTNAMES::ATW::ON_COLLECT_ATW_ALL_PRIZE);
    return sendCollect({}, "collect_atw_all_shop", Value::map(), std::move(then));
}

bool AroundTheWorldController::sendCollect(AtwGoodsId prize, std::string_view command, Value payload, AnswerCall then) {
    // insert() fails for a prize that is being collected already. Its second request is not sent,
    // and the caller learns this from false.
    if (!_collecting.insert({prize.level, prize.index}).second) {
        then.drop();
        return false;
    }
    sendRequest(command, std::move(payload), {.resend = true},
                {this, [this, prize, then = then.share()](const Answer& answer) {
                     // Erased for a failed answer too, or the prize could not be collected again
                     // until reset(). It also comes before `then`, which may therefore send the
                     // same prize once more.
                     _collecting.erase({prize.level, prize.index});
                     if (then) then(answer);
                 }});
    return true;
}

void AroundTheWorldController::showBalance() const {
    const User& user = User::getInstance();
    if (user.header) user.header->setCoins(user.getCoins());
}

void AroundTheWorldController::takePrize(const Value& reply) {
    // Depends on the reply's handler running before the answer callback in sendCollect() erases
    // the entry. While one is open, a view will fly the coins and call showBalance() at the end.
    const bool viewFliesCoins = !_collecting.empty();  // not for a reply that comes after its time-out
    User::getInstance().addCoins(amount(reply["win"]), viewFliesCoins ? 1 : 0);
    if (reply.has("store_info")) StoreControl::getInstance().updatePurchaseItems(reply["store_info"]);
}

void AroundTheWorldController::onCollectATWProduct(const Value& reply) {
    // Goods first, then coins, then the event, so that a view that redraws on the event finds both
    // up to date.
    store(onlyFields(reply["atw"], {"all_shop_goods", "bag_spin_time", "bag_min_point_list"}));
    takePrize(reply);
    updateEvent("on_collect_atw_product");
}

void AroundTheWorldController::onCollectATWShop(const Value& reply) {
    if (reply.has("pop_rate_us")) SettingControl::getInstance().setPopRateUsTag(isOn(reply["pop_rate_us"]));
    store(onlyFields(reply["atw"], {"curr_shop_index", "shop_collected", "bag_spin_time", "bag_min_point_list"}));
    takePrize(reply);
    updateEvent("on_collect_atw_shop");
}

void AroundTheWorldController::onCollectATWAllShop(const Value& reply) {
    // A whole block, which may carry another season; "season_change" then fires before the coins
    // are added.
    if (reply.has("atw")) setAtwData(reply["atw"]);
    takePrize(reply);
    atwLinks().refreshCActivityData(reply);
    updateEvent("on_collect_atw_all_shop");
}

// ---- Bags ----

void AroundTheWorldController::sendOpenBags(std::string_view command, Value payload) {
    // Locked before sending, so that a second tap finds the field closed while the request is
    // under way.
    _bagFieldLocked = true;
    sendRequest(command, std::move(payload), {.resend = true, .modal = true}, {this, [this](const Answer& answer) {
                                                                                   // A failed answer brings no result popup to release
                                                                                   // the lock, so it is released here. After a good one
                                                                                   // it stays until the popup's callback in
                                                                                   // takeBagResult().
                                                                                   if (!answer) _bagFieldLocked = false;
                                                                               }});
}

void AroundTheWorldController::oncollectOpenBagOneType(const Value& reply) {
    Value result = reply["atw"];
    // Brings a single bag into the shape of opening all: one entry in bags_list and its points as
    // target_list. updateDataByBag() ignores a result that has neither.
    if (result.has("bag_info") && result.has("delta_exp")) {
        const Value bag = take(result, "bag_info");
        const Value points = take(result, "delta_exp");
        result.edit("bags_list").push(bag);
        result.set("target_list", points);
    }
    takeBagResult(std::move(result), reply);
}

void AroundTheWorldController::oncollectOpenBagOneAll(const Value& reply) {
    Value result = reply["atw"];
    if (result.has("delta_exp")) {
        const Value points = take(result, "delta_exp");
        result.set("target_list", points);
    }
    takeBagResult(std::move(result), reply);
}

void AroundTheWorldController::takeBagResult(Value result, const Value& reply) {
    const SharedCallback offerWildBagGame([] { atwLinks().showPendingWildBagGame(); });
    // Opened while the model still holds the bag counts and points from before this result. The
    // wild bag game travels along as a chain call and is not offered at once.
    atwOpeners().showBagPrizePop(
        PopupData(result).with(AtwChainCalls{offerWildBagGame}), [this] { _bagFieldLocked = false; }, true);
    setATWBagNum(result["atw_bag_list"]);
    updateDataByBag(result);
    atwLinks().refreshCActivityData(reply);
}

// ---- The wild bag ----

bool AroundTheWorldController::stepWildBag(AtwGoodsId goods, bool raise) {
    if (!_wild.step(goods, raise)) return false;
    updateEvent("update_wild_bag_button");
    return true;
}

void AroundTheWorldController::resetWildBagInfo() {
    // A confirmed allocation belongs to a request that is still open, and ConsumeAtwWildBag()
    // clears it on the answer.
    if (!_wild.isConfirmed()) _wild.clearWildBagSendTbl();
    pushAtwEvent(EVENTNAMES::ATW::UPDATE_RED);
}

// Moving from goods 3 to goods 5 of shop 2 sends [2, 3] to shrink the old one and then [2, 5,
// true] for the new one. With no goods, only the first is sent. The getter returns the new choice
// during both events.
void AroundTheWorldController::setWildBagSelectedIndex(std::optional<AtwGoodsId> goods) {
    if (const auto previous = std::exchange(_selectedGoods, goods))
        updateEvent("wild_bag_item_small", Value::list({previous->level, previous->index}));
    if (goods) updateEvent("wild_bag_item_small", Value::list({goods->level, goods->index, true}));
}

void AroundTheWorldController::ConsumeAtwWildBag(AnswerCall then) {
    // One wild bag request at a time: a repeated call is dropped until the answer has cleared the
    // confirmed allocation.
    if (_wild.isConfirmed()) return then.drop();
    _wild.confirm();
    sendRequest("consume_atw_wild_bag", Value::map({{"wild_list", _wild.getWildBagSendTbl()}}), {.resend = true},
                {this, [this, then = then.share()](const Answer& answer) {
                     // Also after a failed answer, so that the player can allocate again.
                     _wild.clearWildBagSendTbl();
                     if (then) then(answer);
                 }});
}

void AroundTheWorldController::setPrizeCollectCallback(std::function<void()> call) {
    // An empty function is ignored and leaves an earlier callback in place.
    if (call) _prizeCollectCallback = std::move(call);
}

void AroundTheWorldController::onConsumeAtwWildBag(const Value& reply) {
    if (const Value& block = reply["atw"]) {
        _wild.clearWildBagSendTbl();
        setCurrentSeason(block["season"]);
        store(onlyFields(
            block, {"season_collected", "curr_shop_index", "shop_collected", "all_shop_goods", "atw_prizes", "guide",
                    "bag_progress", "bag_spin_time", "bag_min_point_list", "wild_bags", "store_point"}));
        if (block.has("store_point")) pushAtwEvent(EVENTNAMES::ATW::OPEN_ALL_PURCHASE_BTN);
        // The callback is taken out before it runs, so it runs once and may register a new one
        // itself.
        atwPrizes().checkPrizeCollectable(false, SharedCallback([this] {
                                              if (const auto call = std::exchange(_prizeCollectCallback, nullptr))
                                                  call();
                                          }));
    }
    atwLinks().refreshCActivityData(reply);
}

}
