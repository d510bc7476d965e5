#pragma once
// The app ends: so do all who wait. While a Teardown lives, a Once that goes uncalled on this thread is no fault.

namespace ravo {

class Teardown {
public:
    Teardown();
    ~Teardown();
    Teardown(const Teardown&) = delete;
};

}
