#include "ui/rewards/MaterialCounter.h"

#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/draw/Image.h"
#include "engine/motion/Sequence.h"
#include "engine/text/Label.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using engine::Tween;

std::vector<MaterialCounter*>& All() {  // that are seen
    static std::vector<MaterialCounter*> counters;
    return counters;
}

// The picture jumps and lights up.
void Greet(engine::Node& icon) {
    Tween::KillOf(icon);
    icon.SetScale(1.3f);
    Tween::Scale(icon, 1, 0.2f).SetRealTime();
    auto* image = icon.Get<engine::Image>();
    if (!image) return;
    const auto flash = [image](float share) { image->SetFlash(share); };
    Tween::To([] { return 0.8f; }, flash, 0, 0.25f).SetTarget(icon).SetRealTime();
}

}  // namespace

void MaterialCounter::Count(int material, engine::Node& icon, Balance balance) {
    material_ = material;
    icon_ = icon;
    balance_ = std::move(balance);
    if (balance_) return;
    if (material == EnumMaterial::gold)
        balance_ = MemberDataManager::GetMemberCoin;
    else
        balance_ = [material] { return MaterialDataManager::GetMaterialCount(material); };
}

engine::Ref<MaterialCounter> MaterialCounter::Find(int material) {
    const auto found = std::find_if(All().rbegin(), All().rend(),
                                    [material](const auto* counter) { return counter->material_ == material; });
    return found == All().rend() ? nullptr : *found;
}

void MaterialCounter::OnEnable() {
    All().push_back(this);
    expected_ = 0;
    shown_.reset();
}

void MaterialCounter::OnDisable() {
    std::erase(All(), this);
}

engine::Vec2 MaterialCounter::Place() const {
    const engine::Node& icon = icon_ ? *icon_ : GetNode();
    return icon.WorldMatrix() * icon.LocalRect().Center();
}

void MaterialCounter::Expect(std::int64_t amount) {
    expected_ = std::max<std::int64_t>(expected_ + amount, 0);
}

void MaterialCounter::Arrive(std::int64_t amount) {
    expected_ = std::max<std::int64_t>(expected_ - amount, 0);
    Refresh();
    if (icon_) Greet(*icon_);
}

std::int64_t MaterialCounter::Seen() const {
    return balance_ ? std::max<std::int64_t>(balance_() - expected_, 0) : 0;
}

void MaterialCounter::Refresh() {
    if (!balance_) return;
    const std::int64_t now = Seen();
    if (shown_ == now) return;
    shown_ = now;
    if (auto* label = GetNode().Get<engine::Label>())
        label->SetText(isInFull_ ? std::to_string(now) : NumberUtil::Short(static_cast<double>(now)));
}

}  // namespace kelvrax
