// Steps that points, layers or days lead to, each with its rewards: milestones, boxes, passes. Passes have a track that
// is free and others that are bought. What was taken is kept under the ladder's key, for this run of its event.
//   const Ladder islands{.key = "galaIsland.milestone", .run = "gift.55", .steps = IslandSteps, .reached =
//   IslandPoints};
// Where a feature has records of its own for that, or the server gives the rewards, three more functions say so.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct LadderStep {
    int id = 0;
    std::int64_t need = 0;
    std::vector<std::string> rewards;  // a text for each track
    bool operator==(const LadderStep&) const = default;
};

struct Ladder {
    struct Claim {
        int id = 0, track = 0;
        bool operator==(const Claim&) const = default;
    };
    using Rewards = std::vector<RewardsDto>;
    using Parts = std::map<std::string, Rewards>;  // by the orders that paid for them; nobody did: an empty one

    std::string key;
    std::string run = {};                            // its event; none: for ever
    AppMetricaDataDto source = {};                   // what reports name it by; none: its key
    std::function<std::vector<LadderStep>()> steps;  // lowest first
    std::function<std::int64_t()> reached;           // points, layer or day
    bool areDays = false;                            // of the run: they come by themselves
    std::function<bool(int track)> owns = {};        // none: all
    // The order that paid for a track; empty: none did. With its refund goes back what was claimed of the track.
    std::function<std::string(int track)> order = {};

    std::function<std::vector<Claim>()> claimed = {};  // where its own records say what was taken,
    std::function<void(const Claim&)> record = {};     // and how they note it, together with the rewards
    std::function<engine::Task<Rewards>(std::vector<Claim>)> trade = {};  // the server takes and gives it all
    std::function<std::string(const Claim&)> code = {};  // what the server knows a claim by, where that is fixed

    // Turns what the player has to choose from into what they chose; none: they changed their mind.
    static inline std::function<engine::Task<std::optional<Rewards>>(Rewards)> choose = {};

    bool IsClaimed(const Claim& claim) const;
    std::vector<Claim> Due() const;  // reached, owned and not yet taken
    bool HasReward() const { return !Due().empty(); }
    engine::Task<Rewards> ClaimAll() const;  // what was given, to be shown

    // What claiming consists of.
    Parts PartsOf(const std::vector<Claim>& claims) const;
    static engine::Task<std::optional<Parts>> Choose(Parts parts);  // what is open; none: they changed their mind
    Rewards Give(const Parts& parts) const;                         // belongs into the caller's transaction

    // How full a bar is on which all steps are equally far apart, 0 to 1.
    float Filled() const;
};

}  // namespace kelvrax
