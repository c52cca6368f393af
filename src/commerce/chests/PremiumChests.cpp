// The premium chest: every tenth without its best prize holds that.
#include "commerce/chests/EquipmentChest.h"
#include "data/player/materials/MaterialDataManager.h"

namespace kelvrax {
namespace {

constexpr int Certain = 10;

class PremiumChests final : public EquipmentChest {
    UI_NODE(PriceButton, btnCoin);
    UI_NODE(Label, _coinText);
    UI_NODE(Label, openNum);

public:
    PremiumChests()
        : EquipmentChest({.chest = 3002,
                          .key = EnumMaterial::GoldKey,
                          .name = "premium_chest",
                          .draws = "premium.chest",
                          .advert = "ShopPremiumChest",
                          .deed = Deed::PremiumChest}) {}

private:
    void OnInit() override {
        EquipmentChest::OnInit();
        Click(btnCoin, [this] { return Open(KeysFor()); });
    }
    void ShowPrices() override {
        _coinText.SetText(KeysText(KeysFor()));
        ShowNeed(btnCoin, KeysFor());
    }

    const Group& Decide(const Chances& chances, const Group& rolled, GoodsDto& counters) const override {
        // The addresses can be compared because Draw passes a group out of this same list. A best
        // roll skips the increment; otherwise a count of 9 becomes 10 and the best group replaces
        // the rolled one.
        const bool best = &rolled == &chances.back() || ++counters.OpenCount == Certain;
        // A lucky roll starts the count again just as the certain prize does.
        if (best) counters.OpenCount = 0;
        return best ? chances.back() : rolled;
    }
    void ShowCounters(const GoodsDto& counters) override {
        // After three openings without the best prize this shows 7. Decide resets the count at
        // ten, so the number doesn't fall below 1.
        openNum.SetTerm("Shop/Get Epic in #number# opens", Certain - counters.OpenCount);
    }
};
REGISTER_ITEM(PremiumChests);

}  // namespace
}  // namespace kelvrax
