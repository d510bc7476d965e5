#pragma once
// Switches the buttons of a view on and off together. A view that derives from this can itself stand in the list of a
// larger one.

#include "engine/scene/Node.h"

#include <functional>
#include <map>
#include <vector>

namespace ravo {

class IButtonCtlUI {
public:
    virtual ~IButtonCtlUI() = default;
    /// `onSetTouchEnabled` is called with the node each time that it was switched; a later one takes its place.
    void appendClickNodeToList(Node* btn, std::function<void(Node&)> onSetTouchEnabled = {});
    const std::vector<NodeHandle>& getClickNodeList() const { return _clickNodeList; }
    virtual void enableButtons(bool enable);

private:
    std::vector<NodeHandle> _clickNodeList;
    std::map<NodeHandle, std::function<void(Node&)>> _onSetTouchEnabled;
};

}
