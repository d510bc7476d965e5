#include "engine/render/Face.h"

namespace ravo {

std::unique_ptr<Face> openBitmapFont(const std::string&, std::string& error) {
    error = "bitmap fonts are not read yet";
    return nullptr;
}

}
