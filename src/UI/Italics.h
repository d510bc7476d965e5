#pragma once

namespace ravo {

class Node;

/// Draws a label slanted. It keeps its place and its path in the layout.
void setItalics(Node& label);

}
