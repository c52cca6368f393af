// The page of a dungeon: one difficulty at a time with its rule and what it gives, and today's attempts. Its tile on
// the page of daily events leads here, and every battle in it comes back.
#include "battle/results/DungeonReports.h"
#include "battle/results/DungeonsController.h"
#include "battle/worldeffects/DungeonEffects.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/worlds/DataSettingFbm.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/events/NavigationEvents.h"
#include "modes/SweepPage.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/AppLovinUtility.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/Entrance.h"
#include "ui/params/BattleParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Passing this opens the page at the highest open difficulty of the given dungeon, instead of at
// the last battle.
struct DungeonsChallengeArgs {
    int DungeonId = DragonLairId;  // at the first difficulty that wasn't passed
};

// The dot stays on until nothing is left before tomorrow, so an attempt that only an advert can
// give still counts.
const Dot attempts("lair", [] {
    if (!MemberDataManager::IsUnlocked("DragonsLair")) return false;
    return DungeonsManager::Today(DragonLairId).Next() != Attempts::Tomorrow;
});

// The entrance shows what kinds of things can be won, so each material goes in with an amount of
// 0.
std::vector<RewardsDto> KnownFor() {
    std::vector<RewardsDto> rewards;
    for (const int material : GetData<DataSettingDungeons>().GetSettingById(DragonLairId)->Rewards())
        rewards.push_back(RewardUtil::GetMaterialReward(material, 0));
    return rewards;
}

// The functions are asked anew each time, so the tile follows the attempts and the difficulty as
// they change.
REGISTER_ENTRANCE(DragonLair, {.module = "DragonsLair",
                               .dot = "lair",
                               .scene = "bg.nest",
                               .isDaily = true,
                               .rewards = KnownFor,
                               .attempts =
                                   [] {
                                       const Attempts today = DungeonsManager::Today(DragonLairId);
                                       return Entrance::Attempts{"item.3100", today.left, today.free};
                                   },
                               .level =
                                   [] {
                                       return fmt::format("{} {}", Texts::Get("Common/Difficulty"),
                                                          DungeonsManager::NextDifficulty(DragonLairId));
                                   },
                               .open = [] { OpenUIForm(EnumUIForm::DragonLair, DungeonsChallengeArgs{}); }});

// Two decimals at most, without idle zeros: 0.125 gives "12.50" and then "12.5%", 0.5 gives
// "50.00", "50." and then "50%". The point stops the erasing, so the zeros of "50" itself survive.
// Anything that rounds to 0.00 reads "0%".
std::string ToThousandPercent(float chance) {
    std::string percent = fmt::format("{:.2f}", chance * 100);
    percent.erase(percent.find_last_not_of('0') + 1);
    if (percent.ends_with('.')) percent.pop_back();
    return percent + "%";
}

// Without a wish it shows what the player fought last.
class DragonLair final : public Form<std::optional<DungeonsChallengeArgs>> {
    UI_NODE(Label, titleText);
    UI_NODE(Label, difficultyNumText);
    UI_NODE(Label, effectText);
    UI_NODE(Label, ticketNumText);
    UI_NODE(Label, adTicketNumText);
    UI_NODE(List<RewardsDto>, rewardsNode);
    UI_NODE(Button, leftBtn);
    UI_NODE(Button, rightBtn);
    UI_NODE(Button, sweepBtn);
    UI_NODE(Button, sweepPreviousBtn);
    UI_NODE(Button, challengeBtn);
    UI_NODE(Button, adChallengeBtn);
    UI_NODE(Button, openRankBtn);
    UI_NODE(Button, probabilityBtn);
    UI_NODE(Node, Rank);
    UI_NODE(Node, bgSweepGrey);
    UI_NODE(Node, bgSweepPreviousGrey);
    UI_NODE(Node, bgChallengeGrey);
    UI_NODE(Node, adBtnTip);
    UI_NODE(Node, adIcon);
    UI_NODE(Node, adTicketIcon);

    void OnInit() override {
        Click(leftBtn, [this] { Step(-1); });
        Click(rightBtn, [this] { Step(1); });
        Click(sweepBtn, [this] { OfferSweep(difficulty_); });
        Click(sweepPreviousBtn, [this] { OfferSweep(difficulty_ - 1); });
        Click(challengeBtn, [this] {
            // The button can be tapped while it is grey, so the attempts are counted again here,
            // and a player without any is told why nothing starts.
            if (DungeonsManager::Today(dungeonId_).left > 0) return StartGame();
            ShowTip("Not enough challenge attempts");
        });
        Click(adChallengeBtn, &DragonLair::WatchAdvert);
        Click(probabilityBtn, &DragonLair::ShowChances);
        Click(openRankBtn, [] { OpenUIForm(EnumUIForm::DungeonsRank); });
    }

