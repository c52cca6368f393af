/*
 * Builds the defence of two slimes, works out its strength and keeps the server's copy up to date.
 * The defence kept in GuildWarDataManage is the shared state, and HasSavedPreset decides whether
 * it or a fresh proposal is used. Whatever goes to the server passes through
 * ReqUpdatePresetDefender, which stores the team only after the server has taken it. A first
 * defence is sent by Prepare; from then on a timer compares the saved one with the player's slimes
 * of today and sends it when they differ.
 */
#include "social/guildwar/GuildWarPresets.h"

#include <algorithm>

#include "battle/duel/GuildTalents.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/device/Device.h"
#include "framework/PlayerWork.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Ask.h"

namespace kelvrax::GuildWarPresetController {
namespace {

constexpr float SendEvery = 3;  // seconds

// The arena's defence, filled up with the highest slimes.
PresetDataDto Proposal() {
    PresetDataDto defence = ArenaSeason::Instance().Defence();
    if (defence.presetSlimeDefender.empty()) defence = ArenaTeams::FirstDefence();
    defence.presetMode = PresetMode::Defense;
    if (defence.presetSkillReleaseModeDefender.empty()) defence.presetSkillReleaseModeDefender = "Counter";
    auto& slimes = defence.presetSlimeDefender;
    // Only ever shortens: of three slimes the first two stay, while a single one stays single and
    // is joined by another below.
    slimes.resize(std::min(slimes.size(), GuildWarDataManage::Slimes));
    std::vector<TowerDataDto> owned = MemberDataManager::SortObtainedTower();
    std::ranges::reverse(owned);  // of one level the rarest comes first
    // Has to be stable, or slimes of the same level would lose the order by rarity.
    std::ranges::stable_sort(owned, std::greater(), &TowerDataDto::CurrentLevel);
    // Skips slimes already in the team, and the size before adding becomes the socket: beside one
    // slime the next gets socket 1. Whoever owns fewer than two gets a shorter proposal.
    for (const TowerDataDto& slime : owned)
        if (slimes.size() < GuildWarDataManage::Slimes &&
            !std::ranges::count(slimes, slime.TowerId, &PresetTowerDataDto::towerId))
            slimes.push_back({.socketId = static_cast<int>(slimes.size()), .towerId = slime.TowerId});
    return ArenaTeams::AsOfToday(defence);
}

Task<> SendWhatDiffers() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    if (!war.HasSavedPreset() || !MemberDataManager::IsUnlocked("GuildWar")) co_return;
    const PresetDataDto today = ArenaTeams::AsOfToday(war.PresetDefender());
    // Compares the same JSON that would be sent. A refused update leaves the saved defence as it
    // was, so the next turn tries again.
    if (rec::ToJson(today.ToPresetAllDataDto()) == rec::ToJson(war.PresetDefender().ToPresetAllDataDto())) co_return;
    co_await ReqUpdatePresetDefender(today);
}
// The lambda keeps its own sum of real seconds, and a static's initialisation registers it, so no
// call is needed to start it.
const bool following = PlayerWork::Add([waited = 0.f](engine::FrameTime frame) mutable {
    if ((waited += frame.real) < SendEvery) return;
    waited = 0;
    SendWhatDiffers().Start();
});

}  // namespace

Preset InBattle(const PresetDataDto& team) {
    const std::vector<std::int64_t> lit = GuildWarDataManage::Instance().UnlockedTalentIds();
    Preset preset(team);
    // The 1 stands where a duel passes the side's number of sign-ups.
    preset.Strengthen(GuildTalents(GuildWarControl::GetUnlockedGuildWarTalentInfos(lit), 1).raises);
    return preset;
}

PresetDataDto TryGetPresetForEdit() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    return war.HasSavedPreset() ? ArenaTeams::AsOfToday(war.PresetDefender()) : Proposal();
}

// True means that the server has answered, even if it has no defence; the one kept here is then
// left alone.
Task<bool> ReqGetPresetDefender() {
    const auto answer = co_await Ask(GuildWarApi::GetGuildDefender(GuildWarControl::Own()));
    if (answer && *answer) GuildWarDataManage::Instance().UpdatePresetDefender(GuildWarDataManage::PresetOf(**answer));
    co_return static_cast<bool>(answer);
}

Task<int> ReqUpdatePresetDefender(PresetDataDto defence) {
    // The power includes the talents' raises, but the team sent and stored does not, since
    // InBattle strengthens a Preset of its own.
    defence.presetCombatPower = InBattle(defence).CombatPower();
    const GuildWarAsk::Defence ask{GuildWarControl::Own().channel, rec::ToJson(defence.ToPresetAllDataDto()),
                                   std::string(engine::Device::Version())};
    const auto answer = co_await GuildWarApi::UpdatePresetDefender(ask);
    if (answer) GuildWarDataManage::Instance().UpdatePresetDefender(defence);
    co_return answer.Code();
}

Task<> Prepare() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    const auto& season = war.CurrentSeasonInfo;
    if (war.HasSavedPreset() || !season || !season->signUpCountInfo || !season->signUpCountInfo->joined) co_return;
    const PresetDataDto first = Proposal();
    // The code is not looked at: after a failure there is still no saved defence, so the next
    // opening of the war's home tries again.
    co_await ReqUpdatePresetDefender(first);
}

}  // namespace kelvrax::GuildWarPresetController
