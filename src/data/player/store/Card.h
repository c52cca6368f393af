// A card that was bought: it runs for a while or for good, brings goods at once, and others to be claimed each day.
// What sells it, takes it back, claims all of them and lights their dot goes through the list of all cards.
//   class MiningCard final : public Card {
//       MiningCard() : Card({.store = EnumStore::MiningMonthlyCard, .material = …, .code = "MiningCard"}) {}
//       bool Runs() const override { … }
//       …
//   };
//   const MiningCard mining;                                 beside its records
//   REGISTER_CARD(MiningMonthlyCard);                        the Type of its row in the store; see store/SellCard.h
#pragma once

#include "data/player/rewards/Grant.h"
#include "data/tables/store/DataStore.h"

namespace kelvrax {

class Card {
public:
    struct Names {
        EnumStore store{};
        int material = 0;                                                        // what it looks like in lists
        std::string code;                                                        // of its daily goods, for the server
        std::string source = "monthly_card", screen = "home_window", item = {};  // none: as its row is named
        const char* bought = "get";                                              // what reports call its purchase
    };
    struct Order {
        std::string id;
        std::int64_t expires = 0;  // ms; of a subscription
        std::string chosen = {};   // what the buyer chose, or the letter that brought it
    };

    explicit Card(Names names);
    virtual ~Card();
    Card(const Card&) = delete;
    Card& operator=(const Card&) = delete;

    static const std::vector<const Card*>& All();  // by their store ids
    static const Card* Find(int storeId);          // none: there is no such card
    static bool HasRewards();                      // of any
    static std::vector<RewardsDto> ClaimAll();     // one transaction for all; what to show

    int StoreId() const { return static_cast<int>(names_.store); }
    int Material() const { return names_.material; }
    AppMetricaDataDto From(const char* action) const;  // where its goods come from
    AppMetricaDataDto FromPurchase() const { return From(names_.bought); }

    virtual bool Runs() const = 0;
    // Adds what it brings at once, and with it the days: Grant::With. A card that still runs gets longer.
    virtual void Buy(Grant& grant, const Order& order) const = 0;
    virtual void End(const Order&) const {}  // a refund: what was granted goes back by itself

    virtual std::vector<RewardsDto> ComesByItself() const { return {}; }  // from the server, each day; to show

    virtual std::vector<RewardsDto> Daily() const { return {}; }
    virtual bool IsClaimed() const { return true; }  // today
    virtual void SetClaimed() const {}
    bool HasReward() const { return Runs() && !IsClaimed(); }
    std::vector<RewardsDto> Claim() const;  // today's; none when there is nothing to claim

private:
    const Names names_;
};

}  // namespace kelvrax
