/*
 * Decides who may take part in the guild war, which charge rewards were taken, and how a battle
 * begins. Challenge works in two halves: the trade stores the server's answer in Paid, and the
 * battle is then built from Paid, turned into a GuildWarGameConfig and handed to the scene change.
 * A battle that was granted but never begun is thus found again by HasPaidBattle and goes first,
 * until UsePaidBattle removes it. The remaining methods fetch weather, monsters and rank tiers,
 * and keep the answers in GuildWarDataManage or in a static.
 */
#include "social/guildwar/GuildWarControl.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/rewards/Trade.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Log.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ArenaEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildControl.h"
#include "modes/arena/ArenaTeams.h"
#include "modes/arena/PayBattle.h"
#include "social/guildwar/GuildWarPresets.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/dialogs/TellMissing.h"

namespace kelvrax {
namespace {

constexpr int BattleScene = 802;
const Value<std::int64_t> Claimed{"guild.war.charge.reward"};  // the energy up to which boxes were taken, by round

FightPlayerInfoDto Challenger(std::int64_t power, const ChallengeMemberInfoResp& card) {
    FightPlayerInfoDto player = ArenaTeams::Attacker(power);
    // The points are those of the guild, not of the player; Challenged does the same for the other
    // side.
    player.curPoint = GuildWarDataManage::Instance().Archive().warPoints;
    player.historicalMaxCombatPower = card.historicalMaxCombatPower;
    // A maximum below 1 is of no use, so the player's present strength takes its place: 0 on the
    // card and a capacity of 5200 give 5200.
    if (player.historicalMaxCombatPower < 1)
        player.historicalMaxCombatPower = static_cast<std::int64_t>(MemberInfo::Get().FightingCapacity);
    return player;
}

FightPlayerInfoDto Challenged(const ChallengeInfo& day, const DefenderPlayerInfo& who,
                              const ChallengeMemberInfoResp& card) {
    // The defender may be missing from today's list and the guild's archive from the day, so both
    // can arrive with default values. That is why the name falls back from nickname to guild name
    // to a fixed word, and the highest combat power from the card to the list entry.
    const GuildArchive guild = day.defenderArchive.value_or(GuildArchive{});
    return {.presetMode = PresetMode::Defense,
            .name = !who.nickname.empty()      ? who.nickname
                    : !guild.guildName.empty() ? guild.guildName
                                               : "Defender",
            .avatar = who.avatar.empty() ? "0" : who.avatar,
            .CurrentAvatarFrameId = who.currentAvatarFrameId,
            .CurrentAvatarFrameExpiredTime = who.currentAvatarFrameExpiredTime,
            .NickColor = who.nickColor,
            .NickExpiredTime = who.nickExpiredTime,
            .curPoint = guild.warPoints,
            .combat = card.combatPower,
            .historicalMaxCombatPower =
                card.historicalMaxCombatPower < 1 ? who.historicalMaxCombatPower : card.historicalMaxCombatPower};
}

// One slime for each place, one place for each slime, and the places without gaps.
void Normalize(std::vector<PresetTowerDataDto>& slimes, std::size_t most = GuildWarDataManage::Slimes) {
    // The first entry in list order wins, as doubles are dropped before sorting. Slime A in place
    // 0, B in 2, C in 2 and A in 4 leave A and B, since place 2 and slime A are taken; they end up
    // in places 0 and 1.
    std::vector<PresetTowerDataDto> kept;
    for (PresetTowerDataDto& slime : slimes)
        if (std::ranges::none_of(kept, [&](const PresetTowerDataDto& other) {
                return other.socketId == slime.socketId || other.towerId == slime.towerId;
            }))
            kept.push_back(std::move(slime));
    // Sorting has to come before the cut and the numbering: the cut then removes the highest
    // places, and the new numbers keep the order.
    std::ranges::sort(kept, {}, &PresetTowerDataDto::socketId);
    if (kept.size() > most) kept.resize(most);
    for (std::size_t i = 0; i < kept.size(); ++i) kept[i].socketId = static_cast<int>(i);
    slimes = std::move(kept);
}

ChallengeInfo Today() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    // When no season or no challenge is known, callers get an empty ChallengeInfo and needn't
    // check. It is a copy, so a season that arrives later doesn't change it under them.
    const bool isKnown = war.CurrentSeasonInfo && war.CurrentSeasonInfo->challengeInfo;
    return isKnown ? *war.CurrentSeasonInfo->challengeInfo : ChallengeInfo();
}

std::shared_ptr<GuildWarGameConfig> ConfigOf(const GuildWarChallengeResp& told, PresetDataDto attacker) {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    const ChallengeInfo day = Today();
    const auto found =
        std::ranges::find(day.defenderPlayerList, told.defenderMember.memberId, &DefenderPlayerInfo::defenderMemberId);
    // The paid battle's opponent is looked up by member id; one who isn't in the list is described
    // by defaults and the card alone.
    const DefenderPlayerInfo who = found == day.defenderPlayerList.end() ? DefenderPlayerInfo{} : *found;

    auto config = std::make_shared<GuildWarGameConfig>();
    // Assigns just the DuelRules part of the answer; the other fields of the config are filled one
    // by one below.
    static_cast<DuelRules&>(*config) = told;
    // This must stay above the move of attacker, whose combat power is read here. The attacker
    // comes first in the list, then the defender.
    config->fightPlayerInfoList = {Challenger(attacker.presetCombatPower, told.attackMember),
                                   Challenged(day, who, told.defenderMember)};
    config->presetAttacker = std::move(attacker);
    config->presetDefender =
        PresetDataDto::From(told.presetDefender.value_or(PresetAAllDataDto{}), PresetMode::Defense);
    // The attacker's team goes first because its final size limits the defender's. Three attacking
    // slimes against five leave the defender those in the three lowest places.
    Normalize(config->presetAttacker.presetSlimeDefender);
    Normalize(config->presetDefender.presetSlimeDefender, config->presetAttacker.presetSlimeDefender.size());
    config->defenderMember = told.defenderMember;
    config->attackerMember = told.attackMember;
    config->attackerGuildWarPoint = war.Archive().warPoints;
    config->defenderGuildWarPoint = day.defenderArchive ? day.defenderArchive->warPoints : 0;
    config->attackerPredictedWinWarPoint = who.attackerPredictedWinWarPoint;
    return config;
}

// Until it begins. The answer that brings it may come late, or after a restart.
const Value<GuildWarChallengeResp> Paid{"guild.war.challenge.paid"};

// Puts the battle into the store as part of the grant, so Challenge has to read it back from Paid.
// The season is loaded again only after the commit.
void KeepBattle(const GuildWarAsk::Challenge&, const GuildWarChallengeResp& told, Grant& grant) {
    grant.With([told] {
        Paid.Set(told);
        DBComponent::AfterCommit([] { GuildWarDataManage::Load().Start(); });  // how many are left
    });
}
const Trade challenge(GuildWarApi::Challenge, KeepBattle);

}  // namespace

