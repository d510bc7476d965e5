/*
 * Groups the skins of the blasts into families at compile time and turns a skin into the key of
 * its game's popup. A Family only views its array of skins, so the array has to outlive it, as the
 * constants here do. Two families may share a suffix, since the skin's name keeps their keys
 * apart.
 */
#pragma once
// The skins of each family of blasts, in the order in which they are preferred.

#include <span>
#include <string>
#include <string_view>

namespace ravo::blast {

struct Family {
    std::span<const std::string_view> skins;
    std::string_view suffix;  ///< of its game's popup key

    // Does not check that the skin belongs to the family; "store_blast2" in kStore gives
    // "store_blast2_wheel".
    std::string popupKey(std::string_view skin) const { return std::string(skin).append(suffix); }
};

inline constexpr std::string_view kStoreSkins[] = {"store_blast2", "store_blast", "store_blast3"};
inline constexpr std::string_view kStoreDeluxeSkins[] = {"store_blast_deluxe", "store_blast_deluxe_stamp",
                                                         "store_blast_deluxe_byd"};
inline constexpr std::string_view kPickGameSkins[] = {"store_blast_deluxe_atw"};
inline constexpr std::string_view kPurchaseDeluxeSkins[] = {"purchase_blast_deluxe", "stamp_purchase_blast_deluxe",
                                                            "purchase_blast_deluxe_byd", "purchase_blast_deluxe_atw"};
inline constexpr std::string_view kBigWinnerSkins[] = {"purchase_blast", "purchase_blast_birthday", "purchase_blast2"};

inline constexpr Family kStore{kStoreSkins, "_wheel"};
inline constexpr Family kStoreDeluxe{kStoreDeluxeSkins, "_wheel"};
inline constexpr Family kPickGame{kPickGameSkins, "_game_dialog"};
inline constexpr Family kPurchaseDeluxe{kPurchaseDeluxeSkins, "_res"};
inline constexpr Family kBigWinner{kBigWinnerSkins, "_res"};

}
