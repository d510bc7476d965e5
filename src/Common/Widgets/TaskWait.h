#pragma once
// Waits until several tasks have reported:
//
//   const auto wait = TaskWait::createTask(2, [this] { showPrize(); });
//   loadPicture([wait] { wait->done(); });
//   loadSound([wait] { wait->done(); });

#include "engine/base/Function.h"

#include <memory>

namespace ravo {

class TaskW {
public:
    TaskW(int doneNum, Function<void()> callback) : _doneNum(doneNum), _callback(std::move(callback)) {}

    void done() {
        if (--_doneNum != 0) return;
        _isDone = true;
        if (const auto callback = std::exchange(_callback, nullptr)) callback();
    }
    int getLeftDoneNum() const { return _doneNum; }  ///< below 0: more reports than were awaited
    bool isDone() const { return _isDone; }

private:
    int _doneNum;
    Function<void()> _callback;
    bool _isDone = false;
};

namespace TaskWait {
/// The callback comes with the last of `doneNum` reports; with none to wait for, never.
inline std::shared_ptr<TaskW> createTask(int doneNum, Function<void()> callback) {
    return std::make_shared<TaskW>(doneNum, std::move(callback));
}
}

}
