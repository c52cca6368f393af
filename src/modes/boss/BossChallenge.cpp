// The hub of the boss challenge: the chosen giant, today's attempts, and what its boxes may hold.
#include "data/player/boss/BossChallenge.h"
#include "battle/results/BossDrops.h"
#include "battle/results/ClaimAgain.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/boss/BossChallengeController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/tasks/Deeds.h"
#include "engine/motion/Puppet.h"
#include "engine/ui/ScrollView.h"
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
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Runs the page where a giant is chosen, fought, swept or given one more attempt for an advert,
// along with the pages for its details and its box odds. The chosen giant lives in
// MemberDataManager as an enemy id; less BossChallengeController::First it becomes an index from 0
// that picks the picture, the panel and the scene. Refresh redraws the hub from that stored state,
// on opening and on each BossChallengeTicketsChangeArgs, so whatever changes the attempts has to
// fire that event for the page to follow.
constexpr int FirstScene = 51;

// The dot has two reasons to light: the challenge can be played, or the check of the giants'
// unlock state says so. The second one also shows chooseBossTip on the page.
const Dot giants("boss", [] {
    return MemberDataManager::getBosschallengeCanPlay() || BossChallengeController::DoCheckBossUnLockState();
});
REGISTER_ENTRANCE(BossChallenge, {.module = "BossChallenge",
                                  .dot = "boss",
                                  .scene = "bg.w18",
                                  .icon = "module.23",
                                  .isDaily = true,
                                  .attempts =
                                      [] {
                                          const Attempts today = MemberDataManager::BossAttempts();
                                          return Entrance::Attempts{"item.3018", today.left, today.free};
                                      },
                                  .open = [] { OpenUIForm(EnumUIForm::BossChallenge); }});

// The hub itself. Its buttons read the chosen giant at the moment of the tap, so a choice made on
// another page counts without the handlers being set again.
class BossChallenge final : public Form<> {
    UI_NODE(Label, txtTickets);
    UI_NODE(TimerWrapper, txtResetTime);
    UI_NODE(Label, txtStartAd);
    UI_NODE(Button, btnStart);
    UI_NODE(Button, btnStartAd);
    UI_NODE(Button, btnStartGrey);
    UI_NODE(Button, btnSweep);
    UI_NODE(Button, btnBossInfo);
    UI_NODE(Button, btnChooseBoss);
    UI_NODE(Button, skillPreview);
    UI_NODE(Node, startLayout);
    UI_NODE(Node, adBtnTip);
    UI_NODE(Node, adTicket);
    UI_NODE(Node, adIcon);
    UI_NODE(Node, chooseBossTip);
    UI_NODE(engine::Puppet, boss2Ani);

    void OnInit() override {
        Click(btnStart, &BossChallenge::Start);
        Click(btnStartAd, &BossChallenge::WatchAdvert);
        Click(btnSweep, [] {
            // The number of tickets is fixed when the page opens, which is why Sweep checks the
            // attempts again. Sweep is static, so the offer holds no pointer to this form.
            OpenUIForm(EnumUIForm::BossChallengeSweepPage,
                       SweepOffer{EnumMaterial::BossTicket, MemberDataManager::getBosschallengeTicketsAll(), &Sweep});
        });
        Click(btnStartGrey, [] { ShowTip("Come Back Tomorrow"); });
        Click(btnBossInfo, [] { OpenUIForm(EnumUIForm::BossInfo); });
        Click(btnChooseBoss, [] { OpenUIForm(EnumUIForm::BossChoose); });
        Click(skillPreview, [] {
            OpenUIForm(EnumUIForm::GuildRaidSkillPreview,
                       UIGuildRaidSkillPreview{.EnemyId = MemberDataManager::getChooseBossEnemyId()});
        });
        // The box is captured by value, as the loop's variable is gone by the time of a tap.
        // Buttons and odds both count the boxes from 0 to 2.
        for (int box = 0; box < 3; ++box)
            Click(Bind<Button>(fmt::format("btnDropBox{}", box)), [box] {
                OpenUIForm(EnumUIForm::RewardProbabilities, OpenBossChallengeBoxDetailParam{BossDrops::Odds(
                                                                MemberDataManager::getChooseBossEnemyId(), box)});
            });
    }
    void OnOpen() override {
        CATransition::ForceHide();
        txtResetTime.SetEndAtNewDay(TimerWrapper::ClockFormat);
        Refresh();
        On<BossChallengeTicketsChangeArgs>([this](const auto&) { Refresh(); });
        // One round of "daij1" plays without a loop, and its end puts the puppet back into the
        // endless "daiji". Without that callback nothing here would start the idle motion again.
        const auto roar = [this] {  // the dragon can't keep still
            boss2Ani.Play("daij1", false, [this] { boss2Ani.Play("daiji", true); });
        };
        DoDelay(6, roar, -1);
    }

