// Vulcayen's: lava falls on one enemy after the other. His skill comes sooner, and stuns and weakens whom it hits.
#include "battle/LevelControl.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int FlameImpact = 5018, LavaSkill = 11401;
constexpr float Between = 0.3f, AfterShower = 1.7f;  // seconds
constexpr float Reach = 7.2f;                        // from the wall

class ArtifactCrown final : public Perk {
    struct Numbers {
        float Cd = 0, Num = 0, StunTimeB = 0, AtkReduce = 0, CdReduce = 0;
        FIELDS(Cd, Num, StunTimeB, AtkReduce, CdReduce)
    };
    Params<Numbers> numbers_{*this};
    std::set<int> struck_;  // by this shower
    float waited_ = 0;      // goes on where it was when he has risen

    void OnFrame(float seconds) override {
        if (numbers_->Cd <= 0) return;
        waited_ += seconds;
        if (waited_ < numbers_->Cd) return;
        waited_ = -AfterShower;
        Rain();
    }
    // His cannon sets all enemies on fire at once, wherever its shell comes down.
    void OnCast(EntityTower&, engine::Vec3) override {
        if (!GetArtifactSkillIsEffective(*this, FlameImpact)) return;
        EachEnemy(&EntityEnemy::CanAttacked, [this](EntityEnemy& enemy) {
            Give(enemy,
                 {.BuffName = "FlameImpactVertigo", .Value1 = -numbers_->AtkReduce, .Duration = numbers_->StunTimeB});
        });
    }
    void Rain() {
        struck_.clear();
        for (int i = 0; i < static_cast<int>(numbers_->Num); ++i)
            After(static_cast<float>(i) * Between, [this] { DropOne(); });
    }
    void DropOne() {
        const float right = Level().Towers().entityPlayer()->GetInitialPosX() + Reach;
        for (EntityEnemy* enemy : Some(1, [&](EntityEnemy& other) {
                 return !struck_.contains(other.Id()) && other.GetNode().WorldPosition().x <= right;
             })) {
            struck_.insert(enemy->Id());
            PlaySound(EnumSound::tf_MythVulcayenskill);
            if (const SkillConfig* lava = GetData<DataSkillConfig>().GetData(LavaSkill))
                Tower().Combat().AttachSkill(*lava).SpellWithPoint(enemy->Combat().BuffBottomPosition);
        }
    }
    float Cooldown(EntityTower&, float seconds) override {
        return GetArtifactSkillIsEffective(*this, FlameImpact) ? std::max(seconds - numbers_->CdReduce, 0.f) : seconds;
    }
};
REGISTER_PERK(ArtifactCrown, Artifact, 100014);

}  // namespace
}  // namespace kelvrax
