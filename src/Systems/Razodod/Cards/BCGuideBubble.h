#pragma once
// The tutorial's speech bubble: its words and pictures stand in rows that depend on the language.

namespace ravo {

class Node;

/// Writes the step's text (1 or 2) into "tip", and fits the bubble around it.
void fitGuideBubble(Node& tip, int step);
/// Moves a bubble back that would stick out of the window; its arrow keeps pointing where it did.
void keepGuideBubbleInWindow(Node& tip);

}
