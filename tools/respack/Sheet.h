#pragma once
// Many images on one page.

#include "tools/respack/Image.h"

#include <string>
#include <vector>

struct SheetImage {
    std::string name;
    Image image;
    Box visible;       ///< what of the image is on the page
    int x = 0, y = 0;  ///< where, from the page's upper left
};

enum class Pack : uint8_t {
    Frames,  ///< without their clear borders, their edge pixels repeated around them; equal images share their place
    Parts,   ///< whole, with clear pixels around them: parts of a skeleton turn, and need soft edges
};

/// Places the images on a page as small as it finds. The result does not depend on their order.
Image arrange(std::vector<SheetImage>& images, Pack how);

std::string xmlText(const std::string& text);

/// The frame list beside the page, a property list.
std::string frameList(const std::vector<SheetImage>& images, const std::string& pageFile);
/// The same for a skeleton's parts, as JSON.
std::string partList(const std::vector<SheetImage>& images);
