#pragma once

#include "server/realm.h"
#include "server/route.h"
#include "server/routes/store/products.h"

// Where other subjects take part in what the store does. It names none of them.

using StoreShare = Occasion<struct StoreListed, Request&, Json& /*reply*/>;

// A product that is being delivered: a true receipt has come, or a free one was allowed. A sale can't be refused.
//
//   const AtSale passAtSale{[](Sale& sale) { if (sale.product.store == Product::BattlePass) ... }};
struct Sale {
    Request& request;
    const ProductRow& product;
    Items goods;  // at the island's prices
    Json& reply;
};
using BeforeSale = Occasion<struct SaleBegun, Sale&>;  // may change the goods
using AtSale = Occasion<struct SaleMade, Sale&>;       // they are credited

// A product of price 0 is asked for, for the request's "activityId". Its event sets `refusal` to 0, or to its code.
struct FreeClaim {
    Request& request;
    const ProductRow& product;
    int refusal;
};
using AtFreeClaim = Occasion<struct FreeClaimed, FreeClaim&>;

// What the server keeps of a player's purchases.
struct Purchases {
    static constexpr auto name = "purchases";

    List<Str> transactions;
    int32_t goldenSpins = 0;  // of the daily wheel: paid for, and not spun yet
    int32_t passes = 0;       // paid for, and not joined yet

    void keys(Keys& key) { key("transactions", transactions)("goldenSpins", goldenSpins)("passes", passes); }
};
