#pragma once
// The faces that the guide, the mansion quest and the challenge games put on the portrait sidebar's ball.

#include "engine/base/Geometry.h"

#include <string>
#include <vector>

namespace ravo {

void addBallFaces();
/// The event that sets count and ring while the ball shows that id; its payload is an IconProgressUpdate.
std::string_view ballProgressEvent(std::string_view id);

struct BallFaceArt {
    std::string sheet;  ///< empty: `image` is a file
    std::string image;
    Vec2 position;
    float scale = 1;
};

/// The pictures that an id may show in a season, the best first. `suffix` is that of its packages, "_s270";
/// `languageCopy` is the key of its package in the player's language, or empty.
std::vector<BallFaceArt> ballFaceArt(std::string_view id, int season, std::string_view suffix,
                                     std::string_view languageCopy);

}
