// The packs, shops and events that are gift activities: what is open now, and taking their bags.
//   const auto pack = GiftBagController::GetActivity(1, true);           the player takes part from now on
//   if (pack) normalBag.Show(pack->Bags);                                see BagButton, PackForm
//   co_await GiftBagController::Take(bag, {.count = 3});                 pays, gives, shows what came
#pragma once

#include "data/player/gifts/GiftActivityVo.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class GiftBagController {
public:
    using Activity = std::optional<GiftActivityVo>;

    // None: there is no such activity. The best of a group is the one that is open to the player.
    static Activity GetActivity(int activityId, bool autoStart = false, bool bestInGroup = false);
    static Activity GetAndLoopStart(int activityId);  // one that comes again and again begins anew
    static Activity FindByForm(int formId);           // of those that it shows the best one
    static bool IsEnabled(int activityId);
    static std::string WhatOpens(int activityId);  // how far the player has to come; empty: something else does
    static bool HasFreeReward(int activityId);     // a bag, or what dots below "gift.N" tell of
    static bool HasFreeReward(const GiftActivityVo& activity);

    static engine::Task<> SyncActUnlocked(int activityId);  // the server hears once that it is open to the player

    // How often each of its bags was bought, where the server counts that. False: nothing new.
    static engine::Task<bool> AskForCounts(int activityId);

    struct How {
        int count = 1;
        std::vector<RewardsDto> chosen;  // where the bag leaves something open
        double discount = 1;             // of its price
        std::string placement;           // of its advert; else the bag's title
        bool popUp = true;
        std::function<void()> record;  // what else is noted of it, together with the purchase
    };
    // With an advert, gems, a coin, nothing, or real money: then it comes when the payment is certain. What was given;
    // none: nothing has changed, and the player knows why.
    static engine::Task<std::vector<RewardsDto>> Take(GiftBagVo bag, How how);
    static engine::Task<std::vector<RewardsDto>> Take(GiftBagVo bag) { return Take(std::move(bag), How()); }
    static bool MayTake(const GiftBagVo& bag, int count = 1);  // false: not now, and the player reads why
    // False: these hold random shards, and none can be drawn now; the player reads it.
    static engine::Task<bool> CheckShards(std::vector<RewardsDto> rewards);
    static int MaterialOf(const GiftBagVo& bag);  // what it is paid with; 0: no material
    static std::int64_t CostOf(const GiftBagVo& bag, const How& how);

    // Of an activity that was bought as a whole. All of them or, with an exception, none.
    static std::vector<RewardsDto> GrantBoughtReward(const std::vector<int>& bagIds, bool popUp = true);
};

}  // namespace kelvrax
