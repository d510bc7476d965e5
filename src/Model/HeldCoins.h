#pragma once
// A prize's coins between the server's reply, which has booked them, and the moment in which the player sees them:
//
//   const HeldCoins won(amount(reply["win"]));  // in the reply's route
//   won.flyFrom(button);                        // or won.release(), in the popup that the player collects
//
// Copies share one hold. Whoever shows it releases it; otherwise the last copy does when it goes, so that no popup that
// is closed, dropped or left behind can lose them. The server's next balance (User::takeCoins) includes whatever is
// held: from then on there is nothing to release, just as when another account has logged in.

#include "engine/base/Handle.h"

#include <memory>

namespace ravo {

class Node;

class HeldCoins {
public:
    HeldCoins() = default;
    explicit HeldCoins(double won);

    double due() const;  ///< what a release would add now
    void release(bool headerRolls = true) const;
    /// From the middle of that node into the header. Returns the seconds of the flight.
    float flyFrom(const Node* node, Node* layer = nullptr) const;

private:
    struct Hold {
        double coins;
        Owner balance;
        ~Hold();
        double due() const { return balance ? coins : 0; }
        void release(bool headerRolls);
    };
    std::shared_ptr<Hold> _hold;
};

}
