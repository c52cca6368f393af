/*
 * Runs the life of a castable skill: ready, cast, cooling down, ready again. timer_ counts up to
 * length_, and both begin at 0, so a new cast is ready at once. Release is the one way to cast: it
 * checks readiness, lets the derived class act through Cast, and starts the cooldown only if that
 * worked. Losing the hero stops the count, and his return completes it. Derived classes supply the
 * cooldown and the act.
 */
#include "battle/controls/SkillCast.h"

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/waves/WorldWaveControl.h"

namespace kelvrax {
namespace {

constexpr float UnknownCooldown = 60;

}  // namespace

// By the item that is its icon: 12xxxxx a skill, 17000xx an artifact
std::string PictureOfSkill(int settingSkillId) {
    constexpr int Skills = 1200000, Artifacts = 1600000, FirstArtifact = 1700000, OfHeroes = 10000;
    const SettingSkillData* row = GetData<DataTower>().getSettingSkillData(settingSkillId);
    // Without a fitting icon the skill's own id names the picture. Otherwise the icon's id is cut
    // down: 1201005 gives skill.1005, and 1700012 gives artifact.100012.
    if (!row || settingSkillId >= OfHeroes || row->SkillIconId < Skills)
        return "skill." + std::to_string(settingSkillId);
    return row->SkillIconId >= FirstArtifact ? "artifact." + std::to_string(row->SkillIconId - Artifacts)
                                             : "skill." + std::to_string(row->SkillIconId - Skills);
}

SkillCast::SkillCast(EntityTower& tower, const SettingSkillData& skill, bool disabled, Perk* perk)
    : TowerId(tower.towerId), SkillId(skill.Id), perk_(perk), tower_(tower), disabled_(disabled || tower.IsSeal) {}

bool SkillCast::SwitchedOn() const {
    return tower_ && tower_->Level().Casts().IsSwitchSkillSlime();
}
bool SkillCast::Stands() const {
    return tower_ && tower_->Stands();
}
float SkillCast::Left() const {
    if (!IsActive()) return 1;
    // Comparing first also keeps a length of 0 from being a divisor. At 5 of 20 seconds the result
    // is 0.75.
    return timer_ >= length_ ? 0 : 1 - timer_ / length_;
}
bool SkillCast::CanDoSkill() const {
    // IsActive goes first because it proves that the tower still exists.
    const LevelControl* level = IsActive() ? &tower_->Level() : nullptr;
    return level && timer_ >= length_ && !level->GetTimeSpacePause() && !level->IsGameOver();
}

float SkillCast::Length() const {
    const float seconds = Cooldown();
    // A cooldown of 0 or less counts as unknown, so that the skill can't be cast without a pause.
    return seconds > 0 ? seconds : UnknownCooldown;
}

// Whoever rises can cast at once. Talents that are bought meanwhile let allies rest less.
void SkillCast::Update(float seconds) {
    if (!Stands()) {
        fallen_ = true;
        return;
    }
    if (std::exchange(fallen_, false)) ResetSkillTimerToCdEnd();
    if (timer_ >= length_) return;
    // Only the team's casts follow a changed cooldown midway; a slime's keeps the length set at
    // its release.
    if (TowerId == 0) length_ = Length();
    timer_ += seconds;
}

std::string_view SkillCast::Refusal() const {
    auto* perk = dynamic_cast<MayRefuse*>(perk_.Get());
    // The perk is asked only when nothing else prevents the cast, so its tip doesn't hide a
    // cooldown.
    if (perk && CanDoSkill()) return perk->WhyNot();
    const bool stopped = IsActive() && tower_->Level().GetTimeSpacePause();
    return stopped ? "Other units are unable to act inside the Stagnant Wind Barrier." : "";
}

// How long it takes is asked each time: gear and skills may have changed it.
bool SkillCast::Release() {
    // When Cast declines, timer and count stay as they were, and the next try may come at once.
    if (!CanDoSkill() || !Cast()) return false;
    length_ = Length();
    timer_ = 0;
    ++releaseCount_;
    // The team's allies aren't announced, as there is no hero to name.
    if (TowerId != 0) tower_->Level().Tell(SkillCastEventArgs{TowerId, SkillId});
    return true;
}

// ---- slimes

float SlimeCast::Cooldown() const {
    return Tower()->SkillCooldown();
}
// What is cast on the way to the next hall stays behind. Nobody can hurt a giant while it changes.
bool SlimeCast::MustWait() const {
    const LevelControl& level = Tower()->Level();
    if (level.TeamWaits()) return true;
    if (level.GetGameMode() != GameMode::BossChallenge) return false;
    const EntityEnemy* giant = level.Waves().CurrentWaveEnemyControl().GetBoss();
    return giant && !giant->CanAttacked();
}
bool SlimeCast::Cast() {
    // The perk has two says: a tip that isn't empty stops the cast, and so does CanCast without
    // giving a reason.
    if (MustWait() || !Refusal().empty() || (perk_ && !perk_->CanCast())) return false;
    return Tower()->doSkill(Tower()->Level().Casts().GetSkillPos(*Tower()));
}

// ---- artifacts

float ArtifactCast::Cooldown() const {
    struct Numbers {
        float SkillCd = 0;
        FIELDS(SkillCd)
    };
    // Without a perk the 0 becomes the cooldown for unknown ones in Length.
    return perk_ ? FlexibleJsonUtil::Deserialize<Numbers>(perk_->Row().variable).SkillCd : 0;
}
bool ArtifactCast::Cast() {
    return perk_ && !perk_->Silent() && perk_->OnActive(Tower()->Level().Casts().GetSkillPos(*Tower()));
}

}  // namespace kelvrax