    void OnOpen() override {
        CATransition::ForceHide();
        Rank.SetActive(RestrictedModuleReleaseController::IsRelease("DragonRank"));
        // The last battle is looked up only when the caller asked for nothing. Otherwise last
        // stays empty, and that also decides the difficulty below.
        const auto last = Param() ? std::nullopt : DungeonsController::Instance().GetLastJoinDungeonInfo();
        dungeonId_ = Param() ? Param()->DungeonId : last ? last->DungeonId : DragonLairId;
        const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId_);
        // Everything below needs the row, so an unknown dungeon closes the page before it reports,
        // draws or listens to anything.
        if (!dungeon) {
            engine::Log::Error("未配置的副本-id:{}", dungeonId_);
            return Close();
        }
        highest_ = DungeonsManager::NextDifficulty(dungeonId_);
        // The last difficulty fought may lie below highest_, and nothing here keeps it from lying
        // above. Step() allows for both.
        difficulty_ = last ? last->DifficultyId : highest_;
        titleText.SetTerm("Common/" + dungeon->DungeonName);
        DungeonReports::OpenWindow(dungeonId_);
        Refresh();
        On<DungeonsChallengeTicketsChangeArgs>([this](const auto&) { Refresh(); });
        On<NewDayEventArgs>([this](const auto&) { Refresh(); });
    }

    void Step(int way) {
        // The upper bound gives way to a shown difficulty above highest_. With highest_ at 5 and 7
        // on screen, a step back leads to 6, not straight to 5, and a step forward stays at 7. At
        // difficulty 1 a step back changes nothing.
        difficulty_ = std::clamp(difficulty_ + way, 1, std::max(highest_, difficulty_));
        Refresh();
    }

    // Redraws the whole page from dungeonId_, difficulty_ and today's attempts. Opening, stepping,
    // a change of tickets and a new day all end here, so no caller has to know which part has
    // changed.
    void Refresh() {
        leftBtn.GetNode().SetActive(difficulty_ != 1);
        rightBtn.GetNode().SetActive(difficulty_ < highest_);
        difficultyNumText.SetText(std::to_string(difficulty_));
        const auto rules = WorldEffectSettingUtil::CalcDescription(dungeonId_, difficulty_);
        // Only the first rule is shown; a difficulty without any clears the text left by the one
        // before.
        effectText.SetText(rules.empty() ? "" : rules.front());
        ShowSweeps();
        ShowAttempts(DungeonsManager::Today(dungeonId_));
        // Kept in shown_ so that ShowChances() lists exactly the rewards on screen.
        shown_ = DungeonsController::GetDungeonDifficultyRewards(dungeonId_, difficulty_);
        rewardsNode.Show(shown_);
        // Another difficulty brings another list, so the scroll goes back to its start.
        if (auto* scroll = rewardsNode.GetNode().GetInParents<engine::ScrollView>()) scroll->SetOffset({});
    }
    // The next difficulty also offers a sweep of the one before it.
    void ShowSweeps() {
        const int passed = MemberDungeons::Find(dungeonId_).MaxPassDifficulty;
        sweepBtn.GetNode().SetActive(passed >= difficulty_);
        // With 4 passed and 5 the highest, difficulty 5 offers the sweep of 4, while 4 and below
        // offer their own. With nothing passed neither button shows. The two conditions on passed
        // exclude each other, so both buttons never show together.
        sweepPreviousBtn.GetNode().SetActive(passed >= 1 && passed < difficulty_ && difficulty_ == highest_);
    }
    void ShowAttempts(const Attempts& today) {
        ticketNumText.SetTerm("Home/Attempts left", fmt::format(" ({}/{})", today.left, today.free));
        for (Node* grey : {&bgSweepGrey, &bgSweepPreviousGrey, &bgChallengeGrey}) grey->SetActive(today.left == 0);
        const bool byAdvert = today.Next() == Attempts::Advert;
        // One of the two start buttons is always there. When neither attempts nor adverts are left
        // it is the plain one, grey, and its tap tells the player why.
        challengeBtn.GetNode().SetActive(!byAdvert);
        adChallengeBtn.GetNode().SetActive(byAdvert);
        adBtnTip.SetActive(byAdvert);
        adTicketNumText.SetTerm("Home/Start", fmt::format(" ({}/{})", today.adverts, today.advertsADay));
        // The ticket picture is for players who hold an advert ticket and haven't bought the
        // removal of adverts. All others see the advert picture.
        const bool byTicket = !GameInfo::Get().HaveRemoveAdsGoods && MaterialDataManager::HasAdTicketMaterial();
        adTicketIcon.SetActive(byTicket);
        adIcon.SetActive(!byTicket);
    }

    void StartGame() {
        const DRSettingFbmScene* scene = GetData<DataSettingFbm>().GetScene(dungeonId_, difficulty_);
        if (!scene) engine::Log::Error("未配置的副本-id:{0} - {1}", dungeonId_, difficulty_);
        const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
        // The callback holds copies of the dungeon, the difficulty and the slime, not the page,
        // because Close() below may come before it runs. Slime 101 fights when none is equipped.
        if (scene)
            CATransition::Show([dungeon = dungeonId_, difficulty = difficulty_, scene = scene->SceneId,
                                slime = slime ? slime->TowerId : 101] {
                // OnOpen() reads this back when the page is opened without a wish, which is how
                // the player returns to the same difficulty.
                DungeonsController::Instance().SetLastJoinDungeonInfo(dungeon, difficulty);
                Fire(ChangeSceneEventArgs{.SceneId = scene,
                                          .FightTowerIdList = {slime},
                                          .gameMode = GameMode::Dungeons,
                                          .DungeonId = dungeon,
                                          .Difficulty = difficulty});
            });
        Close();
    }

    void OfferSweep(int difficulty) {
        const int left = DungeonsManager::Today(dungeonId_).left;
        if (left == 0) return ShowTip("Not enough challenge attempts");
        // The offer is limited to the attempts left at the tap. Its callback takes the dungeon and
        // the difficulty by value, so it doesn't depend on this page while the sweep page is open.
        OpenUIForm(EnumUIForm::DungeonsSweepPage,
                   SweepOffer{EnumMaterial::DungeonBattleTicket, left, [dungeon = dungeonId_, difficulty](int times) {
                                  if (DungeonsManager::Today(dungeon).left < times)  // some ended at midnight
                                      return ShowTip("Not enough challenge attempts");
                                  const auto won = DungeonsController::Sweep(dungeon, difficulty, times);
                                  // An empty result means that nothing was swept, so it is neither
                                  // reported nor shown.
                                  if (won.empty()) return;
                                  DungeonReports::Swept(dungeon, difficulty);
                                  ShowRewards(won);
                              }});
    }

    // Waits for the advert and gives nothing unless the reward was earned. The player's data is
    // saved right after the grant and before the reward is shown, so that closing the game at that
    // moment doesn't cost the attempt.
    Task<> WatchAdvert() {
        const AppMetricaDataDto metrica{
            .Screen = "dungeons_window", .Source = "dungeons_battle", .ItemId = "dungeons_battle_everyDay"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("DungeonsChallengeEveryDay", metrica);
        if (!earned) co_return;
        const bool granted = DungeonsManager::GetAdChallengeNum(dungeonId_);
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        if (granted) ShowRewards({RewardUtil::GetMaterialReward(EnumMaterial::DungeonBattleTicket, 1)});
    }

    // Materials without a row in the table are left out. A chance that counts as one is written as
    // "100%" without going through the rounding.
    void ShowChances() {
        OpenBossChallengeBoxDetailParam chances;
        for (const RewardsDto& reward : shown_)
            if (const MaterialsData* material = GetData<DataMaterials>().GetMaterial(reward.Id()))
                chances.BossChallengeBoxDetialList.push_back({material->Name, DungeonsController::NearToOne(reward.Prob)
                                                                                  ? "100%"
                                                                                  : ToThousandPercent(reward.Prob)});
        if (!shown_.empty()) OpenUIForm(EnumUIForm::RewardProbabilities, std::move(chances));
    }

    // The dungeon and difficulty on screen, and the highest difficulty the arrows reach. highest_
    // is read only when the page opens; Refresh() doesn't renew it.
    int dungeonId_ = DragonLairId, difficulty_ = 1, highest_ = 1;
    std::vector<RewardsDto> shown_;
};
REGISTER_FORM(DragonLair);

}  // namespace
}  // namespace kelvrax
