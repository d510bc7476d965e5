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

/// Places the visible parts on a page as small as it finds; equal images share their place. The result does not depend
/// on the order of `images`.
Image arrange(std::vector<SheetImage>& images);

/// The frame list beside the page, a property list.
std::string frameList(const std::vector<SheetImage>& images, const std::string& pageFile);
