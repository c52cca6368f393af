#include "battle/zones/EntityTrap.h"

#include "battle/LevelControl.h"
#include "battle/controls/AllianceControl.h"
#include "engine/motion/Puppet.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void EntityTrap::OnStart() {
    armed_ = true;
    Level().Allies().Join(*this);
    auto* figure = Find<engine::Puppet>("imgIcon");
    if (figure) figure->Play("");
    WhenTouched([this, figure](EntityEnemy&) {
        if (!std::exchange(armed_, false)) return;
        if (figure) figure->Play("baozha");
        PlaySound(fuse_.touched);
        After(fuse_.harm, [this] {
            PlaySound(fuse_.harmed);
            if (fuse_.burst != EnumItem()) ShowItem(fuse_.burst, GetNode());
            if (numbers.harm) numbers.harm(GetNode().WorldPosition());
        });
        Stay(fuse_.gone);
    });
}

}  // namespace kelvrax
