#pragma once

namespace ravo {

/// First in the list of modules: what the others ask of the common ones.
void loadCommonModules();

}
