#pragma once
#include <cstddef>
#include <vector>

namespace ravo {

/// A member's place in the Turns that it takes part in.
struct Seat {
    static constexpr size_t none = ~size_t{0};
    size_t number = none;
};

/// Who has a turn each frame, in the order in which they joined. Joining and leaving is fine at any time, also in
/// somebody's turn; whoever joins during a frame has the first turn in the next one.
template <class T>
class Turns {
public:
    void join(T& member) {
        if (member.seat.number != Seat::none) return;
        member.seat.number = _members.size();
        _members.push_back(&member);
    }
    void leave(T& member) {
        if (member.seat.number == Seat::none) return;
        _members[member.seat.number] = nullptr;
        member.seat.number = Seat::none;
    }
    void openFrame() { _open = _members.size(); }

    template <class F>
    void each(F turn) {
        size_t kept = 0;
        const auto keep = [&](size_t from) {
            T* const member = _members[from];
            if (!member) return member;
            if (kept != from) {
                _members[kept] = std::exchange(_members[from], nullptr);
                member->seat.number = kept;
            }
            ++kept;
            return member;
        };
        for (size_t i = 0; i < _open; ++i)
            if (T* member = keep(i)) turn(*member);
        if (kept == _open) return;
        for (size_t i = _open; i < _members.size(); ++i) keep(i);
        _members.resize(kept);
        _open = 0;
    }

private:
    std::vector<T*> _members;
    size_t _open = 0;
};

}
