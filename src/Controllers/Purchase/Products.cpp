/*
 * Translates between product ids, numbered store items and price texts. An id is looked up by what
 * follows its prefix, against ranges of rows in STORE_ITEMS; an older id is split at its dots and
 * rebuilt from its price code. The record store handed out here is shared with the purchase flow,
 * and adjustIdWithNewPay can write coins into it.
 */
#include "src/Controllers/Purchase/Products.h"

#include "engine/App.h"
#include "src/Common/Prices.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace ravo {

namespace {

struct ItemRange {
    int64_t first, last;
};

std::optional<int64_t> findItemOfProduct(std::string_view productId, std::initializer_list<ItemRange> ranges) {
    // The start is clamped because substr throws when it lies past the end; an id shorter than the
    // prefix yields an empty suffix.
    const std::string_view suffix = productId.substr(std::min(productId.size(), PURCHASE_ITEM_PREFIX.size()));
    // Ranges are tried in the order given, both bounds included, and the first matching row wins.
    // Ids without a row are skipped.
    for (const auto [first, last] : ranges)
        for (int64_t id = first; id <= last; ++id)
            if (const Value row = STORE_ITEMS(id); row && row[1].text() == suffix) return id;
    return {};
}

/// Counted from 0.
std::string_view dottedSegment(std::string_view text, ptrdiff_t index) {
    for (; index > 0; --index) {
        const size_t dot = text.find('.');
        if (dot == text.npos) return {};
        text.remove_prefix(dot + 1);
    }
    return text.substr(0, text.find('.'));
}

std::optional<int64_t> wholeNumberOf(std::string_view text) {
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars stops at the first character that is no digit, so the end is checked too: "499x"
    // is refused, not read as 499.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

}

JsonStore& purchaseRecords() {
    struct Records : Single<Records> {
        JsonStore store{"spinindex.db"};
    };
    return Records::getInstance().store;
}

std::optional<int64_t> getPlayPointsIdByItemIdStr(std::string_view productId) {
    return findItemOfProduct(productId, {{1450, 1459}});
}

int64_t getStoreIdByItemIdStr(std::string_view productId) {
    constexpr int64_t kLastResort = 17;
    // The last range covers the first again. It serves as a catch-all, after the preferred rows
    // have had their turn.
    return findItemOfProduct(productId, {{1, 18}, {2300, 2301}, {2371, 2374}, {1, 300}}).value_or(kLastResort);
}

std::string productTag(double price) {
    // Rounded, not cut off: a product such as 19.99 * 100 can land just below 1999 in binary.
    const int64_t cents = std::llround(price * 100);
    // 4.99 gives "499" and 0.99 gives "099"; 5.00 and 100.99 give nothing.
    return cents % 100 == 99 && cents < 10000 ? fmt::format("{:03}", cents) : std::string();
}

std::string getLocalizationPrice(double price) { return fmt::format("${}", price); }

std::optional<PriceParts> getSubPrice(std::string_view formatPrice) {
    const size_t digit = formatPrice.find_first_of("0123456789");
    if (digit == formatPrice.npos) return {};
    return PriceParts{std::string(formatPrice.substr(0, digit)), std::string(formatPrice.substr(digit))};
}

NewPayId parseNewPayId(std::string_view id) {
    const ptrdiff_t prefixSegments = std::ranges::count(PURCHASE_ITEM_PREFIX, '.');
    return {std::string(dottedSegment(id, prefixSegments)), std::string(dottedSegment(id, prefixSegments + 1))};
}

AdjustedPayId adjustIdWithNewPay(std::string_view id, bool isAdjustDB) {
    constexpr int64_t kMostPlainNumber = 10000;
    const NewPayId parts = parseNewPayId(id);
    AdjustedPayId adjusted{std::string(id), wholeNumberOf(parts.priceCode), wholeNumberOf(parts.coins)};
    if (!adjusted.priceCode || adjusted.coins.value_or(0) <= kMostPlainNumber) return adjusted;
    // Reading "099" as a number lost its zero, so 99 gets it back and the id matches the three
    // digits of productTag.
    adjusted.id =
        fmt::format("{}{}{}", PURCHASE_ITEM_PREFIX, *adjusted.priceCode == 99 ? "0" : "", *adjusted.priceCode);
    if (isAdjustDB) purchaseRecords().set(adjusted.id, *adjusted.coins);
    return adjusted;
}

}
