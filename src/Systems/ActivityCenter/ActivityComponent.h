#pragma once
// The rules of the activities are cut into components, each reached by its type:
//
//   activity<ActivityComponent_Festival>().showStampGiftPackDialog(hunt);

#include "engine/App.h"

namespace ravo {

class ActivityComponent {
public:
    virtual ~ActivityComponent() = default;
    virtual void reset() {}
};

template <class Component>
Component& activity() {
    return app().single<Component>();
}

}
