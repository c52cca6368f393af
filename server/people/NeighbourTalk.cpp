/*
 * Makes up the chat of one group from the clock. Moments picks the times at which a line may fall,
 * At finds who is visiting then and what the occasion is, and Say turns a speaker and an occasion
 * into a message. The choices come from a digest of group, time and a word for the question, so
 * the same time gives the same luck again. What was said is shared state: Say adds to it and
 * Choose looks there for repeats, so the order of calls affects which lines are picked.
 */
#include "server/people/NeighbourTalk.h"

#include "framework/encoding/StringHashUtility.h"
#include "server/Calendar.h"

namespace kelvrax::server {
namespace {

using std::chrono::minutes;
using std::chrono::seconds;

constexpr minutes Online{20};  // from a visit on
constexpr std::size_t Remembered = 60;

struct Manner {
    minutes slot;  // in which somebody may say something
    double chance, atNight;
};
// In the world chat that makes about four lines an hour by day and fewer than two at night; a
// guild has about one, day and night.
constexpr Manner OfWorld{minutes(7), 0.5, 0.2}, OfGuild{minutes(40), 0.6, 0.6};

bool IsGuild(const std::string& group) {
    return group.starts_with("Guild_");
}

bool IsNight(DateTime at) {
    const auto hour = std::chrono::floor<std::chrono::hours>(at - std::chrono::floor<std::chrono::days>(at)).count();
    return hour >= 23 || hour < 5;
}

// Everybody reads it in their own language.
std::string InAllLanguages(const NeighbourRow& row) {
    // The map keeps its languages in order, so one row gives one text, which Choose can compare
    // with what was said.
    return rec::ToJson(std::map<std::string, std::string>{{"Chinese", row.text}, {"English", row.more}});
}

struct Weather {
    std::string weatherEnum;
    FIELDS(weatherEnum)
};
// As the lines are marked.
double WeatherOn(DateTime day) {
    // The place in this list, from 1, is the mark that weather lines carry in `pace`: Rain is 3.
    // Reordering it would give the lines to other weather.
    static constexpr std::string_view kinds[] = {"Cloudy", "Sun", "Rain", "Sandstorm", "Windstorm", "Aurora"};
    const auto now = rec::FromJson<Weather>(Configuration::Answer("pvpArena.season.getCurrentDayWeather", {day, {}}));
    return static_cast<double>(1 + (std::ranges::find(kinds, now.weatherEnum) - std::begin(kinds)));
}

std::string IdOf(const std::string& what) {
    std::string id = StringHashUtility::Byte2Hex(StringHashUtility::ComputeMd5(what));
    // Positions rise and count the hyphens already put in, which gives groups of 8, 4, 4, 4 and 12
    // digits. The same speaker and time give the same id again.
    for (const std::size_t hyphen : {8u, 13u, 18u, 23u}) id.insert(hyphen, "-");
    return id;
}

}  // namespace

NeighbourTalk::NeighbourTalk(Caller& caller, std::string group, const Lines& said)
    : caller_(caller), people_(caller), group_(std::move(group)), isGuild_(IsGuild(group_)) {
    // "Guild_12" gives 12; 0 lets in the made-up players of all guilds.
    const std::int64_t guild = isGuild_ ? std::atoll(group_.c_str() + group_.find('_') + 1) : 0;
    // Visits point into present_, so it must not change after this.
    for (PlayerCard& who : people_.All())
        if (Neighbours::IsMadeUp(who) && (guild == 0 || who.guildId == guild)) present_.push_back(std::move(who));
    for (const ChatMessage& line : said) said_.push_back(line.messageContent);
}

double NeighbourTalk::Luck(const std::string& group, DateTime at, std::string_view what) {
    return Neighbours::Luck({group, std::to_string(at.time_since_epoch().count()), what});
}

std::vector<NeighbourTalk::Visit> NeighbourTalk::VisitsSince(DateTime since) const {
    const auto dayOf = [](DateTime time) { return std::chrono::floor<std::chrono::days>(time); };
    std::vector<Visit> all;
    for (const PlayerCard& who : present_) {
        Visit last{};
        // Visits are taken from the start of the day, so that those before `since` still count.
        // With visits at 8, 12 and 16 and `since` at 13, only the last is returned, with `ofDay`
        // 2. The second less lets a visit at midnight count too.
        for (const DateTime at : people_.Visits(who, dayOf(since) - seconds(1))) {
            last = {at, &who, last.who && dayOf(last.at) == dayOf(at) ? last.ofDay + 1 : 0};
            if (at > since) all.push_back(last);
        }
    }
    return all;
}

std::vector<DateTime> NeighbourTalk::Moments(const std::string& group, DateTime after, DateTime until) {
    const Manner& manner = IsGuild(group) ? OfGuild : OfWorld;
    std::vector<DateTime> moments;
    // Slots lie on a fixed grid, the first one strictly after `after`, and `until` itself may be
    // one. So spans that follow each other neither miss nor repeat a slot: in a guild both 12:10
    // and 12:39 lead to 12:40.
    for (DateTime slot = after - after.time_since_epoch() % manner.slot + manner.slot; slot <= until;
         slot += manner.slot) {
        if (Luck(group, slot, "says") < (IsNight(slot) ? manner.atNight : manner.chance)) moments.push_back(slot);
    }
    return moments;
}

NeighbourTalk::Lines NeighbourTalk::At(const std::vector<DateTime>& moments) {
    if (moments.empty()) return {};
    // The first moment decides how far back to look, so the moments must be in rising order.
    const std::vector<Visit> visits = VisitsSince(moments.front() - Online);
    Lines lines;
    for (const DateTime slot : moments) {
        std::vector<const Visit*> online;
        for (const Visit& visit : visits)
            if (visit.at <= slot && visit.at + Online > slot) online.push_back(&visit);
        if (online.empty()) continue;
        // Luck stays below 1, so the index stays in range: 0.7 of three people is the third.
        const auto one = static_cast<std::size_t>(Luck(slot, "who") * static_cast<double>(online.size()));
        const std::string_view occasion = OccasionAt(slot, *online[one]);
        // Visits of one person lie at least an hour apart and last 20 minutes, so with two or more
        // online the next one is somebody else.
        const PlayerCard &speaker = *online[one]->who, &other = *online[(one + 1) % online.size()]->who;
        lines.push_back(Say(speaker, occasion, slot));
        if (online.size() < 2) continue;
        // An answer comes 20 to 90 seconds later and thanks at most 115 seconds after the slot.
        // Even the shorter slot has 7 minutes, so the lines stay in order of time.
        const DateTime later = slot + seconds(20 + std::lround(70 * Luck(slot, "later")));
        if (occasion == "question") lines.push_back(Say(other, "answer", later));
        if (occasion == "progress") {
            lines.push_back(Say(other, "congrats", later));
            lines.push_back(Say(speaker, "thanks", later + seconds(25)));
        }
    }
    return lines;
}

std::string_view NeighbourTalk::OccasionAt(DateTime at, const Visit& visit) const {
    constexpr int LastOfDay = 3;
    if (visit.ofDay == 0 && Luck(at, "greets") < 0.5) return "hello";
    if (visit.ofDay == LastOfDay && Luck(at, "greets") < 0.5) return "bye";
    // A word listed twice is twice as likely. With nothing open, a question has 2 chances in 7 in
    // the world chat by day; at night the four extra entries make "night" 4 in 11.
    std::vector<std::string_view> occasions{"tip", "question", "question", "joke", "progress", "defeat", "weather"};
    const auto during = [&](std::initializer_list<std::string_view> tracks, std::string_view occasion) {
        const auto open = [&](std::string_view track) { return Calendar::Get().IsOpen(track, at); };
        // Added once, however many of the tracks are open.
        if (std::ranges::any_of(tracks, open)) occasions.push_back(occasion);
    };
    during({"arena"}, "arena");
    during({"league"}, "league");
    during({"island", "golf", "bingo", "dragon"}, "mini-game");
    during({"gala", "carnival", "relics"}, "event");
    during({"pumpkins", "snow"}, "festival");
    if (isGuild_) {
        occasions.insert(occasions.end(), {"donate", "donate"});
        during({"raid"}, "raid");
        during({"war"}, "war");
    }
    if (IsNight(at)) occasions.insert(occasions.end(), {"night", "night", "night", "night"});
    return occasions[static_cast<std::size_t>(Luck(at, "what") * static_cast<double>(occasions.size()))];
}

// The next one that nobody has said for a while.
const NeighbourRow& NeighbourTalk::Choose(std::string_view occasion, DateTime at) {
    // Lines for other occasions must have 0 in `pace`, or they are not found.
    const double weather = occasion == "weather" ? WeatherOn(at) : 0;
    std::vector<const NeighbourRow*> rows;
    for (const NeighbourRow& row : NeighbourRows("chat"))
        if (row.of == occasion && row.pace == weather) rows.push_back(&row);
    // Luck sets where the search starts, and it goes round from there: 0.37 of ten rows starts at
    // the fourth. If all were said among the last 60 lines, the starting row is used again, so an
    // occasion needs at least one row.
    const auto first = static_cast<std::ptrdiff_t>(Luck(at, "line") * static_cast<double>(rows.size()));
    std::rotate(rows.begin(), rows.begin() + first, rows.end());
    const std::size_t recent = said_.size() - std::min(said_.size(), Remembered);
    const auto isNew = [&](const NeighbourRow* row) {
        return std::find(said_.begin() + static_cast<std::ptrdiff_t>(recent), said_.end(), InAllLanguages(*row)) ==
               said_.end();
    };
    const auto found = std::ranges::find_if(rows, isNew);
    return found == rows.end() ? *rows.front() : **found;
}

ChatMessage NeighbourTalk::Say(const PlayerCard& who, std::string_view occasion, DateTime at) {
    const NeighbourRow& row = Choose(occasion, at);
    ChatMessage line;
    line.sendTime = at.time_since_epoch().count();
    line.messageId = IdOf(fmt::format("{}.{}.{}", group_, who.memberId, line.sendTime));
    line.groupId = group_;
    line.memberId = who.memberId;
    line.memberNickname = who.name;
    line.memberAvatar = std::to_string(who.head.Avatar);
    line.messageType = "T";
    line.messageContent = InAllLanguages(row);
    // Also keeps lines of the same run from repeating each other.
    said_.push_back(line.messageContent);
    return line;
}

NeighbourTalk::Lines NeighbourTalk::Welcome() {
    constexpr std::array Later{seconds(8), seconds(35)};
    Lines lines;
    for (std::size_t i = 0; i < std::min(Later.size(), present_.size()); ++i)
        lines.push_back(Say(present_[i], "guild welcome", caller_.Now() + Later[i]));
    return lines;
}

std::optional<ChatMessage> NeighbourTalk::Reply() {
    constexpr const char* Spoke = "spokeInChat";  // on which day
    // Must be read before today is stored, or no line would count as the first. The day is kept
    // for each group and stored even if nobody replies.
    const bool isFirst = caller_.Load<int>(Spoke, group_) != caller_.Day();
    caller_.Store(Spoke, caller_.Day(), group_);
    const DateTime now = caller_.Now();
    if (!isFirst && Luck(now, "replies") >= 1.0 / 3) return {};
    return Answer("answer");
}

std::optional<ChatMessage> NeighbourTalk::Congratulate() {
    return Answer("congrats");
}

// By somebody who is there; else by somebody who looks in.
std::optional<ChatMessage> NeighbourTalk::Answer(std::string_view occasion) {
    const DateTime now = caller_.Now();
    std::vector<const PlayerCard*> all, online;
    for (const PlayerCard& who : present_) {
        all.push_back(&who);
        if (who.online) online.push_back(&who);
    }
    // Without anybody in the chat there is no one to choose, and the index below would have
    // nothing to point to.
    if (all.empty()) return {};
    const auto& able = online.empty() ? all : online;
    const auto one = static_cast<std::size_t>(Luck(now, "who") * static_cast<double>(able.size()));
    return Say(*able[one], occasion, now + seconds(20 + std::lround(50 * Luck(now, "later"))));
}

}  // namespace kelvrax::server
