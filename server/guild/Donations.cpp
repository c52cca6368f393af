// Members give to their guild: once a day for nothing, then for gems, which go in the same step.
#include "data/EnumMaterial.h"
#include "framework/text/DateTimeUtility.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

constexpr const char* Donated = "guildDonated";
const Restored donated(Donated);  // the coins that it brought

// The count holds for that day alone. It isn't reset at midnight: DonationsToday takes a count
// from another day as 0.
struct Today {
    std::int32_t day = 0, count = 0;
    FIELDS(day, count)
};

// By weeks, of which the one before counts, too.
void CountGiven(GuildSeat& seat, int week, int count) {
    // A seat is brought up to date when its member gives. If it stands at week 10, a gift in week
    // 11 moves its sum to before, while one in week 12 leaves before at 0, as week 11 had none.
    if (seat.week != week) {
        seat.before = seat.week == week - 1 ? seat.ofWeek : 0;
        seat.ofWeek = 0;
        seat.week = week;
    }
    seat.ofWeek += count;
    seat.donations += count;
}

// The game names each donation by the day and by how many came before it: also those that a crash has taken from here.
int Before(Caller& caller, const std::string& key) {
    const std::string today = std::to_string(DateTimeUtility::GetUtcYearMonthDay(caller.Now()));
    // The number after the date says how many came before. A key of another day, or one without
    // digits there, gives 0.
    const long told = key.starts_with(today) ? std::strtol(key.c_str() + today.size(), nullptr, 10) : 0;
    // The larger number counts, so a key can raise what is stored here but not lower it. With 1
    // stored and 3 told it is 3. The clamp keeps the told number within a day's donations.
    return std::max(Guilds::DonationsToday(caller),
                    static_cast<int>(std::clamp(told, 0L, long{GuildRules::Prices().donate.perDay})));
}

GuildDonateRespDto Donate(Caller& caller, const GuildAsk::Donation& ask) {
    const GuildPrices::Donations& rules = GuildRules::Prices().donate;
    const Guilds guilds(caller);
    Guild guild = guilds.Own();
    const int before = Before(caller, ask.donationsKey), count = ask.donateNum;
    // Refused before anything is taken or given. With 5 a day and 3 made, a request for 3 more
    // fails as a whole.
    if (count < 1 || before + count > rules.perDay) throw Refusal(GuildCode::DonationsDone, "That is enough for today");
    // The free one is the first of the day: a request for 3 pays for 2 if none came before, and
    // for all 3 otherwise.
    const int paid = before == 0 ? count - 1 : count;
    // Made from the guild's total before this gift, which grows below, so the next gift has
    // another code. The gems and the coins share it.
    const std::string code = fmt::format("guild.{}.donation.{}", guild.record.id, guild.record.donations);
    std::optional<AssetInfoDto> gems;
    if (paid > 0) gems = Assets::Grant(caller, EnumMaterial::gem, -paid * rules.gems, code);
    const std::int64_t coins = Assets::Grant(caller, EnumMaterial::GuildCoin, count * rules.brings, code).leftInTime;

    // The seat is changed inside the record, so this has to come before Store. The result of the
    // search is used unchecked: the caller must have a seat in their own guild.
    CountGiven(*std::ranges::find(guild.record.seats, caller.Member().id, &GuildSeat::member),
               Guilds::WeekOf(caller.Now()), count);
    guild.record.donations += count;
    guilds.Store(guild.record);
    // Built on before, so donations that only the client's key knew of are in the record from now
    // on.
    caller.Store(Donated, Today{caller.Day(), before + count});

    // Read again after storing, so that the level, the experience and the member's contributions
    // below include this gift.
    guild = guilds.Own();
    const GuildMemberInfoDto& me = *guild.Find(caller.Member().id);
    return {.experience = count * rules.brings,
            .coins = count * rules.brings,
            .contribution = count * rules.brings,
            .donationsDate = caller.Day(),
            .donationsCount = before + count,
            .remainDonationsCount = rules.perDay - before - count,
            .memberContribution = me.contribution,
            .memberTotalContribution = me.totalContribution,
            .guildLevel = guild.level,
            .guildMaxLevel = GuildRules::Get().levels.most,
            .guildExp = guild.experience,
            .guildMaxExp = guild.maxExperience,
            .memberGuildCoins = coins,
            .maxMembers = guild.maxMembers,
            .gems = gems};
}
const Serve donate(GuildApi::DonateToGuild, Donate);

void ShowDonations(Caller& caller, const Guild&, GuildDetailDto& detail) {
    detail.todayDonationCount = Guilds::DonationsToday(caller);
    detail.guildCoins = Assets::Get(caller, fmt::format("mt.{}", static_cast<int>(EnumMaterial::GuildCoin))).leftInTime;
}
REGISTER_GUILD_DETAIL(ShowDonations);

}  // namespace

// Shared by the check of the daily limit and the guild's details, so both count by the same day.
int Guilds::DonationsToday(Caller& caller) {
    const auto today = caller.Load<Today>(Donated);
    return today.day == caller.Day() ? today.count : 0;
}

}  // namespace kelvrax::server
