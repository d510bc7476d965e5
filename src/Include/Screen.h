#pragma once
// The design resolution and the scales that every screen uses. The frame is the window in design units, held landscape,
// after the fixed-height fit; they follow a desktop window that is resized.

namespace ravo {

constexpr float DESIGN_WIDTH = 1280, DESIGN_HEIGHT = 720;

float SCREEN_WIDTH();  ///< the device's frame in pixels, held landscape
float SCREEN_HEIGHT();
float FRAME_WIDTH();            ///< 720 times the device's aspect ratio
float FRAME_HEIGHT();           ///< 720
float SHRINKSCALE_H();          ///< fits a 1280 x 720 layout into the window
float SHRINKSCALE_V();          ///< fits a layout drawn 720 x 1280 into the landscape frame
float HEADER_FOOTER_SCALE_H();  ///< below 1 on windows squarer than 16:9
float HEADER_FOOTER_RATE_H();   ///< above 1, up to 1.2, on longer ones
constexpr float HEADER_FOOTER_SCALE_V = 1, HEADER_FOOTER_RATE_V = 1;
float SCREENSCALE_H();  ///< device pixels per design unit
float SCREENSCALE_V();

}
