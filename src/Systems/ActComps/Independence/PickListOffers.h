#pragma once
// Two offers in which the player picks the extras of a pack before he buys it. The store keeps their records.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <optional>
#include <vector>

namespace ravo {

struct PlainPage;

/// A row of packs, each dearer and richer than the one before.
class RisingOffer {
public:
    void load();

    bool isRisingOfferUncollected() const;
    /// The callback comes at once when there is no prize to show.
    void showRisingOfferPrize(const Value& data = {}, Once<> callback = {});
    void sendSetRisingOffer(const Value& data = {});  ///< {pick_list}
    void sendCollectRisingOffer();

private:
    void onSetRisingOffer(const Value& data);
    void onCollectRisingOffer(const Value& data);
    void fillOffer(PlainPage& page);
    void fillPrize(PlainPage& page);
};

/// Several packs side by side.
class SelectPack {
public:
    void load();
    void reset() { _showCollect = true; }

    /// The place, from 1, of the first pack with a prize to collect. Finding one queues it for the lobby.
    std::optional<int> isCollectSelectPack();
    /// Takes the flag down when a prize waits; the lobby shows the prize when that happens. Opens nothing itself.
    void showSelectPack(const Value& data = {}, Once<> callback = {});
    bool getSelectPackFlag() const { return _showCollect; }
    void setSelectPackFlag(bool showCollect) { _showCollect = showCollect; }

    void sendSelectPack(const Value& data = {});         ///< {index, pick_list}
    void sendSelectPackCollect(const Value& data = {});  ///< {index}

private:
    void onEnterLobby(const Value& data, Once<> next);
    void onCollectSelectPack(const Value& data);
    void fillList(PlainPage& page);
    void fillPack(PlainPage& page, size_t index);
    void pick(size_t extra, size_t count);

    bool _showCollect = true;
    // What its popup shows: the packs, or one of them with the extras that he has picked.
    std::optional<size_t> _openPack;
    std::vector<size_t> _picks;
};

}
