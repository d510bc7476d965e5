#pragma once
#include "src/Common/HeaderWidget.h"
#include "src/Controllers/Lobby/View/Balance.h"

#include <memory>

namespace ravo {

class Scale9ProgressBar;

/// The header as a player sees it: who he is, what he has, how far he has come. It follows the player model by itself.
class Header : public HeaderWidget {
public:
    /// A layout whose root has the nodes of "lobby/ui/header"; it may lack any.
    explicit Header(std::string_view layout = "lobby/ui/header");
    ~Header() override;

    void setCoins(double balance) override;
    void addCoins(double oldBalance, double delta) override;
    void updateChipsCount() override;
    void setLevel(int level) override;
    void setVipLevel(int level) override;
    void setExp(const Exp& exp) override;
    float flyCoins(Vec2 from, double balanceBefore, double amount, Node* parent, Vec2 offset) override;
    float flyChips(Vec2 from, double chipsBefore, double amount, Node* parent, Vec2 offset) override;
    float getExpCurPercent() const override;
    bool getLevelUpDoing() const override;
    void playLevelUp(const Value& levels, Once<int> onEnd) override;

    float height() const;  ///< of the bar, as it shows
    virtual void place();  ///< along the upper edge of the window, whatever size that gets

protected:
    void build(std::string_view layout);  ///< in place of the one that stands
    Node* part(std::string_view path) const { return item(path); }

private:
    void wire();
    float scaleInWindow() const;
    Scale9ProgressBar& levelBar() const;
    void showPercent(float percent, float seconds = 0);
    void showLevelInLobby(int level, int gained);

    std::unique_ptr<Balance> _coins, _chips;
    NodeHandle _levelUp;
    bool _isLevelUpDue = false;  // it waits for the notice on show
    bool _isDrawnUpright = false;
};

/// Fits a header or footer that is drawn for landscape into the window, however that is held.
float wideBarScale();

}
