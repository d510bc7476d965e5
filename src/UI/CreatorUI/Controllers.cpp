/*
 * Attaches behaviours named in layout data to nodes and finds them again by name. A fixed table
 * links each module path to one function that adds the component and one that looks it up. Adding
 * goes through the table until the path matches, configures the component from the entry and lets
 * it act at once; an unknown path is reported.
 */
#include "src/UI/CreatorUI/Controllers.h"

#include "src/Common/DataFile.h"

namespace ravo {

namespace {

// A plain function pointer for each job lets one table serve components of different types.
struct Row {
    std::string_view path;
    Component* (*add)(Node& node, Fields& config);
    Component* (*find)(const Node& node);
};

template <class C>
Component* find(const Node& node) {
    return node.component<C>();
}
template <class C>
C& make(Node& node, Fields& config) {
    C& component = node.addComponent<C>();
    component.configure(config);
    return component;
}

// Each row configures its component first, because aligning, arranging and starting all depend on
// the settings. A new behaviour needs a row here to be reachable from a layout.
constexpr Row kRows[] = {
    {"UI/CreatorUI/CreatorWidget",
     [](Node& node, Fields& config) -> Component* {
         auto& widget = make<CreatorWidget>(node, config);
         widget.align();
         return &widget;
     },
     find<CreatorWidget>},
    {"UI/CreatorUI/CreatorLayout",
     [](Node& node, Fields& config) -> Component* {
         auto& layout = make<CreatorLayout>(node, config);
         layout.updateLayout();
         return &layout;
     },
     find<CreatorLayout>},
    {"UI/CreatorUI/Animation",
     [](Node& node, Fields& config) -> Component* {
         auto& animation = make<Animation>(node, config);
         animation.start();
         return &animation;
     },
     find<Animation>},
};

}

Component* addController(Node& node, const Value& entry) {
    DataPlace place(node.name());
    return addController(node, entry, place);
}

Component* addController(Node& node, const Value& entry, DataPlace& place) {
    // A bare path is wrapped as a record with only a name, so that the rest deals with one form.
    const Value record = entry.isText() ? Value::map({{"name", entry}}) : entry;
    Fields fields(record, place);
    const std::string path = fields.text("name");
    const Value& config = fields.record("config");
    fields.done();
    for (const Row& row : kRows) {
        if (row.path != path) continue;
        const DataPlace::Step step(place, path.substr(path.rfind('/') + 1));
        // Without a config map the component is still configured, from an empty one.
        const Value defaults = Value::map();
        Fields settings(config.isMap() ? config : defaults, place);
        Component* component = row.add(node, settings);
        // Comes after row.add, which is where the component reads its settings.
        settings.done();
        return component;
    }
    place.fault("unknown component \"{}\"", path);
    return nullptr;
}

Component* getController(const Node& node, std::string_view name) {
    for (const Row& row : kRows)
        if (row.path.substr(row.path.rfind('/') + 1) == name) return row.find(node);
    return nullptr;
}

}
