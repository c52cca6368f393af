/*
 * Draws the entries of the quest form and turns taps into calls on HomeQuest. Each OnShow sets the
 * nodes from Data alone, and the click handlers read Data at the moment of the tap. What a tap
 * does depends on the claim state: it claims, shows the contents or does nothing.
 */
#include "home/quests/QuestItems.h"

#include "data/EnumMaterial.h"
#include "ui/items/ShowQuest.h"

namespace kelvrax {
namespace {

// Points are told from other rewards, because QuestItem shows them beside its icon and not among
// the goods.
bool IsPoints(const RewardsDto& reward) {
    return reward.Id() == EnumMaterial::DailyActivation || reward.Id() == EnumMaterial::WeeklyActivation;
}

}  // namespace

REGISTER_ITEM(QuestItem);
REGISTER_ITEM(QuestBox);
REGISTER_ITEM(DayBoxItem);
REGISTER_ITEM(SignItem);

void QuestItem::OnInit() {
    // Claim gets a copy of the row, because it redraws the lists while it runs.
    Click(btnTake, [this] { Owner<HomeQuest>().Claim(QuestRow(Data())); });
    Click(btnGo, [this] {
        // Copied before Close, since the quest is still needed once the form has been closed.
        const QuestDto quest = Data().Quest;
        Owner<HomeQuest>().Close();
        GoToQuest(quest);
    });
}

void QuestItem::OnShow() {
    // A copy, as the points are taken out of its rewards below.
    QuestDto quest = Data().Quest;
    // The trophy and AchieveIndex stand for a quest that gives no points. A points reward replaces
    // both in the loop, so a Num of 10 reads "+10".
    Markup::Set(imgIcon, "src", "trophy");
    txtPoints.SetText(std::to_string(quest.AchieveIndex));
    for (const RewardsDto& reward : quest.RewardsDtos) {
        if (!IsPoints(reward)) continue;
        Markup::Set(imgIcon, "src", "item." + reward.PropCode);
        txtPoints.SetText("+" + std::to_string(reward.Num));
    }
    std::erase_if(quest.RewardsDtos, IsPoints);
    ShowQuest(*this, quest);
    GetNode().SetAlpha(quest.ReceiveType ? 0.6f : 1);
}

// A box that is still shut shows what is in it.
void QuestBox::OnInit() {
    ClickOnce(btnBox, [this] {
        const ActiveBoxDto& box = Data().Box;
        // A box that can be claimed is opened, one that isn't ready shows its contents, and one
        // already claimed does nothing.
        if (box.CanClaim) return Owner<HomeQuest>().OpenBox(Data().Period, box.Row->Id);
        if (!box.HasClaimed) boxDetailInfo.showBoxDetailInfo(box.RewardsDtos);
    });
    Click(Bind<Button>("boxDetailInfo"), [this] { boxDetailInfo.OnCloseItem(); });
}

void QuestBox::OnShow() {
    const ActiveBoxDto& box = Data().Box;
    // Closes the contents, which might otherwise stay open from what the view showed before.
    boxDetailInfo.OnCloseItem();
    txtNeed.SetText(std::to_string(box.Row->Activation));
    // A need of 90 or more takes the third picture, 60 to 89 the second, and less the first.
    Markup::Set(imgBox, "src",
                box.Row->Activation >= 90   ? "item.3003"
                : box.Row->Activation >= 60 ? "item.3002"
                                            : "item.3001");
    imgTaken.SetActive(box.HasClaimed);
    imgBox.SetAlpha(box.HasClaimed ? 0.5f : 1);
    tip.SetActive(box.CanClaim);
}

void DayBoxItem::OnInit() {
    ClickOnce(ClickIt, [this] {
        const DailyBoxDto box = Data();
        // A box that can't be claimed yet shows its contents. One that can be but was already
        // taken meets neither condition, so the tap does nothing.
        if (!box.CanRevcice) boxDetailInfo.showBoxDetailInfo(box.RewardsDtos);
        if (box.CanRevcice && !box.ReviceType) Owner<HomeQuest>().OpenDayBox(box);
    });
    Click(Bind<Button>("boxDetailInfo"), [this] { boxDetailInfo.OnCloseItem(); });
}

void DayBoxItem::OnShow() {
    boxDetailInfo.OnCloseItem();
    dayNum.SetText(std::to_string(Data().Days));
    img.SetActive(!Data().ReviceType);
    imgOpen.SetActive(Data().ReviceType);
    light.SetActive(Data().CanRevcice && !Data().ReviceType);
}

void SignItem::OnInit() {
    Click(btnDay, [this] {
        // Days other than the next one don't sign in.
        if (Data().IsNext) Owner<HomeQuest>().Sign();
        return Data().IsNext;
    });
}

void SignItem::OnShow() {
    txtDay.SetTerm("common.quest.day", Data().Day);
    rewards.Show(SignIn::RewardsOf(Data().Day));
    Markup::SetOn(GetNode(), Data().IsNext);
    imgTaken.SetActive(Data().IsTaken);
}

}  // namespace kelvrax
