/*
 * Fights a single boss against the clock and reports the damage done to it. Wave builds the boss
 * from the raid's config, StandUp places it and sets the health it still has, and Update notes
 * that health frame by frame, so the damage is known even once the boss is gone. The ending is
 * this mode's own: it takes the result at once, then a coroutine saves it through the host and
 * opens the result form or leads home.
 */
#include "battle/modes/RaidLevelControl.h"

#include <cmath>

#include "battle/records/Grown.h"
#include "battle/results/ResultForm.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/base/Log.h"
#include "engine/motion/Waits.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr float Seconds = 60, Fallen = 1.5f;

// Reads the first two numbers and drops the rest: "1.5,2,0" gives (1.5, 2). Without a second comma
// the count runs past the end, which substr allows. Text that can't be read gives the origin and a
// warning.
engine::Vec3 StringToVector3(const std::string& text) {
    const std::size_t comma = text.find(',');
    float x = 0, y = 0;
    const auto& number = rec::TypeOf<float>();
    if (comma != std::string::npos && rec::SetText(number, &x, text.substr(0, comma)) &&
        rec::SetText(number, &y, text.substr(comma + 1, text.find(',', comma + 1) - comma - 1)))
        return {x, y};
    engine::Log::Warning("StringToVector3字符串格式不正确：{}", text);
    return {};
}

double HealthOf(const EntityEnemy& boss) {
    const FloatNumeric& health = boss.Combat().Attributes()->HealthPoint();
    // Subtracted in double, so that small hits aren't rounded away: near 100000000 a float moves
    // in steps of 8, and a hit of 3 would vanish.
    return static_cast<double>(health.BaseValue()) - health.Delta();
}

// Why a battle doesn't count; null: the guild knows
const char* Refusal(int code) {
    switch (code) {
        case 622:
            return "You have been removed from the guild!";
        case 623:
            return "Today's raid attempts have reached the daily limit. This battle data is invalid.";
        case 630:
            return "This match has timed out, and the result will not be ranked.";
        case 631:
            return "This boss has been defeated by another player. Your session has been reset. Raid attempts "
                   "restored.";
        default:
            return nullptr;
    }
}
// Codes with a reason get a dialog. The others go to the host, and the wait goes on while the
// Disconnect form is open, so the caller doesn't leave for home before it is closed.
engine::Task<> TellRefusal(const RaidHost& host, int code) {
    if (const char* reason = Refusal(code)) {
        const char* title = code == 630 ? "Time Out" : "Tips";
        co_await TellPlayer(title, reason, "Confirm");
        co_return;
    }
    host.refused(code);
    co_await engine::Seconds(Fallen);
    while (HasUIForm(EnumUIForm::Disconnect)) co_await engine::Frames();
}

}  // namespace

REGISTER_MODE_LEVEL(RaidLevelControl, GameMode::GuildRaid);

RaidLevelControl::RaidLevelControl(const ProcedureData& data)
    : ModeLevel(data, GameMode::GuildRaid, Seconds, "Raid"), config_(data.GuildRaidGameConfig) {
    // The other methods use both without checking them again.
    if (!config_ || !config_->EnemySetting) throw std::runtime_error("A raid needs its boss");
}

// Only the temporary town layer can be left out, and only where the raid's config asks for it.
bool RaidLevelControl::Counts(FortressLayer layer) const {
    return layer != FortressLayer::TownForAWhile || !config_->IgnoreTmpBuff;
}

// ---- the boss

ModeLevel::Spawns RaidLevelControl::Wave(int) {
    const GuildRaidBossDto& boss = config_->BossConfig;
    const int enemy = config_->EnemySetting->EnemyId;
    EnemyLevelData level;
    DREnemyLevel& row = level.DrEnemyLevel;
    row.EnemyId = enemy;
    row.Level = boss.skillLevel;
    // This is the boss's own health; StandUp replaces it with what earlier fights have left.
    row.Hp = static_cast<double>(boss.hp);
    row.Attack = static_cast<double>(boss.attack);
    row.AttackSpeed = boss.attackSpeed;
    row.AttackRange = 10;
    // Enemy 31 with skill level 4 gets 3104; a level below 1 gets 0 instead of an id.
    row.PassiveSkillLevelId = boss.skillLevel < 1 ? 0 : enemy * 100 + boss.skillLevel;
    row.Tenacity = boss.tenacity;
    row.HardenedSkin = KnowsToughSkin() ? boss.hardenedSkin : boss.tenacity;
    row.DodgeRate = boss.dodgeRate;
    row.HitRate = boss.hitRate;
    row.CriticalRate = boss.criticalRate;
    row.CriticalMultiplier = boss.criticalMultiplier;
    // Clamped before the cast, since turning a float beyond int's range into an int is undefined.
    row.CriticalResistance = static_cast<int>(std::clamp(boss.criticalResistance, 0.f, 1e9f));
    row.ArmorPenetration = boss.armorPenetration;
    return {EnemySpawnTimeData(level)};
}

