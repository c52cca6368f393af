// The crystal vein, and above it the hearts of crystal that wait to be collected.
#include "data/player/rewards/RewardUtil.h"
#include "data/player/town/CrystalVein.h"
#include "engine/draw/Bar.h"
#include "town/SlimeTownView.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/rewards/RewardFly.h"

namespace kelvrax {
namespace {

// Sent by the vein's TakeOutput and answered by BuildingOutputMaterials, so a tap on the building
// goes the same way as a tap on the collect button.
struct CollectOutputArgs {};  // the vein itself was tapped

class BuildingOutputMaterials final : public ItemView<> {
    UI_NODE(Button, outputBtn);
    UI_NODE(Node, materialParent);
    UI_NODE(engine::Bar, img_fill);
    UI_NODE(Label, tmp_num);
    UI_NODE(Node, fullSkeleton);

    void OnInit() override { Click(outputBtn, &BuildingOutputMaterials::Collect); }
    void OnShow() override {
        ShowItem(GetData<DataSlimeTown>().GetSlimeTownPopMaterialData(EnumMaterial::HeartofCrystal)->ItemId,
                 materialParent);
        Refresh();
        // Hearts accrue by the hour and no event tells of it, so the view also refreshes on a
        // timer.
        DoDelay(
            1, [this] { Refresh(); }, -1, {}, true);
        On<SlimeTownBuildingEventArgs>([this](const SlimeTownBuildingEventArgs&) { Refresh(); });
        On<CollectOutputArgs>([this](const CollectOutputArgs&) { outputBtn.Click(); });
    }
    Task<> Collect();
    void Refresh() {
        const CrystalVein::Output output = CrystalVein::GetOutput();
        const int capacity = CrystalVein::GetCapacity(SlimeTownService::GetBuilding(SlimeTownId::CrystalVein).TownLv);
        outputBtn.GetNode().SetActive(output.Hearts > 0);
        fullSkeleton.SetActive(output.IsFull);
        tmp_num.SetText(std::to_string(output.Hearts));
        // The divisor is at least 1, so a capacity of 0 can't cause a division by zero. With 30
        // hearts and a capacity of 120 the bar stands at 0.25.
        img_fill.SetValue(static_cast<float>(output.Hearts) / static_cast<float>(std::max(1, capacity)));
    }
};
REGISTER_ITEM(BuildingOutputMaterials);

Task<> BuildingOutputMaterials::Collect() {
    // Taken before the first wait, so the hearts fly from where they lay at the tap, even if the
    // town has moved since.
    const engine::Vec2 from = materialParent.WorldMatrix() * materialParent.LocalRect().Center();
    int hearts = 0;
    const bool isKnown = co_await SlimeTownView::CheckServerTime();
    if (!isKnown) co_return;
    {
        // Lives only in this block, so the wait ends before the view is refreshed and the reward
        // flies.
        const NetWait wait(0.3f);
        hearts = co_await CrystalVein::GetCrystalOutput();
    }
    // Refreshes also when 0 came back, so the count shown follows the data. Only then does 0 end
    // it, without sound or flight.
    Refresh();
    if (hearts == 0) co_return;
    PlaySound(EnumSound::tf_addcoin);
    UIFlyMaterialParam flight{.RewardsDtos = RewardUtil::GetMaterialReward(EnumMaterial::HeartofCrystal, hearts),
                              .BeginPos = from};
    OpenUIForm(EnumUIForm::RewardFly, std::move(flight));
}

class SlimeTownCrystalVeinItem final : public TownBuilding {
    UI_NODE(Button, storeBtn);
    UI_NODE(DotView, storeTip);

    void OnInit() override {
        TownBuilding::OnInit();
        ShowNews(storeTip, "town.store");
        Entrance(storeBtn, EnumUIForm::CrystalStore, TownSound::Shop);
    }
    std::vector<Gain> Gives(int level) const override {
        const auto* hearts = GetData<DataSlimeTown>().GetSlimeTownPopMaterialData(EnumMaterial::HeartofCrystal);
        // Both gains are marked as growing: a capacity that goes from 100 to 120 reads as 100 and
        // +20. The factor 1.0 makes the capacity a double, as a braced list refuses narrowing from
        // an integer.
        return {{hearts->ItemId, "Production", CrystalVein::GetHourlyRate(level), Texts::Get("town.per.hour"), true},
                {hearts->UpItemId, "Capacity", 1.0 * CrystalVein::GetCapacity(level), "", true}};
    }
    // True uses up the tap, and the tool buttons stay as they are. With no hearts waiting it
    // returns false, and the base class shows the tools.
    bool TakeOutput() override {
        if (CrystalVein::GetOutput().Hearts == 0) return false;
        Fire(CollectOutputArgs{});
        return true;
    }
};
REGISTER_ITEM(SlimeTownCrystalVeinItem);

}  // namespace
}  // namespace kelvrax
