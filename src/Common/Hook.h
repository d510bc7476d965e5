#pragma once
// What a module asks of another that stands on a floor above it. A hook is a class of virtual operations whose own
// answers say "there is nothing"; whoever can do better derives from it, and signs in when he is made:
//
//   class LoginHook : public Hook<LoginHook> {
//   public:
//       virtual bool isLogining() const { return false; }
//   };
//   class LoginControl : public LoginHook { ... };  // its constructor calls signIn()
//
//   if (LoginHook::current().isLogining()) ...

#include "engine/App.h"

namespace ravo {

template <class T>
class Hook {
public:
    virtual ~Hook() {
        if (_signedIn && App::running() && seat().taken == this) seat().taken = nullptr;
    }
    void signIn() {  ///< in place of whoever answered until now
        _signedIn = true;
        seat().taken = static_cast<T*>(this);
    }
    static T& current() { return seat().taken ? *seat().taken : seat().nobody; }

private:
    struct Seat {
        T nobody;
        T* taken = nullptr;
    };
    static Seat& seat() { return app().single<Seat>(); }
    bool _signedIn = false;
};

}
