/*
 * Shows how many maps the player has towards the next chest, leaving out those that are still
 * flying to it. Expect() adds won maps to inTheAir_ without redrawing, Refresh() subtracts them
 * from the player's count, and Fly() plays the flight, whose callbacks set inTheAir_ anew and
 * redraw until it is 0.
 */
#include "town/expedition/ExpeditionBox.h"

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/OpenUIForm.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {

void ExpeditionBox::Refresh() {
    constexpr int needed = SlimeExpeditionController::OpenBoxMaterialCount;
    // Never below 0, even when more maps are expected than the player has at the moment.
    const auto maps =
        std::max<std::int64_t>(MaterialDataManager::GetMaterialCount(EnumMaterial::ExpeditionMap) - inTheAir_, 0);
    // The cast keeps this from being a division of whole numbers, which would give 0 until the
    // chest is full. The bar stops at 1, while the text goes on counting.
    rightboxSlider.SetValue(std::min(static_cast<float>(maps) / needed, 1.0f));
    rightboxTmp.SetText(fmt::format("{}/{}", maps, needed));
    for (Node* full : {&rightboxTip, &boxRightAni}) full->SetActive(maps >= needed);
    boxRightIcon.SetActive(maps < needed);
}

void ExpeditionBox::Expect(const std::vector<RewardsDto>& won) {
    for (const RewardsDto& reward : won)
        if (reward.Id() == EnumMaterial::ExpeditionMap) inTheAir_ += reward.GetCount();
}

void ExpeditionBox::Fly(const std::vector<RewardsDto>& won, engine::Vec2 from, std::function<void()> done) {
    const auto maps = std::ranges::find(won, EnumMaterial::ExpeditionMap, &RewardsDto::Id);
    // Without maps nothing flies, and the caller goes on at once.
    if (maps == won.end()) return done();
    // The flight may outlast this panel. Both callbacks check self first, and done isn't called
    // once the panel is gone.
    const Ref<ExpeditionBox> self = this;
    const auto each = [self](std::int64_t inTheAir) {
        if (!self) return;
        self->inTheAir_ = inTheAir;
        self->Refresh();
    };
    const auto end = [self, each, done = std::move(done)] {
        each(0);
        if (self) done();
    };
    const Node& box = GetNode();
    OpenUIForm(EnumUIForm::FlyReward, FlyRewardParam{.BeginPos = from,
                                                     .EndPos = box.WorldMatrix() * box.LocalRect().Center(),
                                                     .Reward = *maps,
                                                     .PlayEach = each,
                                                     .PlayEnd = end});
}

}  // namespace kelvrax
