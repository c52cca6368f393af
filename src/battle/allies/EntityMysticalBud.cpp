#include "battle/allies/EntityMysticalBud.h"

#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Radius = 2, Opens = 0.6f;  // units; seconds

}  // namespace

void EntityMysticalBud::OnStart() {
    Play("daiji", true);
    for (const StatusConfigDto& buff : numbers.lends) Lend({.buff = buff, .where = Near(Radius)});
    After(numbers.seconds, [this] {
        PlaySound(EnumSound::tf_chlorisskill2);
        Play("attack");
        Stay(Opens);
        if (numbers.blossom) numbers.blossom(GetNode().WorldPosition());
    });
}

}  // namespace kelvrax
