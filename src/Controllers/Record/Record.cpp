#include "src/Controllers/Record/Record.h"

namespace ravo {

void loadRecord() {}

}
