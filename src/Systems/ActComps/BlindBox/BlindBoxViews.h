#pragma once
// What the player sees of the blind boxes.

#include <cstdint>
#include <functional>

namespace ravo {

class Node;
struct MysteryBox;

/// The offer's popup and the one of its prize. The box must stay where it is.
void addMysteryBoxPopups(const MysteryBox& box, std::function<int64_t()> timeLeft);

/// A chest at the corner of the header's buy button, while the standing offer is new or about to end.
void addBlindBoxMark(Node* buyButton);

}
