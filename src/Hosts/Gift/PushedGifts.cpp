/*
 * Keeps tapped push messages in the store until one pays. claim() writes a message down and asks
 * for its coins; claimWaiting() asks again for those that the current player has no answer for
 * yet. onAnswer() then removes a message that paid, or adds the player to its asked list.
 */
#include "src/Hosts/Gift/PushedGifts.h"

#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kWaitingGifts = "pushed_gifts";  // [{command, reward_id, key, asked: [user_id]}]
constexpr size_t kMostWaitingGifts = 10;

// Id and key together identify a message; the command does not count. The result refers to the
// gift, which must outlive it.
auto isGift(const Value& gift) {
    return [&gift](const Value& each) { return each["reward_id"] == gift["reward_id"] && each["key"] == gift["key"]; };
}

}

void PushedGifts::claim(std::string_view command, const Value& pair) {
    const Value gift = Value::map({{"command", command}, {"reward_id", pair[0]}, {"key", pair[1]}});
    std::vector<Value> gifts = read();
    // A message tapped again moves to the end and loses its asked list. With ten others waiting,
    // the oldest makes room. The list is written before asking, so a lost answer does not lose the
    // gift.
    std::erase_if(gifts, isGift(gift));
    if (gifts.size() >= kMostWaitingGifts) gifts.erase(gifts.begin());
    gifts.push_back(gift);
    write(gifts);
    DeepLinkControl::getInstance().dropNotification(pair);
    ask(gift);
}

void PushedGifts::claimWaiting() {
    const int64_t user = User::getInstance().user_id;
    for (const Value& gift : read())
        if (std::ranges::count(gift["asked"].items(), Value(user)) == 0) ask(gift);
}

void PushedGifts::ask(const Value& gift) {
    // Remembered at sending, because another account may be playing when the answer comes.
    const int64_t user = User::getInstance().user_id;
    requests().send(gift["command"].text(), Value::map({{"reward_id", gift["reward_id"]}, {"key", gift["key"]}}),
                    {.resend = true}, {},
                    {.answered = [this, gift, user](const Answer& answer) { onAnswer(gift, user, answer); }});
}

/// A message that has paid this player nothing may still pay another one.
void PushedGifts::onAnswer(const Value& gift, int64_t userId, const Answer& answer) {
    // A failed request changes nothing, so claimWaiting() will ask again.
    if (!answer) return;
    // Read afresh, since other messages may have been added or paid while this request was under
    // way.
    std::vector<Value> gifts = read();
    const auto waiting = std::ranges::find_if(gifts, isGift(gift));
    if (waiting == gifts.end()) return;
    if (amount(answer.data["win"]) > 0)
        gifts.erase(waiting);
    else
        waiting->edit("asked").push(userId);
    write(gifts);
}

std::vector<Value> PushedGifts::read() const {
    const Value stored = _store.get(kWaitingGifts);
    const auto gifts = stored.items();
    return {gifts.begin(), gifts.end()};
}

void PushedGifts::write(const std::vector<Value>& gifts) {
    Value list = Value::list();
    for (const Value& gift : gifts) list.push(gift);
    _store.set(kWaitingGifts, list);
}

}
