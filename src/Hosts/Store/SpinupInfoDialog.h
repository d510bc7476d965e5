#pragma once
// Explains the spin-up booster on five pages. Data: {level, page}.

#include "src/UI/CreatorNode.h"

namespace ravo {

class Skeleton;

class SpinupInfoDialog : public CreatorNode {
public:
    explicit SpinupInfoDialog(const Value& data);
    void loadControls() override;
    void onClose() override;

private:
    void onClosing() override {}  ///< without a sound
    void leaveScene() override;
    void showLevel();
    void turnBy(int pages);
    void updatePage(float seconds);
    void enableArrows(bool enabled);
    void playPage(float delay);
    void addSkeleton(Node& page);
    void cycleLevels(Node& page, Skeleton& skeleton);

    Value _level;
    int _page;  // from 1
    bool _isSuper;
    std::vector<NodeHandle> _pages;
};

}
