/*
 * Chooses what the guide says when the league's page opens. The steps still to come are kept as a
 * list of names in ChampionDataManager, and the season they belong to is kept in UnlockedIn; Begin
 * compares both with the season's phase and runs the matching talk as a task of the page. A step
 * is taken off the list or replaced before its talk starts, so a talk broken off isn't repeated.
 * The result of a battle also moves the list on, from League1 to League2.
 */
#include "modes/league/LeagueGuide.h"

#include "data/player/GuideSpines.h"
#include "data/player/Value.h"
#include "framework/text/StringUtility.h"
#include "modes/league/League.h"
#include "ui/guide/Say.h"

namespace kelvrax {
namespace {

using Data = ChampionDataManager;

constexpr std::int64_t NoSeason = -1;
// Has three states: nothing stored means Unlock hasn't run, NoSeason means it ran between seasons,
// and any other value is the season to explain.
const Value<std::int64_t> UnlockedIn{"league.unlock"};  // the season; NoSeason: there was none

UIGuideParam Line(std::string step, std::string text, int expression, std::string width) {
    return {.ModelEnum = std::move(step),
            .Text = std::move(text),
            .SlimeExpression = expression,
            .TextWidthEnum = std::move(width),
            .TEXT_WIDTH = 750};
}

// Finds the step anywhere in the list, whereas BeginWhilePlaying goes by the first one alone.
bool Waits(const char* step) {
    const auto steps = Data::GetLeagueGuideStepRecord();
    return std::ranges::find(steps, step) != steps.end();
}

Task<> LeadToBattle(Ref<League> page) {
    UIGuideParam start = Line("League1", "Click the Battle button to start matchmaking", 0, "LeagueThree");
    co_await Say(std::move(start));
    // The page may have been closed while the line was being read, so the reference is tested
    // before use.
    if (page) page->ShowHand();
}

// By the time this runs the record already says League1. If the player leaves midway, the next
// visit goes straight to LeadToBattle.
Task<> Welcome(Ref<League> page) {
    UIGuideParam welcome =
        Line("League0", "You have 24 hours to compete and prove your skill against 29 other players!", 0, "LeagueTwo");
    co_await Say(std::move(welcome));
    co_await LeadToBattle(page);
}

Task<> ExplainRank() {
    const auto* told = ChampionController::RefreshedCache();
    // Without a group in the last answer the number is 0.
    const int rising = told && told->groupInfoDto ? told->groupInfoDto->upgradeCount : 0;
    std::string better =
        Texts::Get("Common/Higher rank means better rewards. Top {1} players move to the next league.");
    // The text is looked up first and filled in afterwards, since the lookup needs the version
    // with {1} in it. With an upgradeCount of 5 it reads "Top 5 players".
    StringUtility::Replace(better, "{1}", std::to_string(rising));
    UIGuideParam rank =
        Line("League2", "Congratulations on completing an intense battle! Here is your battle rank", 2, "League4");
    UIGuideParam rewards = Line("League2", better, 2, "LeagueFive");
    // This text has already been through Texts::Get, with its "Common/" prefix, unlike the other
    // lines here.
    rewards.IsNeedPrefix = false;
    UIGuideParam again = Line("League2",
                              "If you're not satisfied with your previous rank, you can play again to aim for a "
                              "higher position!",
                              0, "LeagueEleven");
    co_await Say(std::move(rank));
    co_await Say(std::move(rewards));
    co_await Say(std::move(again));
}

Task<> LeadToRewards(Ref<League> page) {
    UIGuideParam hurry =
        Line("League4", "Claim rewards within 36 hours after league ends, or lose them.", 0, "LeagueSeven");
    UIGuideParam claim = Line("League4", "Click the Claim button to collect your rewards!", 2, "LeagueEight");
    co_await Say(std::move(hurry));
    co_await Say(std::move(claim));
    if (page) page->ShowClaimHand();
}

// Who wasn't in a season when the league opened learns in the first one.
void NoteFirstSeason() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    // Replaces NoSeason once; after that the stored season stays, so later seasons don't count as
    // the first.
    if (season && UnlockedIn.Get() == NoSeason) UnlockedIn.Set(season->championId);
}
bool IsFirstSeason() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    const std::int64_t first = UnlockedIn.Get();
    // Unlocked in season 41, this holds in 41 and not in 42. It also holds when no season is
    // current, which the farewell in League5 needs.
    return first != NoSeason && (!season || season->championId == first);
}

