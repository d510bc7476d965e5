#pragma once
// The rules, on seven pages.

#include "src/Systems/AroundTheWorld/AtwDialog.h"

namespace ravo {

class PageView;

class ATW_Info_Pop : public AtwDialog {
public:
    explicit ATW_Info_Pop(const Value& data);  ///< {pageKey}: the page to open on

    void loadControls() override;

private:
    void showPage(int page);
    void onTouchDebug();

    const Value _pageKey;
    Handle<PageView> _pages;
    std::vector<NodeHandle> _pictures;  // by page
    int _touchCount = 0;
};

}
