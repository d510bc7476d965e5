#pragma once
#include "src/UI/CreatorNode.h"

namespace ravo {

/// The day's share tasks, one a row: the row shares, and its gift box then holds the reward. Row and share kind have
/// the same number, 1 to 5. What the tasks are worth and how far they are, DailyShareController knows.
class DailyShareDialog : public CreatorNode {
public:
    static constexpr int kRows = 5;

    DailyShareDialog() : CreatorNode("daily_share/ui/daily_share") { hasPortraitRes = true; }  // narrow enough
    void loadControls() override;
    void refresh();  ///< a task's record has changed

private:
    struct Task {
        enum { Open, Granted, Taken } state = Open;
        double coins = 0;
    };
    Node* row(int kind) const;
    void fill(Node& row, const Task& task);
};

}
