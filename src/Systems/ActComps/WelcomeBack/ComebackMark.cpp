/*
 * Puts a small picture on the buy button and opens the matching offer when touched. The picture
 * and the touch both ask leadsToBundle, so they agree on which offer comes first. It holds no
 * offer state of its own: events and a one-second timer make it ask the bundle and the upgrade
 * again.
 */
#include "src/Systems/ActComps/WelcomeBack/ComebackMark.h"

#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Hosts/ActivityTheme/PlainSidebarIcon.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/UI/TouchEvents.h"

namespace ravo {

namespace {

constexpr float kComebackMarkSide = 54;

class ComebackMark : public Node {
public:
    // The cast gives null when the parent is a plain node; open() then skips the check for a
    // disabled button.
    explicit ComebackMark(const Node& buyButton) : _buyButton(dynamic_cast<const Button*>(&buyButton)) {
        setName("comeback_mark");
        setSize({kComebackMarkSide, kComebackMarkSide});
        setAnchor({0.5f, 0.5f});
        _face = addChild(Node::create());
        _face->setPosition({kComebackMarkSide / 2, kComebackMarkSide / 2});
        addTouchEvent(this, [this] { open(); });
        for (const std::string_view event : {EVENTNAMES::HEADER::BUY_BTN_REFRESH, EVENTNAMES::WELCOME_UPGRADE::PURCHASE,
                                             EVENTNAMES::WELCOME_UPGRADE::COLLECT})
            EventCenter::getInstance().registerObjectEvent(
                event, [this] { refresh(); }, this);
        // Offers end and drops fall due without an event.
        run(action::forever(action::sequence(action::wait(1), action::call([this] { refresh(); }))));
        refresh();
    }

private:
    using State = WelcomeBackUpgrade::State;
    static ActivityComponent_WelcomeBack& offers() { return activity<ActivityComponent_WelcomeBack>(); }

    /// Coins that are due go before the bundle.
    static bool leadsToBundle() {
        // With a bundle to show and the upgrade counting down, the mark is the gift; once coins
        // are due it turns to coins. An upgrade with no state counts as not due.
        return offers().bundle.canShowWelcomeBackBundleDialog() &&
               offers().upgrade.getWelcomeUpgradeHeaderState() != State::CoinsDue;
    }

    static std::string_view picture() {
        if (leadsToBundle()) return "gift";
        const std::optional<State> state = offers().upgrade.getWelcomeUpgradeHeaderState();
        if (!state) return {};
        switch (*state) {
            case State::Offered:
                return "bolt";
            case State::CoinsDue:
                return "coins";
            case State::CountingDown:
                return "clock";
            case State::TaskOpen:
                break;
        }
        return "lock";
    }

    void refresh() {
        // The views point at literals, so they can be kept. The face is rebuilt just when the
        // picture changes: bolt to bolt does nothing, bolt to empty hides the node, and empty to
        // bolt draws it anew.
        const std::string_view shown = std::exchange(_picture, picture());
        setVisible(!_picture.empty());
        if (_picture == shown || _picture.empty()) return;
        _face->removeAllChildren();
        addPlainPicture(*_face, _picture, kComebackMarkSide);
    }

    void open() const {
        if (_buyButton && !_buyButton->enabled()) return;
        // Decided afresh at the touch, since the picture can lag behind by up to a second.
        if (leadsToBundle())
            offers().bundle.showWelcomeBackBundleDialog({}, {}, {});
        else if (WelcomeBackUpgrade::canShowWelcomeBackUpgradeDialog(false))
            WelcomeBackUpgrade::showWelcomeBackUpgradeDialog({}, {}, {});
    }

    const Button* _buyButton;  // its parent
    Node* _face = nullptr;
    std::string_view _picture;
};

}

void addComebackMark(Node* buyButton) {
    // The button owns the mark, so the mark's pointer to its parent stays valid for as long as the
    // mark is its child.
    if (buyButton) buyButton->addChild(std::make_unique<ComebackMark>(*buyButton))->setPosition({18, 26});
}

}
