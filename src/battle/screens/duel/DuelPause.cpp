// The pause of a duel: both sides wait. Sound, music, and how the player's own slimes cast.
#include "battle/duel/Duel.h"
#include "data/EnumSound.h"
#include "data/player/GameInfo.h"
#include "framework/AppMetricaUtility.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

struct CastWay {
    const char *node, *term, *name;
};
constexpr CastWay CastWays[] = {  // by EnumSkillCastMode
    {"toggleSkillManual", "Common/Tap skill icon to cast manually.", "manual"},
    {"toggleSkillRange", "Common/Skills auto cast when enemy at 50% slime's attack range.", "range"},
    {"toggleSkillCounter", "Common/Skills auto cast when slime lose HP.", "counter"}};

class PvpGameSetting final : public Form<Ref<Duel>> {
    UI_NODE(Button, buttonSound);
    UI_NODE(Button, buttonMusic);
    UI_NODE(Button, buttonLeave);
    UI_NODE(Button, buttonResume);
    UI_NODE(Button, buttonClose);
    UI_NODE(Button, buttonMask);
    UI_NODE(Label, textSkillDetail);

    void OnInit() override {
        ClickOnce(buttonSound, [this] { Flip("Sound", &GameInfoDto::SoundController); });
        ClickOnce(buttonMusic, [this] { Flip("Music", &GameInfoDto::MusicController); });
        for (int way = 0; way < static_cast<int>(std::size(CastWays)); ++way)
            Click(Bind<Button>(CastWays[way].node), [this, way] { Cast(way); });
        for (Button* back : {&buttonResume, &buttonClose, &buttonMask}) Click(*back, &PvpGameSetting::OnCloseClick);
        Click(buttonLeave, [this] {
            const Ref<Duel> duel = Param();
            Close();
            if (duel) duel->Gameover(EnumGameOverType::Leave);
        });
    }
    void OnOpen() override {
        if (Param()) Param()->Pause();
        ShowSwitch("Sound", GameInfo::Get().SoundController);
        ShowSwitch("Music", GameInfo::Get().MusicController);
        ShowCasting();
    }
    void OnCloseClick() override {
        if (Param()) Param()->Resume();
        Close();
    }

    bool IsWar() const { return Param() && Param()->Mode() == GameMode::GuildWar; }
    std::string Name(const char* what) const { return (IsWar() ? "GuildWar" : "Pvp") + std::string(what); }
    void ShowSwitch(const std::string& which, bool on) {
        Bind<Node>("toggle" + which + "Open").SetActive(on);
        Bind<Node>("toggle" + which + "Close").SetActive(!on);
    }
    void Flip(const std::string& which, bool GameInfoDto::*stored) {
        GameInfo::Change([stored](GameInfoDto& game) { game.*stored = !(game.*stored); });
        const bool on = GameInfo::Get().*stored, music = stored == &GameInfoDto::MusicController;
        ShowSwitch(which, on);
        if (music) on ? void(SoundExtension::ResumeMusic()) : SoundExtension::StopMusic();
        if (!music && !on) SoundExtension::StopHums();
        ReportEvent(Name("GameSetting"), {{"action", std::string(music ? "music" : "sound") + (on ? "_on" : "_off")}});
    }

    // By hand, the way that was chosen before is kept for the next time.
    void Cast(int way) {
        GameInfo::Change([way](GameInfoDto& game) {
            game.SwitchSkillSlime = way != 0;
            if (way != 0) game.SkillCastMode = way;
        });
        Fire(GameChangeSkillCastModeArgs{});
        ShowCasting();
        ReportEvent(Name("GameSettings"),
                    {{"action", (IsWar() ? "" : "skill_cast_mode_") + std::string(CastWays[way].name)}});
    }
    void ShowCasting() {
        const int now = MemberDataManager::GetSwitchSkillSlime() ? MemberDataManager::GetSkillCastMode() : 0;
        for (int way = 0; way < static_cast<int>(std::size(CastWays)); ++way)
            Markup::SetOn(Bind<Node>(CastWays[way].node), way == now);
        textSkillDetail.SetTerm(CastWays[std::clamp(now, 0, 2)].term);
    }
};
REGISTER_FORM(PvpGameSetting);

}  // namespace
}  // namespace kelvrax
