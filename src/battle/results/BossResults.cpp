// What a battle of the boss challenge ends with: the giant is dead, some of its bars broke, or none did. The first two
// show what was won, which an advert brings once more.
#include "battle/modes/BossLevelControl.h"
#include "battle/results/BattleLoot.h"
#include "battle/results/BossRecords.h"
#include "battle/results/ResultForm.h"
#include "battle/results/ResultReport.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "store/AppLovinUtility.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

void LeaveGiant(const std::string& rewards) {
    BossRecords::TellEnd(rewards);
    LeaveForHome(1, false);
}

class GiantResult : public ResultForm<ModeResult> {
protected:
    virtual void ShowHow(BossLevelControl& level) = 0;  // it went

    UI_NODE(Label, winObj);
    UI_NODE(Label, completeTime);

private:
    UI_NODE(Button, btnGet);
    UI_NODE(Button, btnGet2);
    UI_NODE(Node, adIcon);
    UI_NODE(Node, adTicketIcon);

    void OnInit() override {
        Click(btnGet, &GiantResult::GoHome);
        Click(btnGet2, &GiantResult::Double);
    }
    void OnOpen() override {
        Begin(EnumSound::tf_victory);
        auto* level = dynamic_cast<BossLevelControl*>(Param().level.Get());
        if (!level) return GoHome();
        ShowTeam(level);
        ShowHow(*level);
        loot_ = LootOf(*level);
        report_ = fmt::format("soft:{}{}{}", level->Purse().CoinNum,
                              level->DiamondNum > 0 ? fmt::format("/hard:{}", level->DiamondNum) : "",
                              LootReport(level->Won()));
        dropCode_ = level->DropUniqCode();
        // Who plays without adverts has no reason to leave without the rest, and where there is nothing nobody watches.
        const bool free = GameInfo::Get().HaveRemoveAdsGoods, ticket = MaterialDataManager::HasAdTicketMaterial();
        btnGet.GetNode().SetActive(!free || loot_.empty());
        btnGet2.GetNode().SetActive(!loot_.empty());
        adIcon.SetActive(!free && !ticket);
        adTicketIcon.SetActive(!free && ticket);
        RevealInSteps(*this, {{2, "winObj"}, {2, "completeTimeObj"}, {18, "rewardsObj"}, {60, "getLayout"}});
        Run(ShowLoot(26, loot_));
    }
    void OnCloseClick() override {}  // there is no way back into the battle

    static std::vector<RewardsDto> LootOf(BossLevelControl& level) {
        BattleRewardItem won = level.Won();
        won.CoinNum = level.Purse().CoinNum;
        std::vector<RewardsDto> loot = ToRewards(won);
        if (level.DiamondNum > 0)
            loot.insert(loot.begin() + (won.CoinNum > 0),
                        RewardUtil::GetMaterialReward(EnumMaterial::gem, level.DiamondNum));
        return loot;
    }

    void GoHome() {
        Close();
        LeaveGiant(report_);
    }
    Task<> Double() {
        const AppMetricaDataDto metrica{
            .Screen = "boss_window", .Source = "boss_challenge", .ItemId = "boss_challenge_every_day"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("BossChallenge", metrica);
        if (!earned) co_return;
        const char* action = earned.SuccessType == MaxAdRewardSuccessType::RemoveAds ? "get" : "ad";
        GiveAgain({action, "boss_window", "boss_challenge", "boss_challenge_ad", "material"});
        GoHome();
    }

    // Today's limits count only what was given.
    void GiveAgain(const AppMetricaDataDto& from) const {
        const std::string key = "boss.challenge.DiamondGet2";
        std::vector<RewardsDto> again = loot_;
        for (RewardsDto& reward : again)
            if (reward.PropCategory == "Material" && !dropCode_.empty()) reward.UniqCode = dropCode_ + ".DoubleClaim";
        DBComponent::Transaction([&] {
            MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(again,
                                                                            MaterialDailyLimitSource::BossChallenge);
            Grant grant(from, fmt::format("{}.{}.", key, KeyValueDataManager::GetAndIncrease(key)));
            grant.Add(std::move(again));
            grant.Commit();
        });
    }

    std::vector<RewardsDto> loot_;
    std::string report_, dropCode_;
};

class BossGameOverSuccess final : public GiantResult {
    UI_NODE(Node, timebg1);
    UI_NODE(Node, timebg2);

    void ShowHow(BossLevelControl& level) override {
        const std::int64_t time = level.KillTime();
        const bool record = time <= MemberDataManager::getBossKillRecord(level.Boss());  // which already holds this one
        winObj.SetTerm(record ? "Game/NEW RECORD" : "Game/VICTORY");
        timebg1.SetActive(record);
        timebg2.SetActive(!record);
        completeTime.SetText(fmt::format("<size=60>{}</size>’’<size=48>{:03}</size>", time / 1000, time % 1000));
        RevealInSteps(*this, {{10, "guangdianAnim"}, {17, "starAnim"}});
    }
};
REGISTER_FORM(BossGameOverSuccess);

class BossGameOverDefeat final : public GiantResult {
    void ShowHow(BossLevelControl& level) override {
        completeTime.SetText(fmt::format("{}/{}", level.XuetiaoNum, level.Bars()));
    }
};
REGISTER_FORM(BossGameOverDefeat);

class BossGameOverFail final : public Form<ModeResult> {
    UI_NODE(Button, btnLeavel);
    UI_NODE(Node, boss);

    void OnInit() override { Click(btnLeavel, &BossGameOverFail::OnCloseClick); }
    void OnOpen() override {
        engine::Clock::SetSpeed(1);
        PlaySound(EnumSound::tf_defeat);
        if (auto* level = dynamic_cast<BossLevelControl*>(Param().level.Get()))
            Markup::Set(boss, "src", "foe.Boss" + GetData<DataEnemy>().GetEnemyData(level->Boss())->NameId);
        RevealInSteps(*this, {{1, "titleText"}, {17, "tapObj"}});
    }
    void OnCloseClick() override {
        Close();
        LeaveGiant("");
    }
};
REGISTER_FORM(BossGameOverFail);

}  // namespace
}  // namespace kelvrax
