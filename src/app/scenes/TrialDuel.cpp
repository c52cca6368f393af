#include "app/scenes/TrialDuel.h"

#include "framework/ServerTimeComponent.h"
#include "net/guild/GuildWarApi.h"
#include "server/Configuration.h"

namespace kelvrax {
namespace {

constexpr double FirstPower = 100;  // of a normal player on the first day

Preset TeamOf(const Trial& trial, PresetMode mode) {
    std::vector<Loadout> team;
    for (const int slime : trial.team) team.push_back(trial.LoadoutOf(slime));
    return Preset(team, mode);
}

GuildTalents TalentsOf(const Trial& trial) {
    constexpr int FirstMechanic = 10000, Members = 15;
    std::vector<GuildConfigTalentInfo> lit;
    for (const int talent : trial.guildTalents)
        lit.push_back({.additionalAllAttributeIds = std::to_string(talent), .additionalType = talent > FirstMechanic});
    return {lit, Members};
}

}  // namespace

TrialDuel::TrialDuel(const Trial& attacker, const Trial& defender, std::shared_ptr<const DuelConfig> config,
                     GameMode mode)
    : Duel(std::move(config), mode, TalentsOf(attacker), TalentsOf(defender)) {}

std::shared_ptr<PvpGameConfig> TrialDuelConfig(const Trial& attacker, const Trial& defender) {
    const Preset teams[] = {TeamOf(attacker, PresetMode::Attack), TeamOf(defender, PresetMode::Defense)};
    const double power = static_cast<double>(std::min(teams[0].CombatPower(), teams[1].CombatPower())) / FirstPower;
    const double duel = 1.05 * std::pow(power, 1.08);
    auto config = std::make_shared<PvpGameConfig>();
    static_cast<DuelRules&>(*config) = rec::FromJson<DuelRules>(server::Configuration::Answer(
        "pvpArena.season.challenge",
        {.now = ServerTimeComponent::GetServerTime(), .fields = {}, .numbers = {{"duel", duel}}}));
    config->presetAttacker = teams[0].Data();
    config->presetDefender = teams[1].Data();
    for (const Preset& team : teams)
        config->fightPlayerInfoList.push_back({.presetMode = team.Data().presetMode,
                                               .name = team.Defends() ? "Defender" : "Attacker",
                                               .avatar = std::to_string(team.Team().front()),
                                               .combat = team.CombatPower()});
    return config;
}

}  // namespace kelvrax
