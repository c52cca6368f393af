// When gift activities are open for the player: by how far they have come, by what the server has set, and by the rules
// of single ones. Features ask the GiftBagController; this is for what lies below them.
#pragma once

#include <optional>
#include <vector>

#include "data/CommonConfig.h"
#include "data/player/gifts/GiftActivityVo.h"
#include "data/player/gifts/GiftBagDataManager.h"

namespace kelvrax {

NAMED_ENUM(GiftUnlockEventEnum, GameFail)

class GiftBagService {
public:
    using Row = DRSettingGiftActivity;
    using Record = MemberGiftActivityDo;
    using Moment = std::optional<std::int64_t>;  // ms

    // None: there is no such activity. With autoStart the player takes part from now on, if that is possible; with
    // loopStart one that comes again and again begins anew as well.
    static std::optional<GiftActivityVo> GetActivity(int activityId, bool autoStart = false, bool loopStart = false);
    static const Record* SetActivityStarted(int activityId);  // null: it isn't open yet

    struct Opening {
        bool isOpen = false;
        Moment end;
    };
    static Opening IsEnabled(const Row& row, const Record* record);
    static bool IsActEnd(const Record* record, const Row& row);
    static bool IsActActive(int activityId);  // it runs for this player
    static bool CanBuyAct(int activityId);    // bought less often than its limit allows
    static bool IsPeriodLoopAct(const Row& row);
    static bool IsControlledByService(const Row& row);

    static bool MatchStartCondition(const Row& row);
    // Its bags hold what is meant for the first run, or for players whom a condition describes.
    static bool CanUsePrimary2Start(const Row& row, const Record* record);
    static void CheckNewbiePack();  // whether the condition holds for those packs is settled once
    static void ComeHome();         // the player does: what activities wait for is settled now
    static void SendEvent4Unlock(GiftUnlockEventEnum event);  // some activities wait for it
    static std::string GetTimeKey(const Row& row);            // the day, where the bags' counts begin anew daily

    // An activity that is bought as a whole, and opened bag by bag.
    static void SetAsPreBought(int activityId);
    static void CancelAsPreBought(int activityId);

    // The runs that the server has set. One that has begun since the player was last here ends the run before it.
    static void SetResetConfigs(std::vector<GiftActivityResetConfig> configs);
    static const GiftActivityResetConfig* FindGiftActivityResetConfig(int activityId);
    static void ResetActs();
    static void ResetRelatedTask(const Row& row);  // what was gathered in the last run is gone
};

}  // namespace kelvrax
