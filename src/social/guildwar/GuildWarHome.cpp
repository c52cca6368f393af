// The home of the guild war: the war itself, the tree of talents, and the season's places.
#include "data/player/Dots.h"
#include "guild/GuildControl.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarPresets.h"
#include "social/guildwar/GuildWarTalents.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

// Lit while the war is open and the guild's details are known, if either a sign-up or a battle is
// flagged with 1.
const Dot fights("guild.war.fights", [] {
    const auto& guild = GuildControl::Instance().GuildDetail;
    return GuildWarControl::IsOpen() && guild && (guild->guildWarSignUp == 1 || guild->guildWarBattle == 1);
});
const Dot boxes("guild.war.tree.boxes",
                [] { return GuildWarControl::IsOpen() && GuildWarControl::HasGuildWarTalentRewards(); });
const Dot shards("guild.war.tree.shards", [] {
    const auto& guild = GuildControl::Instance().GuildDetail;
    return GuildWarControl::IsOpen() && guild && guild->guildWarCharge == 1;
});

class GuildWarHome final : public Form<> {
    UI_NODE(List<GuildWarSchedule>, signUpView);
    UI_NODE(List<GuildWarSchedule>, battleView);
    UI_NODE(List<GetGuildTalentTreeResp>, talentView);
    UI_NODE(List<GuildWarGroupRankResp>, guildWarRank);
    UI_NODE(Button, btnTree);
    UI_NODE(Button, btnRank);
    UI_NODE(DotView, warTips);
    UI_NODE(DotView, treeTips);

    void OnInit() override {
        Click(btnTree, &GuildWarHome::ShowTree);
        Click(btnRank, &GuildWarHome::ShowPlaces);
        warTips.Follow("guild.war.fights");
        // This path is the stem that the dots for boxes and shards share, whereas the one for the
        // war names a single dot in full.
        treeTips.Follow("guild.war.tree");
    }
    void OnOpen() override {
        SoundExtension::PlayMusic(EnumSound::bgmusic_Arena);
        // ShowTree and ShowPlaces take an empty list to mean that nothing has been loaded, so
        // clearing both makes each opening ask afresh.
        talentView.Clear();
        guildWarRank.Clear();
        Bind<Button>("btnWar").Click();  // whatever was open before
        // OnInit gives btnWar no handler, so the click above does not fill the war's views by
        // itself.
        ShowWar();
        On<RunEventArgs>([this](const RunEventArgs& now) {
            if (now.run == "war") ShowWar();
        });
        Run(GuildWarPresetController::Prepare());
    }
    void OnClose() override { SoundExtension::PlayMusic(EnumSound::bgmusic_home); }

    // Who takes part sees the other guild on the days of battles.
    void ShowWar() {
        const GuildWarDataManage& war = GuildWarDataManage::Instance();
        const auto& season = war.CurrentSeasonInfo;
        signUpView.Clear();
        battleView.Clear();
        // Without a season or its sign-ups both lists stay empty.
        if (!season || !season->signUpCountInfo) return;
        const SignUpCountInfo& signUps = *season->signUpCountInfo;
        // All four conditions must hold. With 9 sign-ups where 10 are needed, the sign-up view
        // stays even on a day of battles.
        const bool fights = war.Round().IsInBattlePeriod() && signUps.signUpNum >= signUps.needSignUpNum &&
                            signUps.joined && season->guildJoinFlag == 1;
        signUpView.GetNode().SetActive(!fights);
        battleView.GetNode().SetActive(fights);
        (fights ? battleView : signUpView).Add(*season);
    }

    // Asks the server at each click. If that fails, a tree shown earlier stays; with none to show,
    // the form goes back to the war.
    Task<> ShowTree() {
        const bool isKnown = co_await GuildWarTalentController::ReqGetGuildTalentTree();
        if (!isKnown && talentView.Count() == 0) Bind<Button>("btnWar").Click();
        if (!isKnown) co_return;
        // Cleared only after the answer, so the old tree stays in sight during the wait. The next
        // line relies on a true answer having left the tree in GuildWarDataManage.
        talentView.Clear();
        talentView.Add(*GuildWarDataManage::Instance().GuildTalentTreeData);
    }

    // Asked for until it is known, then it stays as it is.
    Task<> ShowPlaces() {
        if (guildWarRank.Count() > 0) co_return;
        const GuildWarAsk::Rank ask{GuildWarControl::Own().channel, std::to_string(GuildControl::GuildId())};
        const auto places = co_await Ask(GuildWarApi::GetGuildWarRank(ask));
        // The count is checked again after the wait: two quick clicks can both ask, and only the
        // first answer may be added.
        if (places && guildWarRank.Count() == 0) guildWarRank.Add(*places);
    }
};
REGISTER_FORM(GuildWarHome);

}  // namespace
}  // namespace kelvrax
