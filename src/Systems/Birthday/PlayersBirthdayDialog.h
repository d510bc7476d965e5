#pragma once
// Greets the player on his birthday: a celebration, then the gift, with or without the birthday avatar.

#include "src/UI/CreatorNode.h"

#include <optional>

namespace ravo {

/// The local setting that holds the time stamp of the last birthday that was greeted.
inline constexpr std::string_view kGreetedBirthdayKey = "players_birthday";

class PlayersBirthdayDialog : public CreatorNode {
public:
    explicit PlayersBirthdayDialog(const Value& data);  ///< {ts}
    void loadControls() override;
    void onClose() override { showPop(); }  ///< the close button only ends the celebration
    void onBackKey() override;

private:
    void onClosing() override;
    void showPop();
    void claim();
    void later();

    std::optional<int64_t> _ts;
    bool _revealed = false;
    bool _backKeyHasClaimed = false;
};

}
