// Graphics drivers stay loaded until the end: the leak checker would otherwise report what their libraries still hold,
// and could no longer name them.

#include <dlfcn.h>

int dlclose(void*) noexcept { return 0; }
