#pragma once
#include "engine/base/Once.h"
#include "src/UI/UIComponent/Attach.h"

namespace ravo {

/// A speech bubble or a small menu that grows out of its anchor and folds up again. Hidden until it is shown.
class ScaleBubble : public Component {
public:
    struct Options {
        float showTime = 0.2f, hideTime = 0.2f;  ///< seconds that growing and folding take
        float autoDelay = 0;                     ///< folds up by itself after so many seconds; 0: stays
        std::function<void(bool shown)> onChange;
    };
    void attached() override;
    ScaleBubble& setOptions(Options options);

    struct Show {
        bool opposite = false;  ///< the other way round than it is now, whatever `show` says
        bool show = true;
        bool quiet = false;  ///< at once, without a motion
        Once<> onShowEnd;    ///< when this motion has ended, or another took its place
    };
    void updateShow(Show show);
    bool shown() const { return _shown; }

private:
    void move(bool quiet);
    Options _options;
    Vec2 _scale;
    Once<> _onEnd;
    bool _shown = false;
};

}
