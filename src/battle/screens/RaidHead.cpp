#include "battle/screens/RaidHead.h"

#include "battle/modes/RaidLevelControl.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/motion/Tween.h"

namespace kelvrax {
namespace {

constexpr const char* Tints[] = {"#ff5d7c", "#b06af0", "#4a9ae0", "#6bd34a", "#ffb52e"};  // the last layer first

const char* TintOf(int left) {
    return Tints[(left - 1) % std::size(Tints)];
}

}  // namespace

RaidLayers::RaidLayers(const std::string& healthBarLayers) {
    for (std::size_t from = 0; from < healthBarLayers.size();) {
        const std::size_t to = std::min(healthBarLayers.find(',', from), healthBarLayers.size());
        float percent = 0;
        if (rec::SetText(rec::TypeOf<float>(), &percent, healthBarLayers.substr(from, to - from)))
            begins_.push_back(percent);
        from = to + 1;
    }
    if (begins_.empty()) begins_.push_back(100);
}
int RaidLayers::CalculateCurrentLayer(double share) const {
    for (int layer = static_cast<int>(begins_.size()) - 1; layer > 0; --layer)
        if (begins_[layer] >= share * 100) return layer;
    return 0;
}
float RaidLayers::Fill(double share) const {
    const std::size_t layer = CalculateCurrentLayer(share);
    const float next = layer + 1 < begins_.size() ? begins_[layer + 1] : 0;
    const float whole = begins_[layer] - next;
    return whole > 0 ? std::clamp(static_cast<float>(share * 100 - next) / whole, 0.f, 1.f) : 1;
}

int RaidLayers::Percentage(double share) {
    if (share <= 0) return 0;
    return share >= 0.99 ? 100 : share > 0.98 ? 99 : std::max(static_cast<int>(share * 100), 1);
}

void RaidHead::OnShow() {
    const auto* raid = dynamic_cast<const RaidLevelControl*>(Level());
    GetNode().SetActive(raid != nullptr);
    layerFlash.SetActive(false);
    layer_ = -1;
    shownHp_ = -1;
    if (!raid) return;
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
    raidHp.SetText(fmt::format("{}({}%)", NumberUtil::cover(static_cast<double>(hp)), RaidLayers::Percentage(share)));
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
    Markup::Set(layerFront.GetNode(), "tint", TintOf(left));
    layerBack.GetNode().SetActive(left > 1);
    if (left > 1) Markup::Set(layerBack.GetNode(), "tint", TintOf(left - 1));
    layerCount.SetText(left > 1 ? fmt::format("x{}", left) : "");
}

}  // namespace kelvrax
