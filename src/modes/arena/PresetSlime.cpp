/*
 * Turns a preset into slimes with their values in battle, and draws each as a list item. SlimesOf
 * reckons the team as a whole and then pairs each slime with its own share of the result. The item
 * only formats these values. Whether it can be exchanged depends on the refresh callback, which
 * SlimesOf leaves empty for the caller to fill.
 */
#include "modes/arena/PresetSlime.h"

#include "battle/talents/TeamFortress.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Puppet.h"
#include "framework/text/NumberUtil.h"
#include "ui/ItemView.h"
#include "ui/items/ArtifactIcon.h"
#include "ui/items/SlimeHomeStarItem.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

class PvpPresetSlime final : public ItemView<PresetSlimeOnShow> {
    UI_NODE(engine::Puppet, slimeContent);
    UI_NODE(Node, shenqiContent);
    UI_NODE(SlimeHomeStarItem, starItem);
    UI_NODE(Label, txtLevel);
    UI_NODE(Label, txtAtk);
    UI_NODE(Label, txtSpeed);
    UI_NODE(Label, txtHp);
    UI_NODE(Button, btnRefresh);

    void OnInit() override {
        // The callback is looked up at the tap. An empty one isn't called from here, since OnShow
        // hides the button then.
        Click(btnRefresh, [this] { Data().refresh(); });
    }
    void OnShow() override {
        const PresetTowerDataDto& slime = Data().slime;
        slimeContent.SetSprite(engine::Sprites::Find(PictureOfSlime(slime.towerId, slime.skinId)));
        txtLevel.SetText(fmt::format("Lv.{}", slime.level));
        starItem.InitUI(slime.starLevel);
        // Set in both cases, so an item that showed an artifact before doesn't keep it for a slime
        // without one.
        shenqiContent.SetActive(slime.artifactData.has_value());
        if (slime.artifactData) Markup::Set(shenqiContent, "src", PictureOfArtifact(slime.artifactData->artifactId));
        txtAtk.SetText(NumberUtil::coverNegativeNumber(Data().attack));
        txtSpeed.SetText(NumberUtil::coverNegativeNumber(Data().speed));
        txtHp.SetText(NumberUtil::coverNegativeNumber(Data().health));
        btnRefresh.GetNode().SetActive(static_cast<bool>(Data().refresh));
    }
};
REGISTER_ITEM(PvpPresetSlime);

}  // namespace

std::vector<PresetSlimeOnShow> SlimesOf(const Preset& preset) {
    std::vector<Loadout> team;
    // All loadouts go into one TeamFortress, because what slimes give each other can't be found by
    // reckoning them one at a time.
    for (const int slime : preset.Team()) team.push_back(preset.LoadoutOf(slime));
    const TeamFortress strength(std::move(team), TeamFortress::LayersIn(GameMode::Pvp));
    std::vector<PresetSlimeOnShow> slimes;
    for (const PresetTowerDataDto& slime : preset.Data().presetSlimeDefender)
        if (const MemberFortressDto* its = strength.GetMemberFortressDtoByTowerId(slime.towerId))
            slimes.push_back({slime, its->attack, its->attackSpeed, its->health});
    return slimes;
}

}  // namespace kelvrax
