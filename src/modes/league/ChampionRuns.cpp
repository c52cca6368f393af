// A run of the league, from the choice of the team to the reward of the season.
#include "battle/worldeffects/season/ChosenSlimes.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Log.h"
#include "engine/text/Texts.h"
#include "framework/ServerTimeComponent.h"
#include "framework/encoding/EncryptUtility.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionController.h"
#include "store/AppLovinUtility.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/Pop4IgnoreBuff.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Log;
using engine::Texts;
using Mode = ChampionStartModeEnum;

// Of a start whose battle doesn't stand yet, by season and mode: asked again under the same code, it counts once.
constexpr Value<std::string> OpenStart{"champion.start."};

// Season 12 and Mode::Quick give "12." followed by the mode's name, so an open start of one mode
// or season can't be taken for that of another.
std::string StartIn(std::int64_t season, Mode mode) {
    return fmt::format("{}.{}", season, rec::NameOf(mode));
}

// What a start must carry over from the choice on the page to the battle. Pay fills paid, and
// SetStartSuccess takes it out once the battle stands; ignoreTmpBuff is read again with each wave
// that is recorded.
struct Run : engine::Singleton<Run> {
    std::optional<Payment> paid;  // for the run that begins
    bool ignoreTmpBuff = false;
};

// ---- a start

// Which blessings come along. Each helps in one season only.
std::string GetStartExtraInfo() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    const bool without = season && season->PropertyEnabled(SchedulePropertyEnum::DisableHolyTmpBuff);
    // Two things leave the blessings out: the player's own choice and the season's rule. Both send
    // an empty object instead of a list.
    if (ChampionController::IgnoreTmpBuff() || without) return "{}";
    return rec::ToJson(ChampionStartExtDto{ChampionController::GetTmpBuff()});
}

bool CanBegin() {
    const ChampionStatus status = ChampionController::Status();
    // In the frozen hours only those who already have a group may still begin.
    return status == ChampionStatus::Playing || (status == ChampionStatus::Frozen && ChampionController::InGroup());
}

// Why not, for the log; none: it can.
std::string Check4Start(Mode mode) {
    const ChampionStaticConfigDto& runs = ChampionController::Config();
    switch (mode) {
        case Mode::Quick:
            if (!Wallet::Covers(EnumMaterial::ExpressTicket, 1))
                return "Start champion failed. No more quick start tool.";
            // The ticket alone isn't enough: the best wave must also have reached
            // QuickStartLimitWave.
            if (!ChampionController::CanQuickStart())
                return fmt::format("Start champion failed. Not reach wave requirement: {0}.",
                                   ChampionController::QuickStartLimitWave);
            return "";
        case Mode::Ad:
            return runs.adCount > 0 ? "" : "Start champion failed. No more AD chance.";
        case Mode::Free:
            return runs.freeCount > 0 ? "" : "Start champion failed. No more free chance.";
        // Every mode not named above is measured against the price in gems.
        default:
            return Wallet::Covers(EnumMaterial::gem, runs.gemCost) ? "" : "Start champion failed. Not enough gem.";
    }
}

