#pragma once
// Bars that show how far something has come.

#include "engine/scene/Sprite.h"

namespace ravo {

/// A picture that fills from its left edge, or from below.
class RavoProgressBar : public ProgressBar {
public:
    using ProgressBar::ProgressBar;
    void changeToertical();
    /// Grows on from the last target; for a lower one it empties and fills again. Beware: the engine's own bar takes
    /// the seconds first.
    void progressTo(float x, float time = 1);

    float _start = 0;  ///< percentage at which 0 stands: the part of the picture that is always filled

private:
    float _end = 0;
};
Own<RavoProgressBar> newProgressBar(std::string_view pic);  ///< nullptr when there is no such picture

struct CircleLoadingBar {
    ProgressBar* bar = nullptr;  ///< fills clockwise, from 0
    Sprite* background = nullptr;
};
/// In `parent`, between two pictures that may be left out. Nothing is added when one is missing.
CircleLoadingBar createCircleLoadingBar(std::string_view background, std::string_view loading,
                                        std::string_view forground, Node* parent, Vec2 pos);

}
