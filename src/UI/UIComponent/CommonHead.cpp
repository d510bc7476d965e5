/*
 * Draws a head picture and, if asked, a ring around it as named children of the node. They are
 * made at the first call and get a new image and scale at later ones.
 */
#include "src/UI/UIComponent/CommonHead.h"

#include "engine/scene/Sprite.h"
#include "src/UI/UIComponent/OwnHead.h"

#include <fmt/core.h>

namespace ravo {

namespace {

constexpr int kHeads = 12;

void show(Node& holder, std::string_view name, const std::string& image, float size) {
    auto* picture = dynamic_cast<Sprite*>(holder.childByName(name));
    if (!picture) {
        auto made = Sprite::create(image);
        if (!made) return;
        made->setName(name);
        picture = holder.addChild(std::move(made));
        picture->setPosition(holder.size().center());
    }
    picture->setVisible(true);
    picture->setImage(image);
    picture->setScale(size / picture->size().width);
}

}

void CommonHead::updateHead(const Head& head) {
    // Folds whatever id comes into 1..12, negative ones too: 13 gives 1, 0 gives 12, and -1 gives
    // (-1 + 11) % 12 + 1 = 11.
    const int64_t plain = (head.user_icon_id % kHeads + kHeads - 1) % kHeads + 1;
    const int64_t picture = head.user_icon_id == kBirthdayHead ? kBirthdayHead : plain;
    show(node(), "head", fmt::format("commonpics/heads/head_{}.png", picture), head.head_size);
    if (head.is_frame)
        show(node(), "frame", "commonpics/heads/frame.png", head.head_size * 1.15f);
    else if (Node* frame = node().childByName("frame"))
        frame->setVisible(false);
}

}
