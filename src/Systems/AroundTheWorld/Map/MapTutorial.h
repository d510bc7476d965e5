#pragma once
// The tutorial on the main dialog: what each of its steps lifts above the shade, and how the first bags fly into their
// field. The controller keeps the step.

#include "engine/scene/Node.h"

namespace ravo {

class AtwBagField;
class AtwShopRow;
class ATW_Guide_Node;

class AtwMapTutorial : public Component {
public:
    /// The parts of the dialog that it points at.
    struct Map {
        NodeHandle season;  ///< the head with the season's progress
        AtwShopRow& shops;
        AtwBagField& bags;
        bool isFromLobby;
    };
    explicit AtwMapTutorial(Map map) : _map(std::move(map)) {}
    void attached() override;

    bool showStep();  ///< false: there are no more

private:
    void point(int step);
    void flyBags();

    const Map _map;
    Handle<ATW_Guide_Node> _overlay;
};

}
