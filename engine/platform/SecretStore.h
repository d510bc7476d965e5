#pragma once
// The platform's protected store: the desktop's secret service, or a file that only its user can read.

#include <memory>
#include <optional>
#include <string>

namespace ravo {

class SecretStore {
public:
    virtual ~SecretStore() = default;
    virtual std::optional<std::string> get(const std::string& name) = 0;
    virtual bool set(const std::string& name, const std::string& secret) = 0;  ///< true once it is surely kept
    virtual bool remove(const std::string& name) = 0;                          ///< true when it is surely gone
};

std::unique_ptr<SecretStore> fileSecretStore(std::string folder);
/// Where the secret service does not answer, the secret goes into the fallback folder's file, and the log says so.
std::unique_ptr<SecretStore> desktopSecretStore(std::string fallbackFolder);

}
