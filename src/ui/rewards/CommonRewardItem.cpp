/*
 * Draws a reward into a cell and opens its details on a tap. OnShow passes the data to
 * ShowRewardIn, which converts it with HourCoinController, completes it where needed and then sets
 * picture, frame and number. The count is also kept in `count_`, because ResetRewardNum can change
 * it while Data() stays as it was. A tap puts that count into a copy of the reward and hands it to
 * ShowRewardDetail, which asks the registered openers before its own fallbacks.
 */
#include "ui/rewards/CommonRewardItem.h"

#include "data/EnumMaterial.h"
#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/Layouts.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/motion/Particles.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// One of what is counted is "x1"; a hero, a piece of equipment or a boost, which lasts for a time, is just that.
bool HasNumber(const RewardsDto& reward) {
    const bool isBoost = reward.Id() >= EnumMaterial::AdAvatar && reward.Id() <= EnumMaterial::X5SpeedOneDay;
    // Materials outside the boost range are numbered from 1 on, everything else from 2: one gem
    // reads "x1", one hero shows no number, three heroes read "x3".
    return reward.GetCount() > (reward.PropCategory == "Material" && !isBoost ? 0 : 1);
}

void ShowNumberIn(Node& cell, const RewardsDto& reward) {
    Node* number = Markup::Find(cell, "txtNum");
    if (!number) return;
    const bool isStarChest = reward.PropCategory == "Material" && reward.Id() == EnumMaterial::StarChest;
    number->SetActive(HasNumber(reward));
    number->GetOrAdd<Label>().SetText((isStarChest ? "★" : "x") +
                                      NumberUtil::Short(static_cast<double>(reward.GetCount())));
}

// Where the picture of the goods tells less: a fragment, or a shirt of nobody knows whom.
std::string OwnPictureOf(const RewardsDto& reward) {
    if (reward.PropCategory == "Artifact") return "artifact." + reward.PropCode;
    if (reward.PropCategory == "Relic") return "relic." + reward.PropCode;
    const DRTowerSkin* skin = TowerSkinApi::SkinIn(reward);
    // An empty result means that the picture given by the goods' layout stays.
    return skin ? PictureOfSlime(skin->TowerId, skin->Id) : "";
}

// Rows are shown anew whenever something changes: what they hold would land each time.
bool IsInRow(const Node& cell) {
    // The search begins at the parent, because the cell carries a view of its own. The nearest
    // view decides: a form means that the cell stands alone, another view that it is part of a
    // row.
    const auto* around = cell.Parent() ? cell.Parent()->GetInParents<engine::View>() : nullptr;
    return around && !dynamic_cast<const engine::UIForm*>(around);
}

}  // namespace

REGISTER_ITEM(CommonRewardItem);

void CommonRewardItem::OnInit() {
    auto* button = GetNode().Get<Button>();
    if (!button) return;
    ClickOnce(*button, [this] {
        RewardsDto reward = Data();
        // The count comes from `count_`, or the details would tell the old number after
        // ResetRewardNum.
        reward.SetCount(count_);
        ShowRewardDetail(reward);
    });
}

void ShowPictureIn(Node& cell, const RewardsDto& reward) {
    // The general look goes on first, so that the particular picture set below has the last word.
    if (const ItemData* look = GetData<DataItem>().GetItemData(reward.Resources))
        engine::Layouts::Dress(cell, look->AssetPath);
    const std::string own = OwnPictureOf(reward);
    Node* picture = own.empty() ? nullptr : Markup::Find(cell, "imgIcon");
    if (picture) Markup::Set(*picture, "src", own);
    if (Node* talent = Markup::Find(cell, "imgTalent")) {  // else runes of a quality would all look the same
        const auto* rune = RuneIn(reward);
        // The empty name is set as well, so that a cell that showed a rune before doesn't keep its
        // talent.
        Markup::Set(*talent, "src", rune ? "talent." + std::to_string(rune->Attribution.TalentId) : "");
    }
}

void ShowRewardIn(Node& cell, const RewardsDto& data) {
    RewardsDto reward = HourCoinController::GetHourCoin(data);
    // Resources of 0 count as not filled in. This has to come before ShowPictureIn, which looks
    // the layout up by that value; only the local copy is changed.
    if (reward.Resources == 0) RewardKind::Of(reward).Complete(reward);
    ShowPictureIn(cell, reward);
    if (const std::string quality = QualityOf(reward); !quality.empty()) Markup::Set(cell, "src", "frame." + quality);
    ShowNumberIn(cell, reward);
}

void CommonRewardItem::OnShow() {
    const RewardsDto& reward = Data();
    count_ = reward.GetCount();
    if (auto* button = GetNode().Get<Button>()) button->SetInteractable(true);  // who shows it may forbid it
    ShowRewardIn(GetNode(), reward);
    if (Node* bonus = Find<Node>("bonusObj")) bonus->SetActive(reward.ExtraReward == 1 || reward.BonusReward);
    auto* stars = Find<engine::Particles>("stars");
    // Without stars, or within a row, the cell goes straight to full size. The scale is set even
    // so, since an earlier landing may have left it smaller.
    if (!stars || IsInRow(GetNode())) return GetNode().SetScale(1);
    GetNode().SetScale(0.6f);  // a prize lands with a little weight
    Tweens().Register(engine::Tween::Scale(GetNode(), 1, 0.2f).SetEase(engine::Ease::OutBack).SetRealTime());
    // The stars wait for the same 0.2 seconds that the growing takes, so they burst as the cell
    // reaches full size. Both run in real time and thus keep together at any game speed.
    DoDelay(0.2f, [stars] { stars->Replay(); }).SetRealTime();
}

// Redraws just the number, without another landing. The new count goes through GetHourCoin as in
// ShowRewardIn, so both show it in the same terms.
void CommonRewardItem::ResetRewardNum(std::int64_t count) {
    count_ = count;
    RewardsDto reward = Data();
    reward.SetCount(count);
    ShowNumberIn(GetNode(), HourCoinController::GetHourCoin(reward));
}

void ShowRewardDetail(const RewardsDto& reward) {
    // The first opener that returns true ends the search, so an opener must return false for goods
    // it doesn't handle.
    for (const auto& [name, open] : DetailOpeners::All())
        if (open(reward)) return;
    const bool isMaterial = reward.PropCategory == "Material";
    const MaterialsData* material = isMaterial ? GetData<DataMaterials>().GetMaterial(reward.Id()) : nullptr;
    // A description of nothing but blanks counts as none. Such a material isn't equipment either,
    // so it ends at the warning and no form opens.
    if (material && !engine::Trimmed(material->Describe).empty())
        OpenUIForm(EnumUIForm::MaterialsDetail, reward);
    else if (auto piece = reward.PropCategory == "Equip" ? MemberEquipDto::Sample(reward.Id()) : nullptr)
        OpenUIForm(EnumUIForm::BackGameEquipDetail, EquipDetailOpenParam{.MemberEquips = {std::move(piece)}});
    else
        engine::Log::Warning("{}未配置描述文案，无法打开材料描述页", reward.PropCode);
}

}  // namespace kelvrax