GuildWarAsk::Own GuildWarControl::Own() {
    return {CurrentUserInfoManager::Instance().Channel};
}

bool GuildWarControl::CanUnlockGuildWar() {
    constexpr int Level = 3;
    // All five conditions must hold. The season is tested before its start time is read, and the
    // comparison is strict, so at the very millisecond of the start the answer is still false.
    const auto& season = GuildWarDataManage::Instance().CurrentSeasonInfo;
    return GuildControl::GuildLevel() >= Level && !KeyValueDataManager::IsVipPlus() &&
           RestrictedModuleReleaseController::IsRelease("GuildWar") && season &&
           ServerTimeComponent::GetMillisecondTimestamp() > season->seasonStartTime;
}

bool GuildWarControl::IsOpen() {
    return CanUnlockGuildWar() && MemberDataManager::IsUnlocked("GuildWar");
}

bool GuildWarControl::HasGuildWarTalentRewards() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    if (!war.CurrentSeasonInfo || !war.CurrentChargeInfo) return false;
    const std::int64_t claimed = ClaimedEnergy();
    // A box waits when it lies above the claimed energy and within the reached one. With 100
    // claimed and a box at 200, an energy of 150 gives false and 200 gives true.
    return std::ranges::any_of(war.CurrentChargeInfo->chargeBoxList, [&](const GuildWarChargeReward& box) {
        return claimed < box.points && box.points <= war.CurrentChargeInfo->memberTotalEnergy;
    });
}
std::int64_t GuildWarControl::ClaimedEnergy() {
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    const std::int64_t told = war.CurrentSeasonInfo ? war.CurrentSeasonInfo->memberReceiveEnergy : 0;
    // The larger value wins because either may be behind. A claim writes only to the store, so
    // after one the store may say 200 while the season still says 100; where the store has nothing
    // for this round, the season's value counts.
    return std::max(Claimed.Get(war.CycleId()), told);
}
void GuildWarControl::KeepClaimedEnergy(std::int64_t round, std::int64_t energy) {
    // The stored value can only grow: keeping 200 when 300 is already there leaves 300, so answers
    // that arrive out of order do no harm.
    Claimed.Set(round, std::max(Claimed.Get(round), energy));
}

