#pragma once
// Single files from the resource server or any address, kept on the device: pictures, videos, music, answers. Packages
// come another way. A saved name alone finds its file, like any resource's.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace ravo {

class HttpRequest : public Single<HttpRequest> {
public:
    using Callback = std::function<void(const std::string& savedName, bool isLocal)>;  ///< it was on the device already
    using Failed = std::function<void(const std::string& savedName)>;

    HttpRequest();

    /// A path on the resource server, or a whole address. Several may wait for one file: it is fetched once, and each
    /// hears how it went. `force` fetches it again.
    void downloadFile(const std::string& name, Callback callback = {}, bool force = false, Failed failed = {});
    void downloadVideo(const std::string& url, Callback callback = {}, bool force = false,
                       Failed failed = {});                                                ///< kept 7 days
    void downloadMp3(const std::string& url, Callback callback = {}, Failed failed = {});  ///< kept 30 days
    void sendGetRequest(const std::string& url, Callback callback, Failed failed);  ///< the answer is in the file
    void sendRequest(const std::string& url, const Value& data);                    ///< posted as JSON; no answer
    void clearCallback() { _waiting.clear(); }                                      ///< nobody is called any more

    std::string server;  ///< base address of the resource server

private:
    struct Waiter {
        Callback callback;
        Failed failed;
    };
    struct File {
        std::string savedName, url;
        int64_t leastBytes;  ///< anything smaller is no file but an error's trace
        int days = 0;        ///< kept; 0: for good
    };
    void download(const File& file, bool force, Waiter waiter);
    void dispatch(const std::string& savedName, bool isLocal);
    void dispatchError(const std::string& savedName);
    std::vector<Waiter> takeWaiting(const std::string& savedName);

    const std::string _folder;
    std::map<std::string, std::vector<Waiter>> _waiting;
};

}
