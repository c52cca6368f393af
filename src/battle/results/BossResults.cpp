// What a battle of the boss challenge ends with: the giant is dead, some of its bars broke, or none did. The first two
// show what was won, which an advert brings once more.
#include "battle/modes/BossLevelControl.h"
#include "battle/results/BattleLoot.h"
#include "battle/results/BossRecords.h"
#include "battle/results/ClaimAgain.h"
#include "battle/results/ResultForm.h"
#include "data/EnumMaterial.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/rewards/RewardUtil.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// Tells the statistics first and then leaves the battle. If the level is gone or of another kind,
// the time left is reported as 0.
void LeaveGiant(const ModeResult& result, const std::string& rewards) {
    const auto* level = dynamic_cast<BossLevelControl*>(result.level.Get());
    BossRecords::TellEnd(rewards, level ? level->allTime : 0);
    LeaveForHome(1, false);
}

// The common part of victory and partial success; the derived forms only fill in how it went. Loot
// and report text are read from the level once, on opening, and kept in loot_ and report_, so the
// advert repeats exactly what was shown. Both buttons end in GoHome, which reports the battle and
// closes the form.
class GiantResult : public ResultForm<ModeResult> {
protected:
    virtual void ShowHow(BossLevelControl& level) = 0;  // it went

    UI_NODE(Label, winObj);
    UI_NODE(Label, completeTime);

private:
    UI_NODE(Button, btnGet);
    UI_NODE(Button, btnGet2);

    void OnInit() override {
        Click(btnGet, &GiantResult::GoHome);
        Click(btnGet2, &GiantResult::Double);
    }
    void OnOpen() override {
        Begin(EnumSound::tf_victory);
        auto* level = dynamic_cast<BossLevelControl*>(Param().level.Get());
        // Without its level there is nothing to show, so the player goes straight home; the report
        // then has empty rewards.
        if (!level) return GoHome();
        ShowTeam(*this, level->Team().TowerIdList());
        ShowHow(*level);
        loot_ = LootOf(*level);
        report_ = level->RewardText();
        OfferAgain(*this, !loot_.empty());
        RevealInSteps(*this, {{2, "winObj"}, {2, "completeTimeObj"}, {18, "rewardsObj"}, {60, "getLayout"}});
        Run(ShowLoot(26, loot_));
    }
    void OnCloseClick() override {}  // there is no way back into the battle

    // Changes a copy of what was won, so the level's own tally stays as it is. The coins are
    // replaced by those in the purse, which makes the purse the only source for gold here.
    static std::vector<RewardsDto> LootOf(BossLevelControl& level) {
        BattleRewardItem won = level.Won();
        won.CoinNum = level.Purse().CoinNum;
        std::vector<RewardsDto> loot = ToRewards(won);
        for (RewardsDto& reward : loot)
            if (reward.PropCategory == "Material") reward.UniqCode = level.DropUniqCode();
        // The comparison serves as an index: with coins the gems go in at position 1, behind the
        // first entry, and without coins at position 0.
        if (level.DiamondNum > 0)
            loot.insert(loot.begin() + (won.CoinNum > 0),
                        RewardUtil::GetMaterialReward(EnumMaterial::gem, level.DiamondNum));
        return loot;
    }

    void GoHome() {
        LeaveGiant(Param(), report_);
        Close();
    }
    Task<> Double() {
        // If the advert wasn't watched to its end, the form stays open and nothing is given; the
        // player can still go home with the normal loot. Otherwise the second share is given
        // before GoHome closes the form.
        const bool earned = co_await WatchForAgain();
        if (!earned) co_return;
        GiveAgain(loot_);
        GoHome();
    }

    std::vector<RewardsDto> loot_;
    std::string report_;
};

class BossGameOverSuccess final : public GiantResult {
    UI_NODE(Node, timebg1);
    UI_NODE(Node, timebg2);

    void ShowHow(BossLevelControl& level) override {
        const std::int64_t time = level.KillTime();
        // The kill is recorded before this form opens, so a new best time equals the record
        // instead of beating it. If the old record was 42000 and this kill took 41500, the getter
        // already returns 41500; a strict comparison would never show a record.
        const bool record = time <= MemberDataManager::getBossKillRecord(level.Boss());  // which already holds this one
        winObj.SetTerm(record ? "Game/NEW RECORD" : "Game/VICTORY");
        timebg1.SetActive(record);
        timebg2.SetActive(!record);
        // Milliseconds become seconds and a padded rest: 83045 is shown as 83"045.
        completeTime.SetText(fmt::format("<size=60>{}</size>\"<size=48>{:03}</size>", time / 1000, time % 1000));
        RevealInSteps(*this, {{10, "guangdianAnim"}, {17, "starAnim"}});
    }
};
REGISTER_FORM(BossGameOverSuccess);

class BossGameOverDefeat final : public GiantResult {
    void ShowHow(BossLevelControl& level) override {
        // Shows how far the fight got as a fraction, such as 3/5, in the place where a victory
        // shows its time.
        completeTime.SetText(fmt::format("{}/{}", level.XuetiaoNum, level.Bars()));
    }
};
REGISTER_FORM(BossGameOverDefeat);

// Stands apart from GiantResult because there is no loot to show or to double. The button and the
// general way of closing share OnCloseClick, so the end is reported whichever one the player uses.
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
        LeaveGiant(Param(), "");
        Close();
    }
};
REGISTER_FORM(BossGameOverFail);

}  // namespace
}  // namespace kelvrax
