/*
 * Reckons with the coins of an attack or a raid and writes them as coloured text. Sums and
 * products go through the saturated helpers instead of plain + and *. The extra is a part of the
 * coins, so total adds only the boom to them.
 */
#include "game/island/result/loot.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/core/saturate.h"
#include "game/core/util.h"
#include "game/data/records/item.h"
#include "game/ui/ui_color.h"

std::int64_t Loot::countOf(const std::shared_ptr<Item>& item) {
    return item ? std::max<std::int64_t>(item->itemCount, 0) : 0;
}

std::int64_t Loot::coinsIn(const std::shared_ptr<Item>& item) {
    return item && item->itemType == ItemType::Coin ? countOf(item) : 0;
}

Loot Loot::of(std::int64_t found, std::int64_t extra, std::int64_t boom) {
    // With 150 found and 10 extra, coins is 160 and the text reads 160 (+10).
    return {saturatedSum(found, extra), extra, boom};
}

Loot Loot::operator+(const Loot& more) const {
    return {saturatedSum(coins, more.coins), saturatedSum(extra, more.extra), saturatedSum(boom, more.boom)};
}

Loot Loot::times(int bet) const {
    return {saturatedProduct(coins, bet), saturatedProduct(extra, bet), saturatedProduct(boom, bet)};
}

Loot Loot::towards(const Loot& end, double share) const {
    // The end is returned as it is, since the way through double could miss a large number by a
    // little.
    if (share >= 1) return end;
    const auto step = [share](std::int64_t from, std::int64_t to) {
        // The cast drops the fraction: from 100 to 205 at half the way gives 152.
        return from + static_cast<std::int64_t>(static_cast<double>(to - from) * share);
    };
    return {step(coins, end.coins), step(extra, end.extra), step(boom, end.boom)};
}

std::int64_t Loot::total() const { return saturatedSum(coins, boom); }

std::string Loot::text() const {
    constexpr std::string_view coinColor = "FDDF37", boomColor = "FFA30E";
    std::string text =
        fmt::format("<color=#{}>{}</color>", boom > 0 ? boomColor : coinColor, Util::toThreeParts(total()));
    if (extra > 0)
        text += fmt::format(" <color=#{}>(+{})</color>", UIColor::LightGreenHTML, Util::toThreeParts(extra));
    return text;
}
