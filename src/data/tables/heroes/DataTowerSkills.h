// The skills of the slimes and of artifacts: which a slime has in each kind of battle, and which ones a kind of battle
// forbids. DataTower builds on it; ask GetData<DataTower>().
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeRows.h"
#include "data/tables/rows/TowerRows.h"
#include "framework/GameMode.h"

namespace kelvrax {

NAMED_ENUM(SkillFromEnum, Slime, Artifact, ElementalReaction)
NAMED_ENUM(SkillType, Active, Passive)

using TowerData = DRTower;
using SettingSkillData = DRSettingSkill;

class DataTowerSkills : public DataBase {
public:
    using Skills = std::vector<const SettingSkillData*>;

    // Of a slime, in the order of its row; an unknown slime has none, and the log says so.
    const Skills& GetSettingSkillData(int towerId) const { return SkillsOf(towerId).standard.active; }
    const Skills& GetSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).standard.passive; }
    const Skills& GetElementalReactionSettingSkillData(int towerId) const { return SkillsOf(towerId).reactions; }
    const Skills& GetChapterSettingSkillData(int towerId) const { return SkillsOf(towerId).chapter.active; }
    const Skills& GetChapterSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).chapter.passive; }
    const Skills& GetPvpSettingSkillData(int towerId) const { return SkillsOf(towerId).pvp.active; }
    const Skills& GetPvpSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).pvp.passive; }
    const Skills& GetGuildWarSettingSkillData(int towerId) const { return SkillsOf(towerId).guildWar.active; }
    const Skills& GetGuildWarSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).guildWar.passive; }
    const Skills& GetBossSettingSkillData(int towerId) const { return SkillsOf(towerId).boss.active; }
    const Skills& GetBossSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).boss.passive; }
    const Skills& GetFbmSettingSkillData(int towerId) const { return SkillsOf(towerId).dungeon.active; }
    const Skills& GetFbmSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).dungeon.passive; }
    const Skills& GetGuildRaidSettingSkillData(int towerId) const { return SkillsOf(towerId).raid.active; }
    const Skills& GetGuildRaidSettingPassiveSkillData(int towerId) const { return SkillsOf(towerId).raid.passive; }

    // One skill, when the slime has it in this kind of battle. The first tells the log when it hasn't.
    const SettingSkillData* GetSettingSkillDataBySkillId(int towerId, int settingSkillId, GameMode mode) const;
    const SettingSkillData* getSettingSkillData(int towerId, int settingSkillId, GameMode mode) const;

    const SettingSkillData* getSettingSkillData(int settingSkillId) const {
        return skillRows_.GetDataRow(settingSkillId);
    }
    const SettingSkillData* GetSettingSkillDataBySkillID(int skillId) const { return bySkillId_.Find(skillId); }
    int GetSettingSkillIdBySkillValueId(int skillValueId) const;  // 0: there is none
    const Skills& GetSettingSkillsByValuePrefix(const std::string& prefix) const;
    Skills GetArtifactSkillsBySkillIds(const std::vector<int>& settingSkillIds) const;
    Skills GetActiveArtifactSkillsBySkillIds(const std::vector<int>& settingSkillIds, SkillType type) const;

    // What a kind of battle forbids.
    std::vector<std::string> GetDisabledSkills(SkillFromEnum source,
                                               GameMode mode = CurrentGameMode) const;  // ids, or "All"
    std::vector<std::string> GetDisabledUiSkills(
        SkillFromEnum source, GameMode mode = CurrentGameMode) const;  // that screens show as forbidden
    bool IsSkillDisabled(int settingSkillId, SkillFromEnum source, GameMode mode = CurrentGameMode) const;
    bool IsAllSkillsDisabled(SkillFromEnum source, GameMode mode = CurrentGameMode) const;  // and none is shown
    bool CanShowDisableSkillIcon(SkillFromEnum source, GameMode mode = CurrentGameMode) const;

protected:
    void OnLoad() override;
    Table<DRTower> rows_{*this};

private:
    struct SkillSet {
        Skills active, passive;
    };
    struct TowerSkills {
        SkillSet standard, chapter, pvp, guildWar, boss, dungeon, raid;
        Skills reactions;
    };

    const TowerSkills& SkillsOf(int towerId) const;
    SkillSet MakeSet(const std::string& ids) const;
    void IndexValueIds();

    Table<DRSettingSkill> skillRows_{*this};
    Table<DRSettingSkillDisable> disableRows_{*this};
    Index<&DRSettingSkill::SkillId> bySkillId_{skillRows_, Repeated::FirstCounts};
    Index<&DRSettingSkillDisable::GameMode> disabled_{disableRows_, Repeated::FirstCounts};

    std::unordered_map<int, TowerSkills> skills_;  // by slime
    std::unordered_map<int, int> byValueId_;
    std::map<std::string, Skills> byValuePrefix_;
};

}  // namespace kelvrax
