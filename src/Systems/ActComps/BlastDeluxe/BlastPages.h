#pragma once
// The popups of the blasts: for each skin its game, and the one of its lobby card, which tells what a purchase wins.

namespace ravo {

void addBlastPopups();

}
