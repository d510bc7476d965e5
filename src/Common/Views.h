#pragma once
// What stands in packages, looked up by name, for code that takes the name from data: view classes, which are compiled
// in, and layouts. Each package lists its classes; StartList.cpp names the lists.
//
//   constexpr ViewClass kMega77Views[] = {{"mega77", "Mega77Card", view<Mega77Card>}};

#include "engine/App.h"
#include "engine/scene/Node.h"

#include <concepts>
#include <map>
#include <span>
#include <string>

namespace ravo {

struct ViewClass {
    std::string_view package, name;
    Own<Node> (*make)(const Value& data);
};

/// Makes a T from the caller's data, or from nothing.
template <class T>
Own<Node> view(const Value& data) {
    Own<T> made;
    if constexpr (std::constructible_from<T, const Value&>)
        made = std::make_unique<T>(data);
    else
        made = std::make_unique<T>();
    if constexpr (requires { made->build(); }) made->build();
    return made;
}

class Views : public Single<Views> {
public:
    void add(std::span<const ViewClass> list);
    bool has(std::string_view package, std::string_view name) const { return find(package, name) != nullptr; }
    /// nullptr and one line in the log for a class that this build lacks.
    Own<Node> make(std::string_view package, std::string_view name, const Value& data = {}) const;

private:
    const ViewClass* find(std::string_view package, std::string_view name) const;
    std::map<std::pair<std::string_view, std::string_view>, ViewClass> _classes;
};

inline bool isCodeFileExist(std::string_view package, std::string_view name) {
    return Views::getInstance().has(package, name);
}
/// Of a layout, by its path without extension.
bool isCreatorFileExist(std::string_view creator_path);

}
