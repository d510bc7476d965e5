#pragma once
// A recorded play: a text file of a player's steps, one a line, played headless on the manual clock. docs/journeys.md
// lists the steps. Dropped into tests/journeys/, it is a test.

#include "rig/FaultWatch.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Journey/ShownNodes.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ravo {

class Game;

/// Whatever plays returns what went wrong, or an empty text.
class Journey {
public:
    Journey(Game& game, FaultWatch& faults, std::string pictureFolder);
    /// One more step for this run, by its first word or two.
    void addStep(std::string name, JourneyStep step) { _steps[std::move(name)] = std::move(step); }

    std::string play(const std::string& file);                 ///< "lobby.journey:12: ..."
    std::string steps(const std::vector<std::string>& lines);  ///< up to the first that fails
    std::string step(const std::string& line);                 ///< also fails when a fault was reported
    std::string waitFor(double seconds, const std::string& what, const std::function<bool()>& test);
    FaultWatch& faults() { return _faults; }
    /// Drawing takes longer than playing. The frames of the other pictures are only visited, for the same faults.
    void drawOnlyFirstPicture() { _drawsAll = false; }

private:
    std::string run(const StepWords& words);
    std::string tap(const std::string& path, int held);  // frames
    std::string swipe(const std::string& path, float x, float y);
    void frames(int count);

    Game& _game;
    FaultWatch& _faults;
    std::string _folder;
    bool _drawsAll = true, _hasDrawn = false;
    std::map<std::string, JourneyStep> _steps;
};

}
