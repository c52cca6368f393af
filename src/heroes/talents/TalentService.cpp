/*
 * Sells talents for gold in two ways: UnlockTalent buys a category's next tier and brings its
 * talents in at level 1, and UpgradeTalent raises one talent by a level. Both pass their change to
 * Buy, which checks the gold and then takes it together with the change in one transaction.
 * Reports and task events follow once Buy has succeeded. An upgrade isn't reported through
 * talent_action here; that is left to the caller, who can gather several levels into one report.
 */
#include "heroes/talents/TalentService.h"

#include <functional>

#include "data/TaskEnums.h"
#include "data/player/MemberCoins.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/Wallet.h"
#include "data/player/talents/Talents.h"
#include "data/tables/Cells.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/text/StringUtility.h"

namespace kelvrax::TalentService {
namespace {

using MemberDataManager::Talents;

// A tier that consists of this talent alone is passed over while the talent is restricted.
constexpr int GrievousWound = 1070;

// The device keeps the gold, so there is nobody to wait for.
bool Buy(std::int64_t coins, AppMetricaDataDto metrica, const std::function<void()>& what) {
    // Checked before the transaction opens, so with too little gold neither the balance nor the
    // talents are touched, and the caller learns it from false.
    if (!Wallet::Covers(EnumMaterial::gold, coins)) return false;
    metrica.Screen = "talents_window";
    metrica.Type = "material";
    // Payment and change belong together: apart, a failure between them could leave gold spent
    // without a talent.
    DBComponent::Together([&] {
        MemberDataManager::SubtractMemberCoin(coins, metrica);
        what();
    });
    return true;
}

// Ids without a talent in the table are skipped. The separator is put in front of a name once
// there is one before it, so a skipped id leaves no stray separator: two known talents around an
// unknown one give "first,second".
std::string NamesOf(const DRSettingTalentUnlock& tier, char between) {
    std::string names;
    for (const int id : Numbers(tier.TalentId))
        if (const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(id))
            names += (names.empty() ? "" : std::string(1, between)) +
                     StringUtility::CamelCaseSpaceToSnakeCase(talent->TalentName);
    return names;
}

std::string getTalent_type(const std::string& category, const std::string& talentName) {
    if (category == "FIGHT") return "battle";
    if (category == "SUBSIST") return "slime";
    if (category == "ALLIANCE") return "aid";
    if (category == "INCOME") return talentName.find("Gold") == std::string::npos ? "currency" : "gold";
    return category;
}

void ReportUnlock(const DRSettingTalentUnlock& tier) {
    // A tier can hold several talents, but the type is derived from one name. Any of these three
    // ids makes an INCOME tier "gold" by passing "Gold" as that name; without them it is
    // "currency". Other categories ignore the name.
    const bool isGold = std::ranges::any_of(
        Numbers(tier.TalentId), [](int talent) { return talent == 1031 || talent == 1032 || talent == 1033; });
    ReportEvent("talent_action", {{"action", "unlock"},
                                  {"talent_type", getTalent_type(tier.TalentCategory, isGold ? "Gold" : "")},
                                  {"talent_id", NamesOf(tier, ',')},
                                  {"value", tier.UnlockCoin},
                                  {"cnt", 1},
                                  {"talent_lvl_before", 1},
                                  {"talent_lvl", 1}});
}

}  // namespace

// Looks for the lowest Sequence that isn't unlocked yet, whatever the order of the table. With
// tiers 3, 1 and 2, of which 1 is unlocked, it takes 3, skips 1 and ends with 2.
const DRSettingTalentUnlock* FindNextUnlockTalent(const std::string& category) {
    const DRSettingTalentUnlock* next = nullptr;
    for (const DRSettingTalentUnlock& tier : GetData<DataSettingTalentUnlock>().GetAllTiers()) {
        if (tier.TalentCategory != category || (next && next->Sequence < tier.Sequence)) continue;
        if (MemberDataManager::IsTalentTierUnlocked(category, tier.UnlockId)) continue;
        // Compares the whole cell, so a tier that lists this talent among others is still offered.
        // Skipping it lets the search go on to later tiers.
        if (tier.TalentId == std::to_string(GrievousWound) && IsTalentRestricted(GrievousWound)) continue;
        next = &tier;
    }
    return next;
}

bool UnlockTalent(const std::string& category) {
    const DRSettingTalentUnlock* tier = FindNextUnlockTalent(category);
    if (!tier) return false;
    const AppMetricaDataDto metrica{.Action = "unlock", .Source = "unlock_talent", .ItemId = NamesOf(*tier, '/')};
    const bool bought = Buy(tier->UnlockCoin, metrica, [tier] {
        MemberDataManager::UnlockTalentTier(tier->TalentCategory, tier->UnlockId);
        // A talent that the player has already keeps its level; setting it to 1 would take levels
        // away.
        for (const int talent : Numbers(tier->TalentId))
            if (!Talents::Has(talent)) MemberDataManager::SetTalent(talent, 1);
    });
    if (bought) ReportUnlock(*tier);
    return bought;
}

bool UpgradeTalent(int talentId) {
    const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(talentId);
    const int level = Talents::Find(talentId).TalentLevel;
    // Level 0 means that the talent isn't there to be raised: it has to come with its tier first.
    if (!talent || level < 1 || level >= talent->MaxLv()) return false;
    // The row of the present level holds the price of leaving it: going from 4 to 5 costs the
    // Coins of row 4.
    const DRSettingTalent* row = GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talentId, level);
    if (!row) return false;
    const AppMetricaDataDto metrica{.Action = "upgrade",
                                    .Source = "upgrade_talent",
                                    .ItemId = StringUtility::CamelCaseSpaceToSnakeCase(talent->TalentName)};
    if (!Buy(row->Coins, metrica, [talentId] { MemberDataManager::UpgradeTalent(talentId); })) return false;
    SystemReports::PowerUp("talent_up");
    // One purchase counts as one upgrade for each of these tasks.
    engine::Fire(TaskRenewEventArgs{{{1, TaskEnums::NewTodayLevelUpTalent},
                                     {1, TaskEnums::TotalUpgradeTalents},
                                     {1, TaskEnums::NBUpgradeTalents, true}}});
    return true;
}

// The caller chooses what value means: the gold spent for an upgrade, 0 for a reset. The talent
// has to carry its new level already, as the direction comes from comparing it with levelBefore.
void talent_action(const char* action, const MemberTalentDto& talent, std::int64_t value, int levelBefore) {
    const bool isLess = talent.talentLv < levelBefore, isShare = talent.Talent->AttributeCategory == "3";
    ReportEvent("talent_action",
                {{"action", action},
                 {"talent_type", getTalent_type(talent.Talent->TalentCategory, talent.Talent->TalentName)},
                 {"talent_id", StringUtility::CamelCaseSpaceToSnakeCase(talent.Talent->TalentName)},
                 {"value", value},
                 {"cnt", 1},
                 {"talent_lvl_before", levelBefore},
                 {"talent_lvl", talent.talentLv},
                 {"lvl_type", std::string(isShare ? "perc_" : "numeric_") + (isLess ? "down" : "up")}});
}

}  // namespace kelvrax::TalentService
