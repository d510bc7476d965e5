#pragma once
// The hall that gathers the day's activities and offers: categories above, the tabs of one of them on the left, and
// beside them the page of the selected activity. Whoever opens it says what it holds:
//
//   openDialog(makeCreatorNode<EventHall>(std::move(content)));

#include "src/UI/CreatorNode.h"

#include <functional>
#include <vector>

namespace ravo {

class ScrollView;

struct HallActivity {
    enum Category { Hot, Events, Notice, Newbies, Special, Welcome };
    int id = 0;   ///< its name is a text, see ActivityNames.h
    int tid = 0;  ///< its festival reskin, which may have a name of its own
    Category category = Events;
    int news = 0;  ///< the number on its red dot
    /// Makes its page, drawn about the page's own origin. None while it can't be shown: the next visit or refresh asks
    /// again.
    std::function<Own<Node>()> page;
    std::function<void(Node& page, bool shown)> focus;  ///< may be left out
    std::string title;                                  ///< for an activity that the texts have no name for
};

struct HallContent {
    std::vector<HallActivity> activities;  ///< in the order of their tabs; the hall opens with the first
    bool weekCollected = false;            ///< the weekly box opens once a week
    double weekEnd = 0;                    ///< server time in seconds
    std::function<void()> openBox;
};

class EventHall : public CreatorNode {
public:
    explicit EventHall(HallContent content);
    void loadControls() override;
    void show(double delay) override;
    void place() override;
    void onBackKey() override { leave(); }

    void select(int id);   ///< shows its category too
    int selected() const;  ///< the id of the activity whose page shows; 0 without one
    void setNews(int id, int news);
    /// What has ended goes with its page, and what has begun gets a tab. While they are the same, only a page that is
    /// still to come is asked for.
    void setActivities(std::vector<HallActivity> activities);
    void setWeek(bool collected, double end);

private:
    void onClosing() override;
    void leave();  ///< not while a page has turned the touches off
    void open(size_t activity);
    Node* categoryButton(int category) const;
    void showCategories();
    void showCategory(HallActivity::Category category);
    void addTab(size_t activity, Vec2 at);
    void showNews(size_t activity);
    void selectTab(size_t activity);
    void showPage();
    void focusPage(bool shown);
    void scrollBy(int tabs);
    void showWeek();
    void showTip(bool shown);

    HallContent _content;
    size_t _selected;                       // of the activities; their number: none
    std::vector<NodeHandle> _tabs, _pages;  // by activity
    Handle<ScrollView> _list;
    NodeHandle _waiting;       // in place of a page
    float _firstCategory = 0;  // its button's place; the others follow
    float _rise = 0;           // of the upper bar over its place in the layout
    bool _touchable = true, _tip = false;
};

}
