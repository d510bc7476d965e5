#pragma once
// What the connection and the start ask of the login conversation. LoginControl derives from it and signs itself in
// with setLoginHook(this); until then nobody is logged in and nothing happens.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

#include <string>

namespace ravo {

class LoginHook {
public:
    virtual ~LoginHook() = default;

    virtual bool isLogining() const { return false; }  ///< the server counts the client as logged in
    virtual void setIsLogining(bool) {}
    virtual bool isReconnecting() const { return false; }  ///< a "reconnect" waits for its answer
    virtual void showLoginScene() {}
    virtual void reLogin() {}
    virtual void onEnterLobby(const Value& /*reply*/) {}  ///< the lobby has its content and waits to be opened
    virtual void onEnterBackground() {}
    virtual void onEnterForeground() {}
    virtual void recordDownloadFile(const std::string& /*savedName*/, int /*days*/) {}  ///< to be deleted after that

    // The end of the start, in this order.
    virtual void setLoadingUI(NodeHandle /*view*/) {}
    virtual bool inLoadingViewTestGroup() const { return false; }
    virtual void checkLoginOrderAfterRequire() {}
};

class LoginHooks : public Single<LoginHooks> {
public:
    LoginHook& current() { return *_current; }
    void set(LoginHook* hook) { _current = hook ? hook : &_none; }

private:
    LoginHook _none;
    LoginHook* _current = &_none;
};

inline LoginHook& loginHook() { return LoginHooks::getInstance().current(); }
inline void setLoginHook(LoginHook* hook) { LoginHooks::getInstance().set(hook); }

}
