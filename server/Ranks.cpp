// Rankings of the players, and what each may see of another.
#include "net/RankApi.h"
#include "server/Members.h"
#include "server/Serve.h"
#include "server/league/LeagueSeason.h"
#include "server/people/Describe.h"
#include "server/people/Growth.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {
namespace {

using Value = std::function<double(const PlayerCard&)>;

// Rounds down for display: a value of 120.75 is shown as 120, and a mark of -1 as 0.
void Describe(LeaderBoardDataItemDto& row, const Board::Place& place) {
    row = Described<LeaderBoardDataItemDto>(place.who);
    row.rankId = place.place;
    row.condition = std::max(0.0, std::floor(place.value));
    row.server = ZoneName;
}

// The caller's own row is filled in any case, whether or not the board's rows hold it.
void Fill(const Board& board, std::vector<LeaderBoardDataItemDto>& rows, std::optional<LeaderBoardDataItemDto>& own) {
    for (const Board::Place& place : board.rows) Describe(rows.emplace_back(), place);
    Describe(own.emplace(), board.mine);
}

// How much a normal player has done of what takes time, by the day that a neighbour has reached in it.
struct Deeds {
    using Skill = Neighbours::Skill;
    // Held by reference, so the Neighbours must live longer than the Deeds.
    const Neighbours& people;

    // A made-up neighbour gets the daily rate times the day they have grown to, such as 25 * 10.5
    // = 262.5, rounded down to 262. A player gets the counter from their snapshot, or 0 without
    // one.
    template <class T>
    double Of(const PlayerCard& who, T MemberInfoDto::*counted, double aDay, Skill skill = Skill::Fights) const {
        if (Neighbours::IsMadeUp(who)) return std::floor(aDay * people.GrowthDay(who, skill));
        const Snapshot* snapshot = people.SnapshotOf(who);
        return snapshot ? static_cast<double>(snapshot->MemberInfoDtos.*counted) : 0;
    }
    // The daily rate grows with the waves from 125 on, where 24 * 125 reaches 3000: with 100 waves
    // it is 28 * 3000 = 84000, with 200 it is 28 * 4800 = 134400.
    double Gold(const PlayerCard& who) const {
        return Of(who, &MemberInfoDto::GoldEarnedRes, 28 * std::max(3000, 24 * who.waves), Skill::Gold);
    }
    double Bosses(const PlayerCard& who) const {
        return Of(who, &MemberInfoDto::BossesDestoryedRes, 12, Skill::Bosses);
    }
    double Battles(const PlayerCard& who) const { return Of(who, &MemberInfoDto::BattleTimesRes, 25); }
    double Enemies(const PlayerCard& who) const { return Of(who, &MemberInfoDto::EnemiesDestoryedRes, 3000); }
    double Gems(const PlayerCard& who) const { return Of(who, &MemberInfoDto::GemEarnedRes, 450); }
    double Waves(const PlayerCard& who) const { return Of(who, &MemberInfoDto::WavePassedRes, 400); }

