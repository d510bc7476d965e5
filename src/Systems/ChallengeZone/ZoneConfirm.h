#pragma once

#include "src/Systems/ChallengeZone/ZoneParts.h"

#include <optional>

namespace ravo {

/// Presents a game; PLAY makes it the player's. The callback comes only when he closes it without choosing.
class ActivityB_Zone_Confirm_Pop : public ZonePopup {
public:
    explicit ActivityB_Zone_Confirm_Pop(const Value& data);  ///< {name, percent}
    void loadControls() override;

private:
    void configStory();
    void configTokens();
    void listen();
    void showPercent(std::optional<int> percent);  // none: ready
    void onPlay();

    std::string _tag, _serverKey;
    std::optional<int> _firstPercent;
};

/// Keeps all touches from the screen until LOADING_CLOSE.
class ActivityB_Choose_Loading_Pop : public CreatorNode {
public:
    void loadControls() override;
    void show(double delay) override;
};

}
