/*
 * Fills the views of a raid boss from its table row, level and health; each call sets the whole
 * view anew.
 */
#include "social/guild/raid/GuildRaidBossViews.h"

#include "data/tables/assets/DataAssetPath.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

// Remembers the layout's own scale and place, so that Show starts from them each time and repeated
// calls don't add up.
void GuildRaidBossFigure::OnInit() {
    scale_ = GetNode().Scale().x;
    place_ = GetNode().MakeFrame().anchored;
}

void GuildRaidBossFigure::Show(const DRSettingGuildRaidEnemy& boss) {
    Markup::Set(GetNode(), "src", GetData<DataAssetPath>().GetPicture(boss.ItemId));
    GetNode().SetScale(scale_ * boss.ItemScale);
    // For 12,-30 the first atoi stops at the comma and gives 12, the second starts after it and
    // gives -30. Without a comma the second reads from the end of the string, so y is 0.
    const std::size_t comma = std::min(boss.ItemPosition.find(','), boss.ItemPosition.size());
    const auto x = static_cast<float>(std::atoi(boss.ItemPosition.c_str())),
               y = static_cast<float>(
                   std::atoi(boss.ItemPosition.c_str() + std::min(comma + 1, boss.ItemPosition.size())));
    GetNode().MakeFrame().anchored = place_ + engine::Vec2{x, y};
}

void GuildRaidHomeBossLevel::SetItemData(int level) {
    constexpr int Purple = 8, Yellow = 13;
    GetNode().SetActive(level > 0);
    bgBlue.SetActive(level < Purple);
    bgPurple.SetActive(level >= Purple && level < Yellow);
    bgYellow.SetActive(level >= Yellow);
    txtBossLevel.SetTerm("Home/Level", fmt::format(" {}", level));
    Markup::Set(txtBossLevel.GetNode(), "color", level < Purple ? "#ADF8FF" : level < Yellow ? "#FFD1BD" : "#FEFFB0");
}

void GuildRaidHpSlider::InitHpBar(const std::string& layerThresholds, std::int64_t current, std::int64_t max) {
    const RaidLayers layers(layerThresholds);
    const double share = max > 0 ? static_cast<double>(current) / static_cast<double>(max) : 0;
    layer_ = layers.CalculateCurrentLayer(share);
    const int left = layers.Left(layer_);
    // The sprites are numbered from 0 without gaps, as the first missing one ends the loop. On the
    // last layer all are hidden.
    for (int i = 0; Node* sprite = Find<Node>(fmt::format("HpSprites{}", i)); ++i)
        sprite->SetActive(i < left && left > 1);
    HpLayers.SetText(left > 1 ? fmt::format("x{}", left) : "");
    SliderHp.SetValue(layers.Fill(share));
    Markup::Set(SliderHp.GetNode(), "tint", RaidLayers::TintOf(left));
    TxtHp.SetText(
        fmt::format("{}({}%)", NumberUtil::Short(static_cast<double>(current)), RaidLayers::Percentage(share)));
}

}  // namespace kelvrax
