// The boss of the Great Snow Wall sacrifices its own people for its strength, and raises them again when it is furious.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/Bring.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/waves/WaveEnemyControl.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

// Shortly after its start the king marks its people for death and turns their health into a shield
// and their number into speed and critical chance. KillAllEnemy writes down in fallen_ who can
// return and where; the second phase reads that list and raises them if there are enough, or else
// calls fresh monsters around the circle. Its blows leave two harms on a tower that have no time
// of their own and go when the king does. After Rage its blows can't be dodged.
class EntityGreatWallWhiteNightKingEnemy final : public WorldBoss<EntityEnemy> {
    static constexpr int Circle = 4060, Behemoth = 1604, IceCube = 1605;
    static constexpr float CircleX = 1.475f, Sacrifices = 0.1f, DiesAfter = 0.5f;
    static constexpr const char *Weakens = "WhiteNightKingReduceAtk", *Bleeds = "WhiteNightKingBleedReduceSlimeHp";
    struct Numbers {
        float hpScale = 0.5f, atkspeed = 0.02f, criticalChance = 0.02f, bleedingLostHp = 0.1f, atkscale = 0.3f,
              limit = 20, atk = 0.5f, atkspeed2 = 0.5f;
        int maxNum = 20, number = 10, number1 = 10;
        FIELDS(hpScale, atkspeed, criticalChance, bleedingLostHp, atkscale, limit, atk, atkspeed2, maxNum, number,
               number1)
    };
    // What is needed to make one of the dead again: a new element for it, and the place where it
    // stood when it was chosen.
    struct Fallen {
        EnemyElement enemy;
        engine::Vec3 place;
    };
    Params<Numbers> numbers_{*this};
    std::vector<Fallen> fallen_;
    engine::Vec3 circle_;
    engine::Ref<EntityLogicEx> seal_;
    bool furious_ = false;

    Course GetCourse() const override { return {.entrance = 1.67f, .change = 1.3f, .hurries = true, .explodes = 0}; }
    void OnStart() override {
        WorldBoss::OnStart();
        furious_ = false;
        fallen_.clear();
        ResistAll();
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // Set before the circle is shown, as the entity is placed by it; CallFresh counts its
        // places from here too.
        circle_ = {CircleX, wall ? wall->GetEntityPlayerPointY() : 5.42f};
        seal_ = ShowEntity<EntityLogicEx>(Circle, EntityData(circle_));
        Flare(false);
        After(Sacrifices, [this] { KillAllEnemy(); });
        // BuffGroup gives these harms without a duration, so they have to be taken off the towers
        // here.
        AtEnd([this] {
            for (EntityTower* tower : Level().Towers().All())
                for (const char* harm : {Weakens, Bleeds}) tower->Combat().RemoveBuff(harm);
        });
    }

    void KillAllEnemy() {
        float health = 0;
        int people = 0;
        EachEnemy([&](EntityEnemy& other) {
            if (other.IsBoss()) return;
            health += other.MaxHP();
            ++people;
            // Those left out here still count for the shield and the strength, but not towards the
            // limit for raising the dead.
            if (other.Element().WorldGameEnemyId == 0) {  // seeds don't come back
                // The reference is good just until the next one is added, as the vector may move
                // its contents; it is used at once.
                Fallen& fallen =
                    fallen_.emplace_back(EnemyElement::Create(other.Element().Spawn, other.Element().Enemy),
                                         other.GetNode().WorldPosition());
                fallen.enemy.IsSacrificeRevive = true;
            }
            other.Marks().Came("WhiteNightKingXianji");
            // The timer is the victim's own, not the king's. The mark shows for half a second
            // before it dies.
            other.After(DiesAfter, [&other] { other.DieNow(); });
        });
        if (people == 0) return;
        // The whole health counts, without a cap: ten enemies of 1000 give a shield of 5000 by
        // default.
        GiveExtraHp(health * numbers_->hpScale);
        // The cap holds for the strength alone: 25 dead count as 20, which gives an attack speed
        // of 40 and a critical chance of 0.4.
        const auto count = static_cast<float>(std::min(people, numbers_->maxNum));
        Give(*this, {.BuffName = "WhiteNightKingXianjiAttackSpeed",
                     .Value1 = numbers_->atkspeed * count * 100,
                     .Value2 = numbers_->criticalChance * count});
    }

    void Flare(bool now) {  // his circle, while he calls the dead
        if (seal_) seal_->Find<engine::Node>("zhaohuanObj")->SetActive(now);
    }
    void SecondPhase() override {
        Flare(true);
        // The circle burns for the 1.3 seconds of the change, and the dead or the fresh ones come
        // as it goes out.
        After(GetCourse().change, [this] {
            Flare(false);
            DoXianjiZhaohuan();
        });
    }
    void DoXianjiZhaohuan() {
        // All or none: with a limit of 20, twenty dead are raised where they stood, while nineteen
        // stay dead and ten of each fresh kind come instead.
        if (fallen_.size() >= static_cast<std::size_t>(numbers_->limit)) {
            // The exchange empties the list first, so the same dead can't be raised twice.
            for (Fallen& fallen : std::exchange(fallen_, {})) Wave()->CreateEnemy(fallen.enemy, fallen.place, this);
            return;
        }
        CallFresh(Behemoth, numbers_->number, -1, 1.2f);
        CallFresh(IceCube, numbers_->number1, 0.5f, 3);
    }
    // The two x values are offsets from the circle. For an odd count the extra one lands below: of
    // 5, two come above and three below.
    void CallFresh(int kind, int count, float fromX, float toX) {
        for (int i = 0; i < count; ++i) {
            const float y = RandomUtils::Range(0.f, 2.f);  // half of them above the circle, half below
            Bring(*this, kind, circle_ + engine::Vec3{RandomUtils::Range(fromX, toX), i < count / 2 ? y : -y});
        }
    }

    void Rage() override {
        furious_ = true;
        Give(*this,
             {.BuffName = "BossThridAttack", .Value1 = numbers_->atk * 100, .Value2 = numbers_->atkspeed2 * 100});
    }
    // Read at each blow, so it holds from the first one after Rage.
    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = furious_; }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        std::vector<BuffInfo> harms;
        if (!tower || !tower->Stands()) return harms;
        // Each harm is given just while the tower doesn't have it, so further blows don't pile
        // them up. The first is passed as a negative percentage, -30 by default.
        if (!tower->Combat().HaveBuff(Weakens))
            harms.push_back({.BuffKind = Weakens, .BuffValue = numbers_->atkscale * -100});
        if (!tower->Combat().HaveBuff(Bleeds))
            harms.push_back(
                {.BuffKind = Bleeds, .BuffValue = tower->MaxHp() * numbers_->bleedingLostHp, .Interval1 = 1});
        return harms;
    }
    void OnKnockBackByWaveGround(float distance) override {  // its shield holds it as well
        // Waves can push the king back again as soon as the shield is used up.
        if (Combat().CurrentExtraHp().Value() <= 0) WorldBoss::OnKnockBackByWaveGround(distance);
    }
};
REGISTER_FOES(EntityGreatWallWhiteNightKingEnemy, "EntityGreatWallWhiteNightKingEnemy");

}  // namespace
}  // namespace kelvrax
