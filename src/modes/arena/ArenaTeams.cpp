/*
 * Builds the teams a player takes into the arena and keeps the defence stored on the server in
 * step with their slimes and gear. AsOfToday rebuilds the stored defence from present loadouts; a
 * task run with the frames compares the two and sends just the parts that differ. A successful
 * reply is written back to ArenaSeason, which is what makes the next comparison find nothing new.
 * Save sends a defence as a whole, and Prepare uses it to create the first one.
 */
#include "modes/arena/ArenaTeams.h"

#include <algorithm>

#include "battle/duel/Preset.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/GearPresetsManager.h"
#include "data/player/slimes/HakuForm.h"
#include "data/player/slimes/Slimes.h"
#include "engine/device/Device.h"
#include "framework/PlayerWork.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/arena/ArenaSeason.h"

namespace kelvrax::ArenaTeams {
namespace {

constexpr float SendEvery = 3;  // seconds
// The slime id whose state Sent takes from HakuForm.
constexpr int Haku = 117;

std::vector<Loadout> Loadouts(const std::vector<int>& slimes) {
    std::vector<Loadout> team;
    for (const int slime : slimes) team.push_back(Loadout::OfPlayer(slime));
    return team;
}
PresetDataDto Sent(const std::vector<Loadout>& team, PresetMode mode) {
    PresetDataDto sent = Preset(team, mode, EnumSkillCastMode::Counter).Data();
    // The form is written in after Preset has produced its data.
    for (PresetTowerDataDto& slime : sent.presetSlimeDefender)
        if (slime.towerId == Haku) slime.towerState = HakuForm.Get();
    return sent;
}

// Who went back with a refund has left a place: the highest of the others takes it.
std::vector<int> WhoIsStillThere(std::vector<int> team) {
    std::vector<TowerDataDto> owned = MemberDataManager::SortObtainedTower();
    std::ranges::reverse(owned);  // of one level the rarest comes first
    std::ranges::stable_sort(owned, std::greater(), &TowerDataDto::CurrentLevel);
    // Replacements keep the position. If 9 is gone from 5, 9, 12 and the owned slimes by level are
    // 12, 30, 5, the team becomes 5, 30, 12.
    for (int& slime : team) {
        if (MemberDataManager::HasSlime(slime)) continue;
        // Searches the team while it is being changed, so one slime can't fill two gaps.
        const auto isFree = [&](const TowerDataDto& other) { return !std::ranges::count(team, other.TowerId); };
        const auto other = std::ranges::find_if(owned, isFree);
        // 0 marks a place nobody is left for; it is erased below, so the team may shrink.
        slime = other == owned.end() ? 0 : other->TowerId;
    }
    std::erase(team, 0);
    return team;
}

// The one in use, else the first that holds something; else what is worn becomes plan 1. Older defences have none.
int PlanOf(int chosen, std::vector<MemberGearPlanPresets> plans, void (*import)(int plan)) {
    // Plan numbers begin at 1, so 0 means that none was chosen.
    if (chosen > 0) return chosen;
    auto plan = std::ranges::find_if(plans, &MemberGearPlanPresets::IsEquip);
    if (plan == plans.end()) plan = std::ranges::find_if(plans, [](const auto& one) { return !one.Presets.empty(); });
    if (plan != plans.end()) return plan->Plan;
    // Looking up a plan can therefore change the player's presets. The import is handed over, and
    // 1 is returned without waiting for a result.
    StoreToShow([import] { import(1); });
    return 1;
}

// ---- it follows the player

using Part = const Endpoint<PvpGameApi::DefencePart>;
// Pairs each endpoint with the field it updates, so that one loop can compare, send and write
// back. The bonus value is not stored as text and is handled separately after the loop.
constexpr std::pair<Part&, std::optional<std::string> PresetAAllDataDto::*> Parts[] = {
    {PvpGameApi::UpdateDefenderTower, &PresetAAllDataDto::presetSlimeDefender},
    {PvpGameApi::UpdateDefenderTalent, &PresetAAllDataDto::presetTalentDefender},
    {PvpGameApi::UpdateDefenderEquip, &PresetAAllDataDto::presetEquipDefender},
    {PvpGameApi::UpdateDefenderInscription, &PresetAAllDataDto::presetRuneDefender},
    {PvpGameApi::UpdateDefenderBuff, &PresetAAllDataDto::presetBuffDefender},
    {PvpGameApi::UpdateDefenderRelic, &PresetAAllDataDto::presetRelicDefender}};

// What arrives is known from then on; the rest is sent again the next time. After a start the game knows only the
// slimes, and sends the rest once.
void Send(Part& part, std::string json, std::int64_t power, std::function<void(PresetAAllDataDto&)> change) {
    part.Send({.dataStr = std::move(json),
               .clientVersion = std::string(engine::Device::Version()),
               .presetCombatPower = power},
              [power, change = std::move(change)](const Reply<Nothing>& reply) {
                  // On failure the known defence stays different from today's, which is what
                  // causes the part to be sent again.
                  if (!reply) return;
                  ArenaSeason& arena = ArenaSeason::Instance();
                  // Read anew when the reply arrives, not captured when sending: several parts may
                  // be under way at once, and an older copy would undo what the other replies have
                  // written.
                  PresetAAllDataDto known = arena.Defence().ToPresetAllDataDto();
                  change(known);
                  known.presetCombatPower = power;
                  arena.UpdatePresetDefender(PresetDataDto::From(known, PresetMode::Defense));
              });
}

void SendWhatDiffers() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    const PresetDataDto stored = arena.Defence();
    // Nothing to follow without a running season or before a first defence exists; Prepare creates
    // that one.
    if (arena.ArenaId() == 0 || arena.IsEnded() || stored.presetSlimeDefender.empty()) return;
    const PresetDataDto today = AsOfToday(stored);
    const PresetAAllDataDto known = stored.ToPresetAllDataDto(), now = today.ToPresetAllDataDto();
    std::int64_t power = 0;  // is worth reckoning only for news
    // Reckons the power for the first part that differs and reuses it for the others, so a pass
    // without news never pays for it.
    const auto strength = [&] { return power > 0 ? power : power = Preset(today).CombatPower(); };
    for (const auto& [part, text] : Parts)
        if (known.*text != now.*text)
            Send(part, *(now.*text), strength(),
                 [text, value = now.*text](PresetAAllDataDto& defence) { defence.*text = value; });
    if (known.presetBonusValueDefender != now.presetBonusValueDefender)
        Send(PvpGameApi::UpdateDefenderBonusValue, rec::ToJson(*now.presetBonusValueDefender), strength(),
             [bonus = now.presetBonusValueDefender](PresetAAllDataDto& defence) {
                 defence.presetBonusValueDefender = bonus;
             });
}
// Initialising this constant registers the task. The time waited lives in the lambda between
// frames and restarts from 0, so passes are at least three seconds apart.
const bool following = PlayerWork::Add([waited = 0.f](engine::FrameTime frame) mutable {
    if ((waited += frame.real) < SendEvery) return;
    waited = 0;
    SendWhatDiffers();
});

}  // namespace

