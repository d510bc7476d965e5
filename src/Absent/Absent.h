#pragma once
// The games, features and outside services that ours talk to but that this client does not have. Each is one header of
// this folder, with the operations that are called. It answers "not open, nothing there" and runs each callback at
// once. A test of a caller puts a scripted form in its place:
//
//   struct Beginner : UserGuideControl {
//       bool isNewUser() const override { return true; }
//   };
//   app.replace<Beginner>();

#include "engine/App.h"

namespace ravo {

template <class Module>
class Absent : public Single<Module> {
public:
    virtual ~Absent() = default;
    virtual void reset() {}  ///< a login was accepted
};

}
