#include "battle/gear/Gear.h"

#include "battle/gear/RelicRows.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/relics/RelicSets.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/Cells.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {
namespace {

const SettingArtifactSkillLevelDto* SkillsOf(const ArtifactMemberDetailDto& artifact) {
    if (artifact.ArtifactId <= 0) return nullptr;
    return GetData<DataArtifactLoader>().GetArtifactSkillLevelInfo(artifact.ArtifactId, artifact.ArtifactLevel);
}

bool Reached(int artifact, int level, int skillId, GameMode mode) {
    const auto& rows = GetData<DataArtifactLoader>().GetArtifactSkillLevelInfos(artifact);
    const bool reached = std::ranges::any_of(rows, [&](const SettingArtifactSkillLevelDto* row) {
        return row->ArtifactLevel <= level && std::ranges::count(Numbers(row->SkillIds), skillId) > 0;
    });
    return reached && !GetData<DataTower>().IsSkillDisabled(skillId, SkillFromEnum::Artifact, mode);
}

// Some artifacts change numbers of their hero's skills.
void AddToSkills(const ArtifactMemberDetailDto& artifact, const std::string& variable, GameMode mode,
                 std::vector<PerkRow>& rows) {
    using Values = std::map<std::string, double>;
    const Values values = rec::FromJson<Values>(variable);
    for (const DRArtifactSkillAddition& addition : GetData<DataArtifactLoader>().GetSkillAdditions()) {
        const auto skill = std::ranges::find_if(rows, [&](const PerkRow& row) {
            return row.kind == PerkKind::Skill && row.id == addition.SkillId && !row.variable.empty();
        });
        const auto value = values.find(addition.Variable);
        if (skill == rows.end() || value == values.end() ||
            !Reached(artifact.ArtifactId, artifact.ArtifactLevel, addition.ArtifactSkillId, mode))
            continue;
        Values numbers = rec::FromJson<Values>(skill->variable);
        double& number = numbers[addition.Parameter];
        number = addition.How == "Multiply"   ? number * (1 + value->second)
                 : addition.How == "Subtract" ? number - value->second
                                              : number + value->second;
        skill->variable = rec::ToJson(numbers);
    }
}

void AddArtifact(EntityTower& tower, std::vector<PerkRow>& rows) {
    const GameMode mode = tower.Level().GetGameMode();
    if (mode == GameMode::Dungeons || mode == GameMode::BossChallenge) return;
    const ArtifactMemberDetailDto& artifact = LoadoutOf(tower).artifact;
    const auto* skills = SkillsOf(artifact);
    if (!skills) return;
    tower.Combat().Attributes()->ArtifactId().SetBase(artifact.ArtifactId);  // some skills ask for it
    tower.Combat().Attributes()->ArtifactLevel().SetBase(skills->ArtifactLevel);
    if (!skills->Variable.empty()) AddToSkills(artifact, skills->Variable, mode, rows);
    rows.push_back({.kind = PerkKind::Artifact,
                    .id = artifact.ArtifactId,
                    .variable = skills->Variable,
                    .level = artifact.ArtifactLevel});
}

void AddSets(const Loadout& loadout, GameMode mode, std::vector<PerkRow>& rows) {
    const auto& sets = GetData<DataSettingEquipmentSet>();
    for (const DRSettingEquipmentSet& set : sets.GetAllSetInfos()) {
        const int pieces = loadout.PiecesOf(set.Id);
        if (pieces < 2) continue;
        const auto [two, four] = sets.GetMechanicStatus(set.Id, mode);
        PerkRow row{.kind = PerkKind::Set, .id = set.Id, .level = pieces};
        if (two) row.ofPieces.emplace_back(2, set.Variable2);
        if (four && pieces >= 4) row.ofPieces.emplace_back(4, set.Variable4);
        rows.push_back(std::move(row));
    }
}

std::string Normalized(std::string json) {
    std::ranges::replace(json, '\'', '"');
    return json.empty() ? "{}" : json;
}
}  // namespace

std::vector<PerkRow> RelicRowsOf(const Loadout& loadout) {
    std::vector<PerkRow> rows;
    const auto& tables = GetData<DataRelicLoader>();
    for (const Loadout::Relic& relic : loadout.relics) {
        if (!tables.GetRelicBaseConfigById(relic.id)) continue;
        PerkRow row{.kind = PerkKind::Relic, .id = relic.id, .level = relic.star};
        for (const DRRelicAffixConfig* affix : tables.GetRelicAffixConfigs(relic.id)) {
            if (affix->UnlockStar > relic.star) continue;
            row.ofPieces.emplace_back(affix->UnlockStar, Normalized(affix->StarParams));
            if (affix->UnlockStar == 0) row.variable = Normalized(affix->StarParams);
        }
        rows.push_back(std::move(row));
    }
    return rows;
}

namespace {

void AddRelicSets(const Loadout& loadout, GameMode mode, std::vector<PerkRow>& rows) {
    for (const DRRelicSetConfig& set : GetData<DataRelicLoader>().GetRelicSetConfigs()) {
        if ((set.GameMode == "Pvp" || set.GameMode == "GuildWar") && set.GameMode != rec::NameOf(mode)) continue;
        if (const auto* effect = RelicSets::GetActiveSetEffect(loadout, set.SetId))
            rows.push_back({.kind = PerkKind::RelicSet,
                            .id = set.SetId,
                            .variable = Normalized(effect->EffectParamJson),
                            .level = effect->RequiredAllStar});
    }
}

const bool known = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    AddArtifact(tower, rows);
    if (&tower != tower.Level().Towers().MainEntityTower()) return;
    const Loadout& loadout = LoadoutOf(tower);
    AddSets(loadout, tower.Level().GetGameMode(), rows);
    for (PerkRow& relic : RelicRowsOf(loadout)) rows.push_back(std::move(relic));
    AddRelicSets(loadout, tower.Level().GetGameMode(), rows);
});

}  // namespace

const Loadout& LoadoutOf(const EntityTower& tower) {
    static const Loadout none;
    const Loadout* loadout = tower.Level().Talents().Team().GetLoadout(tower.towerId);
    return loadout ? *loadout : none;
}

const Loadout& TeamPerk::Worn() const {
    return LoadoutOf(Tower());
}
GameMode TeamPerk::Mode() const {
    return Level().GetGameMode();
}
int TeamPerk::TeamSize() const {
    return static_cast<int>(Level().Towers().Slots().size());
}

bool GetArtifactSkillIsEffective(const Perk& artifact, int skillId) {
    return Reached(artifact.Row().id, artifact.Row().level, skillId, artifact.Level().GetGameMode());
}

}  // namespace kelvrax
