// The cores of the player's slimes. Each socket that a star has opened holds one; it is drawn by chance and raises a
// talent of its slime. Those that aren't locked can be drawn again, all together: the more are kept, the dearer.
//   for (const int socket : SlimeCores::OpenSockets(slime)) SlimeCores::ActiveEntry(slime, socket);
#pragma once

#include <optional>
#include <vector>

#include "data/player/slimes/SlimeStars.h"
#include "data/tables/heroes/DataSettingSlimeStarUpEntryLoader.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct MemberSlimeStarUpEntryDto : MemberSlimeStarUpEntryDo {
    DRSettingSlimeStarUpEntry Attribution;  // what the table says of it
    SlimeStarUpEntryQualityEnum Quality() const;
    bool IsLegendOrMyth() const { return Quality() >= SlimeStarUpEntryQualityEnum::Legend; }
};

class SlimeStarUpEntryDataManager {
public:
    // By socket. Cores that this version of the game doesn't know stay in the file.
    static std::vector<MemberSlimeStarUpEntryDto> GetEntrysBySlimeId(int slimeId);
};

class SlimeCores {
public:
    using Core = MemberSlimeStarUpEntryDto;
    struct Price {
        std::int64_t gold = 0, stones = 0;
        bool Covered() const;
    };

    static std::optional<Core> GetUnLockEntry(int slimeId, int socketId);
    static std::vector<int> OpenSockets(int slimeId);    // that hold no core yet
    static std::vector<int> LooseSockets(int slimeId);   // whose core isn't locked
    static bool HasUnLockEntryNeedTip(int slimeId);      // among them
    static bool ActiveEntry(int slimeId, int socketId);  // the first core; a legend or myth is locked at once
    static void ChangeLockState(int slimeId, int socketId, bool locked);

    static Price PriceOfRefining(int slimeId);  // the more are locked, the dearer
    // Pays, and draws all loose cores of the slime again. False: nothing has changed.
    static engine::Task<bool> RefineEntry(int slimeId);

    // To try cores.
    static void RefineEntryTest(int slimeId, const std::vector<int>& socketIds, int entryId, double value);
    static void DeleteAll();
};

}  // namespace kelvrax
