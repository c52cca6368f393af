/*
 * Turns the skill ids in each slime's row into lists of skill rows while loading, an active and a
 * passive one for each kind of battle, and hands out references to these lists later. They hold
 * pointers into the skill table, so OnLoad must run before a list is asked for, and it rebuilds
 * them all. Looking up one skill of a slime reads the ids in its row again instead. What a battle
 * forbids comes from the row of its game mode, as a word for everything or as ids between commas.
 */
#include "data/tables/heroes/DataTowerSkills.h"

#include "data/tables/Cells.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

constexpr std::string_view All = "All";

bool IsAll(std::string_view rule) {
    return engine::SameLetters(engine::Trimmed(rule), All);
}

// The rule is a view into the row's own text, so it lasts no longer than the row. A missing row,
// or a source other than Slime and Artifact, gives an empty rule.
std::string_view RuleOf(const DRSettingSkillDisable* row, SkillFromEnum source) {
    if (!row) return {};
    if (source == SkillFromEnum::Slime) return row->Slime;
    return source == SkillFromEnum::Artifact ? std::string_view(row->Artifact) : std::string_view();
}

const std::string& SkillIdsIn(GameMode mode, const TowerData& tower) {
    switch (mode) {
        case GameMode::Normal:
        case GameMode::Hard:
        case GameMode::Hell:
            return tower.ChapterSkillIds;
        case GameMode::Dungeons:
            return tower.FbmSkillIds;
        case GameMode::GuildRaid:
            return tower.RaidSkillIds;
        case GameMode::BossChallenge:
            return tower.BossSkillIds;
        case GameMode::Pvp:
            return tower.PvpSkillIds;
        case GameMode::GuildWar:
            return tower.GuildWarSkillIds;
        default:
            return tower.SkillIds;
    }
}

}  // namespace

// Artifact skills ignore all three arguments. Reactions go by stars in every area, a slime's own
// skills by stars only in new areas and by level elsewhere; both need the slime itself. The limit
// is inclusive: SkillUnlockStarLevel 3 opens at star 3. Any other SkillFrom stays locked.
bool DRSettingSkill::IsSkillUnlocked(int slimeLevel, int starLevel, bool isSlimeUnlocked) const {
    if (SkillFrom == "Artifact") return true;
    const bool byStars = SkillFrom == "ElementalReaction" || (SkillFrom == "Slime" && SlimeLevelControl::IsNewServer());
    if (byStars) return isSlimeUnlocked && SkillUnlockStarLevel <= starLevel;
    return SkillFrom == "Slime" && isSlimeUnlocked && SkillUnlockLevel <= slimeLevel;
}

void DataTowerSkills::OnLoad() {
    IndexValueIds();
    // Drops the lists of an earlier load, whose pointers would belong to the old rows.
    skills_.clear();
    for (const DRTower& tower : rows_) {
        TowerSkills& skills = skills_[tower.Id];
        skills = {.standard = MakeSet(tower.SkillIds),
                  .chapter = MakeSet(tower.ChapterSkillIds),
                  .pvp = MakeSet(tower.PvpSkillIds),
                  .guildWar = MakeSet(tower.GuildWarSkillIds),
                  .boss = MakeSet(tower.BossSkillIds),
                  .dungeon = MakeSet(tower.FbmSkillIds),
                  .raid = MakeSet(tower.RaidSkillIds),
                  .reactions = {}};
        // Reactions are gathered from the standard ids alone. One whose type is Active or Passive
        // is in that standard list too, so the two lists can overlap.
        for (const int id : Numbers(tower.SkillIds)) {
            const SettingSkillData* skill = getSettingSkillData(id);
            if (skill && skill->SkillFrom == "ElementalReaction") skills.reactions.push_back(skill);
        }
    }
}

// Keeps the order of the ids. Ids without a row are left out, as are skills of a type other than
// these two, so the lists can be shorter than the text.
DataTowerSkills::SkillSet DataTowerSkills::MakeSet(const std::string& ids) const {
    SkillSet set;
    for (const int id : Numbers(ids)) {
        const SettingSkillData* skill = getSettingSkillData(id);
        if (skill && skill->SkillType == "Active") set.active.push_back(skill);
        if (skill && skill->SkillType == "Passive") set.passive.push_back(skill);
    }
    return set;
}

