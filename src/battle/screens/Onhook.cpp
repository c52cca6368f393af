#include "battle/screens/Onhook.h"

#include <algorithm>
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/screens/GameControl.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/motion/Tween.h"
#include "engine/ui/PointerTarget.h"
#include "framework/events/BattleEvents.h"
#include "store/AutoBattleCardController.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr float Track = 700, Free = 650;  // how far the slime can go, and where it wakes the screen
constexpr float Minute = 60;

}  // namespace

REGISTER_FORM(Onhook);

void Onhook::OnInit() {
    Click(bgNight, [this] {  // Escape taps it; a finger has to pull the slime
        if (engine::Input::Touches().empty()) Close();
    });
    auto& touch = slime.GetNode().GetOrAdd<engine::PointerEvents>();
    touch.beginDrag = [this](const engine::PointerEvent&) {
        trackAnim.SetActive(false);
        slime.Play("walk", true);
    };
    touch.drag = [this, &touch](const engine::PointerEvent& event) {
        Pull(touch.ToLocal(event.position).x - touch.ToLocal(event.began).x);
    };
    touch.endDrag = [this](const engine::PointerEvent&) { LetGo(); };
}

void Onhook::OnOpen() {
    GameControl::OpenLowPowerWaste();
    LetGo();
    Tweens().Register(Tween::Rotate(refresh, 360, 6).SetLoops(-1).SetRealTime());
    cost_ = Param() ? Param()->TickerCount : 0;
    ShowTime();
    ShowWave(Param() ? Param()->CurWave : 1);
    ShowState("Fighting");
    DoDelay(
        Minute, [this] { ShowTime(); }, -1, {}, true);
    const bool travels = !Param() || Param()->Travels;
    waveObj.SetActive(!travels);
    timeBoxObj.SetActive(travels);
    if (travels) {
        ShowLeft(Param() ? Param()->LeftSec : 0);
        return On<GameStateUpdateEventArgs>([this](const GameStateUpdateEventArgs& now) {
            ShowLeft(now.leftSec);
            if (now.tickets > 0) cost_ = now.tickets;  // the next travel may cost less
            ShowState(now.gameState);
        });
    }
    // Any battle: an auto battle goes on as a new one.
    On<Told<WaveInfoUpdateEventArgs>>([this](const auto& told) { ShowWave(told.event.CurrentWave); });
    On<Told<GameStateUpdateEventArgs>>([this](const auto& told) { ShowState(told.event.gameState); });
}

void Onhook::OnClose() {
    GameControl::CloseLowPoweWaste();
}

void Onhook::ShowTime() {
    const std::time_t now = engine::Clock::UtcMilliseconds() / 1000;
    std::tm local{};
    tzset();  // travellers change it while the game runs
    localtime_r(&now, &local);
    tmpTime.SetText(fmt::format("{:02}:{:02}", local.tm_hour, local.tm_min));
    const std::optional<float> battery = engine::Device::Battery();
    tmpBattery.SetText(battery ? fmt::format("{}%", std::lround(*battery * 100)) : "");
    if (battery) sliderBattery.SetValue(*battery);
}
void Onhook::ShowWave(int wave) {
    const OnHookData battle = Param() ? *Param() : OnHookData{};
    tmpWave.SetTerm("Common/" + battle.GameMode, fmt::format(" {}-{}", battle.CurWorldLevel, wave));
}
void Onhook::ShowState(const std::string& state) {
    const bool fights = state == "Fighting", travels = !Param() || Param()->Travels;
    const bool alone = travels || AutoBattleCardController::AutoBattle();
    fighting.SetTerm(fights && alone ? "Common/Auto Fighting" : "Common/" + state);
    fightingAnim.SetActive(fights);
    autoFightNode.SetActive(alone);
    if (alone) ShowTickets(travels);
}
void Onhook::ShowTickets(bool travels) {
    const int tickets = AutoBattleCardController::GetAutoBattleTicketCount();
    const bool onlyPermanent = AutoBattleCardController::HasOnlyPermanentTickets();
    permanentCard.SetActive(onlyPermanent);
    limitedCard.SetActive(!onlyPermanent);
    autoFightLeftNum.SetText(travels && cost_ > 0 ? fmt::format("({}/{})", cost_, tickets)
                                                  : fmt::format("({})", tickets));
}
void Onhook::ShowLeft(float seconds) {
    timeTicker.ResetTicker(seconds);
    timeTicker.StartTicker({});
}

void Onhook::Pull(float way) {
    slime.GetNode().MakeFrame().anchored.x = start_ + std::clamp(way, 0.f, Track);
    sliderDi.SetValue(std::clamp(way / Track, 0.f, 1.f));
    if (way >= Free) Close();
}
void Onhook::LetGo() {
    slime.Play("");
    trackAnim.SetActive(true);
    slime.GetNode().MakeFrame().anchored.x = start_;
    sliderDi.SetValue(0);
}

}  // namespace kelvrax
