/*
 * Reads and changes the town's stored records. Storing a building also remembers that it stood and
 * may queue the smith's guide; storing the permanent blessings replaces their whole list and tells
 * the listeners after the commit. The getters work on copies: one merges and limits the permanent
 * blessings, the other picks the temporary ones that still run by the server's clock. What
 * blessings do for the fortress is added from the loadout, not from the records.
 */
#include "data/player/town/SlimeTown.h"

#include <algorithm>

#include "data/player/GuideSpines.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/town/DataSlimeTown.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"

namespace kelvrax::MemberDataManager {
namespace {

// Only sets the mark and never takes it back, so a building that is being upgraded still counts as
// one that stood.
void RememberUnlocked(const SlimeTownInfoDto& building) {
    if (building.TownStatus == SlimeTownStatusEnum::UNLOCK) TownUnlock.Set(building.SlimeTownId, true);
}

// The smith shows everybody around once.
void InviteToSmith(const SlimeTownInfoDto& building) {
    if (building.SlimeTownId != SlimeTownId::Blacksmith || building.TownStatus != SlimeTownStatusEnum::UNLOCK ||
        TownUnlock.Get(building.SlimeTownId))
        return;
    std::vector<std::string> guides = GetMemberGuideAnimRecord();
    guides.emplace_back("Blacksmith");
    SetMemberGuideAnimRecord(guides);
}

void KeepToLimit(SlimeTownBuffDetail& buff) {
    // No matching row, or a limit of 0, means that the value may grow without end.
    const DRSlimeTownBuff* config = GetData<DataSlimeTownBuff>().GetPermanentBuffConfig(buff.BuffId, buff.TalentId);
    if (config && config->LimitValue > 0)
        buff.Value = static_cast<float>(std::min<double>(buff.Value, config->LimitValue));
}

// Blessings for good and those for a while are registered as sources of their own, so each kind is
// added in its own layer.
const bool known = engine::Registry<FortressSource>::Add(
    "town", {FortressLayer::Town, [](MemberFortressDto& fortress, const Loadout& loadout) {
                 for (const FortressRaise& buff : loadout.townBuffs) fortress.Add(buff);
             }});
const bool passing = engine::Registry<FortressSource>::Add(
    "town for a while", {FortressLayer::TownForAWhile, [](MemberFortressDto& fortress, const Loadout& loadout) {
                             for (const FortressRaise& buff : loadout.passingTownBuffs) fortress.Add(buff);
                         }});

const StartStep unlocked(StartTurn::Repairs, "the buildings that once stood", InitCheckBuildsUnlock);

}  // namespace

const SlimeTownInfoDto* GetSlimeTownById(int slimeTownId) {
    return SlimeTownBuildings::Get(slimeTownId);
}

void SetOneSlimeTown(const SlimeTownInfoDto& building) {
    DBComponent::Together([&] {
        // The whole record is overwritten, so a caller has to start from a current copy and not
        // from one with only the changed fields filled in.
        SlimeTownBuildings::Change(building.SlimeTownId, [&](SlimeTownInfoDto& stored) { stored = building; });
        // Must come before RememberUnlocked: the invitation goes out only while the mark is
        // missing, and the next call sets it.
        InviteToSmith(building);
        RememberUnlocked(building);
    });
}

void InitCheckBuildsUnlock() {
    DBComponent::Together([] {
        // Calls RememberUnlocked directly, without the invitation: whoever had the smith before
        // the marks existed isn't shown around.
        for (const auto& [id, building] : SlimeTownBuildings::All())
            if (!TownUnlock.Get(building.SlimeTownId)) RememberUnlocked(building);
    });
}

void SetSlimeTownPermanentBuffs(std::vector<SlimeTownBuffDetail> buffs) {
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) { town.PermanentBuffs = std::move(buffs); });
    // Waits for the commit, so that a listener who reads the blessings finds the new list.
    DBComponent::AfterCommit([] { engine::Fire(SlimeTownPermanentBuffsChangedEventArgs{}); });
}

std::vector<SlimeTownBuffDetail> GetSlimeTownPermanentBuffsByMergeAndLimit() {
    std::vector<SlimeTownBuffDetail> merged;
    for (const SlimeTownBuffDetail& buff : SlimeTownBuffs::Get().PermanentBuffs) {
        const auto same = std::ranges::find_if(merged, [&](const SlimeTownBuffDetail& other) {
            return other.TalentId == buff.TalentId && other.TalentAddType == buff.TalentAddType;
        });
        if (same == merged.end())
            merged.push_back(buff);
        else
            same->Value += buff.Value;
    }
    // Limited after adding up: 6 and 7 under a limit of 10 give 13 and then 10, while limiting
    // each one first would let 13 through. The row is looked up by the BuffId of the first
    // blessing merged, whose other fields are kept as well.
    std::ranges::for_each(merged, KeepToLimit);
    return merged;
}

std::vector<SlimeTownBuffDetail> GetRunningSlimeTownBuffs() {
    std::vector<SlimeTownBuffDetail> running;
    for (const auto& [slot, stored] : SlimeTownBuffs::Get().DicSlimeTownBuff) {
        if (SecondsLeft(stored) < 1) continue;
        SlimeTownBuffDetail& buff = running.emplace_back(stored);
        const DRSlimeTownBuff* row = GetData<DataSlimeTownBuff>().Get(buff.BuffId);
        // Only a talent missing from the table is replaced, and only in the copy. The value stays
        // as it was granted.
        if (!row || GetData<DataTalents>().GetTalentsInfoById(buff.TalentId)) continue;
        buff.TalentId = row->TalentId;  // its talent is gone since
        buff.TalentAddType = row->TalentAddType;
    }
    return running;
}

std::int64_t SecondsLeft(const SlimeTownBuffDetail& buff) {
    DateTime begun;
    // A date that can't be read counts as run out, so GetRunningSlimeTownBuffs leaves the blessing
    // away.
    if (!DateTimeUtility::TryParse(buff.SummonDate, begun)) return 0;
    return DateTimeUtility::Compute(begun + std::chrono::minutes(buff.BuffDuration),
                                    ServerTimeComponent::GetServerTime());
}

int GetSlimeTownBeliefLevel() {
    return std::max(1, SlimeTownBuffs::Get().BeliefLevel);  // older files begin at 0
}

void UpdateGuildFreeSummonTime() {
    SlimeTownBuffs::Change([](SlimeTownBuffDto& town) {
        // Milliseconds, unlike the buildings' times, which are in seconds.
        town.GuildFreeSummonTime = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds() * 1000);
    });
}

}  // namespace kelvrax::MemberDataManager
