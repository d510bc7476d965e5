#pragma once
// Tells a banned player why he can't come in, and for how long. It is part of the install: he must be told whatever
// else fails.

#include "src/UI/CommonPopController.h"

namespace ravo {

class SuspendDialog : public CommonPopDialog {
public:
    SuspendDialog();
    void loadControls() override;
};

}
