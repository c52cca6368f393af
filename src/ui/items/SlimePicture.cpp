/*
 * Picks the sprite names of slimes and elements and puts them on cards. The two ways to ask for a
 * slime's picture differ in where the skin comes from and then share the same choice of sprite.
 * ShowSlimeOn takes the skin from the record it is given, not from what the player wears, so it
 * also suits the slimes of others. The frame's quality is asked for as if the slime were a reward.
 */
#include "ui/items/SlimePicture.h"

#include "data/EnumMaterial.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/draw/Sprite.h"
#include "ui/items/SlimeHomeStarItem.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// Slime 101 in skin 12 shows "skin.12" if there is such a sprite. Without a skin, in its default
// one, or if the sprite is lacking, it shows "hero.101". The skin may be null, so callers pass on
// what they found unchecked.
std::string PictureOf(int towerId, const DRTowerSkin* skin) {
    const std::string dressed = skin && !skin->DefaultSkin ? "skin." + std::to_string(skin->Id) : "";
    return engine::Sprites::Has(dressed) ? dressed : "hero." + std::to_string(towerId);
}

}  // namespace

std::string PictureOfElement(int material) {
    // Built once, at the first call, and shared by later ones.
    static const std::map<int, const char*> elements = {{EnumMaterial::StoneFire, "element.fire"},
                                                        {EnumMaterial::StoneWater, "element.water"},
                                                        {EnumMaterial::StoneWind, "element.wind"},
                                                        {EnumMaterial::StoneSoil, "element.ground"},
                                                        {EnumMaterial::StoneSpecial, "element.special"}};
    const auto found = elements.find(material);
    return found == elements.end() ? "" : found->second;
}

std::string PictureOfSlime(int towerId) {
    return PictureOf(towerId, TowerSkinApi::getTowerSkinByTowerId(towerId));
}
std::string PictureOfSlime(int towerId, int skinId) {
    return PictureOf(towerId, GetData<DataTower>().getTowerSkinById(skinId));
}

void ShowSlimeOn(View& view, std::string_view picture, const TowerDataDto& slime) {
    const TowerData* row = GetData<DataTower>().GetTowerData(slime.TowerId);
    // For an unknown slime the view keeps what it showed before.
    if (!row) return;
    // Parts that the view lacks are passed over, so small cards and whole pages can use the same
    // function.
    const auto set = [&view](std::string_view id, std::string_view attribute, const std::string& value) {
        if (Node* part = view.Find<Node>(id)) Markup::Set(*part, attribute, value);
    };
    set(picture, "src", PictureOfSlime(slime.TowerId, slime.SkinId));
    set(picture, "grey", slime.Unlock ? "0" : "1");
    set("rarityLevel", "src", "frame." + QualityOf({.PropCode = std::to_string(row->Id), .PropCategory = "Slime"}));
    set("rarityText", "text", row->RarityLevel);
    set("elementMaterial", "src", PictureOfElement(row->ElementMaterialId));
    set("levelText", "text", "Lv." + std::to_string(slime.CurrentLevel));
    // The name and the stars are set through methods of their own types, so they can't go through
    // set; they are just as optional.
    if (auto* name = view.Find<Label>("nameText")) name->SetTerm("Slime/" + row->NameId);
    if (auto* stars = view.Find<SlimeHomeStarItem>("starItem")) stars->InitUI(slime.Stars());
}

}  // namespace kelvrax
