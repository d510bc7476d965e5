#pragma once
#include "engine/scene/Node.h"

namespace ravo {

class DataPlace;

/// Makes one row of an override table hold on a node. Images and skeletons are found below `root`, the folder of the
/// package whose art serves the row's language; one that is missing leaves the old one there.
void applyLanguageRow(Node& node, const Value& row, std::string_view root, const DataPlace& place);

}
