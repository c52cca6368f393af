// A shop with a coin of its own that stands open for one run of an event. What was bought counts for that run alone.
//   const EventExchangeShop::Run run{"pvp", season.Shop(), season.arenaId, season.battleStartTime, end};
//   if (co_await EventExchangeShop::Load(run)) goods.Show(EventExchangeShop::Offers(run, confirm, refresh));
#pragma once

#include "engine/motion/Task.h"
#include "net/store/EventShopApi.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax {

class EventExchangeShop {
public:
    struct Run {
        std::string type;  // as EventExchangeShopsReqDto has it
        std::int64_t shopId = 0, cycleId = 0;
        std::int64_t start = 0, end = 0;  // ms
    };

    // Asks the server for what it offers, once for each run. False: there was no answer. Of seasonal events the
    // configuration says it.
    static Task<bool> Load(Run run);
    static std::vector<ExchangeOffer> Offers(const Run& run, EnumUIForm confirm, std::function<void()> exchanged);
};

}  // namespace kelvrax
