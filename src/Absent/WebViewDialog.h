#pragma once
// A web page inside the app, for builds that must not lead out of it.

#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class WebViewDialog : public Absent<WebViewDialog> {
public:
    virtual void show(std::string_view /*url*/) {}
};

}
