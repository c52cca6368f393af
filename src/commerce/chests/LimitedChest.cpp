// The chest of equipment that is there for a few days: gems open it.
#include "commerce/chests/ChestOpening.h"
#include "commerce/chests/WheelChest.h"

namespace kelvrax {
namespace {

class LimitedChest final : public WheelChest {
public:
    LimitedChest()
        : WheelChest({.event = 5,
                      .method = ExtractionMethod::Diamond,
                      .certain = {{53, "smallGuaranteeTime", "Shop/Get Epic in #number# opens"},
                                  {56, "bigGuaranteeTime", "Shop/Get S Legend in #number# opens"}}}) {}

private:
    void Present(std::vector<RewardsDto> drawn) const override {
        ShowOpening({.ChestType = "LimitedChest", .RewardsDtos = std::move(drawn)});
    }
};
REGISTER_ITEM(LimitedChest);

}  // namespace
}  // namespace kelvrax
