#include "battle/screens/LuckBuffItem.h"

#include "data/EnumItem.h"
#include "engine/motion/Sequence.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

using engine::Tween;

namespace {

const char* NameOf(EnumItem badge) {
    switch (badge) {
        case EnumItem::WorldEffectSlimeAtk:
        case EnumItem::WorldEffectEnemyAtk:
            return "Attack";
        case EnumItem::WorldEffectSlimeSp:
            return "Attack Speed";
        case EnumItem::WorldEffectSlimeHitRate:
            return "Hit Rate";
        case EnumItem::WorldEffectEnemyMS:
            return "Speed";
        case EnumItem::WorldEffectEnemyCritical:
            return "Crit Damage";
        default:
            throw std::invalid_argument(fmt::format("item {} is no buff's badge", static_cast<int>(badge)));
    }
}

}  // namespace

std::string LuckBuffItem::ValueOf(const RandomBuff& buff) {
    return buff.BuffValueType == "Percent" ? NumberUtil::format(buff.BuffValue, 0) + "%"
                                           : NumberUtil::formatPercentTwo(buff.BuffValue);
}

void LuckBuffItem::OnShow() {
    InitUI(Data());
    imgIcon.SetScale(1);
    Light(false, false);
}

void LuckBuffItem::InitUI(const RandomBuff& total) {
    randomBuff_ = total;
    upNumText.SetText("+" + ValueOf(total));
}
void LuckBuffItem::StackingBuff(const RandomBuff& more) {
    randomBuff_.BuffValue += more.BuffValue;
    upNumText.SetText("+" + ValueOf(more));
}

std::string LuckBuffItem::GetBuffDesc() const {
    return Texts::Get(std::string("Game/") + NameOf(randomBuff_.BuffItem)) + "+" + ValueOf(randomBuff_);
}

void LuckBuffItem::Light(bool glow, bool gain) {
    bgLight.SetActive(glow);
    bgLight.SetAlpha(1);
    upNumNode.SetActive(gain);
    upNumNode.SetAlpha(0);
}

void LuckBuffItem::Pulse() {
    engine::Sequence& pulse = engine::Sequence::New();
    pulse.Insert(5 * Beat, Tween::Scale(imgIcon, 1.37f, 5 * Beat));
    pulse.Insert(10 * Beat, Tween::Scale(imgIcon, 1, 5 * Beat));
    pulse.Insert(15 * Beat, Tween::Fade(bgLight, 0, 5 * Beat));
    pulse.SetTarget(imgIcon).SetRealTime();
}

void LuckBuffItem::InitFlyItem() {
    Light(true, false);
}
void LuckBuffItem::ShowFirstGetAnim() {
    Light(true, false);
    Pulse();
}
void LuckBuffItem::ShowBuffAnim() {
    Light(true, true);
    Pulse();
    engine::Sequence& gain = engine::Sequence::New();
    gain.Insert(18 * Beat, Tween::Fade(upNumNode, 1, 5 * Beat));
    gain.Insert(38 * Beat, Tween::Fade(upNumNode, 0, 10 * Beat));
    gain.SetTarget(upNumNode).SetRealTime();
}

REGISTER_ITEM(LuckBuffItem);

}  // namespace kelvrax
