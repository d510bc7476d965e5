#pragma once
// What the device logs in with. A secret: it lives in the platform's protected store only, and in no log or report.

#include <string>

namespace ravo {

std::string loadCredentialFromCache();  ///< empty when there is none
void saveCredentialToCache(const std::string& credential);

}