// "Skill#4001": the prefix, and the id under which the skill grows.
void DataTowerSkills::IndexValueIds() {
    byValueId_.clear();
    byValuePrefix_.clear();
    for (const DRSettingSkill& skill : skillRows_) {
        const std::vector<std::string_view> pieces = Pieces(skill.SkillValueId, '#');
        // Only a prefix and one id count: "Skill#4001" is indexed, while "Skill" or "Skill#4001#2"
        // is passed over.
        if (pieces.size() != 2) continue;
        // Comes before the id is read, so a skill whose second piece is no number can still be
        // found by its prefix.
        byValuePrefix_[std::string(pieces[0])].push_back(&skill);
        int valueId = 0;
        // emplace keeps the first entry: if skills 7 and 9 both have "Skill#4001", 4001 leads to
        // 7.
        if (rec::SetText(rec::TypeOf<int>(), &valueId, pieces[1])) byValueId_.emplace(valueId, skill.Id);
    }
}

// Returns everything the slime has; `battle` only shapes the log line here, and Active and Passive
// apply it to the result. `none` is static because callers keep a reference to it.
const DataTowerSkills::TowerSkills& DataTowerSkills::SkillsOf(int towerId, std::string_view list, Battle battle) const {
    static const TowerSkills none;
    const auto found = skills_.find(towerId);
    if (found != skills_.end()) return found->second;
    const bool isGuildWar = battle == &TowerSkills::guildWar, isDungeon = battle == &TowerSkills::dungeon;
    // Only these two kinds of battle are named in the log. For an unknown slime 7, the passive
    // list gives "GuildWar SettingPassiveSkill" or "FbmSettingPassiveSkill", and a chapter's or
    // boss's just "SettingPassiveSkill".
    const std::string_view named = isGuildWar ? "GuildWar " : isDungeon ? "Fbm" : "";
    if (battle != &TowerSkills::raid) engine::Log::Error("Can not find {}{} data id '{}'.", named, list, towerId);
    return none;
}

const TowerData* DataTowerSkills::GetTowerData(int towerId) const {
    const TowerData* tower = rows_.GetDataRow(towerId);
    if (!tower) engine::Log::Error("Can not find tower data id '{}'.", towerId);
    return tower;
}

// Picks the member of TowerSkills for the mode first, then its active or passive half. Champion
// shares the chapter lists, and modes not named here get the standard ones.
const DataTowerSkills::Skills& DataTowerSkills::GetSkills(int id, SkillType type, GameMode mode) const {
    const Battle battle = [mode]() -> Battle {
        switch (mode) {
            case GameMode::Normal:
            case GameMode::Hard:
            case GameMode::Hell:
            case GameMode::Champion:
                return &TowerSkills::chapter;
            case GameMode::Dungeons:
                return &TowerSkills::dungeon;
            case GameMode::GuildRaid:
                return &TowerSkills::raid;
            case GameMode::BossChallenge:
                return &TowerSkills::boss;
            case GameMode::Pvp:
                return &TowerSkills::pvp;
            case GameMode::GuildWar:
                return &TowerSkills::guildWar;
            default:
                return &TowerSkills::standard;
        }
    }();
    return type == SkillType::Active ? Active(id, battle) : Passive(id, battle);
}

const SettingSkillData* DataTowerSkills::getSettingSkillData(int towerId, int settingSkillId, GameMode mode) const {
    const TowerData* tower = GetTowerData(towerId);
    if (!tower) return nullptr;
    const std::string id = std::to_string(settingSkillId);
    if (mode == GameMode::GuildRaid || mode == GameMode::BossChallenge) {
        const std::vector<std::string> disabled = GetDisabledSkills(SkillFromEnum::Slime);
        if (std::find(disabled.begin(), disabled.end(), id) != disabled.end()) return nullptr;
    }
    // Compares whole pieces as text, so 12 is found in "12#15" but not in "112#15".
    const std::vector<std::string_view> ids = Pieces(SkillIdsIn(mode, *tower), '#');
    return std::find(ids.begin(), ids.end(), id) == ids.end() ? nullptr : getSettingSkillData(settingSkillId);
}

