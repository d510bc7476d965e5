#pragma once
// What the player sees, found by name or text: for journey steps.

#include <string>
#include <vector>

namespace ravo {

class Node;

/// The shown node of that path below the running scene or the overlay: the first name is looked up at any depth.
Node* findShown(const std::string& dotPath);
/// Every text that shows, in drawing order.
std::vector<std::string> shownTexts();
bool textShows(const std::string& part);

}
