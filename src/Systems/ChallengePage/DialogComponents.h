#pragma once
// Ready components that give a challenge view its motion and sound.

#include "engine/scene/Node.h"
#include "src/Systems/ChallengePage/ViewComponent.h"

#include <optional>

namespace ravo {

/// Places its owner, a dialog, and pops it in and out. `delayRate` stretches the opening and both fades of the mask.
class ComponentDialogShowHide : public ComponentBase {
public:
    explicit ComponentDialogShowHide(float delayRate = 1) : _delayRate(delayRate) {}

protected:
    void onShow(double delay) override;
    void onHide() override;

private:
    float _delayRate;
};

/// The music is at a fifth of its volume while the view shows.
class ComponentPopVolumeShowAndHide : public ComponentBase {
protected:
    void onShow(double delay) override;
    void onHide() override;
    void onRemove() override;

private:
    void ramp(float seconds, float target) const;
    std::optional<float> _oldVolume;  // while the music is low
};

/// Groups of nodes pop in one after another when the view shows.
class ComponentDialogEnterAnim : public ComponentBase {
public:
    struct Group {
        std::vector<NodeHandle> nodes;
        float delay;  ///< after the group before
    };
    void appendEnterAnimNodeToList(std::vector<NodeHandle> nodes, float delay = 0);
    const std::vector<Group>& getEnterAnimNodeList() const { return _groups; }

protected:
    void onShow(double /*delay*/) override { popIn(0.5f); }
    void popIn(float delay) const;

private:
    std::vector<Group> _groups;
};

/// The same as soon as the view has entered the scene.
class ComponentNodeEnterAnim : public ComponentDialogEnterAnim {
protected:
    void onStart() override { popIn(0); }
    void onShow(double /*delay*/) override {}
};

}
