/*
 * Hangs a ribbon on a holder and looks once a second whether one of its parts is switched on. If
 * so it shows that part's words, otherwise it hides. What is on, for how long and under which
 * title is asked of `ActivityPartHook` anew at each look, so the node keeps no state of the
 * activities.
 */
#include "src/Controllers/Lobby/ActivityMarks.h"

#include "engine/scene/Action.h"
#include "src/UI/CountDown.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/CreatorUI/NodeAt.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

namespace {

class ActivityMarkNode : public Node {
public:
    explicit ActivityMarkNode(ActivityMark mark) : _mark(std::move(mark)) {
        setName("activity_mark");
        setPosition(_mark.position);
        setScale(_mark.scale);
        refresh();
        run(action::forever(action::sequence(action::wait(1), action::call([this] { refresh(); }))));
    }

private:
    void refresh() {
        const auto isOn = [this](const std::string& part) {
            return ActivityPartHook::current().canShowPart(_mark.place, part);
        };
        const auto part = std::ranges::find_if(_mark.parts, isOn);
        setVisible(part != _mark.parts.end());
        if (!visible()) return;

        constexpr float kTextWidth = 144;
        // The layout is built when the ribbon first shows; later looks only change the text of its
        // label.
        if (children().empty()) CreatorUITools::getInstance().createUi("lobby/ui/card_tag", *this);
        ctorUIComponent<LanguageLabel>(&nodeAt(*this, "label"))
            .setOriginMaxWidth(kTextWidth)
            .setStringConfig(words(*part));
    }

    /// Title and time take turns.
    LanguageText words(const std::string& part) const {
        constexpr int kSecondsOfATurn = 3;
        if (_mark.says == ActivityMark::Says::Sale) return {"STORE.sale"};
        const int64_t left = ActivityPartHook::current().getPartLeftTime(_mark.place, part);
        // Whole-number division gives turns of three seconds: with 11 to 9 seconds left the result
        // is 3, odd, and the time shows; with 8 to 6 it is 2, and the title does.
        const bool isTimesTurn = _mark.says == ActivityMark::Says::TitleAndTime && left / kSecondsOfATurn % 2 == 1;
        // A part without time left, such as the hook's default of -1, falls through to the title,
        // even when the mark asks for the time alone.
        if (left > 0 && (isTimesTurn || _mark.says == ActivityMark::Says::Time))
            return {.string_base = CountDown{.dayHourKey = "COMMON.time_d_h"}.text(static_cast<double>(left))};

        return {.string_base = ActivityPartHook::current().getPartTitle(_mark.place, part)};
    }

    const ActivityMark _mark;
};

}

void addActivityMark(Node* holder, ActivityMark mark) {
    if (holder) holder->addChild(std::make_unique<ActivityMarkNode>(std::move(mark)), 1);
}

}
