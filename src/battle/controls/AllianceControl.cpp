/*
 * Finds places for flowers, puppets and traps in front of the wall, and looks after the allies and
 * zones of a level. Update drops the Refs of those that are gone, grows shrooms and gives each
 * ally its frame. Places are drawn at random within bounds; those of traps are drawn again until
 * they are far enough from the others. Enemies' attacks on an ally also pass through here.
 */
#include "battle/controls/AllianceControl.h"

#include <algorithm>
#include <array>

#include "battle/LevelControl.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Phase.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/zones/Traps.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr int ShroomSkill = 2001;
constexpr float BesideWall = 1.78f;
constexpr std::array<std::pair<float, float>, 3> FlowerRows{{{-1.43f, -0.43f}, {-0.43f, 1.07f}, {1.07f, 2.07f}}};
// Nine strips, each PuppetRow high, cover -2.43 to 2.07 without gap or overlap. Their mixed order
// keeps puppets that come one after another from lining up.
constexpr std::array PuppetRows{-2.43f, 0.07f, 1.57f,  -1.93f, -0.93f,
                                -0.43f, 0.57f, -1.43f, 1.07f};  // from the wall's y
constexpr float PuppetRow = 0.5f;                               // how high one is
constexpr float BeforeLine = 1.3f, BeforeNearest = 0.5f, NearPlace = 0.8f, ShroomMargin = 0.5f;
constexpr float Apart = 1.9f, Closer = 0.1f;  // traps keep so far from each other: less with each, and each 5th attempt
constexpr int PatientFor = 5;

}  // namespace

bool AllianceControl::HaveAlliance(AllianceType type) const {
    return std::ranges::any_of(Allies(), [=](const EntityAllianceBase* ally) { return ally->Type() == type; });
}

engine::Vec3 AllianceControl::GetMagicFlowerPos() {
    if (level_.Lasting().AgainstGiant())  // who never comes to the wall
        return level_.Area().GetAutoSkillPos(0) -
               engine::Vec3{RandomUtils::Range(0.55f, 0.75f), RandomUtils::Range(0.6f, 0.8f)};
    const engine::Vec3 wall = level_.Towers().entityPlayer()->GetNode().WorldPosition();
    // Takes the rows in turn, low, middle, high, so three flowers in a row never share one.
    const auto [down, up] = FlowerRows[flowers_++ % FlowerRows.size()];
    return wall + engine::Vec3{BesideWall + RandomUtils::Range(0.f, 1.f), RandomUtils::Range(down, up)};
}

engine::Vec3 AllianceControl::GetElementalPuppetPos(float range) {
    const EntityPlayer& wall = *level_.Towers().entityPlayer();
    const float down = wall.GetEntityPlayerPointY() + PuppetRows[puppets_++ % PuppetRows.size()];
    const float nearest = wall.GetInitialPosX() + BeforeLine;
    const float furthest = wall.GetInitialPosX() + range / TowerControl::YardsMultiple;
    // With a short range the furthest point may lie before the nearest; both are then the nearest,
    // and only y varies.
    return {RandomUtils::Range(nearest, std::max(furthest, nearest)), RandomUtils::Range(down, down + PuppetRow)};
}

AllianceControl::Area AllianceControl::Reach() const {
    const auto [down, up] = level_.Area().GetEnemyAreaY();
    const EntityPlayer& wall = *level_.Towers().entityPlayer();
    const float nearest = wall.GetInitialPosX() + BeforeLine;
    // The same guard as for puppets: a range line too close to the wall leaves a field without
    // width instead of one turned round.
    return {nearest, std::max(wall.GetRangeLinePointX(), nearest), down, up};
}
std::vector<engine::Vec3> AllianceControl::GetTrapPos(int count) const {
    return Free(Reach(), count);
}
std::vector<engine::Vec3> AllianceControl::GetTrapPosByPos(engine::Vec3 place, int count) const {
    const Area reach = Reach();
    // Near the range line the field ends at the place itself, not at the line: with the line at 10
    // and a place at 9.5, x runs from 8.7 to 9.5.
    const float right = place.x + NearPlace > reach.right ? place.x : place.x + NearPlace;
    const float left = std::max(place.x - NearPlace, reach.left + BeforeNearest);
    // Close to the wall, left can be pushed beyond right; the smaller one keeps the bounds in
    // order.
    return Free({std::min(left, right), right, std::max(place.y - NearPlace, reach.down),
                 std::min(place.y + NearPlace, reach.up)},
                count);
}
std::vector<engine::Vec3> AllianceControl::Free(const Area& area, int count) const {
    std::vector<engine::Vec3> found;
    // Attempts run on across all places and aren't reset by a find. The distance asked for shrinks
    // with them and is below 0 by attempt 100, so the loop ends even on a crowded field.
    for (int attempt = 1; static_cast<int>(found.size()) < count; ++attempt) {
        const engine::Vec3 place{RandomUtils::Range(area.left, area.right), RandomUtils::Range(area.down, area.up)};
        if (posIsOk(place, attempt, found)) found.push_back(place);
    }
    return found;
}
// Shrooms and boxes keep their distances by how many there are of each kind.
bool AllianceControl::posIsOk(engine::Vec3 place, int attempt, const std::vector<engine::Vec3>& taken) const {
    const auto free = [&](const auto& traps, const std::vector<engine::Vec3>& planned) {
        // With 3 traps of a kind standing, the 12th attempt asks for 1.9 - 0.1 * (3 + 2) = 1.4.
        const float apart = Apart - Closer * static_cast<float>(static_cast<int>(traps.size()) + attempt / PatientFor);
        const auto far = [&](engine::Vec3 other) { return (other - place).Flat().Length() >= apart; };
        return std::ranges::all_of(traps, [&](auto* trap) { return far(trap->GetNode().WorldPosition()); }) &&
               std::ranges::all_of(planned, far);
    };
    // Each kind is measured with its own distance, and a place must satisfy both. The places found
    // in this call are held against the boxes' distance.
    return free(Zones<EntityFlameShroom>(), {}) && free(Zones<EntityJackMagicBoxc>(), taken);
}