PresetDataDto Attack(const std::vector<int>& slimes) {
    PresetDataDto attack = Sent(Loadouts(slimes), PresetMode::Attack);
    // Reckoned last, from the finished data.
    attack.presetCombatPower = Preset(attack).CombatPower();
    return attack;
}

FightPlayerInfoDto Attacker(std::int64_t power) {
    const MemberInfoDto& me = MemberInfo::Get();
    return {.presetMode = PresetMode::Attack,
            .name = me.Name,
            .avatar = std::to_string(me.Avatar),
            .CurrentAvatarFrameId = me.CurrentAvatarFrameId,
            .CurrentAvatarFrameExpiredTime = me.CurrentAvatarFrameExpiredTime,
            .NickColor = me.NickColor,
            .NickExpiredTime = me.NickExpiredTime,
            .combat = power};
}

// Returns a new defence and leaves the stored one as it is, though PlanOf may import worn gear
// into plan 1. Slimes no longer owned are replaced, gear comes from the chosen plans, and elements
// follow the plan stored for each slime.
PresetDataDto AsOfToday(const PresetDataDto& defence) {
    const int equipment = PlanOf(defence.presetEquipDefender.presetId, GearPresetsManager::GetEquipPresets(),
                                 GearPresetsManager::ImportCurrentEquipsToPlan),
              runes = PlanOf(defence.presetRuneDefender.presetId, GearPresetsManager::GetRunePresets(),
                             GearPresetsManager::ImportCurrentRunesToPlan);
    std::vector<Loadout> team = Loadouts(WhoIsStillThere(Preset(defence).Team()));
    for (Loadout& slime : team) {
        slime.Wear(GearPresetsManager::GetEquipPreset(equipment), GearPresetsManager::GetRunePreset(runes));
        // Stored plan ids count from 1 and FollowPlan from 0: 3 becomes 2, and 0 stays 0 instead
        // of turning negative.
        for (const PresetTowerDataDto& chosen : defence.presetSlimeDefender)  // who is new keeps the plan in use
            if (chosen.towerId == slime.slimeId && chosen.elementData)
                slime.FollowPlan(std::max(chosen.elementData->presetId - 1, 0));
    }
    PresetDataDto today = Sent(team, PresetMode::Defense);
    // Sent knows only the loadouts, so plan numbers and release mode have to be filled in
    // afterwards.
    today.presetEquipDefender.presetId = equipment;
    today.presetRuneDefender.presetId = runes;
    today.presetSkillReleaseModeDefender = defence.presetSkillReleaseModeDefender;
    // Still the stored power; SendWhatDiffers and Save reckon a new one when they send.
    today.presetCombatPower = defence.presetCombatPower;
    return today;
}

