// How players come to the events that sell draws: their icons at home, and the slimes that are had there.
#include "data/player/Dots.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/motion/Task.h"
#include "events/summon/SummonForm.h"
#include "framework/StartStep.h"
#include "heroes/slimes/SlimeSource.h"
#include "net/RemoteConfiguration.h"
#include "store/GiftBagController.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

// Ties the two events to the home screen: icons, dots and slime sources are registered during
// static initialisation, and each asks its SummonEvent anew when it is called. A start step loads
// the event configs, then the progress of the runs that are on, and fires DotsChanged so that the
// dots follow the new data. It also creates SummonDates, which repeats that round whenever the
// remote configuration changes. The handlers keep their event by reference, so it has to outlive
// them.
class SummonUnlockHandler : public SpecialUnlockHandler {
public:
    explicit SummonUnlockHandler(const SummonEvent& event) : event_(event) {}

private:
    // Its row says how far the player has to be.
    std::optional<bool> CanUnlock() override {
        // An empty optional leaves the decision to the row; false overrules it, however far the
        // player is.
        return event_.Run().Now() == EventRun::Open ? std::nullopt : std::optional(false);
    }
    void HandleUnlock() override { Renew(); }
    void Renew() override {  // once; the game may have been closed while the event was presented
        const EventBaseDto* config = event_.Config();
        const bool isOpen = config && event_.Run().Now() == EventRun::Open;
        // A begin time of 0 marks a run not begun yet. Without this check each Renew would begin
        // it again.
        if (isOpen && EventBaseDataManager::BegunAt(*config) == 0) event_.Begin();
    }
    bool IsShown() override { return event_.Run().IsOn(); }
    std::string DotName() const override { return event_.run; }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(event_.Run().EndsAt()); }

    const SummonEvent& event_;
};
struct ChristmasIcon final : SummonUnlockHandler {
    ChristmasIcon() : SummonUnlockHandler(SummonEvent::Christmas) {}
};
REGISTER_HOME_ICON(ChristmasIcon, "Event", 126);
struct RelicsIcon final : SummonUnlockHandler {
    RelicsIcon() : SummonUnlockHandler(SummonEvent::Relics) {}
};
REGISTER_HOME_ICON(RelicsIcon, "Event", 83);

// The lambdas keep a reference to the event for as long as the dots live, so only events of static
// lifetime may be passed in.
struct SummonDots {
    explicit SummonDots(const SummonEvent& event)
        : milestones(std::string(event.run) + ".milestones", [&event] { return event.Milestones().HasReward(); }),
          quests(std::string(event.run) + ".quests", [&event] { return QuestController::HasReward(event.Quests()); }),
          pass(std::string(event.run) + ".pass", [&event] { return event.Pass().HasReward(); }),
          packs(std::string(event.run) + ".packs", [&event] {
              // Only the first pack is asked for a free reward, so the event's list of packs must
              // not be empty.
              return event.Run().Now() == EventRun::Open && GiftBagController::HasFreeReward(event.packs.front());
          }) {}
    const Dot milestones, quests, pass, packs;
};
const SummonDots christmasDots(SummonEvent::Christmas), relicDots(SummonEvent::Relics);

// The slimes' page asks whether the player has come that far.
template <EnumUIForm Form>
engine::Task<bool> OpenSummonForm() {
    co_return bool(OpenUIForm(Form));
}
// The array exists to make both registrations run at start. One source leads to the event's shop,
// the other to its summon page.
const bool sources[] = {
    engine::Registry<SlimeSource>::Add("Christmas2025", {[] { return SummonEvent::Christmas.Run().IsOn(); },
                                                         OpenSummonForm<EnumUIForm::ChristmasShop>}),
    engine::Registry<SlimeSource>::Add(
        "RelicSummon", {[] { return SummonEvent::Relics.Run().IsOn(); }, OpenSummonForm<EnumUIForm::SummonHome>})};

engine::Task<bool> AskForEvents() {
    bool answered = true;
    // Comes first, because the loop asks right afterwards which runs are on.
    co_await EventBaseDataManager::RefreshEventConfigs();
    for (const SummonEvent* event : SummonEvent::All) {
        if (!event->Run().IsOn()) continue;
        // Awaited on a line of its own: behind the && below, one failed answer would keep the
        // remaining events from being asked.
        const bool isKnown = co_await event->Renew();
        answered = answered && isKnown;
    }
    // Fired even if an event gave no answer, since the others may have brought something new.
    engine::Fire(DotsChanged{});
    co_return answered;
}
// Gives the routine a task without a result: after a change of the configuration nobody waits to
// learn whether all events answered.
engine::Task<> Renew() {
    co_await AskForEvents();
}

// What the server sets anew brings new runs.
struct SummonDates : engine::Singleton<SummonDates> {
    engine::Routines asking;
    const engine::Subscription renewed = engine::Events::Subscribe<RemoteConfigurationEventArgs>(
        [this](const RemoteConfigurationEventArgs&) { asking.Start(Renew()); });
};
const StartStep events(StartTurn::Loads, "the seasonal events", [] {
    // The first use creates the singleton and with it the subscription, so changes are heard from
    // this step on.
    SummonDates::Instance();
    return AskForEvents();
});

}  // namespace
}  // namespace kelvrax
