// The slimes that the store sells with a pack of their own. Each is offered once, for a week from when the home first
// shows it; the gifts come with it only at first.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace kelvrax {

struct MemberInfoDto;

struct SlimeOffer {
    enum State { Offered = 3, Over = 4, Bought = 5 };  // lower: never yet
    int slimeId;
    std::int32_t MemberInfoDto::*state;
    std::string MemberInfoDto::*unlockDate;  // null: it has no end

    static const SlimeOffer* Of(int slimeId);  // null: it has no such pack

    void Renew() const;  // begins it where it hasn't been on yet, and ends it after its week
    bool IsOn() const;
    // In ms; none: it isn't on.
    std::optional<std::int64_t> EndsAt() const;
    std::optional<std::int64_t> GiftsUntil() const;

private:
    std::optional<std::int64_t> After(int days) const;
};

}  // namespace kelvrax
