#include "battle/zones/EntityTrap.h"

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "engine/motion/Puppet.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Touches = 0.9f;  // from the trap to an enemy's feet
constexpr float Pace = 0.1f;     // seconds between two looks at who is there
constexpr float Trembles = 5;    // times as fast as it moves while it waits

}  // namespace

void EntityTrap::OnStart() {
    armed_ = true;
    Level().Allies().Join(*this);
    if (auto* figure = Find<engine::Puppet>("imgIcon")) figure->Play("");
    const Where touched = [near = Near(Touches)](EntityEnemy& enemy) {
        return enemy.CanAttacked() && near.Fits(enemy);
    };
    Every(Pace, [this, touched] {
        if (armed_ && !Enemies(touched).empty()) GoOff();
    });
}
void EntityTrap::GoOff() {
    armed_ = false;
    auto* figure = Find<engine::Puppet>("imgIcon");
    if (figure) figure->SetClipSpeed(Trembles);
    PlaySound(fuse_.touched);
    After(fuse_.harm, [this, figure] {
        if (figure) figure->Play("baozha");
        PlaySound(fuse_.harmed);
        if (fuse_.burst != EnumItem()) ShowItem(fuse_.burst, GetNode());
        if (numbers.harm) numbers.harm(GetNode().WorldPosition());
    });
    Stay(fuse_.gone);
}

}  // namespace kelvrax
