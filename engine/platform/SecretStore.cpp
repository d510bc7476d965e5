#include "engine/platform/SecretStore.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/storage/WholeFile.h"

#include <libsecret/secret.h>

namespace ravo {

namespace {

/// One JSON map in a file of mode 0600. It is read at every call: two stores on one folder agree.
class FileStore : public SecretStore {
public:
    explicit FileStore(std::string folder) : _file(std::move(folder) + "/secrets.json") {}

    std::optional<std::string> get(const std::string& name) override {
        const Value all = read();
        const Value& secret = all[name];
        return secret.isText() ? std::optional(std::string(secret.text())) : std::nullopt;
    }

    bool set(const std::string& name, const std::string& secret) override {
        return writeWhole(_file, json::write(read().set(name, secret)), 0600);
    }

    bool remove(const std::string& name) override {
        Value all = read();
        if (all[name].isNone()) return true;
        all.erase(name);
        return writeWhole(_file, json::write(all), 0600);
    }

private:
    Value read() const {
        const auto bytes = readWhole(_file);
        if (!bytes) return Value::map();
        Value all = json::parse(*bytes);
        if (all.isMap()) return all;
        setAside(_file, "no JSON map");
        return Value::map();
    }
    std::string _file;
};

const SecretSchema schema{"ravo.secret", SECRET_SCHEMA_NONE, {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}}};

/// A secret stands in the fallback file only while that is newer than what the service has; an empty one was removed.
class DesktopStore : public SecretStore {
public:
    explicit DesktopStore(std::string fallbackFolder) : _file(std::move(fallbackFolder)) {}

    std::optional<std::string> get(const std::string& name) override {
        if (auto secret = _file.get(name)) return secret->empty() ? std::nullopt : secret;
        GError* error = nullptr;
        gchar* const found = secret_password_lookup_sync(&schema, nullptr, &error, "name", name.c_str(), nullptr);
        std::optional<std::string> secret;
        if (found) secret = found;
        secret_password_free(found);
        answered(error);
        return secret;
    }

    bool set(const std::string& name, const std::string& secret) override {
        GError* error = nullptr;
        secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, ("ravo: " + name).c_str(), secret.c_str(),
                                   nullptr, &error, "name", name.c_str(), nullptr);
        return answered(error) ? _file.remove(name) : _file.set(name, secret);
    }

    bool remove(const std::string& name) override {
        GError* error = nullptr;
        secret_password_clear_sync(&schema, nullptr, &error, "name", name.c_str(), nullptr);
        return answered(error) ? _file.remove(name) : _file.set(name, "");
    }

private:
    bool answered(GError* error) {
        if (!error) return true;
        if (!_reported)
            log::warning("no secret service ({}): secrets are kept in a file that only this user can read",
                         error->message);
        _reported = true;
        g_error_free(error);
        return false;
    }
    FileStore _file;
    bool _reported = false;
};

}

std::unique_ptr<SecretStore> fileSecretStore(std::string folder) {
    return std::make_unique<FileStore>(std::move(folder));
}

std::unique_ptr<SecretStore> desktopSecretStore(std::string fallbackFolder) {
    return std::make_unique<DesktopStore>(std::move(fallbackFolder));
}

}
