/*
 * Shows a purchase as a single reward and, if asked to, sends it to its counter on closing. OnOpen
 * empties the list and leaves filling it to Reveal.
 */
#include "ui/rewards/Congratulate.h"

#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {

REGISTER_FORM(Congratulate);

void Congratulate::OnOpen() {
    engine::Log::Debug("=Congratulate _userData==={}", rec::ToJson<DRStore>(Param()));
    objList.Clear();
    const auto show = [this] {
        const StoreData& goods = Param();
        // With Num 100 and ExtraNum 50, a first recharge shows 150 and a later one 100.
        objList.Add(
            RewardUtil::GetMaterialReward(goods.ItemId(), goods.Num() + (goods.IsFirstRecharge ? goods.ExtraNum : 0)));
        PlaySound(EnumSound::tf_reward2);
    };
    Reveal(*this, show, {.rewards = 16});
}

void Congratulate::OnCloseClick() {
    // A copy, because it is read again after Close; the row is likewise made while the form is
    // still open.
    const StoreData goods = Param();
    const auto countable = Countable({RewardUtil::GetMaterialReward(goods.ItemId(), goods.Num())});
    const RewardRow row(*this, 1);
    Close();
    if (goods.IsAni) FlyToCounters(countable, row);
}

}  // namespace kelvrax
