#pragma once

namespace ravo {

/// Sets up the marketing records when the game starts.
void loadRecord();

}
