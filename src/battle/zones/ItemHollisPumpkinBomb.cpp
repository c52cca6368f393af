#include "battle/zones/ItemHollisPumpkinBomb.h"

#include "battle/enemies/EntityEnemy.h"
#include "engine/motion/Puppet.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Grows = 0.2f, Swells = 1, Bursts = 0.5f;  // seconds

}  // namespace

bool ItemHollisPumpkinBomb::On(const EntityEnemy& enemy) {
    return enemy.GetNode().GetInChildren<ItemHollisPumpkinBomb>() != nullptr;
}
void ItemHollisPumpkinBomb::Throw(Acts& by, EntityEnemy& enemy, const Numbers& numbers) {
    if (auto* last = enemy.GetNode().GetInChildren<ItemHollisPumpkinBomb>()) last->Hide();
    const auto bomb = enemy.ShowItem<ItemHollisPumpkinBomb>(EnumItem::ItemHollisPumpkinBomb, enemy.GetNode());
    if (!bomb) return;
    bomb->enemy_ = enemy;
    bomb->numbers = numbers;
    bomb->Begin(by);
    by.AtEnd([bomb] {
        if (bomb) bomb->Hide();
    });
}

void ItemHollisPumpkinBomb::OnStart() {
    figure_ = enemy_->Find<engine::Node>("imgIcon");
    if (figure_) figure_->SetActive(false);
    ShowBurst(false);
    PlaySound(EnumSound::tf_maggieskill3);
    fuse_ = PlaySound(EnumSound::tf_maggieskill1);
    After(Grows + numbers.seconds, [this] {
        if (numbers.big) GetNode().SetScale(GetNode().Scale() * (enemy_ && enemy_->IsBig() ? 1.75f : 1.5f));
        if (auto* pumpkin = Find<engine::Puppet>("imgIcon")) pumpkin->Play("baozha");
        After(Swells, [this] { GoOff(); });
    });
}
void ItemHollisPumpkinBomb::GoOff() {
    PlaySound(EnumSound::tf_Hollisslimeskill);
    ShowBurst(true);
    if (figure_) figure_->SetActive(true);
    Stay(Bursts);
    if (enemy_ && !enemy_->IsDead() && numbers.harm) numbers.harm(*enemy_);
}
void ItemHollisPumpkinBomb::ShowBurst(bool bursts) {
    Find<engine::Node>("imgIcon")->SetActive(!bursts);
    Find<engine::Node>("boom")->SetActive(bursts);
}
void ItemHollisPumpkinBomb::OnHide() {
    SoundExtension::StopSound(fuse_);
    if (figure_) figure_->SetActive(true);
    EntityOnField::OnHide();
}

}  // namespace kelvrax
