/*
 * Keeps guilds as stored records and works out the rest on demand: members, roles, power and level
 * are computed from the record, the neighbours' cards and the time now, and aren't stored as such.
 * AsItStands does that computing; RecordOf feeds it a stored record, or one built from a content
 * row if none is stored. Time passes for a guild when a member calls Own, which lets in who waits
 * and then catches up on the neighbours due since its founding. Enter and Leave change the record
 * in the caller's hand, so Store has to follow them to save it and to write the badges by which
 * members find their guild.
 */
#include "server/guild/Guilds.h"

#include "server/ChatLog.h"
#include "server/ChatRoom.h"
#include "server/Members.h"
#include "server/TableText.h"
#include "server/guild/WarRound.h"
#include "server/people/Describe.h"
#include "server/people/NeighbourRows.h"

namespace kelvrax::server {
namespace {

using std::chrono::days;

// Records lie under member 0 with the guild's id as key; the mark of having been sent away lies
// under the member it concerns.
constexpr const char *Record = "guild", *SentAway = "guildSentAway";

std::string Key(std::int64_t id) {
    return std::to_string(id);
}

// Days with their fraction: 129,600,000 ms are 1.5. A time that is still ahead of now counts as 0,
// so a clock that was set back can't yield negative experience.
double DaysSince(DateTime now, std::int64_t ms) {
    return std::max(0.0, static_cast<double>(now.time_since_epoch().count() - ms) / 86'400'000.0);
}

// Monday 5 January 1970 is day 4, so the remainder counts the days since the last Monday. Sunday,
// day 10, gives (10 - 4) % 7 = 6 and so day 4; Monday, day 11, gives 0 and stays.
DateTime StartOfWeek(DateTime now) {
    constexpr days Monday{4};  // 1970 began on a Thursday
    return DateTime(std::chrono::floor<days>(now)) -
           (std::chrono::floor<days>(now).time_since_epoch() - Monday) % days(7);
}

// Guild 12 talks in "Guild_12"; who is in no guild gets an empty name.
std::string GuildChatOf(Caller& caller) {
    const std::int64_t guild = Guilds::Of(caller.AllState(), caller.Member().id);
    return guild ? "Guild_" + Key(guild) : "";
}
REGISTER_CHAT(GuildGroupChat, GuildChatOf);

// A neighbour in one of the neighbours' guilds
bool IsThereForEver(const GuildRecord& record, const PlayerCard& who) {
    // Who has a seat is left out, since AsItStands adds seats on its own and would count them
    // twice. Who is gone is left out because their card may still name this guild.
    return !record.founded && Neighbours::IsMadeUp(who) && who.guildId == record.id &&
           !std::ranges::count(record.gone, who.memberId) &&
           !std::ranges::count(record.seats, who.memberId, &GuildSeat::member);
}

// All experience is there; what each level takes of it is gone after this.
void RaiseLevel(Guild& guild) {
    // With first 100 and growth 2, an experience of 350 pays 100 and then 200: level 3, with 50
    // left of the 400 for the next. It must run once on the whole sum, as a second run would take
    // from what is left. At the highest level the surplus just stays.
    const GuildRules& rules = GuildRules::Get();
    double next = rules.levels.first;
    for (; guild.level < rules.levels.most && static_cast<double>(guild.experience) >= next; ++guild.level) {
        guild.experience -= static_cast<std::int64_t>(next);
        next *= rules.levels.growth;
    }
    guild.maxExperience = static_cast<std::int64_t>(next);
    guild.maxMembers = rules.members.base + rules.members.perLevel * guild.level;
}

// Until leaders have given any, those who give most to the guild lead it.
void GiveRoles(Guild& guild) {
    // The first sort ranks by what was given, the second by role. Both are stable, so within one
    // role the biggest givers still come first, and members.front() is who leads.
    const std::map<std::int64_t, std::string>& given = guild.record.roles;
    std::ranges::stable_sort(guild.members, std::greater(), &GuildMemberInfoDto::totalContribution);
    for (std::size_t i = 0; i < guild.members.size(); ++i) {
        GuildMemberInfoDto& member = guild.members[i];
        // With no roles given, ranks 0, 1 and 2 turn into the enum's values 0, 1 and 2, and later
        // ranks stay at 2. As soon as one role is given, whoever has none of their own is a plain
        // member.
        const auto role =
            given.empty() ? static_cast<GuildRoleEnum>(std::min<std::size_t>(i, 2)) : GuildRoleEnum::member;
        const auto own = given.find(member.memberId);
        member.role = own == given.end() ? std::string(rec::NameOf(role)) : own->second;
    }
    std::ranges::stable_sort(
        guild.members, {}, [](const GuildMemberInfoDto& member) { return rec::FromName<GuildRoleEnum>(member.role); });
}

}  // namespace

const GuildRules& GuildRules::Get() {
    // Read at the first call and kept while the server runs, so later changes to the rules need a
    // restart.
    static const auto rules = rec::FromJson<GuildRules>(Configuration::Answer("../guild", {}));
    return rules;
}
const GuildPrices& GuildRules::Prices() {
    static const auto prices = [] {
        const auto& rows = TableText::Of("GameConfig");
        // The prices are JSON text inside the ConfigValue of a single table row, which is parsed
        // once.
        const auto isIt = [](const TableText::Row& row) { return row.at("ConfigKey") == "GuildPrices"; };
        return rec::FromJson<GuildPrices>(std::ranges::find_if(rows, isIt)->at("ConfigValue"));
    }();
    return prices;
}

// The pointer leads into members, so it holds only until that list changes, as by Drop; null if
// they aren't in the guild.
const GuildMemberInfoDto* Guild::Find(std::int64_t member) const {
    const auto found = std::ranges::find(members, member, &GuildMemberInfoDto::memberId);
    return found == members.end() ? nullptr : &*found;
}

// Who isn't in the guild, or has a role name that can't be read, counts as a plain member and so
// gets no leader's rights.
GuildRoleEnum Guild::RoleOf(std::int64_t member) const {
    const GuildMemberInfoDto* found = Find(member);
    return found ? rec::FromName<GuildRoleEnum>(found->role).value_or(GuildRoleEnum::member) : GuildRoleEnum::member;
}

// Takes them off this computed list only; the record, power and level stay as they were. Leave is
// what changes the record.
void Guild::Drop(std::int64_t member) {
    std::erase_if(members, [member](const GuildMemberInfoDto& who) { return who.memberId == member; });
}

// Ids below FirstId are players. Any role but plain member counts, so a player who is vice leader
// under a neighbour is enough.
bool Guild::IsLedByPlayers() const {
    return std::ranges::any_of(members, [](const GuildMemberInfoDto& who) {
        return who.memberId < Neighbours::FirstId && who.role != rec::NameOf(GuildRoleEnum::member);
    });
}

std::vector<std::int64_t> Guild::Players() const {
    std::vector<std::int64_t> players;
    for (const GuildMemberInfoDto& member : members)
        if (member.memberId < Neighbours::FirstId) players.push_back(member.memberId);
    return players;
}

Guilds::Guilds(Caller& caller) : caller_(caller), people_(caller) {
    // The cards are read once here. Badges that Store writes later don't change everybody_, so a
    // card may still show the guild its owner has just left.
    everybody_ = people_.All();
    everybody_.push_back(people_.Me());
}

PlayerCard Guilds::CardOf(std::int64_t member) const {
    // The fallback card has just an id and a name; power, guild and the rest keep their defaults.
    if (std::optional<PlayerCard> known = people_.Find(member)) return *known;
    return {.memberId = member,
            .name = Members(caller_.AllState()).Find(member).nickName};  // no game has told of them yet
}

std::int64_t Guilds::Of(State& state, std::int64_t member) {
    return state.Load<GuildBadge>(member, GuildBadge::Stored).guildId;
}

std::vector<std::int64_t> Guilds::OwnAndLeft(Caller& caller) {
    // The guild left last is added by itself if lately lacks it. Zeros stand for no guild, and are
    // taken out at the end.
    const auto last = caller.Load<LastGuild>(LastGuild::Stored);
    std::vector<std::int64_t> guilds{Of(caller.AllState(), caller.Member().id)};
    for (const auto& [guild, at] : last.lately) guilds.push_back(guild);
    if (!last.lately.contains(last.guild)) guilds.push_back(last.guild);  // an older version noted no more
    std::erase(guilds, 0);
    return guilds;
}

// Weeks start on Mondays: day 4 and day 10 of 1970 both fall in week 0, day 11 in week 1. GivenIn
// turns the number back into a date with day 4 + 7 * week, so the two must change together.
int Guilds::WeekOf(DateTime now) {
    return static_cast<int>(StartOfWeek(now).time_since_epoch() / days(7));
}

// A guild from before keeps its level: what neighbours had brought for days before they came stays with it.
GuildRecord Guilds::CountingStays(GuildRecord record) const {
    // Sets the flag and looks at its old value in one go, so a record that already counts stays
    // isn't credited a second time.
    if (std::exchange(record.countsStays, true)) return record;
    const GuildRules::OfNeighbours& rules = GuildRules::Get().neighbours;
    // A neighbour who joined five days after the founding adds five days' experience to left,
    // because BroughtBy counts from the day they joined.
    for (const GuildSeat& seat : record.seats)
        if (record.founded && seat.member >= Neighbours::FirstId)
            record.left += rules.experiencePerMemberAndDay *
                           DaysSince(DateTime(std::chrono::milliseconds(seat.joined)), record.founded);
    // Adds the difference between the old sum, from Since with the head start, and what BroughtBy
    // yields now. For one who came three days after Since that is three days plus the head start;
    // for one there from Since on it is 0.
    for (const PlayerCard& who : everybody_)
        if (IsThereForEver(record, who))
            record.left +=
                rules.experiencePerMemberAndDay * (DaysSince(caller_.Now(), people_.Since()) + rules.headStartDays) -
                BroughtBy(who.memberId, nullptr);
    return record;
}

GuildRecord Guilds::RecordOf(std::int64_t id) const {
    State& state = caller_.AllState();
    // A stored record wins over the content row, so a neighbours' guild that players have changed
    // keeps those changes.
    if (state.Has(0, Record, Key(id))) return CountingStays(state.Load<GuildRecord>(0, Record, Key(id)));
    const std::vector<NeighbourRow>& rows = NeighbourRows("guild");
    // Ids of the neighbours' guilds follow the order of the rows: FirstGuild + 1 is row 0,
    // FirstGuild + 3 is row 2. Moving rows would give guilds another's name.
    const std::int64_t row = id - Neighbours::FirstGuild - 1;
    // An id outside the rows yields a record with id 0, which FindEmptyToo takes as no such guild.
    if (row < 0 || row >= static_cast<std::int64_t>(rows.size())) return {};
    const NeighbourRow& guild = rows[static_cast<std::size_t>(row)];
    // Rows hold no logo, so it comes from the first card that wears this guild.
    const auto member = std::ranges::find(everybody_, id, &PlayerCard::guildId);
    // founded stays 0, which marks a guild of the neighbours throughout this class. countsStays is
    // set since there is no older reckoning to carry over. A row id of 6 asks for applications, 7
    // lets anyone in.
    return {.id = id,
            .name = guild.text,
            .logo = member == everybody_.end() ? "" : member->guildLogo,
            .announcement = guild.more,
            .joinType = std::string(rec::NameOf(guild.id % 3 == 0 ? GuildJoinType::apply : GuildJoinType::free)),
            .language = guild.of,
            .countsStays = true};
}

// Just reads: unlike Own, it lets nobody in and stores nothing.
std::optional<Guild> Guilds::FindEmptyToo(std::int64_t id) const {
    GuildRecord record = RecordOf(id);
    if (record.id == 0) return {};
    return AsItStands(std::move(record));
}

std::optional<Guild> Guilds::Find(std::int64_t id) const {
    std::optional<Guild> guild = FindEmptyToo(id);
    if (guild && guild->members.empty()) return {};
    return guild;
}

std::vector<Guild> Guilds::All() const {
    // The set has each guild computed once, however many cards name it, and in order of id, which
    // the stable sort keeps among guilds of equal power.
    std::set<std::int64_t> ids;
    for (const PlayerCard& who : everybody_)
        if (who.guildId) ids.insert(who.guildId);
    std::vector<Guild> all;
    for (const std::int64_t id : ids)
        if (std::optional<Guild> guild = Find(id)) all.push_back(std::move(*guild));
    std::ranges::stable_sort(all, std::greater(), &Guild::power);
    return all;
}

Guild Guilds::Own() const {
    const std::int64_t id = Of(caller_.AllState(), caller_.Member().id);
    // Tells apart who was sent away from who was in no guild anyway. It matters only without a
    // guild; Enter clears the mark.
    const bool wasSentAway = caller_.Has(SentAway);
    if (id == 0) throw Refusal(wasSentAway ? GuildCode::Removed : GuildCode::NotInGuild, "Who asks is in no guild");
    GuildRecord record = RecordOf(id);
    // Who has asked gets the free places before new neighbours do. Both calls change this record
    // and store it themselves, so the guild is computed after them.
    LetInWhoAsked(record);
    LetNeighboursCome(record);
    return AsItStands(std::move(record));
}

Guild Guilds::Led() const {
    // Who is in no guild gets Own's refusal, not this one.
    Guild guild = Own();
    if (guild.RoleOf(caller_.Member().id) == GuildRoleEnum::member)
        throw Refusal(GuildCode::NotAllowed, "Only leaders may do this");
    return guild;
}

bool Guilds::PlayersDecide(const GuildRecord& record) const {
    // The cheap test comes first, as the second computes the whole guild.
    return record.joinType == rec::NameOf(GuildJoinType::apply) && AsItStands(record).IsLedByPlayers();
}

// Nobody waits where no player decides. Whom there is no room for may come another day.
void Guilds::LetInWhoAsked(GuildRecord& record) const {
    if (record.requests.empty() || PlayersDecide(record)) return;
    const std::size_t before = record.seats.size();
    // The list is moved out first, so that Enter, which erases from record.requests, doesn't
    // disturb the loop. Room is checked anew for each, since everyone let in takes a place.
    for (const GuildRequest& request : std::exchange(record.requests, {}))
        if (!Of(caller_.AllState(), request.member) && !AsItStands(record).IsFull()) Enter(record, request.member);
    // Stored even if nobody came in, because the requests are used up either way.
    Store(record);
    if (record.seats.size() > before) Tell(AsItStands(record), "Joined_Guild");
}

// To a guild of the neighbours, a day later. The others there have come by themselves.
void Guilds::LetInvitedCome(GuildRecord& record) const {
    const std::size_t before = record.seats.size();
    for (const auto& [who, invites] : caller_.AllState().OfEverybody<GuildInvites>(GuildInvites::Stored)) {
        const auto invited = invites.at.find(record.id);
        const std::optional<PlayerCard> card = people_.Find(who);  // none yet: a clock that was ahead has invited them
        // Skips players, those this guild hasn't invited, and those who have found a guild since.
        // The card must be tested before its guildId is read.
        if (who < Neighbours::FirstId || invited == invites.at.end() || !card || card->guildId) continue;
        // An invitation 23 hours old is 0.96 days and still waits.
        const bool isDue = DaysSince(caller_.Now(), caller_.Trusted(invited->second)) >= 1;
        if (isDue && !AsItStands(record).IsFull()) Enter(record, who);
    }
    if (record.seats.size() > before) Store(record);
}

// The chapter that the guild asks for
bool Guilds::HasReached(const PlayerCard& who, const GuildRecord& record) const {
    const PlayerInfoDto reached = people_.Fighter(who);
    // Any mode but Hard and Hell is measured by the normal world's chapter.
    const int chapter = record.joinLimitMode == "Hard"   ? reached.HardWorld
                        : record.joinLimitMode == "Hell" ? reached.HellWorld
                                                         : reached.World;
    return chapter >= record.joinLimitChapter;
}

// One who is free comes each day: in, or to the door if players decide. Who was invited comes first, and in. Whoever is
// in a guild that players founded and have all left is free, too.
void Guilds::LetNeighboursCome(GuildRecord& record) const {
    if (record.founded == 0) return LetInvitedCome(record);
    // Whole days since the founding, one neighbour for each. Founded 3.7 days ago with asked at 1,
    // due is 3 and two more turn up.
    const int due = static_cast<int>(DaysSince(caller_.Now(), record.founded));
    if (record.asked >= due) return;
    std::set<std::int64_t> ofPlayers;
    for (const auto& [member, badge] : caller_.AllState().OfEverybody<GuildBadge>(GuildBadge::Stored))
        if (member < Neighbours::FirstId) ofPlayers.insert(badge.guildId);
    // A founded guild is empty of players if no player's badge names it; ids from firstId on are
    // the founded ones.
    const auto isFree = [&](const PlayerCard& who) {
        return who.guildId == 0 || (who.guildId >= GuildRules::Get().firstId && !ofPlayers.contains(who.guildId));
    };
    std::vector<PlayerCard> free;
    for (const PlayerCard& who : everybody_)
        if (Neighbours::IsMadeUp(who) && isFree(who) && !std::ranges::count(record.gone, who.memberId) &&
            !std::ranges::count(record.requests, who.memberId, &GuildRequest::member))
            free.push_back(who);
    // Luck is taken for person and guild together, so each guild has its own order of arrival.
    std::ranges::sort(free, {}, [&](const PlayerCard& who) { return people_.Luck(who, {"guild", Key(record.id)}); });
    const auto isInvited = [&](const PlayerCard& who) {
        return caller_.AllState().Load<GuildInvites>(who.memberId, GuildInvites::Stored).at.contains(record.id);
    };
    // An invitation waives the chapter limit.
    std::erase_if(free, [&](const PlayerCard& who) { return !isInvited(who) && !HasReached(who, record); });
    // Stable, so the order by luck holds among the invited and among the rest.
    std::ranges::stable_partition(free, isInvited);
    const bool isAsked = PlayersDecide(record);
    for (const PlayerCard& who : free) {
        if (record.asked >= due) break;
        // Dates the arrival to its own day: the third comes at founded + 3 days, even if a player
        // first looks on day 5. Their experience counts from then.
        const std::int64_t came = record.founded + ++record.asked * 86'400'000ll;  // also while no player looked
        const bool waits = isAsked && !isInvited(who);
        // In a full guild the day is spent all the same, since asked has already gone up. Requests
        // may still pile up, as they take no place.
        if (!waits && AsItStands(record).IsFull()) continue;
        if (who.guildId != 0) {
            GuildRecord other = RecordOf(who.guildId);
            Leave(other, who.memberId);
            // Leave has just put this neighbour at the end of gone, so the last entry is theirs.
            other.gone.pop_back();  // if players come back there, so may this one
            Store(other);
            // The empty badge must be written before the final Store, which gives those who
            // entered their new one. Those who wait at the door stay without a guild.
            caller_.AllState().Store(who.memberId, GuildBadge::Stored, GuildBadge{});
        }
        if (waits)
            record.requests.push_back({.id = who.memberId, .member = who.memberId, .at = came});
        else
            Enter(record, who.memberId, came);
    }
    // Days for which nobody was free are written off, not made up later.
    record.asked = due;
    Store(record);
}

// On each visit once, and at the day's last one whatever is left.
int Guilds::GivenSince(const PlayerCard& who, DateTime since, DateTime until) const {
    // How many times a day this neighbour gives: a Luck of 0.9 makes 5. Over four visits these are
    // 1, 1, 1 and the remaining 2; with 2 a day they are 1, 1, 0 and 0.
    const int aDay = static_cast<int>(6 * people_.Luck(who, {"gives"}));
    int given = 0, visit = 0;
    days day{};
    for (const DateTime at : people_.Visits(who, since)) {
        // Stopping here relies on visits coming in order of time, as does the count by day below.
        if (at >= until) break;
        const days its = std::chrono::floor<days>(at).time_since_epoch();
        // Counts the day's visits from 0 and starts over when the date changes.
        visit = its == day ? visit + 1 : 0;
        day = its;
        given += visit == 3 ? std::max(aDay - 3, 0) : aDay > visit;
    }
    return given;
}

int Guilds::GivenIn(const Guild& guild, int week) const {
    constexpr days FirstMonday{4};
    // The Monday on which the week begins, the reverse of WeekOf.
    const DateTime start{FirstMonday + week * days(7)};
    int given = 0;
    for (const GuildMemberInfoDto& member : guild.members) {
        const auto seat = std::ranges::find(guild.record.seats, member.memberId, &GuildSeat::member);
        const bool hasSeat = seat != guild.record.seats.end();
        if (member.memberId >= Neighbours::FirstId) {
            // What a neighbour gave before joining doesn't count for this guild; without a seat
            // they count from the start of time, so the week's start decides.
            const DateTime joined = hasSeat ? DateTime(std::chrono::milliseconds(seat->joined)) : DateTime{};
            given += GivenSince(CardOf(member.memberId), std::max(start, joined), start + days(7));
        } else if (hasSeat) {
            // Players' gifts are kept for two weeks only. A seat with week 2900, ofWeek 4 and
            // before 7 yields 4 for week 2900, 7 for 2899 and 0 for any other.
            given += seat->week == week ? seat->ofWeek : seat->week == week + 1 ? seat->before : 0;
        }
    }
    return given;
}

GuildMemberInfoDto Guilds::MemberOf(const PlayerCard& who, const GuildSeat* seat) const {
    const int each = GuildRules::Prices().donate.brings;
    const bool isMe = who.memberId == caller_.Member().id;
    const std::int64_t seen = isMe ? 0 : Snapshots::SeenAt(caller_.AllState(), who.memberId);
    auto member = Described<GuildMemberInfoDto>(who);
    member.onlineState = who.online || isMe;
    member.lastActive = seen > 0 ? seen : caller_.Milliseconds();
    if (Neighbours::IsMadeUp(who)) {
        const DateTime joined = seat ? DateTime(std::chrono::milliseconds(seat->joined)) : DateTime{};
        // Neighbours' gifts are worked out from their visits, not stored: for the week from Monday
        // or from joining, whichever is later. Gifts times what one brings gives the contribution.
        member.contribution = each * GivenSince(who, std::max(StartOfWeek(caller_.Now()), joined));
        member.totalContribution = each * GivenSince(who, joined);
        // The last visit of the past three days replaces the time seen; without one that time
        // stays.
        const auto visits = people_.Visits(who, caller_.Now() - days(3));
        if (!visits.empty()) member.lastActive = visits.back().time_since_epoch().count();
    } else if (seat) {
        // The seat's counter may be from an earlier week, if the player hasn't given since; then
        // this week's is 0.
        member.contribution = seat->week == WeekOf(caller_.Now()) ? each * seat->ofWeek : 0;
        member.totalContribution = each * seat->donations;
    }
    return member;
}

// Those who were there before the first player have a head start.
double Guilds::BroughtBy(std::int64_t neighbour, const GuildSeat* seat) const {
    const GuildRules::OfNeighbours& rules = GuildRules::Get().neighbours;
    // Without a seat, the stay begins when the neighbour came, but not before Since. At 10 a day
    // with 30 days' head start, one there since the start 5 days ago has brought 350; one who came
    // 3 days ago, 30.
    const std::int64_t came = seat ? seat->joined : std::max(people_.CameAt(neighbour), people_.Since());
    const double headStart = came == people_.Since() ? rules.headStartDays : 0;
    return rules.experiencePerMemberAndDay * (DaysSince(caller_.Now(), came) + headStart);
}

Guild Guilds::AsItStands(GuildRecord record) const {
    Guild guild;
    // Starts with what neighbours who are gone have brought, so the level doesn't fall when one
    // leaves.
    double brought = record.left;
    const auto add = [&](const PlayerCard& who, const GuildSeat* seat) {
        guild.members.push_back(MemberOf(who, seat));
        guild.power += static_cast<std::int64_t>(who.power);
        if (Neighbours::IsMadeUp(who)) brought += BroughtBy(who.memberId, seat);
    };
    // Who was there first comes first among those who give as much.
    for (const PlayerCard& who : everybody_)
        if (IsThereForEver(record, who)) add(who, nullptr);
    // With the first player gone, the others live from the new first one's day on: some are still to come. What they
    // have brought stays.
    for (const GuildSeat& seat : record.seats)
        if (seat.member < Neighbours::FirstId || people_.Find(seat.member))
            add(CardOf(seat.member), &seat);
        else
            brought += BroughtBy(seat.member, &seat);
    // The whole experience since the beginning; players add to it through the record's count of
    // donations.
    guild.experience = static_cast<std::int64_t>(brought) + GuildRules::Prices().donate.brings * record.donations;
    // Moved only now, as the loops above point into its seats, and before GiveRoles, which reads
    // the roles from guild.record.
    guild.record = std::move(record);
    RaiseLevel(guild);
    GiveRoles(guild);
    return guild;
}

GuildDetailDto Guilds::Detail(const Guild& guild) const {
    const GuildRecord& record = guild.record;
    const std::int64_t me = caller_.Member().id;
    // The uid is the id plus 100000: guild 12 shows 100012.
    GuildDetailDto detail{.id = record.id,
                          .uid = std::to_string(100000 + record.id),
                          .name = record.name,
                          .logo = record.logo,
                          .announcement = record.announcement,
                          .level = guild.level,
                          .maxLevel = GuildRules::Get().levels.most,
                          .experience = guild.experience,
                          .maxExperience = guild.maxExperience,
                          .currentMembers = static_cast<std::int32_t>(guild.members.size()),
                          .maxMembers = guild.maxMembers,
                          .joinType = record.joinType,
                          .joinLimitMode = record.joinLimitMode,
                          .joinLimitChapter = record.joinLimitChapter,
                          .language = record.language,
                          .fightingCapacity = guild.power,
                          .guildMembers = guild.members,
                          .isApply = std::ranges::count(record.requests, me, &GuildRequest::member) > 0};
    if (guild.level >= GuildRules::Get().war.guildLevel) {
        const GuildWarMajorRankDto tier = WarRound::TierOf(caller_, *this, guild);
        detail.rankGuildWarEnum = tier.rankArenaEnum;
        detail.rankGuildWarName = tier.rankArenaName;
    }
    // Who isn't in the guild sees it without a role and without what other features add. The role
    // is set before the fillers run, so they can read it.
    if (const GuildMemberInfoDto* own = guild.Find(me)) {
        detail.role = own->role;
        for (const auto& [name, fill] : engine::Registry<GuildDetailFiller>::All()) fill(caller_, guild, detail);
    }
    return detail;
}

void Guilds::Store(const GuildRecord& record) const {
    const GuildBadge badge{record.id, record.name, record.logo};
    caller_.AllState().Store(0, Record, record, Key(record.id));
    // Every seat gets the badge anew, which is how a new name or logo reaches the members. A seat
    // must therefore be gone from the record before this runs, or its owner would be put back in.
    for (const GuildSeat& seat : record.seats) caller_.AllState().Store(seat.member, GuildBadge::Stored, badge);
    for (const PlayerCard& who : everybody_) {
        // Neighbours without a seat are written only if their card shows another name or logo.
        const bool isOther = std::pair(who.guildName, who.guildLogo) != std::pair(badge.name, badge.logo);
        if (isOther && IsThereForEver(record, who))  // a player leads them, and has changed it
            caller_.AllState().Store(who.memberId, GuildBadge::Stored, badge);
        if (who.guildId == record.id && std::ranges::count(record.gone, who.memberId))
            caller_.AllState().Store(who.memberId, GuildBadge::Stored, GuildBadge{});  // else they wear their first one
    }
}

// Checks neither room nor another membership; callers do so first. The badge comes with the Store
// that must follow.
void Guilds::Enter(GuildRecord& record, std::int64_t member, std::int64_t at) const {
    std::erase_if(record.requests, [member](const GuildRequest& request) { return request.member == member; });
    record.seats.push_back({.member = member, .joined = at ? at : caller_.Milliseconds()});
    // These go at once, without waiting for Store, and with them the invitations from other
    // guilds.
    for (const char* past : {SentAway, GuildInvites::Stored}) caller_.AllState().Remove(member, past);
}

// When its leader goes, the next one leads: a vice leader, or who has given most.
void Guilds::Leave(GuildRecord& record, std::int64_t member) const {
    const auto seat = std::ranges::find(record.seats, member, &GuildSeat::member);
    if (member >= Neighbours::FirstId) {
        record.gone.push_back(member);
        // Must come before the seat is erased, since the length of the stay is read from it.
        record.left += BroughtBy(member, seat == record.seats.end() ? nullptr : &*seat);
    }
    if (seat != record.seats.end()) record.seats.erase(seat);
    caller_.AllState().Remove(member, GuildBadge::Stored);
    if (member < Neighbours::FirstId) {
        ForgetRequests(member);
        auto last = caller_.AllState().Load<LastGuild>(member, LastGuild::Stored);
        last.guild = record.id;
        last.at = caller_.Milliseconds();
        // Forgets guilds left more than 14 days ago: one left 15 days ago goes, one left 13 days
        // ago stays.
        std::erase_if(last.lately, [&last](const auto& each) { return each.second + 14 * 86'400'000ll < last.at; });
        last.lately[last.guild] = last.at;
        caller_.AllState().Store(member, LastGuild::Stored, last);
    }
    // Whoever makes the caller's own choice to go isn't marked; anyone else who leaves is.
    if (member != caller_.Member().id) caller_.AllState().Store(member, SentAway, true);
    // Takes the role out of the record and returns it. A new leader is named only if a given
    // leader's role falls free; where no roles were given, the ranking in GiveRoles finds the next
    // one by itself.
    const auto role = record.roles.extract(member);
    if (role.empty() || role.mapped() != rec::NameOf(GuildRoleEnum::leader)) return;
    // Computed after the old role is out, so the front is the next in line. In an empty guild
    // nobody is named.
    Guild left = AsItStands(record);
    left.Drop(member);
    if (!left.members.empty())
        record.roles[left.members.front().memberId] = std::string(rec::NameOf(GuildRoleEnum::leader));
}

void Guilds::ForgetRequests(std::int64_t player) const {
    State& state = caller_.AllState();
    // Goes through each stored guild but writes back only those that held a request. It stores the
    // record directly, as no badge changes.
    for (auto& [id, record] : state.LoadAll<GuildRecord>(0, Record))
        if (std::erase_if(record.requests, [player](const GuildRequest& request) { return request.member == player; }))
            state.Store(0, Record, record, id);
}

void Guilds::Quit() const {
    Guild guild = Own();
    Leave(guild.record, caller_.Member().id);
    // Leave changed just the record in hand; without this the seat would still be stored.
    Store(guild.record);
    guild.Drop(caller_.Member().id);  // who goes knows it
    Tell(guild, "Quit_guild");
}

// Reaches the guild's players; neighbours are left out by Players.
void Guilds::Tell(const Guild& guild, const std::string& what, const std::string& content) const {
    ChatRoom::Tell(caller_, guild.Players(), "EventMessage", EventMessage{what, content});
}

}  // namespace kelvrax::server
