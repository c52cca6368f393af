/*
 * Shows one mining tool with its count, and swaps its button for an advert when none is left.
 * OnShow sets what is fixed for the tool, Refresh what can change, and a change of the player's
 * data calls Refresh again. Which tool is chosen is kept outside and asked for through isChosen.
 */
#include "town/mine/MiningToolItem.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/mine/MiningClickerControl.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/AppLovinUtility.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

void MiningToolItem::OnInit() {
    Click(toolBtn, [this] {
        if (!Data().isChosen()) Data().choose();
    });
    Click(adBtn, &MiningToolItem::WatchAdvert);
}

void MiningToolItem::OnShow() {
    GetNode().SetName(Tool().report);  // for walks: tap drill_mine
    const std::string picture = fmt::format("item.{}", Tool().material);
    Markup::Set(icon, "src", picture);
    Markup::Set(adIcon, "src", picture);
    countTmp.Count(Tool().material, icon);
    mostTmp.SetActive(Data().tool == MiningToolEnum::IronPickaxe);
    adCount.SetText(fmt::format("x{}", Tool().perAdvert));
    Refresh();
    On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
}

void MiningToolItem::Refresh() {
    const int adverts = MiningClickerGameControl::GetAdRemainingTimes(Data().tool);
    // Both are needed: with one tool left, or no adverts remaining, the ordinary button stays.
    const bool byAdvert = Tool().Count() < 1 && adverts > 0;
    adObj.SetActive(byAdvert);
    toolBtn.GetNode().SetActive(!byAdvert);
    // Behind the advert neither background is shown; otherwise bg1 marks the chosen tool and bg0
    // the others.
    bg0.SetActive(!byAdvert && !Data().isChosen());
    bg1.SetActive(!byAdvert && Data().isChosen());
    adTimes.SetText(fmt::format("{}/{}", adverts, MiningClickerGameControl::AdvertsADay));
    const bool byTicket = MaterialDataManager::HasAdTicketMaterial();
    adTicketImgObj.SetActive(byTicket);
    adImgObj.SetActive(!byTicket);
    ShowNextPickaxe();
}

void MiningToolItem::ShowNextPickaxe() {
    // Only iron pickaxes come with time, and only while there are fewer than the upper limit.
    const bool isMade =
        Data().tool == MiningToolEnum::IronPickaxe && Tool().Count() < MiningClickerControl::AutoAddIronPickaxeMaxUp;
    const std::int64_t since = OreInfo.Get().LastTimeRefreshTiegaoDate;
    if (!isMade || since <= 0) return timePanel.SetEndAt(std::nullopt);
    const auto isFull = [] {
        MiningClickerControl::GrantElapsedIronPickaxeRecovery();  // with the next frame all of this is shown anew
        return false;
    };
    // The sum is in seconds and is passed on in milliseconds: a start at 1,000 and 600 seconds for
    // a pickaxe would give 1,600,000.
    timePanel.SetEndAt((since + MiningClickerControl::PickaxeSeconds) * 1000, isFull, TimerWrapper::ClockFormat);
}

Task<> MiningToolItem::WatchAdvert() {
    const AppMetricaDataDto metrica{.Screen = "slime_miningClicker_window", .Source = "slime_miningClicker_ad"};
    const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("MiningClicker", metrica);
    // An advert that earned nothing ends here, before anything is granted or saved.
    if (!earned) co_return;
    const auto rewards = MiningClickerGameControl::DoAdSuccessAddMaterial(Data().tool);
    // The save is asked for right after the grant, before the rewards are shown.
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    ShowRewards(rewards);
}
REGISTER_ITEM(MiningToolItem);

}  // namespace kelvrax