// Missing material has its own dialog. The other codes go to GuildControl::Tell together with the
// texts of the guild war.
void GuildWarControl::ShowErrorCodeByCode(int code) {
    if (code == GuildWarCode::NotEnough) return TellMissing(EnumMaterial::GuildWarTalentPoint);
    static const std::map<int, const char*> tips{
        {GuildWarCode::NotPreparing, "Guild War is not in preparation."},
        {GuildWarCode::Locked, "Today's guild war is currently locked and unavailable to play."},
        {GuildWarCode::NoChance, "No Challenge Chance"},
        {GuildWarCode::DefenderDone, "This player cannot be challenged anymore in this round."},
        {GuildCode::NotAllowed, "Only the Leader or Vice Leader can operate."},
    };
    GuildControl::Tell(tips, code);
}

// ---- battles

bool GuildWarControl::HasPaidBattle() {
    const GuildWarChallengeResp paid = Paid.Get();
    // A record id of 0 means that nothing is stored. The opponent must also be in today's list, so
    // a battle left from a day with other opponents doesn't count, nor does one while the season
    // is unknown.
    return paid.battleRecordId != 0 && std::ranges::count(Today().defenderPlayerList, paid.defenderMember.memberId,
                                                          &DefenderPlayerInfo::defenderMemberId);
}
void GuildWarControl::UsePaidBattle() {
    StoreNowOrLater([] { Paid.Remove(); });
}

Task<> GuildWarControl::Challenge(std::vector<int> slimes, std::int64_t defenderMemberId) {
    PresetDataDto attacker = ArenaTeams::Attack(slimes);
    // The power has to be set before the request is built, as the JSON of the team is made from
    // this preset.
    attacker.presetCombatPower = GuildWarPresetController::InBattle(attacker).CombatPower();
    // A stored battle skips the request, so no second one is paid for while the first still waits.
    if (!HasPaidBattle()) {
        const GuildWarAsk::Challenge ask{defenderMemberId, std::string(engine::Device::Version()),
                                         rec::ToJson(attacker.ToPresetAllDataDto()), Own().channel};
        co_await PayBattle(challenge, HasPaidBattle, ask, ShowErrorCodeByCode);
    }
    // Asked again because PayBattle may end without a battle, for example when the server refuses.
    if (!HasPaidBattle()) co_return;
    const GuildWarChallengeResp told = Paid.Get();
    GuildWarDataManage::Instance().EliteMonsterImmuneControl = told.eliteMonsterImmuneControl;
    // The opponent comes from the stored answer but the team is the one just chosen, even when the
    // battle was paid for earlier.
    const auto config = ConfigOf(told, attacker);
    // Each defending slime must be in the local tables before the scene is entered. Leaving here
    // doesn't touch Paid, so the battle can still be begun later while its opponent is in the
    // list.
    for (const PresetTowerDataDto& slime : config->presetDefender.presetSlimeDefender)
        if (!GetData<DataTower>().GetTowerData(slime.towerId))
            co_return ShowTip("Your client version is outdated. Please update to continue.");
    // The stored battle may be against somebody other than the one tapped, so the player is told
    // before the scene changes.
    if (told.defenderMember.memberId != defenderMemberId) co_await TellPlayer("Tips", ComesFirst);
    // The config is shared and captured by value, so it outlives this coroutine until the
    // transition fires the event.
    CATransition::Show([config] {
        Fire(
            ChangeSceneEventArgs{.SceneId = BattleScene, .gameMode = GameMode::GuildWar, .guildWarGameConfig = config});
    });
}

Task<Reply<GuildWarUpdateBattleResultResp>> GuildWarControl::UpdateBattleResult(std::int64_t battleRecordId,
                                                                                int result) {
    const GuildWarUpdateBattleResultReq ask{battleRecordId, result};
    const auto answer = co_await GuildWarApi::UpdateBattleResult(ask);
    co_return answer;
}

