#pragma once
// Questions and notices whose frame is no wider than a window held upright. A plain one is a row of data:
//
//   constexpr Tip kFailed{.layout = "commontips/failed/ui/failed",
//                         .texts = {{{"label_title", "COMMON_POP.title_oops"}}},
//                         .buttons = {{{"btn_1", "COMMON_BUTTON.retry", connect}}}};
//   openDialog(makeCreatorNode<TipDialog>(kFailed));

#include "src/UI/CreatorNode.h"

#include <array>
#include <functional>

namespace ravo {

struct Tip {
    struct Text {
        std::string_view node, key;
        float width = 560;  ///< a longer text shrinks
    };
    struct Button {
        std::string_view node, key;  ///< of its caption; left out: one of the texts
        void (*tap)() = nullptr;     ///< after it has begun to close
    };
    std::string_view layout;
    std::array<Text, 8> texts{};
    std::string_view content{};  ///< a text in pieces, one a line, in "node_content"
    std::array<Button, 2> buttons{};
};

class TipDialog : public CreatorNode {
public:
    explicit TipDialog(std::string_view layout) : CreatorNode(layout) { hasPortraitRes = true; }
    explicit TipDialog(const Tip& tip) : TipDialog(tip.layout) { _tip = tip; }
    void loadControls() override;
    void place() override;
    void onBackKey() override { hide(); }

protected:
    void close(const std::function<void()>& then);  ///< once; `then` may be empty

private:
    Tip _tip;
};

}
