#pragma once
// The count badge and the countdown that the sidebar's icons share.

#include "engine/scene/Node.h"
#include "src/UI/CountDown.h"

#include <optional>

namespace ravo {

class ActivityThemeCommonCountNode : public Node {
public:
    ActivityThemeCommonCountNode();
    void updateCount(int64_t count);  ///< hidden at 0 or below; "..." from 100 on
};

class ActivityThemeCommonTimeNode : public Node {
public:
    ActivityThemeCommonTimeNode();
    /// Counts down and calls `end` at zero. With no time left now, the node hides and `end` is not called.
    void updateTime(TimeLeft left, Function<void()> end = {});
    void updateTimeSp(std::string_view frameName, std::optional<float> y = {});  ///< ignores a frame that is not loaded
};

}