std::vector<GuildConfigTalentInfo> GuildWarControl::GetUnlockedGuildWarTalentInfos(
    const std::vector<std::int64_t>& talents) {
    std::vector<GuildConfigTalentInfo> known;
    // Unknown ids are left out, so the result can be shorter than the input and mustn't be matched
    // to it by index.
    for (const std::int64_t talent : talents)
        if (const GuildConfigTalentInfo* info = GuildWarDataManage::Instance().GetTalentInfo(talent))
            known.push_back(*info);
        else
            engine::Log::Warning("GuildWarLevelControl 未找到公会战天赋配置，talentId：{0}", talent);
    return known;
}

// ---- what the round brings

Task<> GuildWarControl::ReqWeather() {
    static bool isAsking = false;
    // Only one request runs at a time. A second caller returns at once, without waiting for the
    // weather, and learns of it through the event.
    if (isAsking) co_return;
    engine::While asking(isAsking);  // a logout ends it, too
    const auto weather = co_await GuildWarApi::GetCurrentRoundWeather(Own());
    // Ended before the event is fired, so a listener that asks for the weather again isn't turned
    // away.
    asking.End();
    if (!weather) co_return;
    GuildWarDataManage::Instance().CurrentWeather = *weather;
    Fire(RefreshWeatherEventArgs{GameMode::GuildWar});
}

Task<std::optional<std::vector<MonsterCategoryAttributeDto>>> GuildWarControl::GetCurrentRoundMonster() {
    GuildWarDataManage& war = GuildWarDataManage::Instance();
    const auto& known = war.CurrentRoundMonsterDetail;
    // The stored monsters count only for the round they were fetched in, and an empty list is
    // fetched again.
    if (known && known->Round == war.CycleId() && !known->AttributeList.empty()) co_return known->AttributeList;
    const auto monsters = co_await Ask(GuildWarApi::GetCurrentRoundMonster(Own()));
    if (!monsters) co_return std::nullopt;
    GuildWarDataManage::Instance().CurrentRoundMonsterDetail = {*monsters, GuildWarDataManage::Instance().CycleId()};
    co_return *monsters;
}

Task<std::optional<GuildWarMajorRankPointRangeDto>> GuildWarControl::GetMajorRankPointRange(std::string tier) {
    static std::optional<std::vector<GuildWarMajorRankPointRangeDto>> ranges;  // the same for everybody
    if (tier.empty()) co_return std::nullopt;
    if (!ranges) {
        const GuildWarAsk::Business ask{Own().channel};
        const auto tiers = co_await GuildWarApi::GetMajorRanks(ask);
        // A failure leaves the static unset, so the next call asks again; after a success no
        // further request is made.
        if (!tiers) co_return std::nullopt;
        ranges = BuildMajorRankPointRanges(*tiers);
    }
    // Both names go through RankOf, so ranks are compared and not spellings.
    const auto found =
        std::ranges::find_if(*ranges, [&](const auto& range) { return RankOf(range.RankArenaEnum) == RankOf(tier); });
    if (found == ranges->end()) co_return std::nullopt;
    co_return *found;
}

std::vector<GuildWarMajorRankPointRangeDto> GuildWarControl::BuildMajorRankPointRanges(
    const std::vector<GuildWarMajorRankDto>& tiers) {
    // Each tier ends where the next one begins. Tiers starting at 0, 1000 and 3000 become 0 to
    // 1000, 1000 to 3000, and 3000 without an upper end. Those without a name or a minimum are
    // dropped first, which is what allows the minimum to be read unchecked below.
    std::vector<GuildWarMajorRankDto> sorted;
    for (const GuildWarMajorRankDto& tier : tiers)
        if (!tier.rankArenaEnum.empty() && tier.minPoints) sorted.push_back(tier);
    // Tiers without a level go last, and tiers of equal level keep the order in which they came.
    std::ranges::stable_sort(sorted, {}, [](const auto& tier) { return tier.rankLevel.value_or(INT32_MAX); });
    std::vector<GuildWarMajorRankPointRangeDto> ranges;
    for (const GuildWarMajorRankDto& tier : sorted) {
        // Of two tiers with the same name the first after sorting stays. The check has to come
        // before the line that closes the previous range, or a skipped tier would cut that range
        // short.
        if (std::ranges::count(ranges, tier.rankArenaEnum, &GuildWarMajorRankPointRangeDto::RankArenaEnum)) continue;
        if (!ranges.empty()) ranges.back().MaxPoints = tier.minPoints;
        ranges.push_back({tier.rankArenaEnum, *tier.minPoints, {}});
    }
    return ranges;
}

}  // namespace kelvrax
