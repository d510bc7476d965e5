#pragma once
#include <string>

/// The drawing that stands in for an image that nobody has drawn yet: a quiet panel with the file's name on it.
std::string panelDrawing(const std::string& name, int width, int height);
