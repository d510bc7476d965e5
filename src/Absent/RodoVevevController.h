/*
 * Answers no to 3D support and to the package check, ignores the update tips, and returns a null
 * pause node that callers must test.
 */
#pragma once
// The side game in 3D.

#include "engine/scene/Node.h"
#include "src/Absent/Absent.h"

namespace ravo {

class RodoVevevController : public Absent<RodoVevevController> {
public:
    virtual Node* getPauseNode() const { return nullptr; }
    virtual bool isSupport3D() const { return false; }
    virtual bool checkPackage() const { return false; }
    virtual void showUpdateTipsDialogs() {}
};

}
