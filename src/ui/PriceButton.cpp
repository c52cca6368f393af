#include "ui/PriceButton.h"

#include "data/player/materials/Wallet.h"
#include "engine/text/Label.h"
#include "engine/ui/Markup.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

void PriceButton::Set(int material, std::int64_t amount) {
    GetNode().GetInChildren<engine::Label>(true)->SetText(NumberUtil::Short(static_cast<double>(amount)));
    Need(material, amount);
}

void PriceButton::Need(int material, std::int64_t amount) {
    material_ = material;
    amount_ = amount;
    OnUpdate({});
}

void PriceButton::OnUpdate(engine::FrameTime) {
    const bool isShort = material_ != 0 && !Wallet::Covers(material_, amount_);
    if (isShort != engine::Markup::IsOn(GetNode())) engine::Markup::SetOn(GetNode(), isShort);
}

}  // namespace kelvrax
