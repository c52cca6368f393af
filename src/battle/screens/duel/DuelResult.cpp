// How an arena battle ended: the points of both, as they change.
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
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

constexpr int ArenaHome = 900;
constexpr const char *Gained = "#61ff79", *Gone = "#FFA387", *Plain = "#FFF7DD";

class PvpGameOver final : public Form<UpdateBattleResultResp> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, tabBtn);
    UI_NODE(Node, winTitle);
    UI_NODE(Node, loseTitle);
    UI_NODE(Node, resultAnim);
    UI_NODE(engine::Puppet, hero1);

    bool Won() const {
        const UpdateBattleResultResp& result = Param();
        return result.battleResult ? *result.battleResult == 1 : result.attackerPointsChange > 0;
    }
    const FightPlayerInfoDto* Player(PresetMode mode) const {
        const auto player = std::ranges::find(Param().PlayerInfo, mode, &FightPlayerInfoDto::presetMode);
        return player == Param().PlayerInfo.end() ? nullptr : &*player;
    }

    void OnInit() override {
        Click(btnClose, &PvpGameOver::OnCloseClick);
        Click(tabBtn, &PvpGameOver::OnCloseClick);
    }
    void OnOpen() override {
        SoundExtension::PlaySound(Won() ? EnumSound::tf_ArenaVictory : EnumSound::tf_ArenaDefeat);
        winTitle.SetActive(Won());
        loseTitle.SetActive(!Won());
        if (const TowerDataDto* own = MemberDataManager::GetEquipSlime())
            hero1.SetSprite(engine::Sprites::Find(PictureOfSlime(own->TowerId, own->SkinId)));
        for (const auto& [side, mode] : {std::pair("attacker", PresetMode::Attack), {"defender", PresetMode::Defense}})
            if (const FightPlayerInfoDto* player = Player(mode)) Show(side, *player);
        Run(Reveal());
    }
    void OnCloseClick() override {
        Close();
        CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = ArenaHome}); });
    }

    void Show(const std::string& side, const FightPlayerInfoDto& player) {
        ShowHead(Bind<Node>(side + "Head"), player.Head());
        ShowName(Bind<Label>(side + "Name"), player.name, player.NickColor);
        Bind<Label>(side + "Score").SetText(NumberUtil::coverNegativeNumber(player.curPoint));
        Bind<Label>(side + "AddScore").SetText("");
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
        const auto now = static_cast<double>(Param().currentPoints);
        Count("attackerScore", own->curPoint, std::max(now, 0.0), Plain, "");
        Count("defenderScore", rival->curPoint, std::max(rival->curPoint + change, 0.0), Plain, "");
        Count("attackerAddScore", 0, static_cast<double>(Param().attackerPointsChange), Won() ? Gained : Gone,
              Won() ? "+" : "-");
        Count("defenderAddScore", 0, change, Won() ? Gone : Gained, Won() ? "-" : "+");
    }
    void Count(const std::string& name, double from, double to, std::string_view color, std::string_view sign) {
        constexpr float Seconds = 5 / 30.f;
        auto& label = Bind<Label>(name);
        engine::Tween::To(
            [from] { return from; },
            [&label, color, sign](double value) {
                label.SetText(fmt::format("<color={}>{}{}</color>", color, sign,
                                          NumberUtil::coverNegativeNumber(std::abs(std::nearbyint(value)))));
            },
            to, Seconds)
            .SetTarget(label)
            .SetEase(engine::Ease::Linear)
            .SetRealTime();
    }
};
REGISTER_FORM(PvpGameOver, "PVPGameOver");

}  // namespace
}  // namespace kelvrax
