// The stars of the player's slimes, which are bought with shards, and the gifts that come with them.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Records.h"
#include "data/player/talents/MemberFortressDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct MemberSlimeStarUpEntryDo : StoredRecord {  // one in each socket of a slime
    static constexpr const char* Stored = "Vantor_Data_SlimeStarUpEntry_Do_MemberSlimeStarUpEntryDo";
    std::int32_t EntryId = 0;
    bool Locked = false;  // it stays when the others are drawn again
    std::int32_t SlimeId = 0, EntrySocketId = 0;
    double EntryValue = 0;
    FIELDS_AFTER(StoredRecord, EntryId, Locked, SlimeId, EntrySocketId, EntryValue)
};

class SlimeStarUpEntryService {
public:
    // Pays the next star of a slime with its shards. False: nothing has changed.
    static engine::Task<bool> StarUp(int slimeId);
    static std::vector<FortressRaise> GetGifts(int slimeId);  // what they raise
    static int GetMaxStarLevel(std::int64_t shards);          // that so many pay for
    static void ResetStarLevel(int slimeId, int starLevel);   // the gifts of higher stars go
    // Takes shards back. Where they are spent, stars go for them, and at last the slime itself. Returns what is missing
    // even then.
    static std::int64_t DoRefund(int slimeId, std::int64_t shards, const AppMetricaDataDto& metrica,
                                 const std::string& uniqCode);
};

class SlimeBonusController {
public:
    static double GetSlimeBonus(int slimeId);
    static double GetAllSlimeBonus();  // the share by which all owned slimes raise attack and health
};

}  // namespace kelvrax
