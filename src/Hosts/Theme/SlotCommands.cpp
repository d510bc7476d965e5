/*
 * Sends a slot's requests and hands the replies to the theme, the spin, the rating and the other
 * systems. Replies reach oncmd through handlers that initPotpCmd registers, each of which lets a
 * reply pass only if its time stamp is newer than the last one noted for that command. Even then
 * oncmd drops it until setRequestStatus has opened the slot. A collect reply does the most: it
 * updates the balance and clears the feature that was paid.
 */
#include "src/Hosts/Theme/SlotCommands.h"

#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/ThemeStoreDialog.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Registering and unregistering both walk this list, so a command has to stand here for its branch
// in oncmd to be reached.
constexpr std::string_view kCommands[] = {BATCH_SPIN, COLLECT_COINS,       THEME_MAP,     THEME_STORE,
                                          THEME_PICK, COLLECT_THEME_STORE, GET_TOUR_INFO, COLLECT_AD_THEME_GAME};

}

// ---- Requests ----

void SlotCommands::collectCoins(int type, Value fields) {
    // The type is set last and replaces one that the caller put into the fields.
    potp().send(COLLECT_COINS, std::move(fields.set("type", type)), true);
}

void SlotCommands::themeBuySpecial(Value fields) { potp().send(THEME_MAP, std::move(fields), true); }
void SlotCommands::themeSelectSpecial(Value fields) { potp().send(THEME_PICK, std::move(fields), true); }
void SlotCommands::themeStorePurchase(Value fields) { potp().send(THEME_STORE, std::move(fields), true); }

void SlotCommands::themeStoreCollect(int type, Value fields) {
    potp().send(COLLECT_THEME_STORE, std::move(fields.set("type", type)), true);
}

// ---- Replies ----

void SlotCommands::initPotpCmd() {
    for (const std::string_view cmd : kCommands) {
        // Sets the starting mark before the handler exists, so that replies to requests from
        // before this point are not taken.
        voidReplies(cmd);
        potp().registerCmd(
            cmd,
            [this, cmd](const Reply& reply) {
                // One that was sent twice, or that answers what nobody waits for any more.
                if (int64_t& last = _answeredUpTo[cmd]; reply.timestamp > last) {
                    // With 50 noted, a reply stamped 50 is dropped and one stamped 51 passes. The
                    // mark moves on before oncmd runs, so a reply that comes while the slot is
                    // closed is used up as well.
                    last = reply.timestamp;
                    oncmd(cmd, reply.data);
                }
            },
            this);
    }
}

void SlotCommands::unregisterPotpCmds() {
    for (const std::string_view cmd : kCommands) potp().unregisterCmd(cmd);
}

// Moves the mark up to the socket's last stamp; replies stamped up to and including it then fail
// the test in the handler.
void SlotCommands::voidReplies(std::string_view cmd) { _answeredUpTo[cmd] = potp().lastStamp(); }

void SlotCommands::oncmd(std::string_view cmd, const Value& reply) {
    if (!_isOpen) return;
    if (cmd == BATCH_SPIN) {
        _slot.spin().onBatchSpin(reply);
    } else if (cmd == COLLECT_COINS) {
        onCollectCoins(reply);
    } else if (cmd == THEME_MAP) {
        // The theme deals with the purchase first, then the reply goes on to the other systems.
        _theme->overBuySpecialItem(reply);
        systems().oncmd(cmd, reply);
    } else if (cmd == THEME_STORE) {
        showStoreBuyDialog(reply);
        systems().oncmd(cmd, reply);
    } else if (cmd == THEME_PICK) {
        _theme->getThemeSelectSpecial(reply);
    } else if (cmd == GET_TOUR_INFO) {
        _theme->showThemeTourInfo(reply);
    } else if (cmd == COLLECT_AD_THEME_GAME) {
        _slot.videoGame().playADSendFeature(reply);
    }
}

void SlotCommands::onCollectCoins(const Value& reply) {
    enum { FreeGame = 0, Bonus = 1, OtherBonus = 2, Special = 3 };
    // A reply without a type becomes -1 and clears no feature below, while its coins and extra
    // fields still count.
    const int64_t type = reply["type"].asInt(-1);
    _slot.rating().onCollect(reply);
    systems().oncmd(COLLECT_COINS, reply);
    User& user = User::getInstance();
    // A reply without coins leaves the balance as it is instead of setting it to 0.
    user.serverCoins = reply["coins"].asNumber(user.serverCoins);

    if (reply["receive_choice"].asInt() == 1) _theme->clearChooseBouns();
    if (reply["receive_value"].asInt() == 1) _theme->clearNeedCollectCoinsBonus();
    if (reply.has("receive_data")) _theme->continueNextBouns(reply["receive_data"]);
    if (reply.has("collect_back_info")) _theme->onGetCollectCoinsReceiveData(reply["collect_back_info"]);
    if (reply.has("smoking_hot_premium")) _theme->setSmokingHotPromotion(reply["smoking_hot_premium"]);

    if (type == Bonus || type == OtherBonus) {
        // The saved bonus is overwritten with an empty record, so a collected game is not kept for
        // this slot.
        slotRecords().saveBonus(_slot.getThemeId(), {});
        _theme->clearPickData();
    } else if (type == FreeGame) {
        _theme->clearFreeData();
    } else if (type == Special) {
        _theme->collectSpeicalGame();
    }
    // Asked after the clearing above, so that the feature this reply has just ended is already
    // gone from the theme.
    if (_slot.noFeatureLeft()) EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::COLLECT_COINS);
}

void SlotCommands::showStoreBuyDialog(const Value& reply) {
    constexpr std::string_view kStores[] = {"theme_store_game", "theme_store_game2", "theme_store_game2horizon"};
    // Versions count from 1: version 2 picks the second name. The cast turns a negative version
    // into a huge one, which the upper bound then rejects. A dialog that is not a theme store gets
    // no result.
    const auto version = static_cast<size_t>(_theme->game_store_version);
    if (version < 1 || version > std::size(kStores)) return;
    if (auto* store = dynamic_cast<ThemeStoreDialog*>(popups().getDialog(kStores[version - 1])))
        store->showBuyResult(reply);
}

}
