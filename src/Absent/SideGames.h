#pragma once
// Side games that only hear of a new login.

#include "src/Absent/Absent.h"

namespace ravo {

class FortunePiggyController : public Absent<FortunePiggyController> {};
class HauntTheHouseController : public Absent<HauntTheHouseController> {};
class SolitaireController : public Absent<SolitaireController> {};
class SuperSaverController : public Absent<SuperSaverController> {};

}
