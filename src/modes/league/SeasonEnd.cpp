// How the season ended for the player: a level up, down, or the same one, and what it has brought.
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/League.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/guide/Say.h"
#include "ui/params/HomeParams.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

class SeasonEnd final : public Form<UILeagueUpgradeParam> {
    UI_NODE(Node, levelIcon);
    UI_NODE(Label, levelText);
    UI_NODE(List<RewardsDto>, rewardList);
    UI_NODE(Button, claimBtn);
    UI_NODE(Node, claimHand);

    struct Ending {
        EnumSound sound;
        int before;                           // the level that is left: so many above the new one
        float newLevel, rewards, claimsFrom;  // thirtieths of a second from now
    };
    // The id of the form's row picks sound, old level and timing, so one class serves the
    // different endings. Whatever is neither Promotion nor Relegation counts as staying.
    Ending How() const {
        if (Row().id == static_cast<int>(EnumUIForm::Promotion)) return {EnumSound::tf_Promotion, -1, 35, 45, 50};
        if (Row().id == static_cast<int>(EnumUIForm::Relegation)) return {EnumSound::tf_Relegation, 1, 28, 40, 45};
        return {EnumSound::tf_Replace, 0, 15, 23, 30};
    }

    void OnInit() override {
        Click(claimBtn, [this] {
            // The league page may be gone by now, hence the test.
            if (League* page = Param().league.Get()) page->RefreshUI();
            Close("get");
        });
    }
    void OnOpen() override {
        const auto [sound, before, newLevel, rewards, claimsFrom] = How();
        const RankEnum now = Param().RankLevel;
        PlaySound(sound);
        // Both are filled or shown by later steps, so what an earlier opening left has to go
        // first.
        rewardList.Clear();
        claimHand.SetActive(false);
        // After a promotion before is -1, so the level below is shown until the newLevel step
        // swaps in the real one.
        ShowLevel(before < 0 ? ChampionDefinitions::Below(now) : before > 0 ? ChampionDefinitions::Above(now) : now);
        // For a promotion the level changes after 35/30, about 1.17 seconds, the rewards come at
        // 1.5 and the claim button with the guide at about 1.67.
        RevealInSteps(*this, {{1, "titleText"},
                              {1, "levelText"},
                              {newLevel, "rewardText", [this, now] { ShowLevel(now); }},
                              {rewards, "", [this] { rewardList.Show(Param().RewardsDtos); }},
                              {claimsFrom, "claimBtn", [this] { Run(TellWhatNext()); }}});
    }

    void ShowLevel(RankEnum level) {
        ChampionDefinitions::ShowRankIcon(levelIcon, level);
        ChampionDefinitions::ShowLevelName(levelText, level);
    }

    // Once, in the first season.
    Task<> TellWhatNext() {
        const auto steps = ChampionDataManager::GetLeagueGuideStepRecord();
        // Without the record the routine ends here and the hand stays hidden.
        if (std::ranges::find(steps, "League6") == steps.end()) co_return;
        // Removed before the wait, so the speech doesn't come again if the form closes in the
        // middle of it.
        ChampionDataManager::RemoveMemberGuideStepRecord("League6");
        UIGuideParam next{.ModelEnum = "League",
                          .Text = "The next league will be based on new league level. Get ready for the challenge!",
                          .SlimeExpression = 2,
                          .TextWidthEnum = "LeagueNine",
                          .TEXT_WIDTH = 750};
        co_await Say(std::move(next));
        claimHand.SetActive(true);
    }
};
REGISTER_FORM(SeasonEnd);

}  // namespace
}  // namespace kelvrax
