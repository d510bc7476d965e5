#pragma once

namespace ravo {

/// What the start does for packages: the login, popups and languages get theirs from here on.
void loadDownloads();

}
