#pragma once
// Push messages that the player has tapped, until they have paid. They wait on disk: the line may break, and a message
// may be meant for another account of this device.

#include "engine/base/Value.h"
#include "src/Model/JsonStore.h"
#include "src/Network/Requests.h"

#include <string_view>
#include <vector>

namespace ravo {

class PushedGifts {
public:
    void claim(std::string_view command, const Value& pair);  ///< a message's {id, key}
    void claimWaiting();                                      ///< after a login: what this player has not asked for yet

private:
    void ask(const Value& gift);
    void onAnswer(const Value& gift, int64_t userId, const Answer& answer);
    std::vector<Value> read() const;
    void write(const std::vector<Value>& gifts);

    JsonStore _store{"spinindex.db"};
};

}
