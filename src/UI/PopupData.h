#pragma once
// What a popup is opened with: a Value, and beside it one struct of the dialog's own for what a Value can't hold.
//
//   struct PrizeCalls { Once<> endCB; std::function<void()> onShowFunc; };
//   popups().popupDialogDirectly("prize", PopupData(prize).with(PrizeCalls{.endCB = std::move(next)}));
//   explicit PrizeDialog(const PopupData& data) : _prize(data), _calls(data.take<PrizeCalls>()) {}

#include "engine/base/Guard.h"
#include "engine/base/Value.h"

#include <memory>
#include <typeinfo>

namespace ravo {

class PopupData : public Value {
public:
    PopupData() = default;
    PopupData(Value data) : Value(std::move(data)) {}

    template <class T>
    PopupData with(T extra) const {
        PopupData both(*this);
        both._extra = std::make_shared<T>(std::move(extra));
        both._type = &typeid(T);
        return both;
    }

    /// Moves the opener's struct out. Returns an empty one when he gave none; one of another type is a fault.
    template <class T>
    T take() const {
        if (!_extra) return T{};
        if (*_type == typeid(T)) return std::move(*static_cast<T*>(_extra.get()));
        reportFault("popup data", "the opener and the dialog disagree on its type");
        return T{};
    }

    bool hasExtra() const { return _extra != nullptr; }

private:
    std::shared_ptr<void> _extra;
    const std::type_info* _type = nullptr;
};

}
