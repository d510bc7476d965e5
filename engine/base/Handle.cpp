#include "engine/base/Handle.h"

#include <vector>

namespace ravo {

namespace {

/// The object in each slot. A slot is used again under its next generation, so that old handles stay dead.
struct Slots {
    struct Slot {
        Tracked* target;
        uint32_t generation;
    };
    std::vector<Slot> all;
    std::vector<uint32_t> free;
};

Slots& slots() {
    static Slots& made = *new Slots;  // outlives every static
    return made;
}

}

Tracked::Tracked() {
    Slots& s = slots();
    if (s.free.empty()) {
        _slot = static_cast<uint32_t>(s.all.size());
        s.all.push_back({this, 1});
    } else {
        _slot = s.free.back();
        s.free.pop_back();
        s.all[_slot].target = this;
    }
    _generation = s.all[_slot].generation;
}

Tracked::~Tracked() { endLife(); }

void Tracked::endLife() {
    Slots& s = slots();
    auto& slot = s.all[_slot];
    if (slot.generation != _generation) return;
    slot.target = nullptr;
    if (++slot.generation != 0) s.free.push_back(_slot);  // a slot whose counter wrapped is not reused
}

AnyHandle::AnyHandle(const Tracked* target) {
    if (!target) return;
    _slot = target->_slot;
    _generation = target->_generation;
}

Tracked* AnyHandle::tracked() const {
    if (!_generation) return nullptr;
    const auto& slot = slots().all[_slot];
    return slot.generation == _generation ? slot.target : nullptr;
}

}
