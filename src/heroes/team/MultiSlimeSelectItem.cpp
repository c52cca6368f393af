// A slime that has its place in a team, and the card that flies there.
#include "data/player/slimes/Slimes.h"
#include "ui/ItemView.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

class MultiSlimeSelectItem final : public ItemView<TowerDataDto> {
    void OnShow() override { ShowSlimeOn(*this, "selectSlime", Data()); }
};
REGISTER_ITEM(MultiSlimeSelectItem);

}  // namespace
}  // namespace kelvrax
