#pragma once
// A recorded play: a text file of a player's steps, one a line, played headless on the manual clock. docs/journeys.md
// lists the steps. Dropped into tests/journeys/, it is a test.

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ravo {

class Game;
class Node;

class Journey {
public:
    struct Result {
        bool passed = false;
        std::string fault;                  ///< "lobby.journey:12: ..."
        std::vector<std::string> pictures;  ///< files
    };
    /// More steps for one run, by their first word or two; they answer an empty text or what went wrong.
    using Step = std::function<std::string(const std::vector<std::string>& words)>;

    Journey(Game& game, std::string pictureFolder);
    void addStep(std::string name, Step step) { _steps[std::move(name)] = std::move(step); }
    Result play(const std::string& file);

private:
    std::string run(const std::vector<std::string>& words);
    std::string waitFor(double seconds, const std::string& what, const std::function<bool()>& test);
    std::string tap(const std::string& path, int held);  // frames
    std::string swipe(const std::string& path, float x, float y);
    void frames(int count);

    Game& _game;
    std::string _folder;
    std::map<std::string, Step> _steps;
    Result _result;
};

/// The shown node of that path below the running scene or the overlay: the first name is looked up at any depth.
Node* findShown(const std::string& dotPath);
/// Every text that shows, in drawing order.
std::vector<std::string> shownTexts();

}
