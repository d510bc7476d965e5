#pragma once
// Which installs the server finds too old: to play at all, or to play the newer slots.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

class UpdateCheck {
public:
    void takeUpdateTable(const Value& reply);
    const Value& updateTable() const { return _table; }  ///< maybe with a title and content
    bool needUpdate(bool isTheme = false) const;
    bool isForceUpdate() const;
    /// While it is open the lobby stays closed.
    void setUpdateGameDialog(NodeHandle dialog) { _dialog = dialog; }
    Node* getUpdateGameDialog() const { return _dialog.get(); }

private:
    Value _table;
    NodeHandle _dialog;
};

}
