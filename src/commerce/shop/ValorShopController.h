// The shop for medals of valor. Whoever has a page for it shows its offers, while it is open:
//   if (ValorShopController::BoolOpenExchangeShop()) goods.Show(ValorShopController::Offers());
#pragma once

#include "net/store/ValorShopApi.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {

class ValorShopController {
public:
    static bool BoolOpenExchangeShop();
    static std::vector<ExchangeOffer> Offers();
    static int GetExchangeNumByShopId(int offerId);  // so far

    static Task<bool> GetExchangeShops();  // asks the server; false: there was no answer
};

}  // namespace kelvrax
