// Packs with a new slime that the store sells by themselves, and their icons at home.
#include "data/player/offers/PackOrders.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeOffer.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/tables/store/DataPacks.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The window waits for the commit, so a grant that is rolled back shows the player nothing.
void GiveSlimePack(const PaidGoods& goods) {
    const auto rewards = MemberDataManager::SetSlimeSpecialPackageOrder(goods.row.Type, goods.orderId, goods.chosen);
    DBComponent::AfterCommit([rewards] { ShowRewards(rewards); });
}
// The type of the goods has to name a row of the table, because the slime to take back is read
// from it without a further check.
void ReturnSlimePack(const PaidGoods& goods) {
    SlimePacks::Return(GetData<IceSlimeSpecialPackageData>().FindByName(goods.row.Type)->SlimeId);
}
// One pair of functions serves all these goods; they tell the packs apart by goods.row.Type alone.
REGISTER_GOODS(IceSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);
REGISTER_GOODS(AngelSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);
REGISTER_GOODS(ElecSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);
REGISTER_GOODS(MiningSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);
REGISTER_GOODS(VinomeraSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);
REGISTER_GOODS(NeprusSlimeSpecialPackage, GiveSlimePack, ReturnSlimePack);

class SlimePackUnlockHandler final : public SpecialUnlockHandler {
public:
    explicit SlimePackUnlockHandler(int slime) : slime_(slime), offer_(*SlimeOffer::Of(slime)) {}

private:
    // False once the slime is there or bought; the empty value passes no verdict, which is
    // something other than true.
    std::optional<bool> CanUnlock() override {
        return SlimePacks::HasOrBought(slime_) ? std::optional(false) : std::nullopt;
    }
    void Renew() override { offer_.Renew(); }
    bool IsShown() override { return offer_.IsOn(); }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(offer_.EndsAt()); }
    // Opens the form here, because it has to be given fromUnlock, and then answers false.
    bool PreOpenForm(HomeIconButton& icon, bool fromUnlock) override {
        OpenUIForm(icon.Data().formId, fromUnlock);
        return false;
    }

    const int slime_;
    // Only a reference, so the offer that SlimeOffer::Of points to must outlive the handler.
    const SlimeOffer& offer_;
};
// Runs while the program starts, before main; the bool exists only to make that happen. Each pair
// is the module of an icon and its slime, so module 15 gets the handler for Chilbert.
// SlimeOffer::Of must already find an offer for each of them at that time, since the constructor
// dereferences its result.
const bool slimePackIcons = [] {
    for (const auto& [module, slime] : {std::pair<int, int>(15, SlimeIdEnum::Chilbert),
                                        {16, SlimeIdEnum::Wynne},
                                        {21, SlimeIdEnum::Sully},
                                        {24, SlimeIdEnum::Vinomera},
                                        {27, SlimeIdEnum::Neprus}})
        SpecialUnlockHandler::Register("Common", module, std::make_unique<SlimePackUnlockHandler>(slime));
    return true;
}();

}  // namespace
}  // namespace kelvrax
