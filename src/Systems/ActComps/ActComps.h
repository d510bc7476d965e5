#pragma once

namespace ravo {

/// Hands all components to the activity centre, and loads them.
void loadActComps();

}
