#pragma once
#include "engine/base/Once.h"
#include "engine/scene/Node.h"
#include "src/Common/Tables.h"

#include <string>

namespace ravo {

/// The bar at the top of the lobby and of a slot: coins, chips, the level bar, the VIP badge. It may be absent or gone
/// at any time: hold a Handle.
class HeaderWidget : public Node {
public:
    struct Exp {
        float percent = 0;  ///< from the current level to the next
        bool animation = false;
        bool isPortrait = false;
        int levelsGained = 0;
        int level = 0;
        Vec2 startPosition;  ///< where the gain flies from
        double exp = 0;
        NodeHandle parent;
    };

    HeaderWidget() {
        setName("Header_Node");
        setMark("isForbidPause", true);  // prizes of a dialog fly into it while the slot stands still
    }
    virtual void setCoins(double balance) = 0;
    /// Rolls from the old balance by delta. The player model changes its own balance only after this call.
    virtual void addCoins(double oldBalance, double delta) = 0;
    virtual void updateChipsCount() = 0;
    virtual void setLevel(int level) = 0;
    virtual void setVipLevel(int level) = 0;
    virtual void setExp(const Exp& exp) = 0;
    /// Flies coins from a world position into the counter and rolls it up by the amount. Answers the seconds it takes.
    virtual float flyCoins(Vec2 from, double balanceBefore, double amount, Node* parent, Vec2 offset = {}) = 0;
    virtual float flyChips(Vec2 from, double chipsBefore, double amount, Node* parent, Vec2 offset = {}) = 0;
    /// From a landscape dialog. Over an upright slot that was turned for it, they fly to the window's upper edge.
    float flyCoinsAsHorizontal(Vec2 from, double balanceBefore, double amount, Node* parent) {
        return flyCoins(from, balanceBefore, amount, parent);
    }
    float flyChipsAsHorizontal(Vec2 from, double chipsBefore, double amount, Node* parent) {
        return flyChips(from, chipsBefore, amount, parent);
    }

    // The level-up show. In a slot the spin decides when it begins; in the lobby it follows the level bar by itself.
    virtual float getExpCurPercent() const { return 100; }
    virtual bool getLevelUpDoing() const { return false; }
    /// `levels`: the records of a spin, [{level, ...}], in rising order. Ends with the last level. It only shows them:
    /// their coins are in the player's balance already.
    virtual void playLevelUp(const Value& levels, Once<int> onEnd) {
        onEnd(static_cast<int>(table::last(levels)["level"].asInt()));
    }
    void setLevelUpData(Value levels) { _levels = std::move(levels); }
    const Value& getLevelUpData() const { return _levels; }

    // In a slot.
    virtual void toLobbyScene() {}  ///< leaves it
    virtual bool isBackingToLobby() const { return false; }
    virtual void lockHeaderButtons(bool /*lock*/) {}   ///< all of them
    virtual void lockLobbyBtn(bool /*locked*/) {}      ///< while a spin or a game runs
    virtual void loseCoinsReminder(double /*bet*/) {}  ///< warns when the balance is low for this bet
    virtual void showPigSavingPotAnimation() {}

    std::string curSceneName;

private:
    Value _levels;  // reached by the last spin
};

}
