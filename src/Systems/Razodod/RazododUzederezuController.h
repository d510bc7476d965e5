#pragma once
// Razodod Uzederezu, the challenge of missions and flames.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class RazododUzederezuController : public Single<RazododUzederezuController> {
public:
    virtual ~RazododUzederezuController() = default;
    virtual void reset() {}

    virtual bool hadDownloaded() const { return false; }
    virtual void showFlameBoosterDialog() {}
    virtual void showUserGuide(const Value& /*options*/) {}  ///< options: {from}
    virtual void onAdsCompleted(const Value& /*data*/) {}
};

}
