/*
 * Holds the rules of the springs: when they open, what a wish costs, how likely each quality is
 * and which blessings can still come. It reads the player's records and tables but stores nothing;
 * the draw asks it for rates and rows and does the writing. The cap on permanent blessings is
 * tested in one place, so what is shown as full is also what can't be drawn.
 */
#include "data/player/town/HolySpringBuffController.h"

#include <cmath>

#include "data/player/Dots.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/talents/EffectiveTalents.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "data/tables/town/DataSlimeTownFountain.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using namespace BlessingQuality;

int FountainLevel() {
    return SlimeTownService::GetBuilding(SlimeTownId::FountainOfWishes).TownLv;
}

// Twice as many for good. What they take comes from the least of the others.
void DoublePermanentRate(HolySpringBeliefLevelDto& level) {
    // The sum of the rates stays the same. With 0.05 for Permanent and 0.03 for Normal, Permanent
    // becomes 0.1, Normal gives its 0.03 and Good the missing 0.02. Rare comes last and gives
    // whatever is still needed.
    double needed = level.Rates[Permanent];
    level.Rates[Permanent] *= 2;
    for (const int quality : {Normal, Good, Rare}) {
        const double taken = quality == Rare ? needed : std::min(needed, level.Rates[quality]);
        level.Rates[quality] -= taken;
        needed -= taken;
    }
}

bool CanDrawPermanentBuff(const DRSlimeTownBuff& buff) {
    return !HolySpringBuffController::IsPermanentBuffDisplayReachedCap(
        buff, HolySpringBuffController::GetMemberPermanentBuffValueByBuffId(buff.Id));
}

// Restricted talents are left out in any quality. A permanent blessing must also be below its cap,
// while a timed one must belong to a talent the player has.
std::vector<const DRSlimeTownBuff*> Candidates(int quality) {
    std::vector<const DRSlimeTownBuff*> candidates = GetData<DataSlimeTownBuff>().GetAllOf(CodeOf(quality));
    std::erase_if(candidates, [quality](const DRSlimeTownBuff* buff) {
        return TalentService::IsTalentRestricted(buff->TalentId) ||
               (quality == Permanent ? !CanDrawPermanentBuff(*buff) : !MemberDataManager::Talents::Has(buff->TalentId));
    });
    return candidates;
}

double Rounded(double value, double digits) {
    return std::nearbyint(value * digits) / digits;
}

const Dot wish("town.spring", HolySpringBuffController::CanSummonBuff);

}  // namespace

bool HolySpringBuffController::IsOpen(int spring) {
    return FountainLevel() >= GetData<DataSlimeTownFountain>().GetHolySpring(spring).UnlockLv;
}

// Without a row for the fountain's level the limit is 1.
int HolySpringBuffController::MaxBeliefLevel() {
    const auto* level = GetData<DataSlimeTown>().GetSlimeTownLevelData(SlimeTownId::FountainOfWishes, FountainLevel());
    return level ? level->Params.MaxBeliefLevel : 1;
}

// Works on a copy of the row, so the doubling doesn't reach the table or add up over calls.
HolySpringBeliefLevelDto HolySpringBuffController::GetSpringBeliefLevel(int spring, int level) {
    HolySpringBeliefLevelDto row = GetData<DataSlimeTownBeliefLevel>().GetSpringBeliefLevel(spring, level);
    if (spring == Goddess && PrivilegeControl::Has(PrivilegeType::PermanentBuffDrawAddition)) DoublePermanentRate(row);
    return row;
}

// Widened before multiplying, so a large batch doesn't overflow an int.
std::vector<Price> HolySpringBuffController::GetCost(int spring, int wishes) {
    const auto level = GetSpringBeliefLevel(spring, MemberDataManager::GetSlimeTownBeliefLevel());
    const int water = GetData<DataSlimeTownFountain>().GetHolySpring(spring).SummonMaterialId;
    return {{EnumMaterial::gold, std::int64_t{wishes} * level.SummonCoin},
            {water, std::int64_t{wishes} * level.SummonMaterial}};
}

bool HolySpringBuffController::CanSummonBuff() {
    for (int spring = 1; spring <= Springs; ++spring)
        if (IsOpen(spring) && Covers(GetCost(spring, 1))) return true;
    return false;
}

// Compares calendar days, not 24 hours: a wish late in the evening leaves the next morning free.
// The stored time is in milliseconds, hence the division; 0 means never.
bool HolySpringBuffController::IsTodayGuildCanFreeSummon() {
    if (!PrivilegeControl::Has(PrivilegeType::DailyFreeDraw)) return false;
    const std::int64_t last = SlimeTownBuffs::Get().GuildFreeSummonTime;
    return last == 0 ||
           DateTimeUtility::Format(last / 1000, DateTimeUtility::DateFormatter) !=
               DateTimeUtility::Format(ServerTimeComponent::GetServerTime(), DateTimeUtility::DateFormatter);
}

// Also true when the blessings below their cap are all restricted.
bool HolySpringBuffController::IsPermanentBuffsReachedCap() {
    return Candidates(Permanent).empty();
}

// A limit of 0 or less means none. Both sides are rounded, because a sum of floats can end just
// short: 0.19999999 owned of 0.2 counts as 20 percent and as full.
bool HolySpringBuffController::IsPermanentBuffDisplayReachedCap(const DRSlimeTownBuff& buff, float owned) {
    if (buff.LimitValue <= 0) return false;
    if (buff.Describe.ends_with('%')) return Rounded(owned * 100, 100) >= Rounded(buff.LimitValue * 100, 100);
    return Rounded(owned, 10) >= Rounded(buff.LimitValue, 10);
}

// Adds up all copies of the blessing; those whose talent isn't effective now count as nothing.
float HolySpringBuffController::GetMemberPermanentBuffValueByBuffId(int buffId) {
    float value = 0;
    for (const SlimeTownBuffDetail& buff : SlimeTownBuffs::Get().PermanentBuffs)
        if (buff.BuffId == buffId && TalentService::IsTalentEffective(buff.TalentId)) value += buff.Value;
    return value;
}

// Turns to the second quality only when the first has no candidates, and gives null when both are
// empty. Each candidate is one entry in the list, and a single random number picks among them.
const DRSlimeTownBuff* HolySpringBuffController::GetRandomBuffByQuality(int quality, int otherwise,
                                                                        FixedRandom& random) {
    std::vector<const DRSlimeTownBuff*> candidates = Candidates(quality);
    if (candidates.empty()) candidates = Candidates(otherwise);
    if (candidates.empty()) return nullptr;
    return candidates[static_cast<std::size_t>(random.Next(static_cast<int>(candidates.size())))];
}

}  // namespace kelvrax