// It stays held until the battle stands. False: it isn't covered, or an advert was left.
Task<bool> Pay(Mode mode) {
    auto& paid = Run::Instance().paid;
    // A payment still held from an earlier attempt is dropped before a new one is taken, so at
    // most one is held at a time.
    paid.reset();
    // SendStartReq stores the open start, and it runs only after Pay has succeeded. An open start
    // in this mode therefore means that its advert has been paid for, and no second one is asked
    // of the player.
    if (mode == Mode::Ad && ChampionController::IsStartOpen(mode)) co_return true;  // it was watched before
    if (mode == Mode::Ad) {
        const AppMetricaDataDto metrica{.Screen = "home_window", .Source = "league", .ItemId = "the_league"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("TheLeague", metrica);
        co_return earned;
    }
    const NetWait wait;
    AppMetricaDataDto from{"buy", "league_window", "league", "hard", "material"};
    if (mode == Mode::Gem) paid = co_await Wallet::Pay(EnumMaterial::gem, ChampionController::Config().gemCost, from);
    from.ItemId = "league";
    if (mode == Mode::Quick) paid = co_await Wallet::Pay(EnumMaterial::ExpressTicket, 1, from);
    if (paid && !*paid) TellUnpaid(*paid, "No internet connection.Please connect and retry!");
    // A free start leaves paid empty, and that counts as success. Otherwise the result of the
    // payment decides.
    co_return !paid || *paid;
}

// The server counts the run. False: it doesn't begin.
Task<bool> SendStartReq(std::int64_t season, Mode mode) {
    const std::string start = StartIn(season, mode);
    const std::string code = OpenStart.Find(start).value_or(ChampionRemoteApi::FileTime());
    // The code is stored before the request goes out. If the answer is lost or the game ends in
    // between, the next attempt finds the same code and the server can recognise the start.
    OpenStart.Set(start, code);
    // Another round happens only when the server reports a duplicate blessing and the player
    // agrees to go without. The flag set at the end then makes GetStartExtraInfo send "{}", while
    // the code stays the same.
    for (;;) {
        const StartedAsk ask{ChampionRemoteApi::Channel(),
                             season,
                             std::string(rec::NameOf(mode)),
                             code,
                             ChampionController::Config().ignoreExtraCheck,
                             GetStartExtraInfo()};
        int answered = 0;
        {
            // The wait ends with this block, before the question or the message below is opened.
            const NetWait wait;
            const auto answer = co_await ChampionRemoteApi::SetStarted(ask);
            answered = answer.Code();
        }
        if (answered == 0) co_return true;
        if (answered != ChampionRemoteApi::DuplicateBuff) {
            // Without an answer the server may have counted the start, so the code is kept for the
            // next attempt. A definite refusal ends it, and the next attempt gets a new code.
            if (answered != Reply<Nothing>::NoAnswer) OpenStart.Remove(start);
            ShowNoAnswer();
            co_return false;
        }
        const bool goesOn = co_await Pop4IgnoreBuff();
        if (!goesOn) co_return false;
        ChampionController::SetIgnoreTmpBuff(true);
    }
}

// ---- the season's reward: the server pays it once, and the answer can't get lost

void Claimed(const ClaimAsk& ask, const std::string& rewards, Grant& grant) {
    grant.SetItemId(fmt::format("ChampionId_{}", ask.championId));
    // The rewards are added only the first time this season's key is seen, so a repeated answer to
    // the same claim doesn't add them again.
    if (grant.IsFirst(fmt::format("league.{}", ask.championId))) grant.Add(RewardUtil::Read(rewards));
    grant.With([season = ask.championId] {
        const MemberChampionDO* mine = ChampionDataManager::Last();
        // The newest entry may already belong to another season when this runs. The season is
        // captured by value and compared, so that only its own entry is marked as claimed.
        if (mine && mine->ChampionId == season) ChampionDataManager::SetRewardClaimed();
    });
}
const Trade claim(ChampionRemoteApi::ClaimRewards, Claimed,
                  {.Action = "claim", .Screen = "league_window", .Source = "league", .Type = "material"});

// The key is the token without the letters around it.
std::string Encrypt4PlayInfo(const MemberChampionDO& season) {
    const ChampionPlayInfoDto played{season.ChampionId,       CurrentUserInfoManager::Instance().UserId,
                                     season.MaxWave,          season.MaxWaveTs,
                                     season.MaxWavePlayCount, season.MaxWaveDetail};
    // A token of "abcd" gives "bc". The check of the size comes first because size() is unsigned,
    // and size() - 2 would wrap round for a token of one letter or none.
    const std::string key = season.Token.size() < 2 ? "" : season.Token.substr(1, season.Token.size() - 2);
    return EncryptUtility::Encrypt(rec::ToJson(played), key);
}

}  // namespace

// ---- the team

int ChampionController::TeamSize() {
    const auto canFight = [](const TowerDataDto* slime) { return slime->Unlock && CheckSlime(slime->TowerId, false); };
    const auto slimes = static_cast<int>(std::ranges::count_if(MemberDataManager::GetAllTowerInfo(), canFight));
    // The team is as large as the season asks, but no larger than the number of unlocked slimes
    // its rules admit. If the season asks for 5, then 3 fitting slimes give 3, 8 give 5, and none
    // still gives 1. std::clamp needs GetSlimeCount() to be at least 1.
    return Current() ? std::clamp(slimes, 1, Current()->GetSlimeCount()) : 1;
}

std::vector<MultiTowerSelectDataDto> ChampionController::SlimeSelections() {
    if (!Current()) return {};
    auto team = LeagueTeam.Get(Current()->championId);
    // A stored team that is now too large is treated as no choice at all. One that is too small is
    // returned as it is, and CheckFightSlimes turns it down.
    if (static_cast<int>(team.size()) > TeamSize()) return {};
    return team;
}

