// Gives the player a list of rewards, all of them or none, in one transaction with what the caller records for it:
//     Grant grant({.Source = "daily_quest"}, uniqCode);
//     grant.Add(RewardUtil::Read(row.Reward));
//     grant.With([&] { Quests::Change(row.Id, [](QuestDto& quest) { quest.isReviced = true; }); });
//     ShowRewards(grant.Commit());
#pragma once

#include <functional>
#include <optional>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/ExchangeRecordDto.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class Grant {
public:
    explicit Grant(AppMetricaDataDto metrica, std::string uniqCode = "");
    explicit Grant(Payment paid, std::string uniqCode = "");  // what was bought

    void ComesFrom(AppMetricaDataDto metrica) { metrica_ = std::move(metrica); }  // known only with a trade's answer
    void SetItemId(std::string itemId) { metrica_.ItemId = std::move(itemId); }   // what it is given for
    void Add(std::vector<RewardsDto> rewards);
    void Add(int material, std::int64_t count);
    // Random shards of slimes were drawn before the purchase: what they became was added, and they count no more.
    void SettleShards() { shardsAreSettled_ = true; }
    // Money for goods: the record is stored once, and the server gets it with what it keeps of them.
    void Exchange(ExchangeRecordDto record) { exchange_ = std::move(record); }
    void With(std::function<void()> work) { works_.push_back(std::move(work)); }

    // For what the server gives once, with a name that no other gift has: false when it was given before. After a crash
    // the server inside the game may have forgotten that, and offers it anew until somebody takes it: for a month at
    // most, or for good.
    bool IsFirst(const std::string& what, bool forGood = false);

    // What to show: random rewards as what they turned out to be. Throws, with nothing changed, when one can't be
    // given. Screens hear of it, and the server, once everything is stored.
    std::vector<RewardsDto> Commit();

private:
    AppMetricaDataDto metrica_;
    std::string uniqCode_;
    std::optional<Payment> paid_;
    bool shardsAreSettled_ = false;
    std::optional<ExchangeRecordDto> exchange_;
    std::vector<RewardsDto> rewards_;
    std::vector<std::function<void()>> works_;
};

}  // namespace kelvrax
