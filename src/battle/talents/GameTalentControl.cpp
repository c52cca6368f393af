/*
 * Joins the level, the team's numbers and the talent shop, and hands the rolling of shots and
 * blows to the free functions of CombatRolls. SetTeam comes first, as it builds the team from
 * which the shop fills itself. Later changes run the same way: the shop works out new values, the
 * team holds them, and the towers are then told to take them over. For a shot or a blow, the
 * methods here only collect the numbers of both sides and of the game mode, and pass them on with
 * the hero's record from Fortress.
 */
#include "battle/talents/GameTalentControl.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/modes/FbmLevelControl.h"

namespace kelvrax {

namespace {

// Modes without a case get an empty filter, which leaves talents as they are; so does a dungeon
// whose level isn't an FbmLevelControl, since only that one knows the dungeon and its difficulty.
TalentFilter FilterIn(const LevelControl& level) {
    switch (level.GetGameMode()) {
        case GameMode::Pvp:
        case GameMode::GuildWar:
            return TalentFilter::Create(level.CurrentWorldId);
        case GameMode::GuildRaid:
            return TalentFilter::Create4GuildRaid(level.CurrentWorldId);
        case GameMode::Dungeons:
            if (const auto* lair = dynamic_cast<const FbmLevelControl*>(&level))
                return TalentFilter::Create4Fbm(level.CurrentWorldId, lair->DungeonsId, lair->Difficulty);
            return {};
        default:
            return {};
    }
}

}  // namespace

void GameTalentControl::SetTeam(std::vector<Loadout> team) {
    TeamFortress::Layers layers = TeamFortress::LayersIn(level_.GetGameMode());
    // Layers that this level doesn't count are dropped before the team is built, so their numbers
    // never enter it.
    std::erase_if(layers, [this](FortressLayer layer) { return !level_.Counts(layer); });
    team_ = TeamFortress(std::move(team), std::move(layers), FilterIn(level_));
    // The shop reads its heroes from team_, so the new team has to be in place by now.
    shop_.InitUnLockTalentsCommon(level_.GetGameMode() == GameMode::Champion);
}
void GameTalentControl::RefreshTalent(int talentId, std::vector<Loadout> team) {
    // The loadouts are read again first, because the shop works out the talent from them; the
    // towers come last, when the new value is there.
    team_.ReadAgain(std::move(team));
    shop_.RefreshGameTalentCommon(talentId);
    level_.Towers().ChangeMemberFortress();
}
bool GameTalentControl::UpgradeTalent(int talentId, int towerId) {
    if (towerId == 0) towerId = level_.Team().MainTowerId();
    const GameTalentDto* talent = shop_.GetGameTalentDto(towerId, talentId);
    // Both refusals for the talent itself stand before the purse, so silver is taken only when at
    // least one level can be gained.
    if (!talent || talent->talentLv >= shop_.MaxLevel(*talent)) return false;
    if (!level_.Purse().SubtrackSilver(talent->unlockSliver)) return false;
    // The price is that of one slime, but the levels go to every hero who has the talent. The shop
    // cuts the step to what is left for each: a step of 10 at level 95 of 100 gains 5, and the
    // price was worked out for those 5.
    shop_.UpgradeTalentCommon(talentId, static_cast<int>(shop_.Step()));
    level_.Report().AddTalentUp();
    level_.Towers().ChangeMemberFortress();
    // Listeners get a copy of the hero's record, made after the upgrade, which later changes don't
    // touch.
    level_.Tell(GameTalentChangeArgs{std::make_shared<MemberFortressDto>(Fortress(towerId)), talentId});
    return true;
}
const MemberFortressDto& GameTalentControl::Fortress(int towerId) const {
    // An unknown id gets this empty record, so callers can use the reference without a check.
    static const MemberFortressDto none;
    const MemberFortressDto* fortress = team_.GetMemberFortressDtoByTowerId(towerId);
    return fortress ? *fortress : none;
}
int GameTalentControl::GetSelectDragon() const {
    constexpr int FlamesOfDragons[] = {1051, 1055, 1060};
    // One disabled talent of the three is enough to keep the dragon away.
    const bool stayAway =
        std::ranges::any_of(FlamesOfDragons, [this](int talent) { return team_.Filter().IsDisabled(talent); });
    return stayAway ? 0 : level_.Owner().Dragon();
}
AllianceAttribute GameTalentControl::FindAllianceAttribute() const {
    return kelvrax::FindAllianceAttribute(Fortress(level_.Team().MainTowerId()));
}
IncomeAttribute GameTalentControl::FindIncomeAttribute() const {
    return kelvrax::FindIncomeAttribute(Fortress(level_.Team().MainTowerId()),
                                        level_.GetGameMode() != GameMode::Champion);
}

BulletAttributeDto GameTalentControl::FindBulletAttrite(EntityTower& tower, const EntityEnemy& target,
                                                        const Volley& volley) const {
    const GameMode mode = level_.GetGameMode();
    const bool boss = mode == GameMode::BossChallenge || mode == GameMode::GuildRaid;
    const CombatEntity& enemy = target.Combat();
    // The qualified name is needed: inside the class, the plain one would find this method instead
    // of the free function.
    return kelvrax::FindBulletAttrite(
        Fortress(tower.towerId), tower.Combat(),
        {.tenacity = enemy.Tenacity(),
         .criticalResistance = volley.criticalResistance * enemy.AttributeValue(AttributeType::CriticalResistance),
         .deathResistance = enemy.AttributeValue(AttributeType::DeathResistance),
         .deadHitForbid = Shares(enemy.TotalActionControlType() | enemy.ActionControlTypeByDeadHit,
                                 ActionControlType::TalentDeadHitForbid),
         .useTenacity = useTenacity},
        {.criticalChance = volley.criticalChance,
         .secondCriticalChance = volley.secondCriticalChance,
         .areaDamage = volley.areaDamage,
         .hitRate = volley.hitRate,
         .bullets = volley.extraShots},
        mode == GameMode::Champion ? ShotRules::Champion
        : boss                     ? ShotRules::Boss
                                   : ShotRules::Chapter);
}

FortressAttribute GameTalentControl::FindFortressAttribute(const EntityTower& tower, const CombatEntity& enemy,
                                                           const Blow& blow) const {
    EnemyAttackTowerDto dto;
    // A plain blow keeps the default record, so nothing of the enemy's critical numbers gets into
    // it. Otherwise the enemy's record is copied, and its current chance and multiplier are added
    // to the base values in the copy alone.
    if (!blow.plain) {
        dto = enemy.EnemyAttackTowerDto.value_or(dto);
        dto.CriticalRate = dto.BaseCriticalRate + enemy.CriticalChance();
        dto.CriticalMultiplier = dto.BaseCriticalMultiplier + enemy.CriticalMultiplier();
    }
    return kelvrax::FindFortressAttribute(Fortress(tower.towerId),
                                          {.damage = blow.damage,
                                           .attack = enemy.AttributeValue(AttributeType::Attack),
                                           .hitRate = enemy.AttributeValue(AttributeType::HitRate),
                                           .dto = dto,
                                           .ignoreDodge = blow.ignoreDodge,
                                           .mustCritical = blow.mustCritical},
                                          HitOn(tower));
}

double GameTalentControl::CalculateDamageAfterReduction(const EntityTower& tower, double monsterDamage) const {
    // A penetration of 0 lets the hero's resistance count in full.
    return kelvrax::CalculateDamageAfterReduction(Fortress(tower.towerId), monsterDamage, 0, HitOn(tower));
}

HitHero GameTalentControl::HitOn(const EntityTower& tower) const {
    // The shield and health come from the main tower even when another one is hit; without a main
    // tower both are 0.
    const EntityTower* main = level_.Towers().MainEntityTower();
    return {.dodge = tower.Attribute(AttributeType::DodgeRate),
            .criticalResistance = tower.Attribute(AttributeType::CriticalResistance),
            .tenacity = tower.Attribute(AttributeType::Tenacity),
            .useTenacity = useTenacity,
            .goldShield = tower.Attribute(AttributeType::GoldShieldValue) > 0,
            .mainShield = main ? main->Attribute(AttributeType::ShieldValue) : 0,
            .mainMaxHealth = main ? main->MaxHp() : 0};
}

}  // namespace kelvrax
