#pragma once
// From the device's pixels to design units. The height is always 720 units in landscape; in portrait the same window is
// turned, and 720 units is its width.

#include "engine/base/Geometry.h"

#include <memory>
#include <string>

namespace ravo {

class View {
public:
    View(int pixelWidth, int pixelHeight);  ///< the device's frame, held landscape
    Size pixels() const;                    ///< as it is held now
    Size size() const { return _size; }     ///< in design units, as it is held now
    Size landscapeSize() const;
    bool portrait() const { return _portrait; }
    void setPortrait(bool portrait);        ///< what the device's orientation switch ends in
    void setPixels(int width, int height);  ///< a desktop window was resized, as it is held now
    Vec2 toDesign(Vec2 pixel) const;        ///< from the window's upper-left pixel coordinates

private:
    int _width, _height;  // landscape
    bool _portrait = false;
    Size _size;
    void fit();
};

}
