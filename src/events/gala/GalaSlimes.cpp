// Some slimes are had at the gala alone; their page asks whether it is on, and leads there.
#include "data/player/events/EventRun.h"
#include "events/gala/GalaFireworkController.h"
#include "heroes/slimes/SlimeSource.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

engine::Task<bool> OpenFireworks() {
    co_return bool(OpenUIForm(EnumUIForm::GalaFireworkHome));
}
engine::Task<bool> OpenPumpkinExchange() {
    constexpr int ExchangeTab = 2;
    co_return bool(OpenUIForm(EnumUIForm::GalaActivity, ExchangeTab));
}
const bool sources[] = {
    engine::Registry<SlimeSource>::Add(
        "AnniversaryFirework", {[] { return Runs::Find(GalaFireworkController::Event).IsOn(); }, OpenFireworks}),
    engine::Registry<SlimeSource>::Add("HalloweenActivity",
                                       {[] { return Runs::Find("gift.43").IsOn(); }, OpenPumpkinExchange})};

}  // namespace
}  // namespace kelvrax
