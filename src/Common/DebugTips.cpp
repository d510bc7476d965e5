#include "src/Common/DebugTips.h"

#include "engine/base/Log.h"
#include "src/UI/DialogMotion.h"

namespace ravo {

void libDebug::showErrorTip(std::string_view text) {
    log::warning("{}", text);
    addTips(text);
}

void libDebug::showDifferTip(std::string_view both, std::string_view difference) {
    showErrorTip(fmt::format("{}\n{}", both, difference));
}

}