void ChampionController::SetSlimeSelections(const std::vector<MultiTowerSelectDataDto>& team) {
    if (!Current()) return Log::Error("There is no champion currently.");
    // The size must match exactly, and a wrong one throws. A missing season is only logged, and
    // nothing is stored.
    if (static_cast<int>(team.size()) != TeamSize())
        throw std::invalid_argument(fmt::format("slime count not match {0} / {1}", team.size(), TeamSize()));
    LeagueTeam.Set(Current()->championId, team);
}

std::vector<int> ChampionController::GetCheckedSlimeSelection() {
    std::vector<int> slimes;
    for (const MultiTowerSelectDataDto& chosen : SlimeSelections()) slimes.push_back(chosen.TowerId);
    // An empty team throws instead of starting a battle with nobody, so a team has to be chosen
    // before a match or a start gets this far.
    if (slimes.empty()) throw std::runtime_error("Slime is still not selected");
    return slimes;
}

bool ChampionController::CheckFightSlimes(bool popErr) {
    const auto team = SlimeSelections();
    // The size is compared before the slimes are looked at, so a team of the wrong size is refused
    // without a tip. all_of stops at the first slime that doesn't fit, so at most one tip appears.
    return Current() && static_cast<int>(team.size()) == TeamSize() &&
           std::ranges::all_of(team, [popErr](const auto& chosen) { return CheckSlime(chosen.TowerId, popErr); });
}

bool ChampionController::CheckSlime(int towerId, bool popError) {
    const SeasonTimeInfoDto* season = Current();
    // Without a season, or without effects in it, every slime is admitted.
    if (!season || !season->effects) return true;
    std::string only;  // whom it takes
    if (const auto* rule = Enabled(season->effects->TowerRestriction);
        rule && std::ranges::count(rule->TowerIds, towerId) == 0)
        only = Texts::Fill(Texts::Get("World/OnlySlimes"), std::vector{NamesOfSlimes(rule->TowerIds)});
    const TowerData* slime = GetData<DataTower>().GetTowerData(towerId);
    if (const auto* rule = Enabled(season->effects->ElementRestriction);
        only.empty() && rule && slime && std::ranges::count(rule->ElementIds, slime->ElementMaterialId) == 0)
        only = Texts::Fill(Texts::Get("World/OnlyElements"), std::vector{NamesOfElements(rule->ElementIds)});
    // The text doubles as the verdict: as long as it is empty, the slime is admitted. With
    // popError false the check stays silent, as TeamSize needs when it goes through all slimes.
    if (!only.empty() && popError) ShowTipText(only);
    return only.empty();
}

// ---- the start

Task<ChampionController::Match> ChampionController::MatchAndPlay(bool ignoreTmpBuff) {
    // The flag has to be set before the request is built, because GetStartExtraInfo reads it.
    SetIgnoreTmpBuff(ignoreTmpBuff);
    if (Status() != ChampionStatus::Playing) {
        Log::Warning("MatchAndPlay failed. No champion is valid now, status: {0}", rec::NameOf(Status()));
        co_return Match{MatchResult::NotNow, {}};
    }
    if (InGroup()) {
        Log::Warning("Current user has already in a group.");
        co_return Match{MatchResult::AlreadyInGroup, {}};
    }
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode("Normal");
    // A player without an unlocked world in this mode is matched as being in world 1 with wave 0.
    const MatchAsk ask{.channel = ChampionRemoteApi::Channel(),
                       .worldId = furthest ? furthest->WorldId : 1,
                       .wave = furthest ? furthest->MaxWave : 0,
                       .ignoreExtraCheck = Config().ignoreExtraCheck,
                       .extra = GetStartExtraInfo()};
    // The free start is opened under FirstStart before the request. If a battle doesn't come of
    // it, a later free start finds this code in SendStartReq and asks under it rather than under a
    // new one.
    OpenStart.Set(StartIn(Current()->championId, Mode::Free), ChampionRemoteApi::FirstStart);
    const auto group = co_await ChampionRemoteApi::MathGroup(ask);
    if (group.Code() == ChampionRemoteApi::DuplicateBuff) {
        const bool goesOn = co_await Pop4IgnoreBuff();
        if (!goesOn) co_return Match{MatchResult::NotNow, {}};
        // The second attempt runs all checks again, since the season may have changed while the
        // question was open. This time the blessings are left out.
        co_return co_await MatchAndPlay(true);
    }
    if (!group) co_return Match{MatchResult::NoAnswer, {}};
    ChampionDataManager::AddNew(*group, 0, false);
    ChampionDataManager::SaveRankInfo(*group);
    co_return Match{MatchResult::Matched, {.TowerIds = GetCheckedSlimeSelection()}};
}

