#pragma once
// The frame of the feature's dialogs: the season's layout, the events on which they close, and the hand-over of
// orientation and music.
//
//   explicit ATW_Info_Pop(const PopupData& data) : AtwDialog("info_pop", {.closesOnWildBagQuit = true}) {}

#include "src/Event/EventCenter.h"
#include "src/UI/CreatorNode.h"

namespace ravo {

class DialogHandOver;

struct AtwFrame {
    bool closesOnSeasonChange = true;
    bool closesOnWildBagQuit = false;  ///< "hide_wild_bag_dialog_instant"; the allocation is given up first
    bool counted = false;              ///< takes part in the hand-over: turns an upright screen to landscape
    bool playsMusic = false;           ///< a counted one: the season's music while it is open
    std::string_view sound = "popup";  ///< as it comes into view; empty for none
};

class AtwDialog : public CreatorNode {
public:
    /// `layout` is a short name. In the plus round "<layout>_plus" is taken where there is one.
    explicit AtwDialog(std::string_view layout, AtwFrame frame = {});

    void show(double delay) override;
    void onClose() override;  ///< the click, then hide()

protected:
    virtual void playOpening();                ///< the root pops in over the mask
    virtual void onShown() {}                  ///< it has come into view
    virtual void onSeasonChange() { hide(); }  ///< the model still holds the old season
    virtual void onWildBagQuit() { hide(); }
    /// An event of the controller's bus, until the dialog closes.
    void listenEvent(std::string_view name, EventCall call);
    void lowerMusic(float volume);  ///< until the dialog closes or dies with its scene
    void onClosing() override;      ///< stops listening, and gives the hand-over back
    void cleanedUp() override;

private:
    void takeOver();
    void handBack();

    AtwFrame _frame;
    Handle<DialogHandOver> _handOver;  // while it is counted
    bool _loweredMusic = false;
};

}
