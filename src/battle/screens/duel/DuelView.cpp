// What lies over a duel: both players with the enemies before their walls, the clock, the weather, and the skills of
// both teams, of which the player casts only their own.
#include "battle/controls/GameSkillCastControl.h"
#include "battle/duel/Duel.h"
#include "battle/duel/DuelWaves.h"
#include "battle/duel/GuildWarPointUtil.h"
#include "battle/screens/GameSceneBtn.h"
#include "battle/shown/TimeMeter.h"
#include "data/EnumSound.h"
#include "data/player/GameInfo.h"
#include "engine/app/Scene.h"
#include "framework/AppMetricaUtility.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

constexpr float DuelSpeed = 1.5f;

class PvpGameSceneView final : public Form<Ref<Duel>> {
public:
    void OnUpdate(FrameTime) override {
        const Duel* duel = Param().Get();
        if (!duel) return;
        timeMeter.SetLeftSec(duel->Clock().Runs() || duel->IsGameOver() ? duel->Clock().Left() : duel->Clock().Limit());
        for (int i = 0; i < 2; ++i) {
            const DuelSide& side = i == 0 ? duel->Attacker() : duel->Defender();
            const int now = static_cast<int>(side.Waves().CurrentWaveEnemyControl().Enemies().size());
            if (std::exchange(enemies_[i], now) != now) Of<Label>("combatText", side).SetText(std::to_string(now));
        }
    }

private:
    UI_NODE(Button, btnSetting);
    UI_NODE(Button, switchSkillSlimeBtn);
    UI_NODE(Node, skillSlimeOpen);
    UI_NODE(Node, skillSlimeClose);
    UI_NODE(PvpTimeMeter, timeMeter);
    UI_NODE(SkillRow, gameSceneBtnAttacker);
    UI_NODE(SkillRow, gameSceneBtnDefender);

    template <class T>
    T& Of(const std::string& part, const DuelSide& side) {
        return Bind<T>(part + side.BattleAreaName());
    }

    void OnInit() override {
        Click(btnSetting, [this] {
            if (Param()) OpenUIForm(Param()->GetForms().pause, Param());
        });
        ClickOnce(switchSkillSlimeBtn, [this] {
            GameInfo::Change([](GameInfoDto& game) { game.SwitchSkillSlime = !game.SwitchSkillSlime; });
            Fire(GameChangeSkillCastModeArgs{});
            const char* const action =
                GameInfo::Get().SwitchSkillSlime ? "switchSkillSlime_on" : "switchSkillSlime_off";
            if (Param() && Param()->Mode() == GameMode::GuildWar)
                ReportEvent("GuildWarGameSceneView", {{"action", action}});
        });
        if (auto* weather = Find<Button>("ButtonWeather"))
            Click(*weather, [this] {
                OpenUIForm(Param()->Mode() == GameMode::Pvp ? EnumUIForm::PVPWeather : EnumUIForm::GuildWarWeather);
            });
    }
    void OnOpen() override {
        const Duel& duel = *Param();
        engine::Clock::SetSpeed(DuelSpeed);
        SoundExtension::PlayMusic(EnumSound::bgmusic_jbs);
        timeMeter.SetTotalTime(duel.Clock().Limit());
        enemies_[0] = enemies_[1] = -1;
        gameSceneBtnAttacker.Show(duel.Attacker().Casts().Casts());
        gameSceneBtnDefender.Show(duel.Defender().Casts().Casts(), false);  // nobody calls his allies
        gameSceneBtnDefender.GetNode().SetTouchable(false);
        for (const DuelSide* side : {&duel.Attacker(), &duel.Defender()})
            if (const FightPlayerInfoDto* player = duel.Config().Player(side->Owner().Data().presetMode))
                ShowFighter(*side, *player);
        ShowWeather(std::string(rec::NameOf(duel.Weather())));
        ShowCasting();
        On<GameChangeSkillCastModeArgs>([this](const auto&) { ShowCasting(); });
    }
    void ShowFighter(const DuelSide& side, const FightPlayerInfoDto& player) {
        ShowHead(Of<Node>("imgHead", side), player.Head());
        ShowName(Of<Label>("nameText", side), player.name, player.NickColor);
        const bool isWar = Param()->Mode() == GameMode::GuildWar;
        Of<Label>("pointText", side)
            .SetText(isWar ? GuildWarPointUtil::Format(player.curPoint)
                           : NumberUtil::coverNegativeNumber(player.curPoint));
        if (isWar) ShowEmblem(Of<Node>("emblemItem", side), &Of<Node>("emblemDesign", side), player.guildLogo);
    }
    void ShowCasting() {
        const bool byThemselves = MemberDataManager::GetSwitchSkillSlime();
        skillSlimeOpen.SetActive(byThemselves);
        skillSlimeClose.SetActive(!byThemselves);
    }
    void ShowWeather(std::string name) {  // over the field, where it goes with its place, and as an icon
        if (engine::Markup::Game().Has("Duel" + name))
            engine::Scene::Root().Add(engine::Markup::Game().Make("Duel" + name));
        name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
        if (Node* icon = Find<Node>("ImageWeather")) Markup::Set(*icon, "src", "weather." + name);
    }

    int enemies_[2]{-1, -1};  // shown
};
REGISTER_FORM(PvpGameSceneView);

}  // namespace
}  // namespace kelvrax
