#include "battle/controls/SkillCast.h"

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/waves/WorldWaveControl.h"

namespace kelvrax {
namespace {

constexpr float UnknownCooldown = 60;
constexpr int HolyHammer = 2010;  // aims by itself, at who is in range

bool AnyInRange(const EntityTower& tower) {
    return !tower.Level().Lasting().Enemies(&EntityEnemy::InReach).empty();
}
bool Is(int towerId, EnumTowerId slime) {
    return towerId == static_cast<int>(slime);
}

}  // namespace

// By the item that is its icon: 12xxxxx a skill, 17000xx an artifact
std::string PictureOfSkill(int settingSkillId) {
    constexpr int Skills = 1200000, Artifacts = 1600000, FirstArtifact = 1700000, OfHeroes = 10000;
    const SettingSkillData* row = GetData<DataTower>().getSettingSkillData(settingSkillId);
    if (!row || settingSkillId >= OfHeroes || row->SkillIconId < Skills)
        return "skill." + std::to_string(settingSkillId);
    return row->SkillIconId >= FirstArtifact ? "artifact." + std::to_string(row->SkillIconId - Artifacts)
                                             : "skill." + std::to_string(row->SkillIconId - Skills);
}

SkillCast::SkillCast(EntityTower& tower, const SettingSkillData& skill, bool disabled)
    : TowerId(tower.towerId), SkillId(skill.Id), tower_(tower), disabled_(disabled || tower.IsSeal) {}

bool SkillCast::SwitchedOn() const {
    return tower_ && tower_->Level().Casts().IsSwitchSkillSlime();
}
bool SkillCast::Stands() const {
    return tower_ && tower_->Stands();
}
float SkillCast::Left() const {
    if (!IsActive()) return 1;
    return timer_ >= length_ ? 0 : 1 - timer_ / length_;
}
bool SkillCast::CanDoSkill() const {
    return IsActive() && timer_ >= length_ && !tower_->Level().GetTimeSpacePause();
}

// Whoever rises can cast at once.
void SkillCast::Update(float seconds) {
    if (!Stands()) {
        fallen_ = true;
        return;
    }
    if (std::exchange(fallen_, false)) ResetSkillTimerToCdEnd();
    if (timer_ < length_) timer_ += seconds;
}

std::string_view SkillCast::Refusal() const {
    const bool stopped = IsActive() && tower_->Level().GetTimeSpacePause();
    return stopped ? "Other units are unable to act inside the Stagnant Wind Barrier." : "";
}

// How long it takes is asked each time: gear and skills may have changed it.
bool SkillCast::Release() {
    if (!CanDoSkill() || !Cast()) return false;
    const float seconds = Cooldown();
    length_ = seconds > 0 ? seconds : UnknownCooldown;
    timer_ = 0;
    ++releaseCount_;
    if (TowerId != 0) tower_->Level().Tell(SkillCastEventArgs{TowerId, SkillId});
    return true;
}

// ---- slimes

bool SlimeCast::NeedsTarget() const {
    return GetData<DataTower>().getSettingSkillData(SkillId)->SkillId == HolyHammer;
}
// Haku takes another form, which is for the player to choose.
bool SlimeCast::HasAutoCastAbility() const {
    return !Is(TowerId, EnumTowerId::Haku);
}
// Vinomera's flower grows for whoever can be shot at.
bool SlimeCast::WantsAuto(bool enemiesClose) const {
    if (Is(TowerId, EnumTowerId::Vinomera)) return AnyInRange(*Tower());
    return enemiesClose && (!NeedsTarget() || AnyInRange(*Tower()));
}
std::string_view SlimeCast::Refusal() const {
    const std::string_view stopped = SkillCast::Refusal();
    const bool lonely =
        CanDoSkill() && Is(TowerId, EnumTowerId::Hollis) && Tower()->Level().Lasting().Enemies().empty();
    return stopped.empty() && lonely ? "No Enemy in the Battle Field Now." : stopped;
}
float SlimeCast::Cooldown() const {
    return Tower()->SkillCooldown();
}
// Nobody can hurt a giant while it changes.
bool SlimeCast::MustWait() const {
    const LevelControl& level = Tower()->Level();
    if (level.GetGameMode() != GameMode::BossChallenge) return false;
    const EntityEnemy* giant = level.Waves().CurrentWaveEnemyControl().GetBoss();
    return giant && !giant->CanAttacked();
}
bool SlimeCast::Cast() {
    if (MustWait() || !Refusal().empty() || (NeedsTarget() && !AnyInRange(*Tower()))) return false;
    return Tower()->doSkill(Tower()->Level().Casts().GetSkillPos(*Tower()));
}

// ---- artifacts

std::string_view ArtifactCast::Refusal() const {
    auto* artifact = dynamic_cast<MayRefuse*>(artifact_.Get());
    return artifact && CanDoSkill() ? artifact->WhyNot() : SkillCast::Refusal();
}
float ArtifactCast::Cooldown() const {
    struct Numbers {
        float SkillCd = 0;
        FIELDS(SkillCd)
    };
    return artifact_ ? FlexibleJsonUtil::Deserialize<Numbers>(artifact_->Row().variable).SkillCd : 0;
}
bool ArtifactCast::Cast() {
    return artifact_ && !artifact_->Silent() && artifact_->OnActive(Tower()->Level().Casts().GetSkillPos(*Tower()));
}

}  // namespace kelvrax
