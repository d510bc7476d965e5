#pragma once
// What the connection, the start and the game without features ask of the login conversation. LoginControl answers;
// until it is made nobody is logged in, and nothing happens.

#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Common/Hook.h"

#include <string>

namespace ravo {

class LoginHook : public Hook<LoginHook> {
public:
    virtual bool isLogining() const { return false; }  ///< the server counts the client as logged in
    virtual void setIsLogining(bool) {}
    virtual bool isReconnecting() const { return false; }  ///< a "reconnect" waits for its answer
    virtual void showLoginScene() {}
    virtual void reLogin() {}
    virtual void onEnterLobby(const Value& /*reply*/) {}  ///< the lobby has its content and waits to be opened
    virtual void onEnterBackground() {}
    virtual void onEnterForeground() {}
    virtual void recordDownloadFile(const std::string& /*savedName*/, int /*days*/) {}  ///< to be deleted after that

    virtual bool needUpdate(bool /*isTheme*/ = false) const { return false; }  ///< to play; or to play the newer slots

    // The end of the start, in this order.
    virtual void setLoadingUI(NodeHandle /*view*/) {}
    virtual bool inLoadingViewTestGroup() const { return false; }
    virtual void checkLoginOrderAfterRequire() {}
};

inline LoginHook& loginHook() { return LoginHook::current(); }

}
