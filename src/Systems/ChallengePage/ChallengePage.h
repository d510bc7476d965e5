#pragma once
// The page of the plain challenge game: tokens, progress and PLAY, with the ways to the dash, the shop and the zone.

#include "src/Systems/ChallengePage/BridgeNode.h"

namespace ravo {

class CommonBLuckyLootFlyNode;
struct PlayOutcome;

/// Registers the page and the popups that it leads to.
void loadChallengePage();

class ChallengePage : public Component_BridgeCreatorNode {
public:
    explicit ChallengePage(const Value& data);
    void loadControls() override;
    void place() override;
    void show(double delay) override;
    void onClose() override;

protected:
    void onMessage(ViewMessage& message) override;
    void onClosing() override;

private:
    void addPoster();
    void addMenu();
    void addEntrances();
    void addBoosterButton();
    void addVideoButton();
    void offerTokenDeal();
    void markShop();  // with a dot while he can afford something
    void redraw();
    void play();
    void finishPlay(const PlayOutcome& outcome);
    void leaveForZone(std::string_view from);

    std::string _tag;
    Handle<CommonBLuckyLootFlyNode> _lootFlight;
    bool _playing = false;
};

}
