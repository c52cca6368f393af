#include "battle/screens/RaidHead.h"

#include "battle/modes/RaidLevelControl.h"
#include "data/player/GameInfo.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/motion/Tween.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

void RaidHead::OnInit() {
    ClickOnce(guildRaidAutoSkill, [this] {
        const bool on = !GameInfo::Get().GuildRaidSkillAuto;
        GameInfo::Change([on](GameInfoDto& game) { game.GuildRaidSkillAuto = on; });
        Markup::SetOn(guildRaidAutoSkill.GetNode(), on);
        ShowTip(on ? "Auto Skill Cast Mode is enabled." : "Auto Skill Cast Mode is disabled.");
    });
}

void RaidHead::OnShow() {
    const auto* raid = dynamic_cast<const RaidLevelControl*>(Level());
    GetNode().SetActive(raid != nullptr);
    layerFlash.SetActive(false);
    layer_ = -1;
    shownHp_ = -1;
    if (!raid) return;
    Markup::SetOn(guildRaidAutoSkill.GetNode(), GameInfo::Get().GuildRaidSkillAuto);
    layers_ = RaidLayers(raid->GameConfig().BossConfig.healthBarLayers);
    const EnemyData* boss = GetData<DataEnemy>().GetEnemyData(raid->GameConfig().EnemySetting->EnemyId);
    raidName.SetTerm(boss ? "Enemy/" + boss->NameId : "");
}

void RaidHead::OnUpdate(FrameTime) {
    const auto* raid = dynamic_cast<const RaidLevelControl*>(Level());
    if (!raid || raid->GameConfig().BossConfig.hp <= 0) return;
    const std::int64_t hp = raid->CurrentBossHp();
    if (std::exchange(shownHp_, hp) == hp) return;
    const double share = static_cast<double>(hp) / static_cast<double>(raid->GameConfig().BossConfig.hp);
    raidHp.SetText(fmt::format("{}({}%)", NumberUtil::Short(static_cast<double>(hp)), RaidLayers::Percentage(share)));
    layerFront.SetValue(layers_.Fill(share));
    const int layer = layers_.CalculateCurrentLayer(share);
    if (const int before = std::exchange(layer_, layer); before != layer) {
        ShowLayer(layer);
        if (before < 0) return;
        layerFlash.SetActive(true);
        layerFlash.SetAlpha(1);
        Tweens().Register(engine::Tween::Fade(layerFlash, 0, 0.4f).SetRealTime());
    }
}
void RaidHead::ShowLayer(int layer) {
    const int left = layers_.Left(layer);
    Markup::Set(layerFront.GetNode(), "tint", RaidLayers::TintOf(left));
    layerBack.GetNode().SetActive(left > 1);
    if (left > 1) Markup::Set(layerBack.GetNode(), "tint", RaidLayers::TintOf(left - 1));
    layerCount.SetText(left > 1 ? fmt::format("x{}", left) : "");
}

}  // namespace kelvrax
