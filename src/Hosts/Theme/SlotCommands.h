#pragma once
// What a slot asks of the server, and what comes back.
//
//   slot.commands().collectCoins(1);

#include "engine/base/Value.h"
#include "src/Hosts/Theme/SlotPart.h"

#include <map>
#include <string_view>

namespace ravo {

class SlotCommands : public SlotPart {
public:
    using SlotPart::SlotPart;

    void initPotpCmd();
    void unregisterPotpCmds();
    void setRequestStatus(bool on) { _isOpen = on; }  ///< replies are taken
    void voidReplies(std::string_view cmd);           ///< to what was asked before now

    void collectCoins(int type, Value fields = Value::map());
    void themeBuySpecial(Value fields = Value::map());
    void themeSelectSpecial(Value fields = Value::map());
    void themeStorePurchase(Value fields = Value::map());
    void themeStoreCollect(int type, Value fields = Value::map());

private:
    void oncmd(std::string_view cmd, const Value& reply);
    void onCollectCoins(const Value& reply);
    void showStoreBuyDialog(const Value& reply);

    bool _isOpen = false;
    std::map<std::string_view, int64_t> _answeredUpTo;  ///< time stamps of requests, by command
};

}
