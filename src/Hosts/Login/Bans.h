#pragma once
// Players whom the server keeps out, and for how long.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <optional>

namespace ravo {

class Bans {
public:
    enum Ban { NotBanned = 0, LongBan = 1, ShortBan = 2, FrozenLogin = 3 };

    /// Reads the answer to "login". A banned player stays where he is, and is told why.
    bool isRefused(const Value& reply);
    void setBannedData(const Value& type, const Value& endTs);
    int getBannedType() const { return _type; }
    double getBannedTsLeftTime() const;  ///< seconds; -1 without an end
    bool isShortBannedUser() const { return _type == ShortBan && getBannedTsLeftTime() > 0; }
    bool isLongBannedUser() const { return _type == LongBan; }
    void showSuspend();          ///< tells him why he can't come in
    void checkIsRestrictUser();  ///< a restricted player's tap closes the game

private:
    int _type = NotBanned;
    std::optional<double> _endTs;
    NodeHandle _suspendDialog;
};

}
