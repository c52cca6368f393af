#include "ui/rewards/CongratulateCommon.h"

#include "framework/events/ShopEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/FlyReward.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

constexpr int Columns = 4, Lines = 4;  // more than these scroll

void FlyPrepared(const std::vector<FlyRewardParam>& flights, RewardRow row) {
    engine::Vec2 place = row.Next();
    for (FlyRewardParam flight : flights) {
        flight.BeginPos = place;
        if (OpenUIForm(EnumUIForm::FlyReward, std::move(flight))) place = row.Next();
    }
}

}  // namespace

void ShowRewards(std::vector<RewardsDto> rewards, std::function<void()> seen) {
    if (rewards.empty()) return seen ? seen() : void();
    OpenUIForm(EnumUIForm::CongratulateCommon,
               UICongratulateCommonParam{.RewardsDtos = std::move(rewards), .IsAni = true, .Action = std::move(seen)});
}

void CongratulateCommon::OnOpen() {
    objList.Clear();
    infoTmp.GetNode().SetActive(!Param().Info.empty());
    if (!Param().Info.empty()) infoTmp.SetTerm("Common/" + Param().Info);
    Reveal(*this, [this] { ShowList(); });
}

void CongratulateCommon::ShowList() {
    const auto& rewards = Param().RewardsDtos;
    const int count = static_cast<int>(rewards.size());
    Markup::Set(objList.GetNode(), "cols", std::to_string(std::clamp(count, 1, Columns)));
    objList.Show(rewards);
    const bool scrolls = count > Columns * Lines;
    Markup::Set(showScroll.GetNode(), "wh", scrolls ? "980 960" : "980 0");
    showScroll.SetAxes(false, scrolls);
    showScroll.SetPosition({0, 1});
}

void CloseWithRewards(engine::UIForm& popup, UICongratulateCommonParam param) {
    const auto countable = Countable(param.RewardsDtos);
    const RewardRow row(popup, param.HasMergeRewards ? 1 : std::ssize(countable));
    popup.Close();
    if (param.Sence == "LevelBox") engine::Events::Fire(LevelBoxChangeEventArgs{});
    CallSafely(param.Action);
    if (!param.IsAni) return;
    if (param.IsNewFlyReward)
        FlyPrepared(param.FlyRewardParams, row);
    else
        FlyToCounters(countable, row, param.FlyEndCallback);
}

REGISTER_FORM(CongratulateCommon);

}  // namespace kelvrax
