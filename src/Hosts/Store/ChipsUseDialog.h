#pragma once
// The popup "chips_use" asks before chips are spent:
//
//   popups().popupDialogDirectly("chips_use", PopupData(Value::map({{"chips_count", 20}})).with(ChipsUseCalls{...}));

#include "src/UI/CreatorNode.h"
#include "src/UI/PopupData.h"

namespace ravo {

struct ChipsUseCalls {
    std::function<void()> playFunc;   ///< he agrees: send the spend
    std::function<void()> closeFunc;  ///< he declines
};

class ChipsUseDialog : public CreatorNode {
public:
    explicit ChipsUseDialog(const PopupData& data);
    void loadControls() override;
    void onClose() override { answer(_calls.closeFunc); }

private:
    void answer(const std::function<void()>& call);
    double _count;
    ChipsUseCalls _calls;
};

}
