/*
 * Turns the ids of chosen elements and slimes into what a panel shows: names joined by " & " and a
 * list of picture keys. Names go from id to text key to the text itself.
 */
#include "battle/worldeffects/season/ChosenSlimes.h"

#include "data/EnumMaterial.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/text/Texts.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

// Whatever is none of the four stones is called Special, unknown ids included.
std::string TermOf(int material) {
    switch (material) {
        case EnumMaterial::StoneFire:
            return "Common/Fire";
        case EnumMaterial::StoneWater:
            return "Common/Water";
        case EnumMaterial::StoneWind:
            return "Common/Wind";
        case EnumMaterial::StoneSoil:
            return "Common/Soil";
        default:
            return "Common/Special";
    }
}
template <class Term>
std::string Joined(const std::vector<int>& chosen, Term term) {
    std::string names;
    // The separator goes in front of a name only once there is text before it, so one name stands
    // alone.
    for (const int one : chosen) names += (names.empty() ? "" : " & ") + engine::Texts::Get(term(one));
    return names;
}

}  // namespace

std::string NamesOfElements(const std::vector<int>& materials) {
    return Joined(materials, TermOf);
}
std::string NamesOfSlimes(const std::vector<int>& slimes) {
    return Joined(slimes, [](int slime) {
        const TowerData* row = GetData<DataTower>().GetTowerData(slime);
        // A slime without a row in the table gives an empty key instead of reading through null.
        return row ? "Slime/" + row->NameId : std::string();
    });
}
std::vector<std::string> PicturesOfChosen(const std::vector<int>& slimes, const std::vector<int>& elements) {
    std::vector<std::string> pictures;
    for (const int element : elements) pictures.push_back(PictureOfElement(element));
    for (const int slime : slimes) pictures.push_back("hero." + std::to_string(slime));
    // With nobody chosen, the general picture keeps the row from having none.
    if (pictures.empty()) pictures.emplace_back("module.Slime");
    return pictures;
}

}  // namespace kelvrax
