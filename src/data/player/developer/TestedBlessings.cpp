#include "data/player/developer/TestedBlessings.h"

#include "data/player/Value.h"
#include "data/player/talents/EffectiveTalents.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "engine/app/Events.h"
#include "engine/device/Device.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Blessings = TestedBlessings::Blessings;

const Value<Blessings> Stored{"test.debug.permanentBuffs"};

void Tell() {
    DBComponent::AfterCommit([] { engine::Fire(SlimeTownPermanentBuffsChangedEventArgs{}); });
}

SlimeTownBuffDetail Make(const DRSlimeTownBuff& row, double value) {
    return {.BuffId = row.Id,
            .TalentId = row.TalentId,
            .TalentAddType = row.TalentAddType,
            .Value = static_cast<float>(value),
            .BuffDesc = row.Describe,
            .IconItemId = row.BuffIconId,
            .BuffDuration = row.BuffDuration,
            .BuffQuality = row.BuffQuality,
            .SummonDate = ServerTimeComponent::GetServerTimeStr()};
}

// One for each talent that the player has, with the saved one in its place.
Blessings CopyOfOwned(const SlimeTownBuffDetail& saved) {
    const Blessings& owned = SlimeTownBuffs::Get().PermanentBuffs;
    if (owned.empty()) return {saved};
    const std::map<int, double> sums = TestedBlessings::SumsByTalent(owned);
    Blessings copy;
    for (const DRSlimeTownBuff* row : GetData<DataSlimeTownBuff>().GetAllPermanentBuffs()) {
        if (row->TalentId == saved.TalentId) {
            copy.push_back(saved);
        } else if (const auto sum = sums.find(row->TalentId); sum != sums.end()) {
            SlimeTownBuffDetail seed = *std::ranges::find(owned, row->TalentId, &SlimeTownBuffDetail::TalentId);
            seed.SlotId = 0;
            seed.BuffUid.clear();
            seed.Value = static_cast<float>(sum->second);
            seed.SummonDate = saved.SummonDate;
            copy.push_back(std::move(seed));
        }
    }
    return copy;
}

}  // namespace

Blessings TestedBlessings::Get() {
    return Stored.Get();
}

void TestedBlessings::Save(const DRSlimeTownBuff& row, double value) {
    const SlimeTownBuffDetail saved = Make(row, value);
    Blessings tried = Get();
    if (tried.empty()) {
        tried = CopyOfOwned(saved);
    } else {
        std::erase_if(tried, [&](const SlimeTownBuffDetail& blessing) { return blessing.BuffId == row.Id; });
        tried.push_back(saved);
    }
    Stored.Set(tried);
    Tell();
}

void TestedBlessings::Reset() {
    Stored.Remove();
    Tell();
}

Blessings TestedBlessings::InUse(Blessings owned) {
    if (!engine::Device::DevelopmentBuild()) return owned;
    Blessings tried = Get();
    return tried.empty() ? std::move(owned) : std::move(tried);
}

std::map<int, double> TestedBlessings::SumsByTalent(const Blessings& blessings) {
    std::map<int, double> sums;
    for (const SlimeTownBuffDetail& blessing : blessings)
        if (TalentService::IsTalentEffective(blessing.TalentId)) sums[blessing.TalentId] += blessing.Value;
    return sums;
}

}  // namespace kelvrax
