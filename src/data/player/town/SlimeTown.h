// The slime town: its buildings, what the fountain has granted, and when its free offers were taken.
#pragma once

#include "data/player/Records.h"
#include "data/player/Value.h"
#include "data/player/town/SlimeTownBuffDetail.h"

namespace kelvrax {

namespace SlimeTownStatusEnum {
enum { NONE, LOCK, BUILDING, UNLOCK, UPGRADEING };
}

struct SlimeTownInfoDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeTownInfoDto";
    std::int32_t SlimeTownId = 0, TownLv = 0;
    std::int32_t TownStatus = SlimeTownStatusEnum::NONE;
    std::int64_t StartTime = 0;  // its output counts from then on
    std::int64_t BuildTime = 0;  // the construction began
    FIELDS_AFTER(StoredRecord, SlimeTownId, TownLv, TownStatus, StartTime, BuildTime)
};
using SlimeTownBuildings = Records<&SlimeTownInfoDto::SlimeTownId>;

struct SlimeTownBuffDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeTownBuffDto";
    std::map<std::int32_t, SlimeTownBuffDetail> DicSlimeTownBuff;  // for a while, by slot
    std::vector<SlimeTownBuffDetail> PermanentBuffs;
    std::int32_t SummonCount = 0, BeliefLevel = 1, BeliefValue = 0;
    std::int64_t GuildFreeSummonTime = 0;  // ms
    FIELDS_AFTER(StoredRecord, DicSlimeTownBuff, PermanentBuffs, SummonCount, BeliefLevel, BeliefValue,
                 GuildFreeSummonTime)
};
using SlimeTownBuffs = Single<SlimeTownBuffDto>;

struct SlimeTownAdInfoDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeTownAdInfoDto";
    std::string PurchaseCrystalFreeGetTime, ElementsFreeGetTime, BuildSpeedFreeGetTime, CrystalShopFreeGetTime;
    std::int32_t BuildSpeedFreeGetCount = 0;
    FIELDS_AFTER(StoredRecord, PurchaseCrystalFreeGetTime, ElementsFreeGetTime, BuildSpeedFreeGetTime,
                 CrystalShopFreeGetTime, BuildSpeedFreeGetCount)
};
using SlimeTownAdInfo = Single<SlimeTownAdInfoDto>;

// By a building's id: it stood once, whatever happens to it now.
inline const Value<bool> TownUnlock{"st.unlock."};

struct SlimeTownPermanentBuffsChangedEventArgs {};  // others fight against them

namespace MemberDataManager {

const SlimeTownInfoDto* GetSlimeTownById(int slimeTownId);
void SetOneSlimeTown(const SlimeTownInfoDto& building);
void InitCheckBuildsUnlock();  // for files from before buildings were remembered

void SetSlimeTownPermanentBuffs(std::vector<SlimeTownBuffDetail> buffs);
void RenewOldBlessings();                                     // those for good that talents of today have replaced
std::vector<SlimeTownBuffDetail> GetRunningSlimeTownBuffs();  // those for a while, as long as they last
std::int64_t SecondsLeft(const SlimeTownBuffDetail& buff);    // of one for a while; below 1: it is over
int GetSlimeTownBeliefLevel();
void UpdateGuildFreeSummonTime();

}  // namespace MemberDataManager
}  // namespace kelvrax