    // Of those who have won all waves that there are, whoever could win most beyond them comes first.
    double Furthest(const PlayerCard& who) const {
        // Power adds only a fraction, so one more wave outweighs it: a power of 1e9 adds 0.5, one
        // of 3e9 adds 0.75. Describe cuts the fraction off again.
        constexpr double Much = 1e9;
        const double power =
            Neighbours::IsMadeUp(who) ? Growth::On(people.GrowthDay(who, Skill::Waves)).power : who.power;
        return who.waves + power / (power + Much);
    }
    double Dungeon(const PlayerCard& who) const {  // below 0: never been there
        constexpr double Highest = 280;
        if (Neighbours::IsMadeUp(who)) {
            const double day = people.GrowthDay(who, Skill::Dungeon);
            // Day 3 gives 3, day 18 gives 3 * 8 = 24, and no day gives more than 280.
            return day < 3 ? -1 : std::min(Highest, std::floor(3 * std::pow(day - 2, 0.75)));
        }
        const Snapshot* snapshot = people.SnapshotOf(who);
        const std::int64_t reached = snapshot ? snapshot->PlayerFbmRecord.FbmDifficulty : 0;
        return reached > 0 ? static_cast<double>(reached) : -1;
    }
};

// Who has chosen no country belongs to all.
Value Among(const std::string& country, const Neighbours& people, Value value) {
    // The result has its own copies of country and value but only a reference to people, so it
    // mustn't outlive them. Callers stay in the ranking of whatever country they ask for, and an
    // empty country shuts nobody out.
    return [=, &people](const PlayerCard& who) {
        const bool isAway = !country.empty() && who.countryCode != country && who.countryCode != "SLM" &&
                            who.memberId != people.Me().memberId;
        return isAway ? -1 : value(who);
    };
}

// Four rankings of the same people, each with the caller's own place; ask.local narrows all of
// them to one country.
std::optional<LeaderBoardDataDto> Ranks(Caller& caller, const RanksAsk& ask) {
    const Neighbours people(caller);
    const Deeds deeds{people};
    const auto ranked = [&](Value value) { return people.Ranked(Among(ask.local, people, std::move(value))); };
    LeaderBoardDataDto boards;
    Fill(ranked([&](const PlayerCard& who) { return deeds.Furthest(who); }), boards.wave, boards.waveown);
    Fill(ranked([&](const PlayerCard& who) { return deeds.Gold(who); }), boards.getCoin, boards.getCoinown);
    Fill(ranked([](const PlayerCard& who) { return who.power; }), boards.Capabilities, boards.capabilitiesown);
    Fill(ranked([&](const PlayerCard& who) { return deeds.Bosses(who); }), boards.KillBoss, boards.killBossown);
    return boards;
}

std::optional<LeaderBoardDataItemDto> CapabilitiesRank(Caller& caller, const RankAsk&) {
    const Neighbours people(caller);
    // Without any power yet there is no place to tell, and the ranking is spared.
    if (people.Me().power == 0) return std::nullopt;
    LeaderBoardDataItemDto place;
    Describe(place, people.Ranked([](const PlayerCard& who) { return who.power; }).mine);
    return place;
}

// ---- the dungeon

DungeonsRankItemDto InDungeon(const Neighbours& people, const Board::Place& place) {
    DungeonsRankItemDto row;
    // Describe assigns the whole part of the row that the two types share, so the slime has to
    // come after it or could be overwritten.
    Describe(row, place);
    DescribeSlime(row, people.Slimes(place.who, 3).front());
    return row;
}

DungeonsRankDto DungeonsRank(Caller& caller, const RankAsk&) {
    const Neighbours people(caller);
    const Deeds deeds{people};
    const Board board = people.Ranked([&](const PlayerCard& who) { return deeds.Dungeon(who); });
    DungeonsRankDto ranking{.fbmDifficultyOwn = InDungeon(people, board.mine)};
    for (const Board::Place& place : board.rows) ranking.fbmDifficulty.push_back(InDungeon(people, place));
    return ranking;
}

// Dungeons are ranked by the players' snapshots, and the next one brings the capped difficulty.
Nothing ResetDungeonRank(Caller&, const DungeonRankAsk&) {
    return {};
}

// ---- profiles

void DescribeFighter(LeaderBoardProfileDataDto& profile, const PlayerInfoDto& info) {
    profile.chapterNum = info.World, profile.waveNum = info.Wave;
    profile.hardChapterNum = info.HardWorld, profile.hardWaveNum = info.HardWave;
    profile.hellChapterNum = info.HellWorld, profile.hellWaveNum = info.HellWave;
    profile.equipmentNumbersNum = info.EquipNum;
    profile.slimeId = info.SlimeId, profile.slimeLv = info.SlimeLv;
    profile.slimeStarLv = info.SlimeStarLv, profile.slimeSkin = info.SlimeSkin;
    profile.wuQiId = info.WuQiId, profile.wuQiLv = info.WuQiLv;
    profile.yiFuId = info.YiFuId, profile.yiFuLv = info.YiFuLv;
    profile.touKuiId = info.TouKuiId, profile.touKuiLv = info.TouKuiLv;
    profile.huFuId = info.HuFuId, profile.huFuLv = info.HuFuLv;
    profile.Inscription = info.Inscription;
    profile.atk = info.Atk, profile.hp = info.Hp;
    profile.slimeTownBuffDetails = info.SlimeTownBuffDetails;
    profile.artifact = info.Artifact;
}

// An id that isn't found gives no profile at all. The figures come from the same Deeds as the
// rankings, so gold, bosses and dungeon agree with them.
std::optional<LeaderBoardProfileDataDto> Profile(Caller& caller, const ProfileAsk& ask) {
    const Neighbours people(caller);
    const std::optional<PlayerCard> who = people.Find(ask.memberId);
    if (!who) return std::nullopt;
    const Deeds deeds{people};
    // Drops the fraction: 1234.9 becomes 1234.
    const auto whole = [](double number) { return static_cast<std::int64_t>(number); };
    LeaderBoardProfileDataDto profile;
    // Fills in chapters, gear and slime; the lines below add what comes from the card and from
    // Deeds.
    DescribeFighter(profile, people.Fighter(*who));
    profile.memberId = std::to_string(who->memberId);
    profile.battleTimesNum = whole(deeds.Battles(*who));
    profile.wavePassedNum = whole(deeds.Waves(*who));
    profile.goldEarnedNum = whole(deeds.Gold(*who));
    profile.gemEarnedNum = whole(deeds.Gems(*who));
    profile.enemiesDestoryedNum = whole(deeds.Enemies(*who));
    profile.bossesDestoryedNum = whole(deeds.Bosses(*who));
    profile.fightingCapacity = whole(who->power);
    // Left unset for those who have never been there, instead of showing -1.
    if (const double dungeon = deeds.Dungeon(*who); dungeon > 0) profile.fbmDifficulty = whole(dungeon);
    profile.championMemberDetailDto = LeagueLevels(caller, people, *who);
    profile.server = ZoneName;
    profile.guildName = who->guildName;
    profile.guildLogo = who->guildLogo;
    profile.country = who->countryCode;
    profile.player = *who;
    return profile;
}

// Nothing else uses these objects: their constructors enter each endpoint with its function in the
// registry. All keep the default For::Members, so none of them is open before the sign-in.
const Serve ranks(GetRanks, Ranks), capabilitiesRank(GetCapabilitiesRank, CapabilitiesRank),
    dungeonsRank(GetDungeonsRank, DungeonsRank), resetDungeonRank(ResetErrorDungeonsRankData, ResetDungeonRank),
    profile(GetPlayerRankInfo, Profile);

}  // namespace
}  // namespace kelvrax::server
