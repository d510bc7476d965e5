#pragma once
// What client and server both know: the tables under res/config/.

#include "engine/base/Value.h"

#include <string>
#include <vector>

namespace ravo::server {

class Tables {
public:
    explicit Tables(const std::string& folder);
    int levelAt(double experience) const;
    const Value& themes() const { return _themes; }  ///< by id: {name, level, ...}

private:
    std::vector<double> _levels;  // the experience at which level 2, 3, ... is reached
    Value _themes;
};

}
