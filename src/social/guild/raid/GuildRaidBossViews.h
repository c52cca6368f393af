// The raid's boss on screens: how it looks, its level and its health.
#pragma once

#include "data/tables/rows/GuildRows.h"
#include "engine/draw/Bar.h"
#include "net/guild/RaidLayers.h"
#include "ui/Widgets.h"

namespace kelvrax {

class GuildRaidBossFigure final : public Panel {
public:
    void Show(const DRSettingGuildRaidEnemy& boss);

private:
    void OnInit() override;
    float scale_ = 1;  // of the layout
    engine::Vec2 place_;
};

class GuildRaidHomeBossLevel final : public Panel {
public:
    void SetItemData(int level);  // 0: it has none

private:
    UI_NODE(Node, bgBlue);
    UI_NODE(Node, bgYellow);
    UI_NODE(Node, bgPurple);
    UI_NODE(Label, txtBossLevel);
};

class GuildRaidHpSlider final : public Panel {
public:
    void InitHpBar(const std::string& layerThresholds, std::int64_t current, std::int64_t max);
    int CurHpLayerIndex() const { return layer_; }  // 0: the full one

private:
    UI_NODE(engine::Bar, SliderHp);
    UI_NODE(Label, TxtHp);
    UI_NODE(Label, HpLayers);

    int layer_ = 0;
};

}  // namespace kelvrax
