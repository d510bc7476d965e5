#pragma once
// What the three mini-games share. They are played in landscape, have no close button, and end with their collect.
// Each layout has the ground "bg_node.bg", the blocker "mask_node" and the panel "win_node" with "collect_btn".

#include "src/Systems/Razodod/Games/BCGameRules.h"
#include "src/Systems/Razodod/RazododRecords.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class Skeleton;

class BC_Minigame_Dialog : public CreatorNode {
public:
    struct Kind {
        std::string_view layout;
        std::string_view storeName;
        std::string_view reportName;
        std::string_view prizeSound;  ///< ends with the game; may be empty
        bool showsAtOnceWhenTurned = true;
        float turnedBackdrop = 190;  ///< its opacity
    };
    static const Kind& kindOf(BCGameType type);

    void loadControls() final;
    void show(double delay) override;
    void place() override;
    void onBackKey() override;
    bool showsPrize() const override;

protected:
    enum class Mask { Hidden, Clear, Dimmed };

    BC_Minigame_Dialog(BCGameType type, const Value& record);

    virtual void loadGame() = 0;
    virtual void updateGameState() = 0;  ///< draws the game as it stands, and goes on from there
    /// Sends the collect and clears the stored state. Returns the coins won.
    virtual double sendCollect() = 0;

    const BCGameStore& store() const { return _store; }
    void updateMaskNode(Mask mask);
    /// The panel's buttons take taps when it has popped in, and none once it is closed.
    void openPanel(Node& panel);
    void closePanel(Node& panel);

    std::string_view package() const;
    void playSound(std::string_view name) const;
    void setArt(Node& sprite, std::string_view name) const;
    /// A looping skeleton of the package, in the player's language if the device has that. The holder keeps its first
    /// one, which starts again.
    Skeleton* loopSpine(Node& holder, std::string_view name, const std::string& animation = "animation") const;
    /// A skeleton that plays once and stays on its last frame.
    Skeleton* playSpine(Node& holder, std::string_view name, const std::string& animation) const;
    static void playBurst(Node& holder);  ///< in place of all that the holder shows

private:
    void onClosing() override;
    void leaveScene() override { removeFromParent(); }
    void onTouchWinCollect();
    bool haveCrossSeason() const;

    const BCGameType _type;
    const Kind& _kind;
    const int cur_season;
    const BCGameStore _store;
};

}