Task<std::optional<ChampionStartPlayVO>> ChampionController::TryStart(ChampionStartModeEnum mode, int quickWave) {
    // Each start begins with the blessings included; only the player's answer in SendStartReq
    // leaves them out.
    SetIgnoreTmpBuff(false);
    const std::string refused = CanBegin() ? Check4Start(mode) : "Start champion failed. No champion is valid now.";
    if (!refused.empty()) {
        ShowTip("Failed to start the league.");
        Log::Warning("{}", refused);
        co_return std::nullopt;
    }
    const MemberChampionDO* mine = ChampionDataManager::Last();
    const int best = mine ? mine->MaxWave : 0;
    // An express start lies between wave 1 and the best wave. With a best of 30, a wish for 50
    // gives 30 and a wish for 0 gives 1. The other modes begin at wave 1.
    const int wave = mode == Mode::Quick ? std::max(1, std::min(quickWave, best)) : 1;
    const std::int64_t season = Current()->championId;  // it may end during an advert
    bool begins = co_await Pay(mode);
    // The payment comes before the request, but it is only held. It is used in SetStartSuccess,
    // after the server has agreed and the battle stands.
    if (begins) begins = co_await SendStartReq(season, mode);
    if (!begins) {
        Run::Instance().paid.reset();  // goes back
        co_return std::nullopt;
    }
    co_return ChampionStartPlayVO{mode, wave, best, GetCheckedSlimeSelection()};
}

bool ChampionController::IsStartOpen(ChampionStartModeEnum mode) {
    return Current() && OpenStart.Find(StartIn(Current()->championId, mode));
}

void ChampionController::SetStartSuccess(ChampionStartModeEnum mode, int wavesBefore) {
    // A test and a resumed run are no new starts, so they close no open start and add nothing to
    // the count of plays.
    if (mode == Mode::Test || mode == Mode::ResumeAfterCrash) return;
    const auto book = [mode, wavesBefore] {
        if (Current()) OpenStart.Remove(StartIn(Current()->championId, mode));
        ChampionDataManager::AddPlayCount(wavesBefore);
    };
    // The payment is moved out of the singleton before it is used, so a second call finds none
    // there. The booking is handed to the payment, or done directly if the start cost nothing.
    if (auto paid = std::exchange(Run::Instance().paid, {}))
        paid->Use(book);
    else
        book();
}

bool ChampionController::CanQuickStart() {
    return GetMaxWave() >= QuickStartLimitWave;
}

int ChampionController::GetMaxWave() {
    const MemberChampionDO* mine = ChampionDataManager::Last();
    // Without an entry the answer is 1, whereas TryStart passes 0 as the best wave in that case.
    return mine ? mine->MaxWave : 1;
}

// ---- the waves

void ChampionController::RecordWave(ChampionStartModeEnum mode, int wave, ChampionRecordDo run,
                                    const std::function<ChampionSummaryDto()>& summary) {
    const MemberChampionDO* mine = ChampionDataManager::Last();
    std::optional<ChampionSummaryDto> best;
    // The summary is costly and belongs to a new best wave only, so it is made when wave exceeds
    // the stored one. It is made here, while the battle it describes still exists, and not in the
    // deferred part.
    if (mine && mine->MaxWave < wave) {
        try {
            best = summary();
        } catch (const std::exception& error) {
            // A failed description leaves best empty, and the wave is recorded all the same.
            Log::Exception("The league's best team can't be described", error);
        }
    }
    run.ChampionId = Current() ? Current()->championId : 0;
    // The run goes on with the wave after the recorded one: after 7 it is 8.
    run.StartWave = wave + 1;
    run.IgnoreTmpBuff = IgnoreTmpBuff();
    // Everything is captured by value, because this may run after RecordWave has returned.
    StoreNowOrLater([=] {
        const bool hasGroup = ChampionDataManager::Last();  // the season may have ended during the battle
        // The description is saved only if the wave has been accepted, so the two stay together.
        if (hasGroup && ChampionDataManager::RecordCurrentWave(wave) && best) ChampionDataManager::SaveDetail(*best);
        // A resumed run still counts its waves, but writes no new record to resume from.
        if (mode != Mode::ResumeAfterCrash) ChampionRecordDataManager::RecordGameData(run);
    });
}

