/*
 * Fastens a pumpkin to an enemy: Throw places it, OnStart hides the enemy's figure and starts the
 * countdown, and GoOff shows the burst and calls the thrower's harm. Until GoOff, OnUpdate watches
 * for the enemy's death or the loss of the buff and hides the pumpkin then.
 */
#include "battle/zones/ItemHollisPumpkinBomb.h"

#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"
#include "engine/motion/Puppet.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr const char* Held = "PumpkinBomb";
constexpr float Grows = 0.2f, Swells = 0.8f, Bursts = 0.5f;  // seconds

}  // namespace

bool ItemHollisPumpkinBomb::On(const EntityEnemy& enemy) {
    return enemy.GetNode().GetInChildren<ItemHollisPumpkinBomb>() != nullptr;
}
void ItemHollisPumpkinBomb::Throw(Acts& by, EntityEnemy& enemy, const Numbers& numbers) {
    // An enemy carries one pumpkin at a time.
    if (auto* last = enemy.GetNode().GetInChildren<ItemHollisPumpkinBomb>()) last->Hide();
    const auto bomb = enemy.ShowItem<ItemHollisPumpkinBomb>(EnumItem::ItemHollisPumpkinBomb, enemy.GetNode());
    if (!bomb) return;
    // Enemy and numbers must be set before Begin, as OnStart relies on both.
    bomb->enemy_ = enemy;
    bomb->numbers = numbers;
    bomb->Begin(by);
    by.AtEnd([bomb] {
        if (bomb) bomb->Hide();
    });
}

void ItemHollisPumpkinBomb::OnStart() {
    Swallow();
    ShowBurst(false);
    auto* pumpkin = Find<engine::Puppet>("imgIcon");
    if (pumpkin) pumpkin->Play("");
    PlaySound(EnumSound::tf_maggieskill3);
    AtEnd([fuse = PlaySound(EnumSound::tf_maggieskill1)] { SoundExtension::StopSound(fuse); });
    // With 3 seconds it starts to swell after 3.2 and goes off at 4.
    After(Grows + numbers.seconds, [this, pumpkin] {
        if (numbers.big) GetNode().SetScale(GetNode().Scale() * (enemy_ && enemy_->IsBig() ? 1.75f : 1.5f));
        if (pumpkin) pumpkin->Play("baozha");
        After(Swells, [this] { GoOff(); });
    });
}
void ItemHollisPumpkinBomb::Swallow() {
    Give(*enemy_, {.BuffName = Held});
    // Remembers whether the buff took hold, so that OnUpdate doesn't mistake an enemy that never
    // had it for a cleansed one.
    holds_ = enemy_->Combat().HaveBuff(Held);
    auto* figure = enemy_->Find<engine::Node>("imgIcon");
    if (!figure) return;
    figure->SetActive(false);
    AtEnd([figure = engine::Ref<engine::Node>(figure)] {
        if (figure) figure->SetActive(true);
    });
}
void ItemHollisPumpkinBomb::OnUpdate(engine::FrameTime frame) {
    EntityOnField::OnUpdate(frame);
    if (enemy_ && (enemy_->IsDead() || (holds_ && !enemy_->Combat().HaveBuff(Held)))) Hide();
}
void ItemHollisPumpkinBomb::GoOff() {
    // Emptied first, so that OnUpdate no longer hides the pumpkin while the burst is shown, even
    // if the harm kills the enemy.
    const auto enemy = std::exchange(enemy_, {});
    EndAll();
    PlaySound(EnumSound::tf_Hollisslimeskill);
    ShowBurst(true);
    Stay(Bursts);
    if (enemy && !enemy->IsDead() && numbers.harm) numbers.harm(*enemy);
}
void ItemHollisPumpkinBomb::ShowBurst(bool bursts) {
    Find<engine::Node>("imgIcon")->SetActive(!bursts);
    Find<engine::Node>("boom")->SetActive(bursts);
}

}  // namespace kelvrax
