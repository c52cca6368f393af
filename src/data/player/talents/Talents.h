// The player's talents: the level of each, and the tiers that are open in each category.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberTalentLevelDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberTalentLevelDto";
    std::int32_t TalentId = 0, TalentLevel = 0;
    FIELDS_AFTER(StoredRecord, TalentId, TalentLevel)
};

struct MemberUnlockTalentDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberUnlockTalentDto";
    std::int32_t Sequence = 0;
    std::string TalentCategory;
    FIELDS_AFTER(StoredRecord, Sequence, TalentCategory)
};

// How many levels talents rise at once in games of the championship.
struct ChampionGameTalentDataDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Dto_ChampionGameTalentDataDto";
    std::int32_t IncreaseLevel = 1;
    FIELDS_AFTER(StoredRecord, IncreaseLevel)
};
using ChampionGameTalent = Single<ChampionGameTalentDataDto>;

// After each stored change. The arena's defenders fight with these talents, and the diamond fund counts their levels.
struct MemberTalentsEventArgs {};

namespace MemberDataManager {

using Talents = Records<&MemberTalentLevelDto::TalentId>;

void CompleteTalents();  // with those that nobody has to buy, and what this version has changed
void SetTalent(int talentId, int level);
void UpgradeTalent(int talentId);  // which the player must have
void DeleteTalent(int talentId);
// What a rune or a core raises, as players read it. It does nothing before they have the talent, and says so.
std::string TextOfRaise(const std::string& raise, int talentId);

bool IsTalentTierUnlocked(const std::string& category, int sequence);
void UnlockTalentTier(const std::string& category, int sequence);

}  // namespace MemberDataManager
}  // namespace kelvrax
