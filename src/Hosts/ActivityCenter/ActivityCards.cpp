#include "src/Hosts/ActivityCenter/ActivityCards.h"

#include "engine/scene/Action.h"
#include "engine/scene/Sprite.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/LobbyView.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Journey/FeatureSteps.h"

#include <algorithm>
#include <set>
#include <utility>

namespace ravo {

namespace {

/// Shows one of its cards, and a dot for each. The row is often built anew, and a column when it is scrolled away and
/// back: the turns are counted elsewhere, or the last cards would hardly ever show.
class AdColumnNode : public Node {
public:
    explicit AdColumnNode(AdColumn cards) : _cards(std::move(cards)) {
        constexpr float kSecondsOfACard = 5;
        constexpr int kAboveCard = 1;
        setName("ads");
        _dots = addChild(std::make_unique<DrawNode>(), kAboveCard);
        showCard();
        if (_cards.size() < 2) return;
        activityLobby().addAdvertiseNode(*this, [this] { turn(); });
        run(action::forever(
            action::sequence(action::wait(kSecondsOfACard), action::call([] { activityLobby().slideAdvertise(); }))));
    }

private:
    void turn() {
        constexpr float kHalfTurn = 0.15f;
        run(action::sequence(action::scaleTo(kHalfTurn, Vec2{0, 1}), action::call([this] { showCard(); }),
                             action::scaleTo(kHalfTurn, 1)));
    }

    void showCard() {
        if (_card) _card->removeFromParent();
        const size_t shown = activityLobby().adTurns() % _cards.size();
        const AdCard& card = _cards[shown];
        // A card that the client places itself has its number and button here too.
        const bool isServers = activityLobby().isAdInLobbyShowInfo(card.type);
        const LobbyCard::Form form = isServers ? LobbyCard::Form::AdSlot : LobbyCard::Form::Display;
        _card = addChild(std::make_unique<LobbyCard>(card.type, form, card.image));

        constexpr float kStep = 20, kRadius = 6, kY = -225;
        constexpr Color kLit{255, 226, 110, 255}, kUnlit{255, 255, 255, 110};
        _dots->clear();
        for (size_t i = 0; _cards.size() > 1 && i < _cards.size(); ++i) {
            const float x = (static_cast<float>(i) - static_cast<float>(_cards.size() - 1) / 2) * kStep;
            _dots->polygon({{x - kRadius, kY}, {x, kY - kRadius}, {x + kRadius, kY}, {x, kY + kRadius}},
                           i == shown ? kLit : kUnlit);
        }
    }

    const AdColumn _cards;
    NodeHandle _card;
    Handle<DrawNode> _dots;
};

using SharedPlaces = std::shared_ptr<const std::vector<ActivityPlace>>;

/// A purchase and a visit to its page can end any offer; the other events are named by the cards' entries.
std::set<std::string_view> eventsThatEndOffers(const std::vector<ActivityPlace>& places) {
    std::set<std::string_view> events{EVENTNAMES::PURCHASE::COLLECT_STORE, EVENTNAMES::AFTER_POPUP_CLOSE};
    for (const ActivityPlace& place : places) {
        for (const AdCard& card : place.cards) {
            const ActivityConfigEntry* entry = activityLobby().getLobbyDisplayConfig(card.type);
            if (!entry) continue;
            for (const LobbyCardRefresh& event : entry->eventList) events.insert(event.name);
        }
    }
    return events;
}

/// Has the row built anew when an event has changed its places. A card that is scrolled away, or waits for its turn in
/// a column, does not exist and can't see to that itself.
class ActivityWatch : public Node {
public:
    explicit ActivityWatch(SharedPlaces places) : _places(std::move(places)) {
        // A frame later, and once for all events of a frame: the cards may still be hearing them.
        const auto hear = [this] {
            if (!std::exchange(_isWaiting, true)) run(action::call([this] { compare(); }));
        };
        for (const std::string_view event : eventsThatEndOffers(*_places))
            EventCenter::getInstance().registerObjectEvent(event, hear, this);
    }

private:
    void compare() {
        _isWaiting = false;
        if (lobbyActivityPlaces() != *_places) LobbyThemeControl::getInstance().refreshActivityView();
    }

    const SharedPlaces _places;
    bool _isWaiting = false;
};

}

std::vector<ActivityPlace> lobbyActivityPlaces() {
    const ActivityLobby& lobby = activityLobby();
    const auto isDone = [](int id) { return activityPopups().isDone(activityCenter().getActivityName(id)); };
    std::vector<ScheduledActivity> listed = lobby.getLobbyDisplayList();
    std::erase_if(listed, [&](const ScheduledActivity& each) { return isDone(each.id); });
    std::vector<AdColumn> columns = lobby.isAdvertiseAvailable() ? lobby.getAdvertiseInfo() : std::vector<AdColumn>();

    // An activity shows once: as an ad where the schedule makes it one, else on a card of its own.
    const auto yieldsToOwnCard = [&](const AdCard& ad) {
        return !lobby.isAdInLobbyShowInfo(ad.type) && std::ranges::count(listed, ad.type, &ScheduledActivity::id) > 0;
    };
    std::vector<ActivityPlace> places;
    for (AdColumn& column : columns) {
        std::erase_if(column, [&](const AdCard& ad) { return yieldsToOwnCard(ad) || isDone(ad.type); });
        for (const AdCard& ad : column)
            std::erase_if(listed, [&](const ScheduledActivity& each) { return each.id == ad.type; });
        if (!column.empty()) places.push_back({std::move(column), true});
    }
    for (const ScheduledActivity& each : listed) places.push_back({{{.type = each.id}}});
    return places;
}

static Own<Node> makeActivityPlace(const ActivityPlace& place) {
    if (place.isAd) return std::make_unique<AdColumnNode>(place.cards);
    return std::make_unique<LobbyCard>(place.cards.front().type);
}

void loadActivityCards() {
    LobbyThemeControl::getInstance().setActivityRow([] {
        const auto places = std::make_shared<const std::vector<ActivityPlace>>(lobbyActivityPlaces());
        LobbyRow row;
        for (const ActivityPlace& place : *places)
            row.places.push_back({place.cards.front().type, [places, &place] { return makeActivityPlace(place); }});
        row.watch = std::make_unique<ActivityWatch>(places);
        return row;
    });
    addJourneyStep("card", [](const StepWords& words) -> std::string {  // card NAME|ID
        const int id = activityCenter().getActivityID(words.back());
        LobbyView* view = lobbyView();
        const bool isThere = view && view->scrollToActivity(id != -1 ? id : std::atoi(words.back().c_str()));
        return isThere ? "" : "the lobby has no such card";
    });
}

}
