#pragma once
// A made-up league board that shows how the rows are used. Only journeys open it.

namespace ravo {

/// "board open", and "board scroll RANK".
void addSampleBoardSteps();

}
