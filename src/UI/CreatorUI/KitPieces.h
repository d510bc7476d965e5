#pragma once
// The ready pieces of a layout: window, title, button, bar and the rest, each one record. docs/screens.md lists them.

#include "engine/scene/Node.h"

namespace ravo {

class Fields;

/// The piece that the record's type names, with its parts, in the colours of `family`. nullptr: no such piece.
Own<Node> makeKitPiece(Fields& fields, std::string_view family);

}
