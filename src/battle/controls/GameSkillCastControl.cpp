/*
 * Gathers the team's skills when it takes the field and casts them by themselves as the settings
 * allow. OnEnter fills casts_ and passives_ from the towers and their artifacts, then adds the
 * allies' casts; the order of filling is the order of the buttons. Update must run on each step,
 * as it also drives the cooldowns. Skills are released here at once, by the automatic loop, or in
 * answer to a blow through ReleasedSkillCaseMode3. Each way ends in SkillCast::Release, which
 * checks readiness itself, so a call too early does nothing.
 */
#include "battle/controls/GameSkillCastControl.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/AllyCasts.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/Cells.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/skills/DataSkillConfig.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

// These two are compared with a row's SkillId, while the lists below hold the Id of SettingSkill.
constexpr int ChiliDish = 1005;                       // its row of fire follows the line of the heroes' range
constexpr int MagneticField = 1014;                   // whom it draws stays within that
constexpr int Untold[] = {11101, 11103};              // parts of Veinley's other skills
constexpr int NeverSealed[] = {10102, 10601, 10603, 11803};  // they work for the whole team

bool Forbidden(int skillId, SkillFromEnum from) {
    // The list of disabled skills holds text, hence the conversion.
    return std::ranges::count(GetData<DataTower>().GetDisabledUiSkills(from), std::to_string(skillId)) > 0;
}

Perk* PerkOf(const EntityTower& tower, const SettingSkillData& skill) {
    for (const auto& perk : tower.Perks())
        if (perk->Row().kind == PerkKind::Skill && perk->Row().id == skill.Id) return perk.get();
    // Without a perk a slime's skill still casts: it then has the ability to cast itself and wants
    // to as soon as enemies are close.
    return nullptr;
}

// All that its levels have unlocked
DataTower::Skills ArtifactSkills(const ArtifactMemberDetailDto& artifact) {
    // Levels above the artifact's own are passed over, and an id that several levels name is kept
    // once, where it first came up. If level 1 names 5 and level 3 names 5 and 6, an artifact of
    // level 3 gives 5, 6 and one of level 2 only 5.
    std::vector<int> ids;
    for (const auto* level : GetData<DataArtifactLoader>().GetArtifactSkillLevelInfos(artifact.ArtifactId))
        for (const int id : Numbers(level->SkillIds))
            if (level->ArtifactLevel <= artifact.ArtifactLevel && !std::ranges::count(ids, id)) ids.push_back(id);
    return GetData<DataTower>().GetArtifactSkillsBySkillIds(ids);
}

}  // namespace

void GameSkillCastControl::OnEnter() {
    // The lists are rebuilt from nothing, so pointers to earlier casts end here.
    casts_.clear();
    passives_.clear();
    for (EntityTower* tower : level_.Towers().All()) AddSkillsOf(*tower);
    AddAllyCasts(level_, casts_);
    // Silence falls on all casts with that TowerId, the slime's and its artifact's alike. State 1
    // silences, any other value lifts it.
    Hear<GameSkillSilenceEventArgs>(level_, level_, [this](const GameSkillSilenceEventArgs& now) {
        for (const auto& cast : casts_)
            if (cast->TowerId == now.TowerId) cast->SetSilence(now.State == 1);
    });
}

void GameSkillCastControl::AddSkillsOf(EntityTower& tower) {
    const DataTower& tables = GetData<DataTower>();
    const bool alone = level_.GetGameMode() == GameMode::BossChallenge;  // with its own skills
    const auto unlocked = [&tower](const SettingSkillData* skill) {
        return skill->IsSkillUnlocked(tower.TowerLevel(), tower.StarLevel(), true);
    };
    // A forbidden skill still gets its cast, which is disabled for good, so that it can be listed
    // as banned instead of being absent.
    for (const SettingSkillData* skill : tables.GetSkills(tower.towerId, SkillType::Active, level_.GetGameMode()))
        if (unlocked(skill))
            casts_.push_back(std::make_unique<SlimeCast>(tower, *skill, Forbidden(skill->Id, SkillFromEnum::Slime),
                                                         PerkOf(tower, *skill)));
    // Untold ones are left out altogether, while a sealed hero's passives stay in the list as
    // banned.
    for (const SettingSkillData* skill : tables.GetSkills(tower.towerId, SkillType::Passive, level_.GetGameMode()))
        if (unlocked(skill) && !std::ranges::count(Untold, skill->Id) &&
            !(alone && !GetData<DataSkillConfig>().IsBossSlimeSkillValid(skill->SkillIconId)))
            passives_.push_back({skill->Id, tower.IsSeal && !std::ranges::count(NeverSealed, skill->Id)});
    // In a boss challenge heroes bring no artifacts, so this return comes before their perks are
    // looked at.
    if (alone || tables.IsAllSkillsDisabled(SkillFromEnum::Artifact)) return;
    for (const auto& perk : tower.Perks())
        if (perk->Row().kind == PerkKind::Artifact) AddSkillsOf(tower, *perk);
}

