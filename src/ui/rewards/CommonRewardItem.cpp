#include "ui/rewards/CommonRewardItem.h"

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardKind.h"
#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "engine/motion/Particles.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/items/CommonItem.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

bool HasNumber(const RewardsDto& reward) {
    if (reward.GetCount() == 0) return false;  // what something is known for
    if (reward.PropCategory == "Slime" || reward.PropCategory == "Inscription") return false;
    if (reward.PropCategory == "Equip" || reward.PropCategory == "Artifact") return reward.GetCount() > 1;
    return reward.PropCategory != "Material" || IsCounted(reward.Id());
}

// Of a star chest: how many stars it has.
std::string NumberOf(const RewardsDto& reward, std::int64_t count) {
    const bool isStarChest = reward.PropCategory == "Material" && reward.Id() == EnumMaterial::StarChest;
    return (isStarChest ? "★" : "x") + NumberUtil::Short(static_cast<double>(count));
}

// Rows are shown anew whenever something changes: what they hold would land each time.
bool IsInRow(const Node& cell) {
    const auto* around = cell.Parent() ? cell.Parent()->GetInParents<engine::View>() : nullptr;
    return around && !dynamic_cast<const engine::UIForm*>(around);
}

}  // namespace

REGISTER_ITEM(CommonRewardItem);

void CommonRewardItem::OnInit() {
    if (auto* button = GetNode().Get<Button>()) Click(*button, [this] { ShowRewardDetail(Data()); });
}

void ShowRewardIn(Node& cell, const RewardsDto& data) {
    RewardsDto reward = HourCoinController::GetHourCoin(data);
    if (reward.Resources == 0) RewardKind::Of(reward).Complete(reward);
    if (const ItemData* look = GetData<DataItem>().GetItemData(reward.Resources))
        engine::Layouts::Dress(cell, look->AssetPath);
    Node* picture = reward.PropCategory == "Artifact" ? Markup::Find(cell, "imgIcon") : nullptr;
    if (picture) Markup::Set(*picture, "src", "artifact." + reward.PropCode);  // its goods' picture is a fragment
    if (const std::string quality = QualityOf(reward); !quality.empty()) Markup::Set(cell, "src", "frame." + quality);
    Node* number = Markup::Find(cell, "txtNum");
    if (!number) return;
    number->SetActive(HasNumber(reward));
    number->GetOrAdd<Label>().SetText(NumberOf(reward, reward.GetCount()));
}

void CommonRewardItem::OnShow() {
    const RewardsDto& reward = Data();
    ShowRewardIn(GetNode(), reward);
    if (Node* bonus = Find<Node>("bonusObj")) bonus->SetActive(reward.ExtraReward == 1 || reward.BonusReward);
    if (IsInRow(GetNode())) return GetNode().SetScale(1);
    GetNode().SetScale(0.6f);  // lands with a little weight
    Tweens().Register(engine::Tween::Scale(GetNode(), 1, 0.2f).SetEase(engine::Ease::OutBack).SetRealTime());
    if (auto* stars = Find<engine::Particles>("stars")) DoDelay(0.2f, [stars] { stars->Replay(); }).SetRealTime();
}

void CommonRewardItem::ResetRewardNum(std::int64_t count) {
    txtNum.SetText(NumberOf(Data(), count));
}

void ShowRewardDetail(const RewardsDto& reward) {
    const bool isArtifact = reward.PropCategory == "Artifact", isRelic = reward.PropCategory == "Relic";
    if (reward.PropCategory == "Material" || isArtifact || isRelic)
        ShowGoodsDetail(CommonItemData{
            .MaterialId = reward.Id(), .RewardNum = reward.GetCount(), .IsArtifact = isArtifact, .IsRelic = isRelic});
    if (reward.PropCategory != "Equip") return;
    if (auto piece = MemberEquipDto::Sample(reward.Id()))
        OpenUIForm(EnumUIForm::BackGameEquipDetail, EquipDetailOpenParam{.MemberEquips = {std::move(piece)}});
}

}  // namespace kelvrax
