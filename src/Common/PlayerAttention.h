#pragma once
// Whether the player attends to the game: when he last touched it, and whether his tap still waits for the server.
// The connection tells of the requests; the popups ask.

#include "engine/App.h"

#include <cstdint>

namespace ravo {

class PlayerAttention : public Single<PlayerAttention> {
public:
    /// What opens now is the player's doing: he has just tapped, has the late answer to his tap, or has bought it.
    bool isAskedFor() const;
    bool hasJustTapped() const;
    bool isFromPurchase() const { return _isFromPurchase; }  ///< see FromPurchase
    /// The scene is still handling a touch, or the answer to its request may come: for two seconds at most.
    bool isTapUnderWay() const;

    // For the connection, with the request's stamp.
    void onTapAsks(int64_t stamp);     ///< it went out with a tap; Socket::kDropped: it never will
    void onReply(int64_t stamp);       ///< has come
    void onReplyTaken(int64_t stamp);  ///< ... and everybody has heard it
    /// The reply to a request that went out later than its tap: the coins flew first.
    void onLateAnswer();

private:
    friend class FromPurchase;
    bool _isFromPurchase = false;
    int64_t _stamp = 0;  // of the latest request that went out with a tap
    double _asked = -1e9, _answered = -1e9;
};

inline PlayerAttention& playerAttention() { return PlayerAttention::getInstance(); }

/// While it lives, what opens or waits to open counts as asked for, however long ago the player has tapped: what his
/// purchase brings. With `false` it changes nothing.
class FromPurchase {
public:
    explicit FromPurchase(bool isSo = true) : _before(playerAttention()._isFromPurchase) {
        playerAttention()._isFromPurchase |= isSo;
    }
    ~FromPurchase() { playerAttention()._isFromPurchase = _before; }
    FromPurchase(const FromPurchase&) = delete;

private:
    const bool _before;
};

}
