#include "home/quests/QuestItems.h"

#include "data/EnumMaterial.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataDaily.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

CommonItemData Goods(const RewardsDto& reward) {
    return {.MaterialId = reward.Id(), .RewardNumShow = true, .RewardNum = reward.GetCount(), .CanClick = true};
}

bool IsPoints(const RewardsDto& reward) {
    return reward.Id() == EnumMaterial::DailyActivation || reward.Id() == EnumMaterial::WeeklyActivation;
}

}  // namespace

REGISTER_ITEM(QuestItem);
REGISTER_ITEM(QuestBox);
REGISTER_ITEM(SignItem);

void QuestItem::OnInit() {
    Click(btnTake, [this] { Owner<HomeQuest>().Claim(Data().Period, Data().Quest.Row->Id); });
    Click(btnGo, [this] {
        const std::string page = Data().Quest.Row->GoNowCategory;
        Owner<HomeQuest>().Close();
        engine::Events::Fire(QuestGoToPagesEventArgs{.PageType = page});
    });
}

void QuestItem::OnShow() {
    const DailyQuestDto& quest = Data().Quest;
    const std::int64_t all = quest.Row->TaskCondition, done = std::min(quest.nowCondition, all);
    std::string name = Texts::Get("Home/" + quest.Row->TaskName);
    StringUtility::Replace(name, "#num#", NumberUtil::cover(static_cast<double>(all)));
    txtName.SetText(name);
    txtDone.SetText(NumberUtil::cover(static_cast<double>(done)) + " / " + NumberUtil::cover(static_cast<double>(all)));
    barDone.SetValue(static_cast<float>(done) / static_cast<float>(all));
    ShowRewardsOf(*quest.Row);
    btnTake.GetNode().SetActive(quest.CanClaim());
    btnGo.GetNode().SetActive(!quest.CanClaim() && !quest.reviceType);
    imgDone.SetActive(quest.reviceType);
    GetNode().SetAlpha(quest.reviceType ? 0.6f : 1);
}

void QuestItem::ShowRewardsOf(const DRSettingTask& quest) {
    rewards.Clear();
    for (const RewardsDto& reward : RewardUtil::coverReward(quest.TaskReward)) {
        if (!IsPoints(reward)) {
            rewards.Add(Goods(reward));
            continue;
        }
        Markup::Set(imgIcon, "src", "item." + reward.PropCode);
        txtPoints.SetText("+" + std::to_string(reward.Num));
    }
}

// A box that is still shut shows what is in it.
void QuestBox::OnInit() {
    Click(btnBox, [this] {
        const ActiveBoxDto& box = Data().Box;
        if (box.CanClaim) return Owner<HomeQuest>().OpenBox(Data().Period, box.Row->Id);
        if (!box.HasClaimed) boxDetailInfo.showBoxDetailInfo(box.RewardsDtos);
    });
    Click(Bind<Button>("boxDetailInfo"), [this] { boxDetailInfo.OnCloseItem(); });
}

void QuestBox::OnShow() {
    const ActiveBoxDto& box = Data().Box;
    boxDetailInfo.OnCloseItem();
    txtNeed.SetText(std::to_string(box.Row->Activation));
    Markup::Set(imgBox, "src",
                box.Row->Activation >= 90   ? "item.3003"
                : box.Row->Activation >= 60 ? "item.3002"
                                            : "item.3001");
    imgTaken.SetActive(box.HasClaimed);
    imgBox.SetAlpha(box.HasClaimed ? 0.5f : 1);
    tip.SetActive(box.CanClaim);
}

void SignItem::OnInit() {
    Click(btnDay, [this] {
        if (Data().IsNext) Owner<HomeQuest>().Sign();
        return Data().IsNext;
    });
}

void SignItem::OnShow() {
    txtDay.SetTerm("common.quest.day", Data().Day);
    rewards.Clear();
    for (const RewardsDto& reward : RewardUtil::coverReward(GetData<DataDaily>().GetDailyData(Data().Day)->Rewards))
        rewards.Add(Goods(reward));
    Markup::SetOn(GetNode(), Data().IsNext);
    imgTaken.SetActive(Data().IsTaken);
}

}  // namespace kelvrax
