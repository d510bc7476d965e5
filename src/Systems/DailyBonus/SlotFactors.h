#pragma once
// What the daily slot's wins are multiplied by, as a list.

#include <string>

namespace ravo {

class Node;

std::string factorText(double factor);  ///< "X1.5"
/// Fills `list` with one row for each factor. The first has its left end on the list's origin, the others follow below.
void listSlotFactors(Node& list);

}
