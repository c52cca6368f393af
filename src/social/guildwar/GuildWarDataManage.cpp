/*
 * Holds what the server last told of the season, the charge energy, the talent tree and the
 * defending team, and answers questions from it. Answers enter through SetSeason and
 * SetTalentTree, which spread them over several fields and then call RefreshRedTipsInfo; that
 * turns the state into the marks on the guild and fires the events. Load and the start step share
 * AskForSeason, while GetMyGuildWarInfo also reports whether there is a season. Readers of the
 * season give empty values when none is known.
 */
#include "social/guildwar/GuildWarDataManage.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/materials/AcquireLimit.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/base/Log.h"
#include "framework/StartStep.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Ask.h"

namespace kelvrax {
namespace {

const PerSeason<std::vector<MultiTowerSelectDataDto>> Sent{"guild.war.slm.select"};

// False: there was no answer, or nobody knows yet whether the player is in a guild.
Task<bool> AskForSeason() {
    // No request goes out without guild details. True then means that the question is settled
    // without a season.
    if (!GuildControl::Instance().GuildDetail) co_return GuildControl::Instance().MemberId != 0;
    const auto answer = co_await GuildWarApi::GetCurrentSeasonInfo(GuildWarControl::Own());
    if (answer) GuildWarDataManage::Instance().SetSeason(*answer);
    co_return bool(answer);
}
const StartStep load(StartTurn::Loads, "the guild's war", AskForSeason);
const RunSource runs(
    "war", [] { return GuildWarDataManage::Instance().Round().Run(); }, GuildWarDataManage::Load);

// While a season's sign-up or preparation goes on
REGISTER_ACQUIRE_LIMIT(GuildWarSignUpOrPrepare, [](const std::string&) {
    return GuildWarControl::CanUnlockGuildWar() && GuildWarDataManage::Instance().Round().IsInSignUpOrPreparePeriod();
});

}  // namespace

RankGuildWarEnum RankOf(const std::string& name) {
    // Bronze stands whenever SetText writes nothing.
    auto rank = RankGuildWarEnum::Bronze;
    rec::SetText(rec::TypeOf<RankGuildWarEnum>(), &rank, name);
    return rank;
}

Task<bool> GuildWarDataManage::GetMyGuildWarInfo() {
    const auto answer = co_await Ask(GuildWarApi::GetMyGuildWarInfo(GuildWarControl::Own()));
    if (answer) Instance().SetSeason(*answer);
    // True only if an answer came and holds a season. An answer without one is still stored, and
    // so clears the season, but gives false.
    co_return answer&&* answer;
}

Task<> GuildWarDataManage::Load() {
    co_await AskForSeason();
}

void GuildWarDataManage::SetSeason(std::optional<GuildWarSchedule> season) {
    if (season) {
        EliteMonsterImmuneControl = season->eliteMonsterImmuneControl;
        CurrentChargeInfo = {season->chargeBoxList, season->memberTotalEnergy};
        // Weather and defence are taken over only when the answer has them; otherwise the known
        // ones stay.
        if (season->weatherDto) CurrentWeather = season->weatherDto;
        if (season->presetDefender) {
            PresetDataDto told = PresetOf(*season->presetDefender);
            // UpdatePresetDefender replaces the whole team, so the relics would be lost if they
            // weren't carried over here.
            told.presetRelicDefender = defence_.presetRelicDefender;  // the season doesn't tell them
            UpdatePresetDefender(std::move(told));
        }
    }
    // Moved only after the blocks above have read it, and before the refresh, which works from
    // CurrentSeasonInfo.
    CurrentSeasonInfo = std::move(season);
    Runs::Find("war");  // its phases are heard from now on
    RefreshRedTipsInfo();
}

void GuildWarDataManage::SetTalentTree(GetGuildTalentTreeResp tree) {
    constexpr int Shard = EnumMaterial::GuildWarTalentPoint;  // the server's last word, so nothing is sent for it
    // Without a full shard record, one is made from the plain balance in the same answer.
    MaterialDataManager::SetMaterialCount(
        Shard, tree.shards.value_or(AssetInfoDto{.assetCode = MaterialDataManager::AssetCode(Shard),
                                                 .leftCount = tree.memberEnergyShardBalance}));
    // The season and charge data repeat parts of the tree, so they are brought into line with it.
    // Where they aren't loaded yet, nothing is created.
    if (CurrentChargeInfo) CurrentChargeInfo->memberTotalEnergy = tree.ownEnergy;
    if (CurrentSeasonInfo) CurrentSeasonInfo->unlockedTalentIds = tree.unlockedTalentIds;
    if (CurrentSeasonInfo && CurrentSeasonInfo->guildArchive)
        CurrentSeasonInfo->guildArchive->talentTreeLevel = tree.layerNum;
    // The tree is moved last, as the lines above read from it, but before the refresh, which
    // checks that a tree is there.
    GuildTalentTreeData = std::move(tree);
    RefreshRedTipsInfo();
}

void GuildWarDataManage::ClearData() {
    CurrentSeasonInfo.reset();
    CurrentChargeInfo.reset();
    GuildTalentTreeData.reset();
    EliteMonsterImmuneControl = false;
    // Emptied through the usual method rather than directly, so that even the empty team has the
    // defence mode and a skill release mode.
    UpdatePresetDefender({});
}

// ---- the round

GuildWarRound GuildWarDataManage::Round() const {
    // A season can be known without its round times; both cases give a default round.
    if (!CurrentSeasonInfo || !CurrentSeasonInfo->roundTimeInfo) return {};
    return GuildWarRound(*CurrentSeasonInfo->roundTimeInfo);
}

std::vector<std::int64_t> GuildWarDataManage::UnlockedTalentIds() const {
    return CurrentSeasonInfo ? CurrentSeasonInfo->unlockedTalentIds : std::vector<std::int64_t>();
}
const GuildConfigTalentInfo* GuildWarDataManage::GetTalentInfo(std::int64_t talentId) const {
    if (!CurrentSeasonInfo) return nullptr;
    const auto& talents = CurrentSeasonInfo->talentInfoList;
    const auto found = std::ranges::find(talents, talentId, &GuildConfigTalentInfo::talentId);
    // The pointer leads into CurrentSeasonInfo and is valid only until the season is replaced or
    // cleared, so copy the talent rather than keep the pointer across a co_await.
    return found == talents.end() ? nullptr : &*found;
}

GuildArchive GuildWarDataManage::Archive() const {
    return CurrentSeasonInfo ? CurrentSeasonInfo->guildArchive.value_or(GuildArchive{}) : GuildArchive{};
}
RankGuildWarEnum GuildWarDataManage::CurrentRankEnumValue() const {
    return RankOf(Archive().rankGuildWarEnum);
}
std::int64_t GuildWarDataManage::GetGuildWarehouseShardBalance() const {
    return GuildTalentTreeData ? GuildTalentTreeData->warehouseEnergy : 0;
}

// ---- teams

PresetDataDto GuildWarDataManage::PresetOf(const GuildDefenderResp& sent) {
    return PresetDataDto::From({.presetTalentDefender = sent.presetTalentDefender,
                                .presetEquipDefender = sent.presetEquipDefender,
                                .presetRuneDefender = sent.presetRuneDefender,
                                .presetSlimeDefender = sent.presetSlimeDefender,
                                .presetBuffDefender = sent.presetBuffDefender,
                                .presetSkillReleaseModeDefender = sent.presetSkillReleaseModeDefender,
                                .presetBonusValueDefender = sent.presetBonusValueDefender,
                                .presetCombatPower = sent.presetCombatPower},
                               PresetMode::Defense);
}

// Of two in one place, or twice the same slime, the first one stays.
void GuildWarDataManage::UpdatePresetDefender(PresetDataDto defence) {
    // Place 1 with A, place 1 with B and place 2 with A leave only the first entry. Unlike
    // Normalize in the battle code, this neither sorts nor renumbers, so gaps between places
    // remain.
    std::vector<PresetTowerDataDto> slimes;
    for (PresetTowerDataDto& slime : defence.presetSlimeDefender)
        if (std::ranges::none_of(slimes, [&](const PresetTowerDataDto& other) {
                return other.socketId == slime.socketId || other.towerId == slime.towerId;
            }))
            slimes.push_back(std::move(slime));
    defence.presetSlimeDefender = std::move(slimes);
    defence.presetMode = PresetMode::Defense;
    if (defence.presetSkillReleaseModeDefender.empty()) defence.presetSkillReleaseModeDefender = "Counter";
    defence_ = std::move(defence);
}

std::vector<MultiTowerSelectDataDto> GuildWarDataManage::SlimeSelections() const {
    const auto slimes = SeasonId() > 0 ? Sent.Get(SeasonId()) : std::vector<MultiTowerSelectDataDto>();
    // A stored selection with more than Slimes entries is dropped as a whole, not cut to size.
    return slimes.size() <= Slimes ? slimes : std::vector<MultiTowerSelectDataDto>();
}
void GuildWarDataManage::SetSlimeSelections(const std::vector<MultiTowerSelectDataDto>& slimes) {
    if (SeasonId() < 1) return engine::Log::Warning("There is no guild war season currently.");
    // A selection that is too long isn't stored, and the earlier one stays.
    if (slimes.size() <= Slimes) Sent.Set(SeasonId(), slimes);
}

void GuildWarDataManage::RefreshRedTipsInfo() {
    auto& guild = GuildControl::Instance().GuildDetail;
    // The marks live in the guild's details, so they are changed only when guild, season and round
    // times are all known.
    if (guild && CurrentSeasonInfo && CurrentSeasonInfo->roundTimeInfo) {
        const GuildWarRound round = Round();
        const auto& signUps = CurrentSeasonInfo->signUpCountInfo;
        const auto& challenge = CurrentSeasonInfo->challengeInfo;
        guild->guildWarSignUp = round.IsInSignUpPeriod() && signUps && !signUps->joined;
        // There are three cases: outside sign-up and preparation the mark is cleared; within them,
        // a loaded tree makes it depend on whether any talent points are left; without a tree the
        // mark keeps its value, as the count may not be up to date.
        if (!round.IsInSignUpOrPreparePeriod())
            guild->guildWarCharge = 0;
        else if (GuildTalentTreeData)
            guild->guildWarCharge = MaterialDataManager::GetMaterialCount(EnumMaterial::GuildWarTalentPoint) > 0;
        // Needs a battle period that isn't frozen and at least one attack left.
        guild->guildWarBattle = round.IsInBattlePeriodNotFrozen() && challenge && challenge->attackerLeft > 0;
    }
    // Both events are fired even if no mark could be worked out, so listeners hear of every
    // refresh.
    Fire(GuildWarRefreshTips{});
    Fire(DotsChanged{});
}

}  // namespace kelvrax