// Starts from the one equipped slime. Without it the team stays empty, since AsOfToday replaces
// slimes but adds none.
PresetDataDto FirstDefence() {
    PresetDataDto defence{.presetMode = PresetMode::Defense, .presetSkillReleaseModeDefender = "Counter"};
    if (const TowerDataDto* chosen = MemberDataManager::GetEquipSlime())
        defence.presetSlimeDefender.push_back({.towerId = chosen->TowerId});
    return AsOfToday(defence);
}

// Takes a copy, because the power is filled in and the defence is needed again after the wait.
// ArenaSeason is updated only on success; otherwise it keeps the old defence and the caller gets
// the code.
engine::Task<int> Save(PresetDataDto defence) {
    defence.presetCombatPower = Preset(defence).CombatPower();
    const PvpGameApi::Defence ask{defence.ToPresetAllDataDto(), std::string(engine::Device::Version())};
    const auto reply = co_await PvpGameApi::UpdatePresetDefender(ask);
    if (reply) {
        ArenaSeason::Instance().UpdatePresetDefender(defence);
        engine::Fire(DotsChanged{});
    }
    co_return reply.Code();
}

// Without a defence the first one is saved, power included. With one, only a missing power is
// sent. Neither outcome is reported to the caller.
engine::Task<> Prepare() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    const PresetDataDto defence = arena.Defence();
    if (defence.presetSlimeDefender.empty()) {
        const PresetDataDto first = FirstDefence();
        co_await Save(first);
    } else if (!arena.HasDefenderPresetCombatPower()) {
        const PvpGameApi::DefencePower ask{Preset(defence).CombatPower()};
        co_await PvpGameApi::UpdateDefenderPresetCombatPower(ask);
    }
}

}  // namespace kelvrax::ArenaTeams
