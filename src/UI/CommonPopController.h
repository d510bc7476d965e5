#pragma once
// Messages to the player in the game's own frame:
//
//   CommonPopController::getInstance().showCommonSmallPop1({.title = {"COMMON_POP.title_oops"}, .content = {key}});

#include "engine/App.h"
#include "src/UI/PopupController.h"
#include "src/UI/TipDialog.h"
#include "src/UI/UIComponent/LanguageLabel.h"

namespace ravo {

struct CommonPop {
    LanguageText title, content;  ///< a text in pieces shows one a line
    LanguageText btnLabel{"COMMON_BUTTON.ok"};
    std::function<void()> btnFunc;  ///< the popup closes either way
    LanguageText btnLabel2{};       ///< of a popup with two buttons: the right one
    std::function<void()> btnFunc2;
    std::function<void()> onClose;  ///< by its close button or the back key; left out: nothing more
    bool noClose = false;           ///< without a close button
};

/// Derive from it for a message that has more to it.
class CommonPopDialog : public TipDialog {
public:
    enum class Frame { Small, Middle, Big };
    CommonPopDialog(Frame frame, CommonPop pop);
    void loadControls() override;
    void onBackKey() override;

private:
    void fillContent(Node* holder);
    CommonPop _pop;
};

class CommonPopController : public Single<CommonPopController> {
public:
    CommonPopDialog* showCommonPop(CommonPopDialog::Frame frame, CommonPop pop, Once<> callback = {});
    CommonPopDialog* showCommonSmallPop1(CommonPop pop, Once<> callback = {}) {
        return showCommonPop(CommonPopDialog::Frame::Small, std::move(pop), std::move(callback));
    }
    void showNote(LanguageText content) {  ///< one text and an OK
        showCommonSmallPop1({.title = {"COMMON_POP.title_please_note"}, .content = std::move(content)});
    }
};

}
