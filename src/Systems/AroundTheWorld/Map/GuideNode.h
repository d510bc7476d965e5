#pragma once
// The tutorial's overlay: the shade, the tip of one step, and what its host lifts above the shade. It keeps no step of
// its own: the controller's is the only one.

#include "src/UI/GuideOverlay.h"

namespace ravo {

class ATW_Guide_Node : public GuideOverlay {
public:
    /// `guideFlyBag` takes the place of step 5's button and advances the tutorial itself.
    explicit ATW_Guide_Node(std::function<void()> guideFlyBag = {});

    /// Shows that step alone, with everything that was lifted back in its place. False, and the overlay is hidden, when
    /// there is no such step.
    bool updateGuideStep(int step);
    void hideSteps() { updateGuideStep(0); }
    void liftTouchable(Node* node);  ///< what lift() lifts only shows
    Node* tipOf(int step) const;

private:
    void onTouchGuide(Node& button);

    std::function<void()> _guideFlyBag;
    NodeHandle _steps, _shade, _swallowPanel;
};

}
