// The equipment that players wish for, each their own. A list stays for two hours; an empty one can be filled at once.
#include "data/player/store/HomeShopController.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr std::int64_t Stays = 2 * 3'600'000;  // ms
constexpr int TooEarly = 601, NoList = 602;

struct Wishes {
    std::string list;
    std::int64_t since = 0;
    FIELDS(list, since)
};

// Milliseconds until the list may be replaced: one that counts as saved 30 minutes ago leaves
// 5,400,000 of 7,200,000. The clamp gives 0 once the time is over, and two hours at most when the
// saved time lies ahead of the clock.
std::int64_t LeftOf(const Caller& caller, const Wishes& wishes) {
    const std::int64_t left = caller.Trusted(wishes.since) + Stays - caller.Milliseconds();
    return wishes.list.empty() ? 0 : std::clamp<std::int64_t>(left, 0, Stays);
}
WishInfoDto Answer(const Caller& caller, const Wishes& wishes) {
    // A float holds whole numbers up to 16,777,216 exactly, so no millisecond is lost here.
    return {wishes.list, static_cast<float>(LeftOf(caller, wishes))};
}

WishInfoDto Get(Caller& caller, const WishAsk&) {
    return Answer(caller, caller.Load<Wishes>("wishes"));
}

WishInfoDto Save(Caller& caller, const SaveWishAsk& ask) {
    if (LeftOf(caller, caller.Load<Wishes>("wishes")) > 0) throw Refusal(TooEarly, "the last wishes still hold");
    // The text is read into typed records, so that the wishes can be counted and a list is stored
    // as these records write it.
    const auto wished = rec::FromJson<std::vector<MemberWishEquip>>(ask.wishInfo);
    if (wished.size() > HomeShopController::Wishes) throw Refusal(NoList, "too many wishes");
    const Wishes wishes{wished.empty() ? "" : rec::ToJson(wished), caller.Milliseconds()};
    caller.Store("wishes", wishes);
    return Answer(caller, wishes);
}

const Serve getWishes(getMemberWishInfo, Get);
const Serve saveWishes(saveMemberWishInfo, Save);

}  // namespace
}  // namespace kelvrax::server