    void Refresh() {
        // The index is matched against each picture, so an id outside the range of the giants
        // would leave all of them hidden.
        const int boss = MemberDataManager::getChooseBossEnemyId() - BossChallengeController::First;
        for (int i = 0; i < BossChallengeController::Giants; ++i)
            Bind<Node>(fmt::format("mBossObjArr{}", i)).SetActive(i == boss);
        chooseBossTip.SetActive(BossChallengeController::DoCheckBossUnLockState());

        const Attempts today = MemberDataManager::BossAttempts();
        txtTickets.SetTerm("Home/Attempts left", fmt::format(" ({}/{})", today.left, today.free));
        // Next() has one answer at a time, and each of the start, advert and grey buttons belongs
        // to a different one, so no two of them show together.
        startLayout.SetActive(today.Next() == Attempts::Start);
        // Sweeping asks for more than an attempt: the chosen giant must have a kill on record.
        // Another choice can therefore hide the button while the attempts stay the same.
        btnSweep.GetNode().SetActive(today.Next() == Attempts::Start &&
                                     MemberDataManager::getBossKillRecord(MemberDataManager::getChooseBossEnemyId()) >
                                         0);
        btnStartAd.GetNode().SetActive(today.Next() == Attempts::Advert);
        btnStartGrey.GetNode().SetActive(today.Next() == Attempts::Tomorrow);
        adBtnTip.SetActive(today.adverts > 0);
        adTicket.SetActive(MaterialDataManager::HasAdTicketMaterial());
        // The icon is the opposite of the ticket and reads it back, so the ticket has to be set
        // first.
        adIcon.SetActive(!adTicket.Active());
        txtStartAd.SetTerm("Home/Start", fmt::format(" ({}/{})", today.adverts, today.advertsADay));
    }

    // The scene follows from the giant: index 0 leads to scene 51 and index 2 to scene 53, so the
    // scenes must stand in the same order as the giants. Without an equipped slime the fight
    // starts with slime 101. The callback takes plain numbers, so it needs neither this form nor
    // the pointer to the slime later.
    void Start() {
        const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
        const int boss = MemberDataManager::getChooseBossEnemyId() - BossChallengeController::First;
        CATransition::Show([scene = FirstScene + boss, slime = slime ? slime->TowerId : 101] {
            Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1, .FightTowerIdList = {slime}});
        });
    }
    static void Sweep(int times) {
        if (MemberDataManager::BossAttempts().left < times)  // some ended at midnight
            return ShowTip("Not enough challenge attempts");
        const auto won = BossDrops::Sweep(MemberDataManager::getChooseBossEnemyId(), times);
        // An empty result ends here, before the deed is counted or a page of winnings opens.
        if (won.empty()) return;
        Did(Deed::BossChallenge, times);
        // The hub under the sweep page redraws its attempts and buttons on this event.
        Fire(BossChallengeTicketsChangeArgs{});
        // The callback keeps its own copy of the winnings, as it may run long after this method
        // has returned.
        OpenUIForm(EnumUIForm::CongratulateSweep, UICongratulateSweepParam{won, [won] { GiveAgain(won, true); }});
    }
    // The attempt is granted step by step: the advert must have earned its reward, then
    // EarnBossAttempt must accept one more. If either says no, nothing is saved or shown.
    Task<> WatchAdvert() {
        const AppMetricaDataDto metrica{
            .Screen = "boss_window", .Source = "boss_challenge", .ItemId = "boss_challenge_every_day"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("DailyGift", metrica);
        if (!earned) co_return;
        if (!MemberDataManager::EarnBossAttempt()) co_return;
        // Saved before the reward is shown, so that closing the game on that page doesn't lose an
        // attempt already paid for with an advert.
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        ShowRewards({RewardUtil::GetMaterialReward(EnumMaterial::BossTicketDayRefresh, 1)});
    }
};
REGISTER_FORM(BossChallenge);

// Shows the panel of the chosen giant and hides the others.
class BossInfo final : public Form<> {
    void OnOpen() override {
        // The order has to match the enemy ids counted from First, and there must be a name for
        // each of the Giants, as the loop below reads that many.
        constexpr const char* Panels[] = {"terraxusBoss", "aquivarBoss", "arduronBoss", "boreasBoss", "hizatrisBoss"};
        const int boss = MemberDataManager::getChooseBossEnemyId() - BossChallengeController::First;
        for (int i = 0; i < BossChallengeController::Giants; ++i) {
            Node& panel = Bind<Node>(Panels[i]);
            panel.SetActive(i == boss);
            // Each scroll goes back to its start, so a panel doesn't open where it was left the
            // last time.
            for (auto* scroll : panel.GetAllInChildren<engine::ScrollView>()) scroll->SetOffset({});
        }
    }
};
REGISTER_FORM(BossInfo);

// One line of the odds. The name is the key of a term under "Home/", while the percentage is shown
// as it comes.
class BossChallengeBoxDetailItem final : public ItemView<BossChallengeBoxDetial> {
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtPercentage);
    void OnShow() override {
        txtName.SetTerm("Home/" + Data().Name);
        txtPercentage.SetText(Data().Percentage);
    }
};
REGISTER_ITEM(BossChallengeBoxDetailItem);

class RewardProbabilities final : public Form<OpenBossChallengeBoxDetailParam> {
    UI_NODE(List<BossChallengeBoxDetial>, contentTf);
    UI_NODE(Node, bg);
    UI_NODE(Node, anibg);

    void OnOpen() override {
        contentTf.Show(Param().BossChallengeBoxDetialList);
        // With no odds to list, both backgrounds are hidden too, so no empty frame is left.
        for (Node* back : {&bg, &anibg}) back->SetActive(!Param().BossChallengeBoxDetialList.empty());
    }
};
REGISTER_FORM(RewardProbabilities);

}  // namespace
}  // namespace kelvrax
