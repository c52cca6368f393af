#include "data/player/profile/WatchedAds.h"

#include <algorithm>

#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTown.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr int SlimeCanteen = 105;  // the royal institute

struct TokenGain {
    int value = 0, maxValue = 0;  // for an advert, on a day
    FIELDS(value, maxValue)
};

TokenGain GainNow() {
    const SlimeTownInfoDto* canteen = MemberDataManager::GetSlimeTownById(SlimeCanteen);
    if (!canteen || canteen->TownStatus <= SlimeTownStatusEnum::LOCK) return {};
    const auto* level = GetData<DataSlimeTown>().GetSlimeTownLevelData(SlimeCanteen, canteen->TownLv);
    return level && !level->GainProps.empty() ? rec::FromJson<TokenGain>(level->GainProps) : TokenGain();
}

void addAdTokens(MemberAdRecord& record) {
    const TokenGain gain = GainNow();
    const int tokens = std::min(gain.value, gain.maxValue - record.ADTokenNum);
    if (tokens <= 0) return;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdToken, tokens,
                                          {.Action = GameInfo::Get().HaveRemoveAdsGoods ? "get" : "ad",
                                           .Screen = "watch_ad",
                                           .Source = "slime_town",
                                           .ItemId = "slime_town",
                                           .Type = "material"});
    record.ADTokenNum += tokens;
}

}  // namespace

void MemberWatchAdController::updateMemberAdTime(bool canAdToken) {
    DBComponent::Together([canAdToken] {
        Single<MemberAdRecord>::Change([canAdToken](MemberAdRecord& record) {
            const std::string today = ServerTimeComponent::GetServerDateStr();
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
    return record.Date == ServerTimeComponent::GetServerDateStr() ? record.ADTokenNum : 0;
}

bool MemebrWatchAdService::CanReviceAdToken() {
    const TokenGain gain = GainNow();
    return gain.value > 0 && GetTodayAdTokens() < gain.maxValue;
}

}  // namespace kelvrax
