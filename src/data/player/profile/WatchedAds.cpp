/*
 * Counts the adverts of the day and pays tokens for them. updateMemberAdTime starts a new day if
 * needed, counts the advert and lets addAdTokens pay, within what the canteen's level allows. The
 * two questions of MemebrWatchAdService read the same record and gain without changing anything.
 */
#include "data/player/profile/WatchedAds.h"

#include <algorithm>

#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/town/DataSlimeTown.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

SlimeTownGainProps GainNow() {
    const SlimeTownInfoDto canteen = SlimeTownService::GetBuilding(SlimeTownId::SlimeCanteen);
    // A canteen that isn't open yet, or a level that the table lacks, yields the default gain.
    if (canteen.TownStatus <= SlimeTownStatusEnum::LOCK) return {};
    const auto* level = GetData<DataSlimeTown>().GetSlimeTownLevelData(SlimeTownId::SlimeCanteen, canteen.TownLv);
    return level ? level->GainProps : SlimeTownGainProps();
}

void addAdTokens(MemberAdRecord& record) {
    const SlimeTownGainProps gain = GainNow();
    // The last paying advert may bring less: at 5 tokens each and 20 a day, 18 already given leave
    // 2. Once the limit is reached, nothing is left to give.
    const int tokens = std::min(gain.value, gain.maxValue - record.ADTokenNum);
    if (tokens <= 0) return;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdToken, tokens,
                                          {.Action = GameInfo::Get().HaveRemoveAdsGoods ? "get" : "ad",
                                           .Screen = "watch_ad",
                                           .Source = "slime_town",
                                           .ItemId = "slime_town",
                                           .Type = "material"});
    // This is the record that the caller is changing, so the new count is stored along with the
    // date and the watch count.
    record.ADTokenNum += tokens;
}

}  // namespace

void MemberWatchAdController::updateMemberAdTime(bool canAdToken) {
    DBComponent::Together([canAdToken] {
        Single<MemberAdRecord>::Change([canAdToken](MemberAdRecord& record) {
            const std::string today = ServerTimeComponent::GetServerDateStr();
            // The day has to turn before tokens are worked out, because addAdTokens takes
            // ADTokenNum off the daily limit.
            if (record.Date != today) {
                record.Date = today;
                record.WatchTime = record.ADTokenNum = 0;
            }
            ++record.WatchTime;
            if (canAdToken) addAdTokens(record);
        });
    });
}

int MemebrWatchAdService::GetTodayAdTokens() {
    const MemberAdRecord& record = Single<MemberAdRecord>::Get();
    // Yesterday's count stays in the record until the next advert, so the date decides whether it
    // holds.
    return record.Date == ServerTimeComponent::GetServerDateStr() ? record.ADTokenNum : 0;
}

bool MemebrWatchAdService::CanReviceAdToken() {
    const SlimeTownGainProps gain = GainNow();
    return gain.value > 0 && GetTodayAdTokens() < gain.maxValue;
}

}  // namespace kelvrax