void GameSkillCastControl::AddSkillsOf(EntityTower& tower, Perk& artifact) {
    // The perk only shows that an artifact is at work; its level, and with it the skills, comes
    // from the hero's loadout. Without a loadout nothing is added.
    const Loadout* slime = level_.Talents().Team().GetLoadout(tower.towerId);
    if (!slime) return;
    for (const SettingSkillData* skill : ArtifactSkills(slime->artifact)) {
        const bool forbidden = Forbidden(skill->Id, SkillFromEnum::Artifact);
        // A seal is added by hand only for passives, because SkillCast's constructor looks at it
        // itself.
        if (skill->IsActive())
            casts_.push_back(std::make_unique<ArtifactCast>(tower, *skill, forbidden, &artifact));
        else
            passives_.push_back({skill->Id, forbidden || tower.IsSeal});
    }
}

SkillCast* GameSkillCastControl::GetSlimeSkillBtnItem(int towerId) const {
    // An artifact's cast carries the same TowerId, so the type decides which one is the slime's.
    for (const auto& cast : casts_)
        if (cast->TowerId == towerId && dynamic_cast<SlimeCast*>(cast.get())) return cast.get();
    return nullptr;
}

engine::Vec3 GameSkillCastControl::GetSkillPos(const EntityTower& tower) const {
    const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(tower.ActiveSkillId());
    // Without a row the id is 0, and neither special case below applies. Artifacts are cast at
    // this place, too.
    const int id = skill ? skill->SkillId : 0;
    engine::Vec3 place = level_.Area().GetAutoSkillPos(id);
    const EntityPlayer* wall = level_.Towers().entityPlayer();
    if (id == ChiliDish && wall) place = {wall->GetShownRangeX() - 3.6f, place.y - 0.1f};
    // Only ever moves the place nearer: with the range ending at 5, a place at 6 becomes 4.7, and
    // one at 3 stays.
    if (id == MagneticField && wall) place.x = std::min(place.x, wall->GetShownRangeX() - 0.3f);
    return place;
}

// ---- by themselves

EnumSkillCastMode GameSkillCastControl::GetSkillCastMode() const {
    // Once here_ holds a value the mode is Range even while it is switched off; IsSwitchSkillSlime
    // carries the on and off.
    return here_ ? EnumSkillCastMode::Range : level_.Owner().Casts();
}
bool GameSkillCastControl::IsSwitchSkillSlime() const {
    return here_ ? *here_ : level_.Owner().CastsByItself(Caster::Slime);
}
void GameSkillCastControl::CastHere(float from) {
    here_ = true;
    // Holds back only the automatic loop in Update; casting at once, answering a blow and taps
    // don't wait for it.
    wait_ = from;
}

// Half the way from the wall to the end of the range; in a lair's hall all of it
bool GameSkillCastControl::EnemiesClose() const {
    const EntityPlayer* wall = level_.Towers().entityPlayer();
    if (!wall) return false;
    const float range = wall->GetRangePointX();
    // With the wall at -6 and the range ending at 10, the line is at 2; in a lair's hall it is at
    // 10.
    const float line = level_.GetGameMode() == GameMode::Dungeons ? range : (range + wall->GetWallPointX()) / 2;
    return !level_.Lasting()
                .Enemies([line](EntityEnemy& enemy) {
                    // Whoever feigns death doesn't lure out a skill.
                    return !enemy.IsFeignDeath() && enemy.HarmPoint().WorldPosition().x <= line;
                })
                .empty();
}

void GameSkillCastControl::Update(const BattleTime& time) {
    // Cooldowns go first, so a skill that becomes ready in this step can be cast in it.
    for (const auto& cast : casts_) cast->Update(time.dt);
    // This looks at neither the mode nor the wait, and leaves out the team's allies, whose TowerId
    // is 0.
    if (atOnce_ && !level_.Lasting().Enemies(&EntityEnemy::InReach).empty())
        for (const auto& cast : casts_)
            if (cast->TowerId != 0) cast->Release();
    wait_ -= time.dt;
    if (wait_ > 0 || GetSkillCastMode() == EnumSkillCastMode::Manual) return;
    // In Counter mode this stays false, so only a skill whose perk wants the cast even without
    // close enemies goes off here; the others wait for a blow.
    const bool close = GetSkillCastMode() == EnumSkillCastMode::Range && EnemiesClose();
    for (const auto& cast : casts_)
        if (cast->SwitchedOn() && cast->HasAutoCastAbility() && cast->CanDoSkill() && cast->WantsAuto(close))
            cast->Release();
}

// Whom the team can call comes to the help of each of them.
void GameSkillCastControl::ReleasedSkillCaseMode3(const EntityTower& tower) {
    if (GetSkillCastMode() != EnumSkillCastMode::Counter) return;
    // WantsAuto isn't asked: the blow itself is the reason to cast.
    for (const auto& cast : casts_)
        if ((cast->TowerId == 0 || cast->TowerId == tower.towerId) && cast->SwitchedOn() && cast->HasAutoCastAbility())
            cast->Release();
}

void GameSkillCastControl::RestSkillCd() {
    for (const auto& cast : casts_) cast->ResetSkillTimerToCdEnd();
}

void GameSkillCastControl::DoShowAndHidePassiveSkillBtns(const std::vector<int>& hide, const std::vector<int>& show) {
    // Hiding goes first, so a skill named in both lists ends up shown.
    hiddenPassives_.insert(hide.begin(), hide.end());
    for (const int skill : show) hiddenPassives_.erase(skill);
}

}  // namespace kelvrax
