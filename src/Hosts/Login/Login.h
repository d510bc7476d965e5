/*
 * Declares the one call that sets up the login.
 */
#pragma once

namespace ravo {

void loadLogin();

}
