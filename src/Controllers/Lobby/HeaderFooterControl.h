#pragma once
// The header of the lobby or slot that shows, and the notices that hang below it, one after the other. A feature offers
// its kind of notice when it loads; anybody pushes one:
//
//   HeaderFooterControl::getInstance().pushHeaderTipData("new_theme", Value::map({{"theme_list_tip", ids}}));

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/HeaderWidget.h"

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class HeaderFooterControl : public Single<HeaderFooterControl>, public Tracked {
public:
    HeaderWidget* getCurHeader() const;  ///< nullptr where there is none
    bool isEnterThemeLoading() const;    ///< the player is on his way into a slot
    bool getIsHeaderShow() const;        ///< the header of a slot shows
    bool getCurSkinIsLounge() const;     ///< the slot is played in its lounge room

    // In a slot whose window stands upright: their heights, of 1280.
    static constexpr float getThemeHeaderVHeight() { return 84; }
    static constexpr float getThemeFooterVHeight() { return 226; }
    static constexpr float getHeaderExtraMove() { return 0; }  ///< the header lies at the window's edge on every device

    /// A feature's own marks and buttons: called for each header that is built, which may lack any node of
    /// "lobby/ui/header".
    using HeaderPart = std::function<void(Node& header)>;
    void addHeaderPart(HeaderPart add) { _parts.push_back(std::move(add)); }
    void wireHeader(Node& header) const;
    /// Offers to double what these levels have brought, on the show's "root.btn_double". False when there is no offer.
    using LevelUpOffer = std::function<bool(Node& show, const Value& levels)>;
    void setLevelUpOffer(LevelUpOffer offer) { _levelUpOffer = std::move(offer); }
    bool offerDoubling(Node& show, const Value& levels) const { return _levelUpOffer && _levelUpOffer(show, levels); }

    /// Makes the notice from what it is to show, or nullptr. The origin is the middle of the header's lower edge.
    using HeaderTip = std::function<Own<Node>(const Value& show)>;
    void addHeaderTip(std::string_view from, HeaderTip make);
    void pushHeaderTipData(std::string_view from, Value show = {});
    /// The same in a slot, where the notices share their turns with those of the sidebar.
    void pushSlotTipData(std::string_view from, const Value& show) const {
        if (_slotTips) _slotTips(from, show);
    }
    void setSlotTips(std::function<void(std::string_view from, const Value& show)> push) {
        _slotTips = std::move(push);
    }
    void reset();  ///< another login

    // For the slot's own queue of notices, which shares the turn with this one.
    bool hasHeaderTip(std::string_view from) const { return _kinds.contains(from); }
    Own<Node> createSrcObject(std::string_view from, const Value& show) const;  ///< of a kind that was added
    bool isTipTurnFree() const;
    void afterTip(Once<> next);       ///< at once, or when the notice on show has gone
    Node& hangTip(Own<Node> tip);     ///< needs a header and a free turn; the notice holds the turn until it is removed
    static void slideTip(Node& tip);  ///< out from under the header, back, and away

    /// Where a notice hangs: at the header's lower edge, in its middle. In a slot it is smaller and hangs at the right
    /// end, clear of the reels and of what is won there.
    struct Hook {
        Vec2 at;
        float scale;
    };
    Hook hook() const;

private:
    void showNext();
    std::vector<HeaderPart> _parts;
    LevelUpOffer _levelUpOffer;
    std::function<void(std::string_view, const Value&)> _slotTips;
    std::map<std::string, HeaderTip, std::less<>> _kinds;
    std::deque<std::pair<std::string, Value>> _waiting;
    NodeHandle _shown;
    Scheduler::Id _timer = 0;
};

}
