/*
 * Declares the class that builds the reels on a CreatorNode, starts them and stops them with a
 * spin's result, along with a function that plays a sound by name.
 */
#pragma once
// The daily slot's three reels and its lever, with their lights and sounds.

#include "src/Systems/DailyBonus/Slot/DailySlotRules.h"
#include "src/UI/BaseReel.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class WheelReels {
public:
    WheelReels(CreatorNode& view, std::function<void()> onStopped) : _view(view), _onStopped(std::move(onStopped)) {}
    void build();
    void clearEffects();

    void start(bool isDeluxe);
    void stopReel(const dailySlotRules::SpinResult& result);  ///< one after the other
    void stopSound();

private:
    std::vector<BaseReel::Item> makeItems(const Value& strip) const;
    void onReelStop(size_t reel);
    void addEffect(size_t reel, const char* animation);
    Node& effectHolder(size_t reel) const;

    // Held by reference, so the view must outlive this object.
    CreatorNode& _view;
    std::function<void()> _onStopped;
    std::array<Handle<BaseReel>, dailySlotRules::kReels> _reels;
    bool _isScrolling = false;
};

void playWheelSound(std::string_view name, bool loop = false);

}
