// The chest of relics, for scrolls.
#include "commerce/chests/CollectibleOdds.h"
#include "commerce/chests/WheelChest.h"
#include "heroes/relics/RelicSummonReveal.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// The draws and the odds page must name the same event, so both take it from here.
constexpr int RelicEvent = 12;

class RelicChest final : public WheelChest {
public:
    RelicChest()
        : WheelChest({.event = RelicEvent,
                      .certain = {{123, "smallGuaranteeTime", "Shop/Get Epic Relic in #num# opens"},
                                  {124, "bigGuaranteeTime", "Shop/Get Legendary Relic in #num# opens"}}}) {}

private:
    // The details button set up in WheelChest::OnInit ends up here, so relics show their own odds
    // page in place of the wheel's.
    RewardProbabilityPageVo GetRewardProbabilities() const override { return RelicOdds(RelicEvent); }
    // Opens the relics' own form, which takes over the list of rewards.
    void Present(std::vector<RewardsDto> drawn) const override {
        OpenUIForm(EnumUIForm::RelicSummonUIOne, RelicSummonUIOneOpenParam{.RewardsDtos = std::move(drawn)});
    }
};
REGISTER_ITEM(RelicChest);

}  // namespace
}  // namespace kelvrax
