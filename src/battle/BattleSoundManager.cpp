/*
 * Sets how loud a hero's shot is and how long its sound pauses, by the number of heroes standing
 * and the shooter's place among them. The table holds pointers to members instead of numbers, so
 * each shot reads the current values of SoundTestController.
 */
#include "battle/BattleSoundManager.h"

#include "battle/developer/BattleSoundData.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using Data = BattleSoundData;

struct Place {
    std::int32_t Data::*pause;
    float Data::*volume;
};
struct Crowd {
    float Data::*skills;  // the volume of everybody's
    std::vector<Place> places;
};
// Entry n - 1 is for n heroes and must have n places, since PlayAttackSound relies on it for its
// index.
const Crowd Crowds[] = {
    {&Data::TowerSkillVolume1, {{&Data::TowerCoolDown11, &Data::TowerBattleVolume11}}},
    {&Data::TowerSkillVolume2,
     {{&Data::TowerCoolDown21, &Data::TowerBattleVolume21}, {&Data::TowerCoolDown22, &Data::TowerBattleVolume22}}},
    {&Data::TowerSkillVolume3,
     {{&Data::TowerCoolDown31, &Data::TowerBattleVolume31},
      {&Data::TowerCoolDown32, &Data::TowerBattleVolume32},
      {&Data::TowerCoolDown33, &Data::TowerBattleVolume33}}},
};

}  // namespace

void BattleSoundManager::PlayAttackSound(EnumSound towerShootSound, int towerId, std::span<const int> standing) {
    if (standing.empty() || standing.size() > std::size(Crowds)) return;
    const Crowd& crowd = Crowds[standing.size() - 1];
    const auto index = static_cast<std::size_t>(std::ranges::find(standing, towerId) - standing.begin());
    // An id that isn't in the list gets the last place: with two standing, find yields 2, which is
    // cut to 1.
    const Place& place = crowd.places[std::min(index, standing.size() - 1)];
    const BattleSoundData& data = SoundTestController::Get();
    SoundExtension::SkillVolume = data.*crowd.skills;
    SoundExtension::SetCooldown(towerShootSound, data.*place.pause);
    SoundExtension::PlaySound(towerShootSound, data.*place.volume);
}

}  // namespace kelvrax
