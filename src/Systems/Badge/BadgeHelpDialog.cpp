/*
 * Shows one child of the layout's page node at a time and lets Pager turn them, with as many pages
 * as the node has children.
 */
#include "src/Systems/Badge/BadgeHelpDialog.h"

#include "src/UI/Pager.h"

namespace ravo {

BadgeHelpDialog::BadgeHelpDialog(const Form& form) : CreatorNode(form.layout), _form(form) {}

void BadgeHelpDialog::loadControls() {
    Node& pages = at("root.page_node");
    const auto showPage = [&pages](int shown) {
        int index = 0;
        // Pages count from 0, so a firstPage of 1 opens on the second child.
        for (const auto& page : pages.children()) page->setVisible(index++ == shown);
    };
    Pager::attach(at("root"), {.count = static_cast<int>(pages.children().size()),
                               .first = _form.firstPage,
                               .previous = &at("root.btn_left"),
                               .next = &at("root.btn_right"),
                               .show = showPage,
                               .reversed = _form.reversed,
                               .swipeArea = &at("root.btn_scroll")});
}

}
