// Archer: the further a hero shoots, the harder it hits. Four pieces sometimes bring all shots down on one enemy.
#include "battle/LevelControl.h"
#include "battle/controls/Shots.h"
#include "battle/gear/Gear.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/towers/EntityTower.h"
#include "data/tables/heroes/DataTalents.h"

namespace kelvrax {
namespace {

constexpr int AttackRange = 1003;  // the talent

class ArcherSet final : public TeamPerk {
    struct Two {
        float distance = 0, damage = 0;  // the range from which on it adds all of it
        FIELDS(distance, damage)
    };
    struct Four {
        float probability = 0;
        int number = 0;  // the most shots
        FIELDS(probability, number)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};

    float DamageShare(EntityTower& tower) override {
        if (!two_ || Mode() == GameMode::BossChallenge ||
            !Level().Talents().Team().Filter().CanChangeTalent(AttackRange))
            return 0;
        const float range = static_cast<float>(tower.Numbers().AttackRange());  // also of who has yet to learn it
        if (range >= two_->distance) return two_->damage;
        const auto* first = GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(AttackRange, 1);
        const float least = first ? static_cast<float>(first->Attribute) : 0;
        return (range - least) / (two_->distance - least) * two_->damage;
    }
    void OnAttack(EntityTower&, EntityEnemy&, Volley& volley) override {
        if (!four_ || AgainstGiant() || !Chance(four_->probability)) return;
        volley.allAtMain = true;
        volley.most = four_->number;
    }
};
REGISTER_PERK(ArcherSet, Set, 102);

}  // namespace
}  // namespace kelvrax
