/*
 * Secrets go to the desktop's secret service through libsecret, with a JSON file to fall back on.
 * A write tries the service first: success takes the name out of the file, failure puts the new
 * value into it. A read looks into the file first, because an entry there is newer than the
 * service's. Calls to the service run on a thread of their own with a time limit, so a service
 * that hangs delays the caller once and not for ever.
 */
#include "engine/platform/SecretStore.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/WholeFile.h"

#include <libsecret/secret.h>

#include <functional>
#include <future>
#include <thread>
#include <utility>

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
        // The whole map is read and written again, so the other names survive.
        return writeWhole(_file, json::write(read().set(name, secret)), 0600);
    }

    bool remove(const std::string& name) override {
        Value all = read();
        // Nothing to remove means nothing to write: a DesktopStore whose service works leaves the
        // file alone.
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
        // The unreadable file is dealt with before an empty map is returned, because the next set
        // writes to the same path.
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
        // An empty text marks a removal the service has not heard of. Asking it here could bring
        // the old secret back.
        if (auto secret = _file.get(name)) return secret->empty() ? std::nullopt : secret;
        // The name is captured by value: after a time-out the thread may still run when this call
        // has returned.
        const Answer answer = ask([name](GError** error) {
            gchar* const found = secret_password_lookup_sync(&schema, nullptr, error, "name", name.c_str(), nullptr);
            Secret secret;
            if (found) secret = found;
            secret_password_free(found);
            return secret;
        });
        return answer.secret;
    }

    bool set(const std::string& name, const std::string& secret) override {
        const Answer answer = ask([name, secret](GError** error) {
            secret_password_store_sync(&schema, SECRET_COLLECTION_DEFAULT, ("ravo: " + name).c_str(), secret.c_str(),
                                       nullptr, error, "name", name.c_str(), nullptr);
            return Secret();
        });
        // The file's entry goes after the service has the new secret. If it cannot be removed the
        // result is false, since get would still prefer the old one.
        return answer.failure ? _file.set(name, secret) : _file.remove(name);
    }

    bool remove(const std::string& name) override {
        const Answer answer = ask([name](GError** error) {
            // Its return value is ignored: a name that was not there is no failure, only an error
            // is.
            secret_password_clear_sync(&schema, nullptr, error, "name", name.c_str(), nullptr);
            return Secret();
        });
        return answer.failure ? _file.set(name, "") : _file.remove(name);
    }

private:
    using Secret = std::optional<std::string>;
    struct Answer {
        Secret secret;
        std::optional<std::string> failure;
    };

    /// Runs the call on a thread that can be left behind. A service that timed out once is not asked again.
    Answer ask(std::function<Secret(GError**)> call) {
        constexpr std::chrono::seconds kTimeOut{10};
        // Starts out as a failure, which stands when the wait runs out or an earlier one did.
        Answer answer{.failure = "it does not answer"};
        if (_timedOut) return answer;
        std::packaged_task<Answer()> task([call = std::move(call)] {
            GError* error = nullptr;
            Answer given{.secret = call(&error)};
            if (error) given.failure = error->message;
            g_clear_error(&error);
            return given;
        });
        // Unlike one from std::async, this future does not wait for its thread when destroyed, so
        // a stuck call can be left.
        std::future<Answer> pending = task.get_future();
        desktop::registerBusTypes();
        std::thread(std::move(task)).detach();
        _timedOut = pending.wait_for(kTimeOut) != std::future_status::ready;
        if (!_timedOut) answer = pending.get();
        if (answer.failure && !std::exchange(_reported, true))
            log::warning("no secret service ({}): secrets are kept in a file that only this user can read",
                         *answer.failure);
        return answer;
    }

    FileStore _file;
    bool _reported = false;
    bool _timedOut = false;
};

}

std::unique_ptr<SecretStore> fileSecretStore(std::string folder) {
    return std::make_unique<FileStore>(std::move(folder));
}

std::unique_ptr<SecretStore> desktopSecretStore(std::string fallbackFolder) {
    return std::make_unique<DesktopStore>(std::move(fallbackFolder));
}

}
