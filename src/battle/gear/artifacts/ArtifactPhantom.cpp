#include "battle/gear/artifacts/ArtifactPhantom.h"

#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int PumpkinOverEvolution = 5034;

}  // namespace

REGISTER_PERK(ArtifactPhantom, Artifact, 100022);

void ArtifactPhantom::OnEnemyDying(EntityEnemy& enemy) {
    left_ += !enemy.isSummon;
}
int ArtifactPhantom::KillEnemyGetCandy() {
    --left_;
    return GetArtifactSkillIsEffective(*this, PumpkinOverEvolution) && Chance(numbers_->Probability) ? numbers_->Num
                                                                                                     : 0;
}

bool ArtifactPhantom::OnActive(engine::Vec3) {
    const int tricks = tricks_.Count();
    if (prank_.Running() || tricks < numbers_->MinNum) return false;
    tricks_.Set(0);
    disarmed_.Clear();
    PlaySound(EnumSound::tf_MythLunaxskill);
    const float seconds = HeldByCaster(numbers_->Time * static_cast<float>(tricks));
    prank_.Begin(seconds);
    prank_.Give(Tower(), {.BuffName = "CandyTrickOrTreatIng", .Value1 = numbers_->AtkRate * 100, .Duration = seconds});
    engine::Node& body = Tower().GetNode();
    prank_.AtEnd([&body, usual = body.Scale()] { body.SetScale(usual); });
    body.SetScale(body.Scale() * (1 + numbers_->Scale));
    return true;
}
std::string_view ArtifactPhantom::WhyNot() {
    return !prank_.Running() && tricks_.Count() < numbers_->MinNum ? "Not Enough Fragments to Cast" : "";
}
void ArtifactPhantom::OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) {
    if (!prank_.Running() || enemy.IsDead() || std::exchange(disarmed_[enemy], true)) return;
    Give(enemy, {.BuffName = "CandyTrickOrTreatDisarm", .Duration = numbers_->Duration});
}

}  // namespace kelvrax
