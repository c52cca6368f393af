#include "ui/items/SlimePicture.h"

#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/rows/TowerRows.h"
#include "engine/draw/Sprite.h"

namespace kelvrax {

std::string PictureOfSlime(int towerId) {
    const DRTowerSkin* skin = TowerSkinApi::getTowerSkinByTowerId(towerId);
    const std::string dressed = skin && !skin->DefaultSkin ? "skin." + std::to_string(skin->Id) : "";
    return engine::Sprites::Has(dressed) ? dressed : "hero." + std::to_string(towerId);
}

}  // namespace kelvrax
