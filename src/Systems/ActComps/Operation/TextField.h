#pragma once
// One line to type into, for a plain popup's `extra`. It takes the keyboard when it is made, and when it is tapped.

#include "engine/scene/Node.h"

#include <string>

namespace ravo {

/// It shows and edits `text`, which must outlive it. Only the characters of an e-mail address get in.
Own<Node> makeTextField(std::string& text);
void loadTextField();  ///< the journey step: type "TEXT"

}