void BeginWhilePlaying(League& page) {
    const auto steps = Data::GetLeagueGuideStepRecord();
    // Relies on Begin having returned already for an empty list.
    const std::string& first = steps.front();
    if (first == "League0") {
        Data::UpdateMemberGuideStepRecord("League0", "League1");
        page.Run(Welcome(page));
    } else if (first == "League1" && ChampionController::InGroup()) {
        // A player who is already in a group has found the way into battle without help, so the
        // step goes unspoken.
        Data::RemoveMemberGuideStepRecord("League1");
    } else if (first == "League1") {
        // League1 stays on the list here, so the hint returns on each visit until the player is in
        // a group or a battle's result replaces the step.
        page.Run(LeadToBattle(page));
    } else if (first == "League2") {
        Data::RemoveMemberGuideStepRecord("League2");
        page.Run(ExplainRank());
    }
}

}  // namespace

void LeagueGuide::Unlock() {
    const SeasonTimeInfoDto* season = ChampionController::Current();
    UnlockedIn.Set(season ? season->championId : NoSeason);
    // League1 and League2 aren't listed because they come by replacement: League0 turns into
    // League1, and that into League2. Storing UnlockedIn above is what makes IsDue false from now
    // on.
    Data::SetMemberGuideStepRecord({"League0", "League3", "League4", "League5", "League6"});
}

bool LeagueGuide::IsDue() {
    return Records<&GuideSpines::GuideSpine>::Has("League") && !UnlockedIn.Find();
}

void LeagueGuide::Begin(League& page) {
    using enum ChampionStatus;
    if (IsDue()) Unlock();  // the player was here before the answer to who told of it
    MemberDataManager::RemoveMemberGuideAnimRecord("League");
    const ChampionStatus status = ChampionController::Status();
    const auto* told = ChampionController::RefreshedCache();
    if (!told || told->userType != UserBlockType::Normal || status == Frozen) return;
    // Must come before IsFirstSeason, which is false for as long as NoSeason is stored.
    NoteFirstSeason();
    if (!IsFirstSeason() || Data::GetLeagueGuideStepRecord().empty()) return;
    const bool inGroup = ChampionController::InGroup();
    // Takes the step off the list before its talk runs, so closing the page midway doesn't bring
    // it back.
    const auto tell = [&page](const char* step, Task<> guide) {
        Data::RemoveMemberGuideStepRecord(step);
        page.Run(std::move(guide));
    };
    if (status == Playing) return BeginWhilePlaying(page);
    if (status == Settlement && inGroup && Waits("League3"))
        return tell("League3", Say(Line("League3",
                                        "The current league has ended and is now being settled. Rewards will be "
                                        "claimed after settlement",
                                        0, "LeagueSix")));
    if (status == Rewarding && inGroup && Waits("League4")) return tell("League4", LeadToRewards(page));
    // League0 and League3 both still waiting means the player saw neither the welcome nor the
    // settlement, so there is no season to look back on. One of them gone is enough for the
    // farewell.
    if (status == None && Waits("League5") && !(Waits("League0") && Waits("League3")))
        tell("League5", Say(Line("League5",
                                 "The league has ended. Aim for the Champion League, claim the treasure, and become "
                                 "a Slime Hero!",
                                 2, "LeagueTen")));
}

}  // namespace kelvrax
