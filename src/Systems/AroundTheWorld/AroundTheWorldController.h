#pragma once
// Around the World: bags from spins fill the shops of a season.

#include "engine/App.h"

namespace ravo {

class AroundTheWorldController : public Single<AroundTheWorldController> {
public:
    virtual ~AroundTheWorldController() = default;
    virtual void reset() {}
    virtual bool canPlay() const { return false; }
    virtual bool hasDownloaded() const { return false; }
};

}
