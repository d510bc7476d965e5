#pragma once
#include "engine/render/Texture.h"

namespace ravo {

/// What a node shows in place of an image that is not there: a framed panel that stretches to any size.
SpriteFramePtr standInFrame();

}
