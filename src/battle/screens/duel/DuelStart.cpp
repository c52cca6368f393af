// Both teams, before a duel begins.
#include "battle/duel/Duel.h"
#include "battle/duel/GuildWarPointUtil.h"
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

// It lies over the field for a moment; then the enemies come.
class DuelStart : public Form<Ref<Duel>> {
protected:
    void ShowPlayers(EnumSound sound, std::string (*points)(double)) {
        ShowPlayer("attacker", PresetMode::Attack, points);
        ShowPlayer("defender", PresetMode::Defense, points);
        SoundExtension::PlaySound(sound);
        constexpr float Shown = 1.5f;
        DoDelay(Shown, [this] {
            if (Duel* begins = Param().Get()) begins->Begin();
            Close("");
        }).SetRealTime();
    }
    static void Strike(Node& middle) {
        middle.SetScale(3);
        engine::Tween::Scale(middle, 1, 0.3f).SetRealTime();
    }

private:
    void ShowPlayer(const std::string& side, PresetMode mode, std::string (*points)(double)) {
        const FightPlayerInfoDto* player = Param()->Config().Player(mode);
        const bool tells = player && engine::Device::DevelopmentBuild();
        Bind<Node>(side + "MaxValueTest").SetActive(tells);
        if (tells) Bind<Label>(side + "MaxValueTest").SetText(std::to_string(player->historicalMaxCombatPower));
        if (!player) return;
        ShowHead(Bind<Node>(side + "Head"), player->Head());
        ShowName(Bind<Label>(side + "NameText"), player->name, player->NickColor);
        Bind<Label>(side + "WinPointText").SetText(points(player->curPoint));
        Bind<Label>(side + "CombatText").SetText(NumberUtil::coverNegativeNumber(static_cast<double>(player->combat)));
    }
};

class PvpGameStart final : public DuelStart {
    UI_NODE(List<PresetTowerDataDto>, attackerSlimeObj);
    UI_NODE(List<PresetTowerDataDto>, defenderSlimeObj);
    UI_NODE(Node, introAnim);

    void OnOpen() override {
        const DuelConfig& duel = Param()->Config();
        attackerSlimeObj.Show(duel.presetAttacker.presetSlimeDefender);
        defenderSlimeObj.Show(duel.presetDefender.presetSlimeDefender);
        ShowPlayers(EnumSound::tf_ArenaStart, NumberUtil::coverNegativeNumber);
        Strike(introAnim);
    }
};
REGISTER_FORM(PvpGameStart);

class GuildWarGameStart final : public DuelStart {  // with the emblems of both guilds
    UI_NODE(Node, emblemBgAttacker);
    UI_NODE(Node, emblemIconAttacker);
    UI_NODE(Node, emblemBgDefender);
    UI_NODE(Node, emblemIconDefender);
    UI_NODE(Node, animation);

    void OnOpen() override {
        ShowGuild(PresetMode::Attack, emblemBgAttacker, emblemIconAttacker);
        ShowGuild(PresetMode::Defense, emblemBgDefender, emblemIconDefender);
        ShowPlayers(EnumSound::tf_GuildWarStart, GuildWarPointUtil::Format);
        Strike(animation);
    }
    void ShowGuild(PresetMode mode, Node& shape, Node& sign) {
        const FightPlayerInfoDto* player = Param()->Config().Player(mode);
        const bool known = player && !player->guildLogo.empty();
        for (Node* part : {&shape, &sign}) part->SetActive(known);
        if (known) ShowEmblem(shape, &sign, player->guildLogo);
    }
};
REGISTER_FORM(GuildWarGameStart);

}  // namespace
}  // namespace kelvrax
