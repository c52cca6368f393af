// A card whose days stand in a record of its own; each purchase adds 30, and a refund takes them away again. What it
// gives each day, if anything, can be claimed once.
//   class ExpeditionCard final : public PrivilegeCard {
//       ExpeditionCard() : PrivilegeCard({.store = …, .material = …, .code = …}, ExpeditionCardDays) {}
//       void Changed() const override { … }
//   };
#pragma once

#include "data/player/Value.h"
#include "data/player/store/Card.h"

namespace kelvrax {

struct PrivilegeCardDto {
    std::int32_t _id = 0;
    std::string LastBuyMonthlyCardDate;  // server dates, "2026-05-31"
    std::optional<std::string> LastClaimSuperMonthlyCardDate;
    std::string MonthlyCardExpiryDate;  // the first day without it
    FIELDS(_id, LastBuyMonthlyCardDate, LastClaimSuperMonthlyCardDate, MonthlyCardExpiryDate)
};

inline constexpr Value<PrivilegeCardDto> MiningCardDays{"mining.privilegeCard"},
    ExpeditionCardDays{"slime.expedition.privilegeCard"};

class PrivilegeCard : public Card {
public:
    static constexpr int Days = 30;

    PrivilegeCard(Names names, const Value<PrivilegeCardDto>& days) : Card(std::move(names)), card_(days) {}

    bool Runs() const override { return ExpiresAt() > 0; }
    std::int64_t ExpiresAt() const;  // ms; 0: it doesn't run

    void Buy(Grant& grant, const Order& order) const override;
    void End(const Order& order) const override;
    bool IsClaimed() const override;
    void SetClaimed() const override;

protected:
    void Extend(int days) const;
    virtual void Changed() const {}  // its days, within the transaction

private:
    const Value<PrivilegeCardDto> card_;
};

}  // namespace kelvrax
