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

    const TowerData* GetTowerData(int towerId) const;  // null when there is none; the log says so

    // Of a slime, in the order of its row; an unknown slime has none, and the log says so, but for raids.
    const Skills& GetSettingSkillData(int id) const { return Active(id, &TowerSkills::standard); }
    const Skills& GetSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::standard); }
    const Skills& GetElementalReactionSettingSkillData(int id) const { return SkillsOf(id, "SettingSkill").reactions; }
    const Skills& GetChapterSettingSkillData(int id) const { return Active(id, &TowerSkills::chapter); }
    const Skills& GetChapterSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::chapter); }
    const Skills& GetPvpSettingSkillData(int id) const { return Active(id, &TowerSkills::pvp); }
    const Skills& GetPvpSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::pvp); }
    const Skills& GetGuildWarSettingSkillData(int id) const { return Active(id, &TowerSkills::guildWar); }
    const Skills& GetGuildWarSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::guildWar); }
    const Skills& GetBossSettingSkillData(int id) const { return Active(id, &TowerSkills::boss); }
    const Skills& GetBossSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::boss); }
    const Skills& GetFbmSettingSkillData(int id) const { return Active(id, &TowerSkills::dungeon); }
    const Skills& GetFbmSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::dungeon); }
    const Skills& GetGuildRaidSettingSkillData(int id) const { return Active(id, &TowerSkills::raid); }
    const Skills& GetGuildRaidSettingPassiveSkillData(int id) const { return Passive(id, &TowerSkills::raid); }

    const Skills& GetSkills(int id, SkillType type, GameMode mode) const;  // the lists above, by the kind of battle

    // One skill, when the slime has it in this kind of battle. The first tells the log when it hasn't, both when there
    // is no such slime.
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
    using Battle = SkillSet TowerSkills::*;

    const Skills& Active(int id, Battle battle) const { return (SkillsOf(id, "SettingSkill", battle).*battle).active; }
    const Skills& Passive(int id, Battle battle) const {
        return (SkillsOf(id, "SettingPassiveSkill", battle).*battle).passive;
    }
    const TowerSkills& SkillsOf(int towerId, std::string_view list, Battle battle = &TowerSkills::standard) const;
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
