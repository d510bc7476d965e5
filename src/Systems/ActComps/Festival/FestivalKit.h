#pragma once
// What the festival, candle and birthday components have in common.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {
class PlainCall;
struct PlainLine;
}

namespace ravo::festival {

inline constexpr const char* kCandlePicture = "festival_kit/nopack/candle.png";
inline constexpr const char* kSparklerPicture = "festival_kit/nopack/sparkler.png";
inline constexpr const char* kTokenPicture = "festival_kit/nopack/token.png";

/// Hands each reply of the command to the call, once.
void route(std::string_view command, std::function<void(const Value& reply)> call);

/// For a popup row's lists of events.
inline std::vector<std::string> events(std::initializer_list<std::string_view> names) {
    return {names.begin(), names.end()};
}

enum class Header { Waits, Rolls };
/// Adds the prize's `win` at once and shows the prize. A header that waits catches up when the prize is collected.
void collectCreditedPrize(const Value& prize, Once<> callback = {}, Header header = Header::Waits);

void updateSideIcon(std::string_view activity);  ///< redraws it, if it is in a sidebar
/// An icon for the sidebar's own lists. It is counted again at each of the events. Without a `timeLeft` its clock is
/// the activity's.
Own<Node> makeSideIcon(const std::string& activity, std::string picture, std::function<int64_t()> count,
                       std::function<void()> open, std::vector<std::string_view> events,
                       std::function<int64_t()> timeLeft = {});

PlainLine missionLine(const Value& mission_type, const Value& current, const Value& target);

/// What the upgrade adds to a free prize, on a page that shows that prize and sells the upgrade. Once the upgrade is
/// bought, the line has a COLLECT.
PlainLine upgradePrizeLine(const Value& prize, bool isBought, PlainCall collect);

/// The token of a challenge, for other screens to embed: an empty node that holds the picture, named "root".
Own<Node> makeTipNode(std::string_view picture);
Node* addTipPicture(Node& parent, std::string_view picture);

/// For records that outlive a reset, and must not pass to another account.
class AccountWatch {
public:
    bool hasChanged();  ///< since it was last asked

private:
    int64_t _userId = 0;
};

}
