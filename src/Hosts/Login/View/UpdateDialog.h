#pragma once
#include "src/UI/CommonPopController.h"

namespace ravo {

/// Popup "update": leads to the store. Its opener may name the slot that needs the newer app, `themeName`. With
/// `isForce` it stays open.
class UpdateDialog : public CommonPopDialog {
public:
    explicit UpdateDialog(const Value& data);
    void loadControls() override;

private:
    const bool _forced;
};

}
