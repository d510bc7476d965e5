#pragma once
#include "src/UI/UIComponent/Attach.h"

namespace ravo {

/// A bar that grows from its left end: an image bar, a stretched image, or a panel that clips its fill. A glow may ride
/// on its end.
class Scale9ProgressBar : public Component {
public:
    void attached() override;
    Scale9ProgressBar& setTopSpine(Node* spine);  ///< a sibling of the bar
    void resetProgressWidth(float width);         ///< the whole bar's

    void setPercentage(float percent);  ///< held inside 0..100
    float percentage() const { return _percent; }
    void progressTo(float seconds, float percent);
    Node* getProgressBar() const { return &node(); }

private:
    NodeHandle _top;
    float _width = 0, _percent = 100;
};

}
