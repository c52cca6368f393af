// The settings of a running battle, which waits meanwhile: those of the home, and how skills are cast.
#include "data/player/DragonGuideRecord.h"
#include "data/player/talents/Talents.h"
#include "framework/events/BattleEvents.h"
#include "ui/SettingsForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

constexpr int EntTalent = 1038;
constexpr int ByRange = 1, ByCounter = 2;

class GameSetting final : public SettingsForm {
    UI_NODE(Button, btnResume);
    UI_NODE(Button, btnLevel);
    UI_NODE(Button, rangeModeBtn);
    UI_NODE(Node, rangeActive);
    UI_NODE(Button, counterModeBtn);
    UI_NODE(Node, counterActive);
    UI_NODE(Label, skillCaseModeDetail);
    UI_NODE(Button, switchSkillSlimeBtn);
    UI_NODE(Button, switchSkillDryadBtn);
    UI_NODE(Button, switchSkillDragonBtn);

    void OnInit() override {
        SettingsForm::OnInit();
        Click(btnResume, &GameSetting::OnCloseClick);
        Click(btnLevel, [this] {
            Fire(GameoverEventArgs{});
            Close();
        });
        Click(rangeModeBtn, [this] { SetSkillCastMode(ByRange); });
        Click(counterModeBtn, [this] { SetSkillCastMode(ByCounter); });
        ClickOnce(switchSkillSlimeBtn, [this] {
            Switch(&GameInfoDto::SwitchSkillSlime, !MemberDataManager::GetSwitchSkillSlime(), "switchSkillSlime");
        });
        ClickOnce(switchSkillDryadBtn, [this] {
            if (!MemberDataManager::Talents::Has(EntTalent)) return ShowTip("Please Unlock Ent Talents First");
            Switch(&GameInfoDto::SwitchSkillDryad, !GameInfo::Get().SwitchSkillDryad, "switchSkillDruid");
        });
        ClickOnce(switchSkillDragonBtn, [this] {
            const DragonGuideRecord& dragons = DragonGuide::Get();
            if (!dragons.UnlockDragon || dragons.SelectDragon <= 0)
                return ShowTip("Please Unlock Dragon Talents First");
            Switch(&GameInfoDto::SwitchSkillDragon, !GameInfo::Get().SwitchSkillDragon, "switchSkillDragon");
        });
    }
    void OnOpen() override {
        SettingsForm::OnOpen();
        Fire(PauseEventArgs{});
        ShowSkillCastMode();
        ShowSwitch("skillSlime", MemberDataManager::GetSwitchSkillSlime());
        ShowSwitch("skillDryad", GameInfo::Get().SwitchSkillDryad);
        ShowSwitch("skillDragon", GameInfo::Get().SwitchSkillDragon);
    }
    void OnCloseClick() override {
        Fire(ResumeEventArgs{});
        Close();
    }

    void Switch(bool GameInfoDto::*stored, bool on, const std::string& report) {
        GameInfo::Change([&](GameInfoDto& game) { game.*stored = on; });
        ShowSwitch(stored == &GameInfoDto::SwitchSkillSlime   ? "skillSlime"
                   : stored == &GameInfoDto::SwitchSkillDryad ? "skillDryad"
                                                              : "skillDragon",
                   on);
        Fire(GameChangeSkillCastModeArgs{});
        Report(report + (on ? "_on" : "_off"));
    }

    void SetSkillCastMode(int mode) {
        GameInfo::Change([mode](GameInfoDto& game) { game.SkillCastMode = mode; });
        ShowSkillCastMode();
    }
    void ShowSkillCastMode() {
        const bool counter = MemberDataManager::GetSkillCastMode() == ByCounter;
        rangeActive.SetActive(!counter);
        counterActive.SetActive(counter);
        skillCaseModeDetail.SetTerm(counter ? "Common/Skills auto cast when slime lose HP."
                                            : "Common/Skills auto cast when enemy at 50% slime's attack range.");
        Report(counter ? "skill_cast_mode_counter" : "skill_cast_mode_range");
    }
};
REGISTER_FORM(GameSetting);

}  // namespace
}  // namespace kelvrax
