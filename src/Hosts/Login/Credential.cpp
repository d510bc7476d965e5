#include "src/Hosts/Login/Credential.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "src/Common/Native.h"

#include <optional>

namespace ravo {

namespace {

/// Also the settings key under which earlier installs kept it.
constexpr const char* RAVO_LOGIN_DEFAULT_KEY = "ohyp_udndt_rphxzobrzad_wor";

/// The store may refuse, a locked one for instance. Then this run at least goes on with the account, or without the one
/// that the player left.
struct Unsaved : Single<Unsaved> {
    std::optional<std::string> credential;
};

}

std::string loadCredentialFromCache() {
    if (const auto& unsaved = Unsaved::getInstance().credential) return *unsaved;
    if (std::string kept = getSecureString(RAVO_LOGIN_DEFAULT_KEY); !kept.empty()) return kept;
    Settings& settings = app().settings();
    std::string old = settings.text(RAVO_LOGIN_DEFAULT_KEY);
    if (!old.empty() && setSecureString(RAVO_LOGIN_DEFAULT_KEY, old)) settings.remove(RAVO_LOGIN_DEFAULT_KEY);
    return old;
}

void saveCredentialToCache(const std::string& credential) {
    auto& unsaved = Unsaved::getInstance().credential;
    if (!unsaved && credential == loadCredentialFromCache()) return;
    const bool isKept = setSecureString(RAVO_LOGIN_DEFAULT_KEY, credential);
    unsaved = isKept ? std::nullopt : std::optional(credential);
    if (!isKept) return log::warning("the login could not be stored: the next start may ask for it again");
    app().settings().remove(RAVO_LOGIN_DEFAULT_KEY);  // an older one must not come back
}

}