// One a frame until there are as many as talents allow; after that each that has burst grows again.
void AllianceControl::GrowShrooms(float seconds) {
    EntityTower* hero = level_.Towers().MainEntityTower();
    if (!hero || level_.GetGameMode() == GameMode::BossChallenge) return;
    const AllianceAttribute talents = level_.Talents().FindAllianceAttribute();
    // Counts only first growths, so a burst shroom doesn't make the next one new. If talents raise
    // the number later, the additional ones come without a wait.
    const bool isNew = grownShrooms_ < talents.flameShroomNumber;
    if (!isNew) {
        const auto stand = std::ranges::count_if(
            zones_, [](const auto& zone) { return dynamic_cast<const EntityFlameShroom*>(zone.Get()) != nullptr; });
        if (static_cast<double>(stand) >= talents.flameShroomNumber) return;
        // Time only counts while one is missing, and each growth starts it again: two that are
        // gone take two full waits.
        sinceShroom_ += seconds;
        if (sinceShroom_ < talents.flameShroomTime) return;
    }
    sinceShroom_ = 0;
    grownShrooms_ += isNew;
    // The burst comes after this call, when the hero may be gone; the Ref then tells so, where a
    // plain pointer would dangle.
    const auto burst = [this, hero = engine::Ref<EntityTower>(hero)](engine::Vec3 at) {
        const SkillConfig* skill = GetData<DataSkillConfig>().GetData(ShroomSkill);
        if (!hero || !skill) return;
        // Read again at the burst, so talents gained since the shroom grew count too.
        const AllianceAttribute now = level_.Talents().FindAllianceAttribute();
        AttributeComponent& numbers = *hero->Combat().Attributes();  // which the skill reads
        numbers.FlameShroomDamage().SetBase(static_cast<float>(now.flameShroomDamage));
        numbers.FlameShroomStunTime().SetBase(static_cast<float>(now.flameShroomStunTime));
        hero->Combat().AttachSkill(*skill).SpellWithPoint(at);
    };
    Area field = Reach();
    // Shrooms keep a margin to the upper and lower edge that other traps don't.
    field.down += ShroomMargin;
    field.up -= ShroomMargin;
    for (const engine::Vec3 place : Free(field, 1)) level_.Lasting().Summon<EntityFlameShroom>(place, {.harm = burst});
}

void AllianceControl::Update(const BattleTime& time) {
    std::erase_if(allies_, [](const auto& ally) { return !ally; });
    std::erase_if(zones_, [](const auto& zone) { return !zone; });
    // Once the game is over nothing grows or acts, though lost Refs are still dropped.
    if (level_.IsGameOver()) return;
    GrowShrooms(time.dt);
    // By index, and with the size read each time, because the list may grow while an ally acts;
    // the test is for allies that an earlier one's turn has removed.
    for (std::size_t i = 0; i < allies_.size(); ++i)
        if (allies_[i]) allies_[i]->DoUpdate(time);
}
void AllianceControl::ClearAlliance() {
    // The list is emptied first, so that a Hide that reaches back into it can't disturb the loop.
    for (const auto& ally : std::exchange(allies_, {}))
        if (ally) ally->Hide();
    for (const auto& zone : std::exchange(zones_, {}))
        if (zone) zone->Hide();
    // Shrooms then come one a frame again, up to the full number. The turns of flowers and puppets
    // go on where they were.
    grownShrooms_ = 0;
}

void AllianceControl::EnemyAttackAlly(CombatEntity& enemy, EntityAllianceBase& ally, float damage) {
    CombatEntity* hurt = ally.CombatSide();
    if (!hurt || ally.IsDead()) return;
    // Replaced as a whole, so nothing of an earlier attack stays in the other fields. It has to be
    // set before the damage is applied.
    enemy.FortressAttribute = {.damage = damage};
    DamageActionEx::Create(&enemy, hurt, AttackTargetType::PrimaryTarget).ApplyDamage();
}

}  // namespace kelvrax
