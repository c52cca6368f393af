#include "battle/screens/GameTop.h"

#include "battle/enemies/TimedBoss.h"
#include "battle/screens/Onhook.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "engine/motion/Tween.h"
#include "framework/events/BattleEvents.h"
#include "framework/text/NumberUtil.h"
#include "store/AutoBattleCardController.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

std::optional<TimedBoss::Health> WholeHealth(const EntityEnemy* boss) {
    const auto* timed = dynamic_cast<const TimedBoss*>(boss);
    return timed ? timed->WholeHealth() : std::nullopt;
}

}  // namespace

void GameTop::OnInit() {
    goldText.Count(EnumMaterial::gold, goldIcon);
    diamondText.Count(EnumMaterial::gem, diamondIcon);
    Click(popSetBtn, [this] {
        if (IsLeague()) return void(OpenUIForm(EnumUIForm::GameSetting));
        popChooseLayout.SetActive(true);
        Fire(PauseEventArgs{});
    });
    Click(popChooseLayoutBtn, &GameTop::CloseMenu);
    Click(btnSetting, [this] {
        popChooseLayout.SetActive(false);
        OpenUIForm(EnumUIForm::GameSetting);
    });
    ClickOnce(_autoBattle, [this] {
        AutoBattleCardController::SetAutoBattle(!AutoBattleCardController::AutoBattle());
        ShowAutoBattle();
    });
    Click(btnDoze, [this] {
        CloseMenu();
        LevelControl* level = Level();
        if (level)
            OpenUIForm(EnumUIForm::onhook, OnHookData{std::string(engine::rec::NameOf(level->GetGameMode())),
                                                      level->RealWorldId, level->CurrentWaveIndex() + 1, false});
    });
}

void GameTop::OnShow() {
    popChooseLayout.SetActive(false);
    _autoBattle.GetNode().SetActive(!IsLeague() && AutoBattleCardController::GetAutoBattleTicketCount() > 0);
    ShowAutoBattle();
    On<MaterialChangedEventArgs>([this](const auto&) { ShowAutoBattle(); });
    ShowBoss(nullptr);
    if (LevelControl* level = Level()) {
        ShowSilver(level->Purse().SilverNum);
        ShowWave(level->CurrentWaveIndex() + 1);
    }
    Hear<PlayerSilverChangeEventArgs>([this](const auto& now) { ShowSilver(now.CurrentSilver); });
    Hear<WaveInfoUpdateEventArgs>([this](const auto& now) {
        ShowWave(now.CurrentWave);
        UnlockSpeedController::SetSpeedUnlock(now.CurrentWave);
    });
    _waveSlider.SetValue(1);
    Hear<EnemyWaveSliderEventArgs>([this](const auto& left) {
        _waveSlider.SetValue(left.TotalNum > 0 ? static_cast<float>(left.SurplusNum) / left.TotalNum : 0);
    });
}

void GameTop::CloseMenu() {
    popChooseLayout.SetActive(false);
    Fire(ResumeEventArgs{});
}

bool GameTop::IsLeague() const {
    return Level() && Level()->GetGameMode() == GameMode::Champion;
}
void GameTop::ShowAutoBattle() {
    autoCardNum.SetText(std::to_string(AutoBattleCardController::GetAutoBattleTicketCount()));
    const bool on = AutoBattleCardController::ShouldAutoBattle();
    if (on != Markup::IsOn(_autoBattle.GetNode())) Markup::SetOn(_autoBattle.GetNode(), on);
}

void GameTop::ShowSilver(int silver) {
    silverText.SetText(NumberUtil::Short(silver));
}
void GameTop::ShowWave(int wave) {
    waveText.SetTerm("battle.wave", wave);
}

// A boss takes the place of the wave's bar for as long as it stands.
void GameTop::OnUpdate(FrameTime) {
    LevelControl* level = Level();
    if (!level || !level->Waves().HasWave()) return;
    EntityEnemy* boss = level->Waves().CurrentWaveEnemyControl().GetBoss();
    if (boss && boss->IsDead()) boss = nullptr;
    if (!boss && WholeHealth(boss_.Get()).value_or(TimedBoss::Health{}).left > 0) boss = boss_.Get();  // it rises again
    if (boss != boss_.Get() || worldWave.Active() == (boss != nullptr)) ShowBoss(boss);
    if (!boss) return;
    const auto* timed = dynamic_cast<const TimedBoss*>(boss);
    const auto whole = WholeHealth(boss);
    whole ? SetBossWave(whole->left, whole->full) : SetBossWave(boss->HP(), std::max(boss->HP(), boss->MaxHP()));
    SetCountdownTime(timed && timed->HasLimit() ? timed->CountdownTimer() : -1);
}

void GameTop::ShowBoss(EntityEnemy* boss) {
    boss_ = boss;
    worldWave.SetActive(!boss);
    bossWave.SetActive(boss);
    if (!boss) return;
    if (const auto* figure = boss->GetNode().GetInChildren<engine::Puppet>())
        bossHeadAnim.SetSprite(figure->GetSprite());
    shownSeconds_.reset();
}
void GameTop::SetBossWave(float hp, float fullHp) {
    constexpr float TooLong = 1e8f;  // for the strip; what is shorter shows each hit
    const float left = std::ceil(hp), full = std::ceil(fullHp);
    bossWaveText.SetText(full < TooLong ? fmt::format("{:.0f}/{:.0f}", left, full)
                                        : NumberUtil::Short(left) + " / " + NumberUtil::Short(full));
    bossWaveSlider.SetValue(fullHp > 0 ? hp / fullHp : 0);
}
void GameTop::SetCountdownTime(int seconds) {
    if (std::exchange(shownSeconds_, seconds) == seconds) return;
    bossCountdownText.SetSize(seconds >= 0 ? 32 : 60);  // the sign is small
    bossCountdownText.SetText(seconds >= 0 ? fmt::format("{:02}", seconds) : "∞");
    if (seconds < 0) return;
    bossCountdownAnim.SetScale(1.15f);
    engine::Tween::Scale(bossCountdownAnim, 1, 0.3f).SetRealTime();
}

}  // namespace kelvrax
