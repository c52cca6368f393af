// Both teams, before a duel begins.
#include "battle/duel/Duel.h"
#include "data/EnumSound.h"
#include "engine/device/Device.h"
#include "engine/motion/Puppet.h"
#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

class PvpStartSlime final : public ItemView<PresetTowerDataDto> {
    UI_NODE(engine::Puppet, slimeParent);
    UI_NODE(Label, slimeLevel);
    void OnShow() override {
        slimeParent.SetSprite(engine::Sprites::Find(PictureOfSlime(Data().towerId, Data().skinId)));
        slimeLevel.SetText(fmt::format("Lv.{}", Data().level));
    }
};
REGISTER_ITEM(PvpStartSlime);

class PvpGameStart final : public Form<Ref<Duel>> {
    static constexpr float Shown = 1.5f;
    UI_NODE(List<PresetTowerDataDto>, attackerSlimeObj);
    UI_NODE(List<PresetTowerDataDto>, defenderSlimeObj);
    UI_NODE(Node, introAnim);

    void OnOpen() override {
        const DuelConfig& duel = Param()->Config();
        attackerSlimeObj.Show(duel.presetAttacker.presetSlimeDefender);
        defenderSlimeObj.Show(duel.presetDefender.presetSlimeDefender);
        ShowPlayer("attacker", duel.Player(PresetMode::Attack));
        ShowPlayer("defender", duel.Player(PresetMode::Defense));
        SoundExtension::PlaySound(EnumSound::tf_ArenaStart);
        introAnim.SetScale(3);
        engine::Tween::Scale(introAnim, 1, 0.3f).SetRealTime();
        DoDelay(Shown, [this] {
            if (Duel* begins = Param().Get()) begins->Begin();
            Close("");
        }).SetRealTime();
    }
    void ShowPlayer(const std::string& side, const FightPlayerInfoDto* player) {
        const bool tells = player && engine::Device::DevelopmentBuild();
        Bind<Node>(side + "MaxValueTest").SetActive(tells);
        if (tells) Bind<Label>(side + "MaxValueTest").SetText(std::to_string(player->historicalMaxCombatPower));
        if (!player) return;
        ShowHead(Bind<Node>(side + "Head"), player->Head());
        ShowName(Bind<Label>(side + "NameText"), player->name, player->NickColor);
        Bind<Label>(side + "WinPointText").SetText(NumberUtil::coverNegativeNumber(player->curPoint));
        Bind<Label>(side + "CombatText").SetText(NumberUtil::coverNegativeNumber(static_cast<double>(player->combat)));
    }
};
REGISTER_FORM(PvpGameStart, "PVPGameStart");

}  // namespace
}  // namespace kelvrax
