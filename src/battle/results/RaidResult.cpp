// What a raid has come to: the damage of this battle, and all that the player has done to the bosses of the week.
#include "battle/results/ResultForm.h"
#include "framework/ProcedureData.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/guild/RaidRecords.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// Shows the server's answer to a saved raid battle, which is the form's parameter, and leads back
// to the guild by way of a scene change.
class GuildRaidGameOverSuccess final : public Form<SaveRaidInfoRespDto> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnMaskClose);
    UI_NODE(Node, imgLevel);
    UI_NODE(Label, txtLevelName);
    UI_NODE(Label, txtDamage);
    UI_NODE(Label, txtTotalDamage);

    void OnInit() override {
        for (Button* close : {&btnClose, &btnMaskClose}) Click(*close, &GuildRaidGameOverSuccess::OnCloseClick);
    }
    void OnOpen() override {
        // The speed chosen for the battle would otherwise go on here and in the scene after it.
        engine::Clock::SetSpeed(1);
        PlaySound(EnumSound::tf_GuildRaid_victory);
        // The raid level is first turned into the level of a rank; picture and name both come from
        // that, so they can't disagree.
        const int level = GuildDefinitions::GetRankIcon(Param().raidLevel);
        Markup::Set(imgLevel, "src", fmt::format("raid.{}", level));
        txtLevelName.SetTerm("Guild/" + GuildDefinitions::GetNameByLevel(level));
        ShowTeam(*this, ProcedureData::Get().FightTowerIdList);
        txtDamage.SetText(NumberUtil::Short(static_cast<double>(Param().currentDamage)));
        txtTotalDamage.SetText(NumberUtil::Short(static_cast<double>(Param().memberTotalDamage)));
        // Steps are frames from the opening. The rank comes first and is the only part that grows;
        // the close button comes last, at 40, after the damage and the tip.
        RevealInSteps(*this, {{.frames = 8, .id = "imgLevel", .grows = true},
                              {10, "txtLevelName"},
                              {15, "damageGroup"},
                              {20, "totalGroup"},
                              {30, "tapTip"},
                              {40, "btnClose"}});
    }
    void OnCloseClick() override {
        constexpr int GuildHome = 800;
        // The callback captures nothing of the form, so closing it first does no harm. The scene
        // change is fired before the save.
        Close();
        CATransition::Show([] {
            Fire(ChangeSceneEventArgs{.SceneId = GuildHome, .CurrentWorldId = 1});
            BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        });
    }
};
REGISTER_FORM(GuildRaidGameOverSuccess);

}  // namespace
}  // namespace kelvrax
