#pragma once
// What the player model, the login, the slots and the common dialogs hand to features that may not be there, and ask of
// them. Each offers its operations here when it loads, under the name of its controller and the operation; until then
// its steps are left out. What is there is called directly.
//
//   neighbours().offer("StoreControl.updatePurchaseItems",
//                      [](const Value& args) { StoreControl::getInstance().updatePurchaseItems(args[0]); });

#include "engine/App.h"
#include "engine/base/Value.h"

#include <functional>
#include <map>
#include <span>
#include <string_view>
#include <type_traits>

namespace ravo {

class Neighbours : public Single<Neighbours> {
public:
    /// Gets the arguments as a list. A second offer of a name replaces the first; a name that nobody asks for is
    /// reported.
    template <class F>
    void offer(std::string_view name, F operation) {
        if constexpr (std::is_void_v<std::invoke_result_t<F&, const Value&>>)
            add(name, [operation = std::move(operation)](const Value& args) {
                operation(args);
                return Value();
            });
        else
            add(name, std::move(operation));
    }
    /// None while nobody offers it, and when it fails: the caller's own steps go on.
    Value ask(std::string_view name, std::initializer_list<Value> args = {}) { return call(name, Value::list(args)); }
    Value call(std::string_view name, const Value& args);
    bool isOffered(std::string_view name) const { return _operations.contains(name); }

    static std::span<const std::string_view> names();  ///< all that are asked for

private:
    using Operation = std::function<Value(const Value& args)>;
    void add(std::string_view name, Operation operation);
    std::map<std::string_view, Operation> _operations;
};

inline Neighbours& neighbours() { return Neighbours::getInstance(); }

}
