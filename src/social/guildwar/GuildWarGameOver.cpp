// How a battle of the guild war ended: the player's guild, and the points of both.
#include "battle/duel/GuildWarPointUtil.h"
#include "battle/screens/duel/DuelScore.h"
#include "data/EnumSound.h"
#include "engine/motion/Tween.h"
#include "framework/events/NavigationEvents.h"
#include "guild/GuildControl.h"
#include "net/guild/GuildWarApi.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// The scene to go to after closing; GuildWarDuel::Home() names the same number.
constexpr int GuildHome = 800;

class GuildWarGameOver final : public Form<GuildWarUpdateBattleResultResp> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, tabBtn);
    UI_NODE(Node, tapTip);
    UI_NODE(Node, winTitleGroup);
    UI_NODE(Node, loseTitleGroup);
    UI_NODE(Node, resultAnimation);
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, emblemDesign);
    UI_NODE(Label, guildName);

    const DuelScore score_{*this, GuildWarPointUtil::Format};

    // Any result other than 1 is shown as a defeat. The player is the attacker on this form, so a
    // win is the attacker's win.
    bool Won() const { return Param().battleResult == 1; }
    // Each side has its own field in the answer: the delta belongs to the attacker, the award to
    // the defender.
    double Change(bool attacks) const {
        return attacks ? Param().guildWarWarPointsDelta : Param().defenderWarPointAwarded;
    }
    // A good try brings a point, too. Where nothing changes, the winner gains it.
    bool Gains(bool attacks) const { return Change(attacks) == 0 ? attacks == Won() : Change(attacks) > 0; }

    void OnInit() override {
        Click(btnClose, &GuildWarGameOver::OnCloseClick);
        Click(tabBtn, &GuildWarGameOver::OnCloseClick);
    }
    void OnOpen() override {
        SoundExtension::PlaySound(Won() ? EnumSound::tf_GuildWarVictory : EnumSound::tf_GuildWarDefeat);
        winTitleGroup.SetActive(Won());
        loseTitleGroup.SetActive(!Won());
        resultAnimation.SetActive(Won());
        const GuildDetailDto guild = GuildControl::Instance().GuildDetail.value_or(GuildDetailDto{});
        guildName.SetPlain(guild.name);
        ShowEmblem(emblemItem, &emblemDesign, guild.logo);
        for (const FightPlayerInfoDto& player : Param().PlayerInfo) {
            const bool attacks = player.presetMode == PresetMode::Attack;
            const std::string side = attacks ? "attacker" : "defender";
            // The ground of the loser lies under the side that did not win: after a win true !=
            // true leaves the attacker's off, and false != true lights the defender's.
            Bind<Node>(side + "LoseBg").SetActive(attacks != Won());
            score_.Show(side, player);
            // The change starts at 0 but already has its direction; CountPoints brings the real
            // amount at the end of Reveal.
            score_.ShowChange(side, 0, Gains(attacks));
        }
        Run(Reveal());
    }
    // The scene changes from within the transition, after the form has been closed, so the
    // callback captures nothing of the form.
    void OnCloseClick() override {
        Close();
        CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = GuildHome}); });
    }

    // Runs in real time like the waits in Reveal, so that fades and waits keep in step whatever
    // the game's own time does.
    void FadeIn(Node& node, float seconds) {
        engine::Tween::Fade(node, 1, seconds).SetEase(engine::Ease::OutCubic).SetRealTime();
    }
    // In frames of 1/30 s: the title comes at 0, names, emblem and heads at 5, the changes at 20,
    // the counting at 24, the tab button and the tip at 30, and the close button at 31. A new
    // duration shifts all that follows it.
    Task<> Reveal() {
        constexpr float Frame = 1 / 30.f, Quick = 5 * Frame, Slow = 4 * Frame;
        static constexpr const char* Later[] = {
            "guildNameGroup",    "guildEmblemGroup",          "attackerHeadGroup",
            "defenderHeadGroup", "attackerNameAndPointGroup", "defenderNameAndPointGroup"};
        static constexpr const char* Last[] = {"attackerAddGroup", "defenderAddGroup"};
        // Both buttons lead to OnCloseClick, so they stay away until the points have been counted.
        for (Node* hidden : {&btnClose.GetNode(), &tabBtn.GetNode(), &tapTip}) hidden->SetActive(false);
        for (const char* group : Later) Bind<Node>(group).SetAlpha(0);
        // The changes start at 3.3 times their size and shrink to 1 while they fade in.
        for (const char* group : Last) {
            Bind<Node>(group).SetAlpha(0);
            Bind<Node>(group).SetScale(3.3f);
        }
        // The other title needs no fade, as OnOpen has switched it off.
        Node& title = Won() ? winTitleGroup : loseTitleGroup;
        title.SetAlpha(0);
        FadeIn(title, Quick);
        resultAnimation.SetScale(0.4f);
        engine::Tween::Scale(resultAnimation, 1, Quick).SetRealTime();
        co_await engine::RealSeconds(Quick);
        for (const char* group : Later) FadeIn(Bind<Node>(group), Quick);
        co_await engine::RealSeconds(15 * Frame);
        for (const char* group : Last) {
            FadeIn(Bind<Node>(group), Slow);
            engine::Tween::Scale(Bind<Node>(group), 1, Slow).SetEase(engine::Ease::OutCubic).SetRealTime();
        }
        co_await engine::RealSeconds(Slow);
        CountPoints(Quick);
        co_await engine::RealSeconds(6 * Frame);
        for (Node* shown : {&tabBtn.GetNode(), &tapTip}) shown->SetActive(true);
        co_await engine::RealSeconds(Frame);
        btnClose.GetNode().SetActive(true);
    }
    void CountPoints(float seconds) {
        const GuildWarUpdateBattleResultResp& result = Param();
        const auto* own = DuelScore::Find(result.PlayerInfo, PresetMode::Attack);
        const auto* rival = DuelScore::Find(result.PlayerInfo, PresetMode::Defense);
        // If either player is missing neither side is counted, and the changes stay at the 0 from
        // OnOpen.
        if (!own || !rival) return;
        // The attacker's new total comes from the server. The defender's is worked out from the
        // points before the battle and the award, which is why the duel has to put
        // DefenderCurrentWarPoint into the answer.
        score_.Count("attacker", own->curPoint, result.currentGuildWarPointsAfterUpdate, Change(true), Gains(true),
                     seconds);
        score_.Count("defender", rival->curPoint, result.DefenderCurrentWarPoint + Change(false), Change(false),
                     Gains(false), seconds);
    }
};
REGISTER_FORM(GuildWarGameOver);

}  // namespace
}  // namespace kelvrax
