// How an arena battle ended: the points of both, as they change.
#include "battle/screens/duel/DuelScore.h"
#include "data/EnumSound.h"
#include "data/player/slimes/Slimes.h"
#include "engine/motion/Puppet.h"
#include "engine/motion/Tween.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/NumberUtil.h"
#include "net/ArenaApi.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

constexpr int ArenaHome = 900;

class PvpGameOver final : public Form<UpdateBattleResultResp> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, tabBtn);
    UI_NODE(Node, winTitle);
    UI_NODE(Node, loseTitle);
    UI_NODE(Node, resultAnim);
    UI_NODE(engine::Puppet, hero1);

    const DuelScore score_{*this,
                           [](double points) { return NumberUtil::coverNegativeNumber(std::nearbyint(points)); }};

    bool Won() const {
        const UpdateBattleResultResp& result = Param();
        return result.battleResult ? *result.battleResult == 1 : result.attackerPointsChange > 0;
    }
    const FightPlayerInfoDto* Player(PresetMode mode) const { return DuelScore::Find(Param().PlayerInfo, mode); }

    void OnInit() override {
        Click(btnClose, &PvpGameOver::OnCloseClick);
        Click(tabBtn, &PvpGameOver::OnCloseClick);
    }
    void OnOpen() override {
        SoundExtension::PlaySound(Won() ? EnumSound::tf_ArenaVictory : EnumSound::tf_ArenaDefeat);
        winTitle.SetActive(Won());
        loseTitle.SetActive(!Won());
        resultAnim.SetActive(Won());
        hero1.Play(Won() ? "idle" : "lose", true);
        if (const TowerDataDto* own = MemberDataManager::GetEquipSlime())
            hero1.SetSprite(engine::Sprites::Find(PictureOfSlime(own->TowerId, own->SkinId)));
        for (const auto& [side, mode] : {std::pair("attacker", PresetMode::Attack), {"defender", PresetMode::Defense}})
            if (const FightPlayerInfoDto* player = Player(mode)) {
                score_.Show(side, *player);
                score_.ShowChange(side, 0, (mode == PresetMode::Attack) == Won());
            }
        Run(Reveal());
    }
    void OnCloseClick() override {
        Close();
        CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = ArenaHome}); });
    }

    template <class Change>
    void Both(const char* part, Change change) {
        for (const std::string side : {"attacker", "defender"}) change(Bind<Node>(side + part));
    }

    Task<> Reveal() {
        constexpr float Quick = 1 / 30.f, Slow = 4 / 30.f;
        const auto fade = [](float seconds) {
            return [seconds](Node& node) { engine::Tween::Fade(node, 1, seconds).SetRealTime(); };
        };
        for (Button* out : {&btnClose, &tabBtn}) out->GetNode().SetActive(false);
        for (const char* part : {"HeadGroup", "NameAndPointGroup", "AddGroup"})
            Both(part, [](Node& node) { node.SetAlpha(0); });
        Both("AddGroup", [](Node& node) { node.SetScale(3.3f); });
        co_await engine::RealSeconds(13 * Quick);
        Both("HeadGroup", fade(Quick));
        co_await engine::RealSeconds(6 * Quick);
        Both("NameAndPointGroup", fade(Quick));
        co_await engine::RealSeconds(Quick);
        Both("AddGroup", fade(Slow));
        Both("AddGroup", [](Node& node) { engine::Tween::Scale(node, 1, Slow).SetRealTime(); });
        co_await engine::RealSeconds(4 * Quick);
        CountPoints();
        co_await engine::RealSeconds(6 * Quick);
        for (Button* out : {&btnClose, &tabBtn}) out->GetNode().SetActive(true);
    }

    void CountPoints() {
        const FightPlayerInfoDto *own = Player(PresetMode::Attack), *rival = Player(PresetMode::Defense);
        if (!own || !rival) return;
        const auto change = static_cast<double>(Param().defensePointsChange.value_or(0));
        constexpr float Seconds = 5 / 30.f;
        score_.Count("attacker", own->curPoint, static_cast<double>(Param().currentPoints),
                     static_cast<double>(Param().attackerPointsChange), Won(), Seconds);
        score_.Count("defender", rival->curPoint, rival->curPoint + change, change, !Won(), Seconds);
    }
};
REGISTER_FORM(PvpGameOver);

}  // namespace
}  // namespace kelvrax