// Others have fought it before. Its health may be more than a float can count one by one, so small hits are gathered.
void RaidLevelControl::StandUp(EntityEnemy& boss) {
    const DRSettingGuildRaidEnemy& row = *config_->EnemySetting;
    boss.GetNode().SetWorldPosition(StringToVector3(row.Position));
    // A positive fullHp_ marks a boss already set up. A further call only moves it, and must not
    // give back the health it has lost.
    if (fullHp_ > 0) return;
    boss_ = boss;
    if (row.Scale > 0) boss.Scales().ApplyScaleModifier("raid", {row.Scale, row.Scale, 1}, 0, ScaleMode::Multiply);
    FloatNumeric& health = boss.Combat().Attributes()->HealthPoint();
    // Both start from the same returned value, so Dealt begins at 0.
    fullHp_ = leftHp_ = health.SetBase4Delta(static_cast<double>(config_->BossCurHp));
    boss.ResetDamageBefore();
}

EntityEnemy* RaidLevelControl::GetBossEnemy() const {
    return boss_.Get();
}
bool RaidLevelControl::Fell() const {
    // Before StandUp there is no boss either; without the check on fullHp_ that would pass for a
    // kill.
    return fullHp_ > 0 && (!boss_ || boss_->IsDead());
}
std::int64_t RaidLevelControl::Dealt() const {
    // A kill counts all the health the boss came with, whatever was last noted: from 1000, with 30
    // left at the last look, it is 1000 and not 970.
    if (Fell()) return config_->BossCurHp;
    // A boss healed above its starting health would give a negative number, so that counts as 0.
    return std::clamp<std::int64_t>(std::llround(fullHp_ - leftHp_), 0, config_->BossCurHp);
}
std::int64_t RaidLevelControl::CurrentBossHp() const {
    return config_->BossCurHp - Dealt();
}

void RaidLevelControl::Update(engine::FrameTime frame) {
    ModeLevel::Update(frame);
    if (IsGameOver()) return;
    if (Fell()) return Gameover(EnumGameOverType::Success, false);
    // Noted while the boss is there to be asked; Dealt relies on it afterwards.
    if (boss_) leftHp_ = HealthOf(*boss_);
}

// ---- its end

void RaidLevelControl::OnTimeUp() {
    // The boss may have fallen in the very frame that uses up the time, and that is still a win.
    Gameover(Fell() ? EnumGameOverType::Success : EnumGameOverType::Fail, true);
}

// Stands in for the base's ending without calling it, so neither Settle nor Result is used here.
// The pause after a kill is delayed to let the fall be seen, while saving starts right away.
void RaidLevelControl::Gameover(EnumGameOverType how, bool) {
    if (IsGameOver()) return;
    if (boss_ && !boss_->IsDead()) leftHp_ = HealthOf(*boss_);  // as this very frame has left it
    const bool killed = how == EnumGameOverType::Success;
    Clock().Pause();
    Finish(how, false);
    DoDelay(killed ? Fallen : 0, [this] { Pause(); });
    // ResultOf is evaluated before the coroutine starts, so what is saved is the state at this
    // moment.
    Run(TrySaveRaidInfo(ResultOf(killed)));
}

SaveRaidInfoReqDto RaidLevelControl::ResultOf(bool killed) const {
    const Loadout main = Owner().LoadoutOf(Team().MainTowerId());
    SaveRaidInfoReqDto result{.bossIndex = config_->BossConfig.bossIndex,
                              .currentDamage = Dealt(),
                              .killStatus = killed,
                              .slimeId = std::to_string(main.slimeId)};
    if (main.artifact.ArtifactId > 0) result.artifactId = std::to_string(main.artifact.ArtifactId);
    // Each id is followed by a comma, the last one too: "101,205,".
    for (const Loadout::Piece& piece : main.worn) result.equipIds += std::to_string(piece.qualityId) + ",";
    return result;
}

// The key belongs to this battle alone; who tries again uses the same one. Without a host it was a trial.
engine::Task<> RaidLevelControl::TrySaveRaidInfo(SaveRaidInfoReqDto result) {
    const RaidHost* host = RaidHost::Current;
    if (!host) {
        // A trial has only this battle to show, so its damage also stands as the member's total.
        const SaveRaidInfoRespDto own{
            .currentDamage = result.currentDamage, .memberTotalDamage = result.currentDamage, .raidLevel = 1};
        co_await engine::Seconds(Fallen);
        OpenUIForm(EnumUIForm::GuildRaidGameOverSuccess, own);
        co_return;
    }
    result.saveKey = host->takeKey();
    while (true) {
        const auto answer = co_await host->save(result);
        if (answer) {
            OpenUIForm(EnumUIForm::GuildRaidGameOverSuccess, *answer);
            co_return;
        }
        // Only a missing answer leads to another try. Any refusal is told once and ends the loop.
        if (answer.Code() != Reply<SaveRaidInfoRespDto>::NoAnswer) {
            co_await TellRefusal(*host, answer.Code());
            break;
        }
        const bool again = co_await AskToRetry("No internet connection. Please connect and retry!", "Cancel");
        if (!again) break;
    }
    // Reached after a refusal or when the player gives up retrying; a saved result has returned
    // above with its form open.
    LeaveForHome(1, false);
}

}  // namespace kelvrax
