#pragma once
// The train's popup: the bar to the next stage prize, the stage prizes, and the stations to come.

#include <cstdint>

namespace ravo {

struct PlainPage;

class EndlessTrainPage {
public:
    void load();
    void reset() { _boughtStation = 0; }

private:
    void addStations(PlainPage& page) const;

    int64_t _boughtStation = 0;  // the train's record hears nothing of a purchase
};

}
