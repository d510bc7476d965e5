#pragma once
// Notices that drop from a slot's header. The origin of one is the middle of the header's lower edge.

#include "engine/base/Once.h"
#include "engine/scene/Node.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

/// For a notice with a motion of its own. Any other node slides in, stays 3 s and slides out.
class ThemeNotice : public Node {
public:
    /// The notice hangs in its place. `done` removes it and frees the turn; so does removing it.
    virtual void show(Once<> done) = 0;
};

struct PlainNoticeSettings {
    std::string picture = "gift";  ///< as in PlainIconSettings
    LanguageText title, text;
    std::function<void()> onTap;  ///< a tap also closes the notice
};

/// The notice of every source that has no view of its own.
class ThemeATip : public Node {
public:
    explicit ThemeATip(PlainNoticeSettings settings);
    /// From a record's `show`: its fields "picture", "title" and "text", the last two as they stand.
    explicit ThemeATip(const Value& show);
};

/// Queues an activity's notice: its package's class, else the plain one.
void pushActivityNotice(std::string_view activity_name, const Value& data);

}