const SettingSkillData* DataTowerSkills::GetSettingSkillDataBySkillId(int towerId, int settingSkillId,
                                                                      GameMode mode) const {
    const SettingSkillData* skill = getSettingSkillData(towerId, settingSkillId, mode);
    // GetTowerData has already logged an unknown slime, so this speaks only for a known one and
    // each failure gives one message.
    if (!skill && rows_.HasDataRow(towerId)) {
        engine::Log::Error("Can not find SettingSkillData skill id '{}' for tower '{}' in mode '{}'.", settingSkillId,
                           towerId, rec::NameOf(mode));
    }
    return skill;
}

int DataTowerSkills::GetSettingSkillIdBySkillValueId(int skillValueId) const {
    const auto found = byValueId_.find(skillValueId);
    return found == byValueId_.end() ? 0 : found->second;
}

const DataTowerSkills::Skills& DataTowerSkills::GetSettingSkillsByValuePrefix(const std::string& prefix) const {
    static const Skills none;
    const auto found = byValuePrefix_.find(prefix);
    return found == byValuePrefix_.end() ? none : found->second;
}

// Keeps the order and the repeats of the ids given; unknown ids and skills from elsewhere are
// dropped without a word.
DataTowerSkills::Skills DataTowerSkills::GetArtifactSkillsBySkillIds(const std::vector<int>& settingSkillIds) const {
    Skills skills;
    for (const int id : settingSkillIds) {
        const SettingSkillData* skill = getSettingSkillData(id);
        if (skill && skill->SkillFrom == "Artifact") skills.push_back(skill);
    }
    return skills;
}

DataTowerSkills::Skills DataTowerSkills::GetActiveArtifactSkillsBySkillIds(const std::vector<int>& settingSkillIds,
                                                                           SkillType type) const {
    Skills skills = GetArtifactSkillsBySkillIds(settingSkillIds);
    std::erase_if(skills, [&](const SettingSkillData* skill) { return skill->SkillType != rec::NameOf(type); });
    return skills;
}

std::vector<std::string> DataTowerSkills::GetDisabledSkills(SkillFromEnum source, GameMode mode) const {
    std::string_view rule = RuleOf(disabled_.Find(std::string(rec::NameOf(mode))), source);
    // Hands back the constant instead of the row's own spelling, because IsSkillDisabled compares
    // with it exactly.
    if (IsAll(rule)) return {std::string(All)};
    while (rule.ends_with(',')) rule.remove_suffix(1);
    // The commas at the end are gone by now, so "101,102,," gives "101" and "102" with no empty id
    // after them. The result copies the text and doesn't depend on the row.
    const std::vector<std::string_view> ids = Pieces(rule, ',');
    return {ids.begin(), ids.end()};
}

std::vector<std::string> DataTowerSkills::GetDisabledUiSkills(SkillFromEnum source, GameMode mode) const {
    return CanShowDisableSkillIcon(source, mode) ? GetDisabledSkills(source, mode) : std::vector<std::string>();
}

bool DataTowerSkills::IsSkillDisabled(int settingSkillId, SkillFromEnum source, GameMode mode) const {
    const std::vector<std::string> disabled = GetDisabledSkills(source, mode);
    return std::any_of(disabled.begin(), disabled.end(),
                       [&](const std::string& id) { return id == All || id == std::to_string(settingSkillId); });
}

// A rule of "All" isn't enough: if the row also shows the icon for this source, this is false,
// although IsSkillDisabled is true for every id.
bool DataTowerSkills::IsAllSkillsDisabled(SkillFromEnum source, GameMode mode) const {
    return IsAll(RuleOf(disabled_.Find(std::string(rec::NameOf(mode))), source)) &&
           !CanShowDisableSkillIcon(source, mode);
}

// ShowIcon is a JSON list of objects from source to flag. With [{"Slime":true},{"Artifact":false}]
// the answer is true for Slime and false for Artifact and for sources not listed. One true is
// enough, even after a false in an earlier object.
bool DataTowerSkills::CanShowDisableSkillIcon(SkillFromEnum source, GameMode mode) const {
    const DRSettingSkillDisable* row = disabled_.Find(std::string(rec::NameOf(mode)));
    if (!row || row->ShowIcon.empty()) return false;
    for (const auto& sources : rec::FromJson<std::vector<std::map<std::string, bool>>>(row->ShowIcon)) {
        const auto shown = sources.find(std::string(rec::NameOf(source)));
        if (shown != sources.end() && shown->second) return true;
    }
    return false;
}

}  // namespace kelvrax
