// Asks how many of a good the player wants for the coins of a shop. Every shop with coins of its own opens it, each
// under the id of its own layout:
//   OpenUIForm(EnumUIForm::GolfShopExchangeConfirm,
//              ExchangeOffer{.Goods = reward, .Voucher = EnumMaterial::GolfCoins, .Price = 30, .Most = 5 - bought,
//                            .Exchange = [id](int count) { return GolfShop::Exchange(id, count); }});
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"
#include "ui/Stepper.h"

namespace kelvrax {

struct ExchangeOffer {
    RewardsDto Goods;                       // of one exchange
    int Voucher = 0;                        // the material that pays
    std::int64_t Price = 0;                 // of one exchange
    std::optional<int> Most;                // that the shop still gives; none: as many as the player can pay
    std::function<std::int64_t()> Balance;  // of vouchers that are no ordinary material

    // Pays and gives, and returns what the player is to see. None: it didn't work, and the player knows why.
    std::function<Task<std::optional<std::vector<RewardsDto>>>(int count)> Exchange;
    std::function<void()> Exchanged;  // afterwards: the shop shows what is left
};

class ExchangeConfirm final : public Form<ExchangeOffer> {
    UI_NODE(List<RewardsDto>, materialItem);
    UI_NODE(Label, materialName);
    UI_NODE(Label, materialDesc);
    UI_NODE(Stepper, stepper);
    UI_NODE(Button, buyBtn);
    UI_NODE(Label, priceNum);
    UI_NODE(Label, priceRedNum);

    void OnInit() override;
    void OnOpen() override;
    void ShowGoods();
    void ShowCount(int count);
    std::int64_t Balance() const;
    int Most() const;
    Task<> Buy();
};

}  // namespace kelvrax
