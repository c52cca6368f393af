// Blessings for good that older versions have granted: some raise talents that others have replaced since, or raise
// them in another way. They go on as the tables say today.
#include <cmath>
#include <set>

#include "data/player/Value.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using Blessings = std::vector<SlimeTownBuffDetail>;

// These four are compared with a blessing's TalentId. The three below are keys of the buff table,
// and DodgeRow is also written into a blessing as its BuffId.
constexpr int OldDeadHit = 1019, DeadHit = 1071, HitRate = 1044, OldDodge = 1073;
constexpr int DeadHitRow = 3079, HitRateRow = 3086, DodgeRow = 3088;

const DRSlimeTownBuff& RowOf(int buffId) {
    const DRSlimeTownBuff* row = GetData<DataSlimeTownBuff>().Get(buffId);
    if (!row) throw std::invalid_argument("There is no blessing " + std::to_string(buffId));
    return *row;
}

// Leaves BuffId and Value alone: a caller whose blessing needs others sets them itself, as
// RenewOthers does for dodge.
void Follow(SlimeTownBuffDetail& blessing, const DRSlimeTownBuff& row) {
    blessing.TalentId = row.TalentId;
    blessing.TalentAddType = row.TalentAddType;
    blessing.BuffDesc = row.Describe;
}

// The old ones stay beside their copies; a part of these may be there from a start that was broken off.
void CopyDeadHits() {
    constexpr float Scale = 500;
    Blessings all = SlimeTownBuffs::Get().PermanentBuffs;
    // A multiset, since two blessings may have the same value and one copy answers for only one of
    // them. With old values that scale to 5 and 5 and a single copy of 5, the first old one uses
    // the copy up and the second is appended.
    std::multiset<float> copied;
    Blessings old;
    for (const SlimeTownBuffDetail& blessing : all) {
        if (blessing.TalentId == DeadHit) copied.insert(blessing.Value);
        if (blessing.TalentId == OldDeadHit) old.push_back(blessing);
    }
    if (old.size() <= copied.size()) return;
    for (SlimeTownBuffDetail& blessing : old) {
        // Rounded to a whole number because the search below needs exact equality: 0.012 * 500 may
        // miss 6 by a little as a float.
        blessing.Value = std::nearbyint(blessing.Value * Scale);
        if (const auto known = copied.find(blessing.Value); known != copied.end()) {
            copied.erase(known);
            continue;
        }
        Follow(blessing, RowOf(DeadHitRow));
        all.push_back(blessing);
    }
    MemberDataManager::SetSlimeTownPermanentBuffs(std::move(all));
}

void RenewOthers() {
    constexpr float DodgeScale = 0.0015F;
    // Both rows are fetched before the list is touched, so a missing one throws with the stored
    // blessings unchanged.
    const DRSlimeTownBuff &hitRate = RowOf(HitRateRow), &dodge = RowOf(DodgeRow);
    Blessings all = SlimeTownBuffs::Get().PermanentBuffs;
    bool isChanged = false;
    for (SlimeTownBuffDetail& blessing : all) {
        if (blessing.TalentId == HitRate && blessing.TalentAddType != hitRate.TalentAddType) {
            blessing.TalentAddType = hitRate.TalentAddType;
            isChanged = true;
        }
        if (blessing.TalentId == OldDodge) {
            Follow(blessing, dodge);
            blessing.BuffId = DodgeRow;
            // 100 becomes 0.15. No flag tells that this has run, so the dodge row has to name
            // another talent than OldDodge, or the value would shrink again each time.
            blessing.Value *= DodgeScale;
            isChanged = true;
        }
    }
    if (isChanged) MemberDataManager::SetSlimeTownPermanentBuffs(std::move(all));
}

const StartStep renewed(StartTurn::Repairs, "the town's old blessings", MemberDataManager::RenewOldBlessings);

}  // namespace

void MemberDataManager::RenewOldBlessings() {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot(Value<bool>{"convert.slime.town.permanent.buff.4.iteration.33"},
                                                  CopyDeadHits);
    RenewOthers();
}

}  // namespace kelvrax
