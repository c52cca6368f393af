// Asks how many of a good the player wants for the coins of a shop. The rows of every shop with coins of its own open
// it (ExchangeItem.h), each under the id of its own layout:
//   ExchangeOffer{.Goods = reward, .Voucher = EnumMaterial::GolfCoins, .Price = 30, .Most = 5 - bought, .Limit = 5,
//                 .Exchange = [id](int count) { return GolfShop::Exchange(id, count); },
//                 .Exchanged = [this] { ShowGoods(); }, .Confirm = EnumUIForm::GolfShopExchangeConfirm}
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/Stepper.h"

namespace kelvrax {

struct ExchangeOffer {
    RewardsDto Goods;                       // of one exchange
    std::vector<RewardsDto> Bag;            // where it is several things
    int Voucher = 0;                        // the material that pays; 0: as the layout shows it
    std::int64_t Price = 0;                 // of one exchange
    std::optional<int> Most;                // that the shop still gives; none: as many as the player can pay
    int Limit = 0;                          // that it gives in all; 0: the row doesn't tell
    std::function<std::int64_t()> Balance;  // of vouchers that are no ordinary material
    std::function<void()> Short;            // where to get more vouchers, in place of a tip that names them
    bool IsShortAtOnce = false;             // the row says so, and doesn't ask how many
    std::string SoldOut = "Purchase limit reached.";
    std::string Locked;          // why it can't be had yet, in the player's words
    int MostAtOnce = INT32_MAX;  // that one purchase may bring

    // Pays and gives, and returns what the player is to see. None: it didn't work, and the player knows why.
    std::function<Task<std::optional<std::vector<RewardsDto>>>(int count)> Exchange;
    std::function<void()> Exchanged;  // afterwards: the shop shows what is left
    EnumUIForm Confirm{};             // opened by the row

    std::int64_t Has() const;               // vouchers
    void ShowVoucher(Node& picture) const;  // where it isn't the layout's own
    void TellShort() const;                 // the vouchers don't suffice
};

class OfferForm : public Form<ExchangeOffer> {
protected:
    Task<> Buy(int count = 1);  // closes, and shows what came; or says what is missing
};

class ExchangeConfirm final : public OfferForm {
    UI_NODE(List<RewardsDto>, materialItem);
    UI_NODE(Label, materialName);
    UI_NODE(Label, materialDesc);
    UI_NODE(Stepper, stepper);
    UI_NODE(Button, buyBtn);
    UI_NODE(Node, imgVoucher);
    UI_NODE(Label, priceNum);
    UI_NODE(Label, priceRedNum);

    void OnInit() override;
    void OnOpen() override;
    void ShowGoods();
    void ShowCount(int count);
    int Most() const;
};

}  // namespace kelvrax