const ChampionRecordDo* ChampionController::GetRecordData() {
    return ChampionRecordDataManager::GetRecordData(Current() ? Current()->championId : 0);
}

const ChampionRecordDo* ChampionController::CheckCrashAndResume() {
    const auto* known = RefreshedCache();
    if (!known) return nullptr;  // it may be of this season
    const ChampionRecordDo* run = GetRecordData();
    // A record is offered only if the run wasn't settled, has a team, and its player may still
    // begin. If one of these fails, the record is deleted below and won't be offered later.
    if (run && !run->IsSettled && !run->SlimeIds.empty() && known->userType == UserBlockType::Normal && CanBegin())
        return run;
    if (run) DeleteRecordGameData();
    return nullptr;
}

Task<int> ChampionController::SyncMaxWave() {
    if (!ChampionDataManager::Last()) co_return ChampionRemoteApi::ErrorUploadFailedSettled;  // gone with its season
    StoreNowOrLater([] { ChampionDataManager::UpdateLast4Sync(); });
    co_return co_await CheckAndSyncMaxWave();
}

Task<int> ChampionController::CheckAndSyncMaxWave() {
    const double now = ServerTimeComponent::GetServerTimeTotalSeconds();
    const SeasonTimeInfoDto* season = Current();
    // Both ends are excluded. Outside the time of play the server isn't asked, and the caller gets
    // the same code as for a season that has been settled.
    if (!season || now <= static_cast<double>(season->StartAtSec()) || now >= static_cast<double>(PlayEndSec()))
        co_return ChampionRemoteApi::ErrorUploadFailedSettled;
    const MemberChampionDO* mine = ChampionDataManager::Last();
    // Nothing to send gives 0, the same as a success.
    if (!mine || !mine->ToSync) co_return 0;
    // The wave is noted before the request, as the stored one may grow while the answer is
    // awaited. If 20 was sent and 21 is stored by then, the entry remains to be sent. A settled
    // season ends the sending too, since asking again would change nothing.
    const int wave = mine->MaxWave;
    const PlayedAsk ask{mine->ChampionId, ChampionRemoteApi::Channel(), Encrypt4PlayInfo(*mine)};
    const auto answer = co_await ChampionRemoteApi::SyncMaxWave(ask);
    // A run may have come further meanwhile; that one is still to be told.
    const bool isDone = answer || answer.Code() == ChampionRemoteApi::ErrorUploadFailedSettled;
    if (isDone && GetMaxWave() == wave) ChampionDataManager::SetSyncSucceeded();
    co_return answer.Code();
}

Task<std::optional<std::vector<RewardsDto>>> ChampionController::ClaimRewards() {
    const bool isOpen = Current() && claim.IsOpen();  // the server may have paid, and only its answer is missing
    // An open claim is let through whatever the status says, so that it can be asked again and
    // brought to its end.
    if (Status() != ChampionStatus::Rewarding && !isOpen) {
        Log::Error("Cannot get rewards, current status is {0}", rec::NameOf(Status()));
        co_return std::nullopt;
    }
    const ClaimAsk ask{Current()->championId, ChampionRemoteApi::Channel()};
    const auto claimed = co_await claim(ask);
    if (!claimed) co_return std::nullopt;
    co_return claimed.Rewards;
}

// ---- the fountain's blessings

bool ChampionController::IgnoreTmpBuff() {
    return Run::Instance().ignoreTmpBuff;
}

void ChampionController::SetIgnoreTmpBuff(bool ignore) {
    Run::Instance().ignoreTmpBuff = ignore;
}

std::optional<std::vector<ChampionBuffHis>> ChampionController::GetTmpBuff() {
    // No value means that the blessings are left out or the town has none. A list, even an empty
    // one, means that they were looked through; those whose BuffUid is blank are skipped.
    if (IgnoreTmpBuff() || SlimeTownBuffs::Get().DicSlimeTownBuff.empty()) return {};
    std::vector<ChampionBuffHis> buffs;
    for (const SlimeTownBuffDetail& buff : MemberDataManager::GetRunningSlimeTownBuffs())
        if (buff.BuffUid.find_first_not_of(" \t\r\n") != buff.BuffUid.npos)
            buffs.push_back({buff.BuffUid, buff.BuffDesc});
    return buffs;
}

}  // namespace kelvrax
