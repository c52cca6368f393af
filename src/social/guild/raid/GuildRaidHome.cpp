/*
 * Runs the home page of the guild raid from a local copy of the raid's detail, detail_. OnOpen
 * fills the copy, CallTimeEnd replaces it when a countdown ends or a new day comes, and the click
 * handlers write newer server answers into it. RefreshUI then draws every part from that copy, so
 * a change to detail_ has to be followed by the matching refresh. Starting a battle and opening
 * boxes are coroutines that can outlast the form, while closing it empties detail_. Progress on
 * boxes lives outside the form, in GuildRaid::BoxesTaken.
 */
#include "social/guild/raid/GuildRaidHome.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataSettingGuildRaid.h"
#include "engine/motion/Sequence.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildEvents.h"
#include "social/guild/raid/GuildRaid.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/Pop4IgnoreBuff.h"
#include "ui/params/BattleParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// ---- boxes of fallen bosses: all rewards of one share its code, "GuildRaidKillBoss.WEEK.BOSS"

void BoxOpened(const std::vector<RemoteMaterialDto>& ask, const std::vector<AssetInfoDto>&, Grant& grant) {
    // Adds the granted rewards from what was asked for, not from the asset list in the answer,
    // which stays unnamed and unread.
    for (const RemoteMaterialDto& reward : ask)
        grant.Add(MaterialDataManager::MaterialOf(reward.assetCode), reward.changedCount);
    const std::string& code = ask.front().uniqueCode;
    // Splits the code at its first and last dot. With "GuildRaidKillBoss.31.5" week points at
    // "31.5", where atoi stops at the dot and gives 31, and boss points at "5".
    const std::size_t boss = code.rfind('.') + 1, week = code.find('.') + 1;
    grant.SetItemId("GuildRaidKillBossBox." + code.substr(boss));
    // An answer can come after the week has changed. Its box must not count towards the new week,
    // whose boss indexes mean other boxes, so BoxesTaken is left alone.
    if (std::atoi(code.c_str() + week) != GuildRaid::Week.Get()) return;
    grant.With([taken = std::atoi(code.c_str() + boss)] {
        // The larger value wins, so a late answer for box 3 cannot set the count back once box 5
        // has been taken.
        GuildRaid::BoxesTaken.Set(std::max(GuildRaid::BoxesTaken.Get(), taken));
    });
}
const Trade openBox(GuildRaidApi::ReceiveKillBossRewards, BoxOpened,
                    {"get", "guild_window", "guild_raid_kill_box", "", "material"});

// Turns a box into the request that openBox sends. Each reward carries the same code of week and
// boss, which is why BoxOpened may read it from the first one alone.
std::vector<RemoteMaterialDto> ContentOf(const GuildRaidKillBossRewardDto& box, int week) {
    std::vector<RemoteMaterialDto> content;
    for (const auto& [material, count] : RewardUtil::ParseRewards(box.rewards))
        content.push_back({fmt::format("GuildRaidKillBoss.{}.{}", week, box.bossIndex), count,
                           MaterialDataManager::RemoteMaterialPrefix + std::to_string(material)});
    return content;
}

// Places from 1 to 100 are shown as numbers. 0, -1 and 101 all give the dash, so -1 can stand for
// having no place.
std::string PlaceOf(std::int64_t rank) {
    return rank < 1 || rank > 100 ? "—" : std::to_string(rank);
}

}  // namespace

REGISTER_FORM(GuildRaidHome);

void GuildRaidHome::OnInit() {
    Click(btnRules, [] { OpenUIForm(EnumUIForm::GuildRaidRules); });
    Click(btnPart, &GuildRaidHome::OnClickPart);
    Click(btnTask, &GuildRaidHome::OnClickTask);
    Click(btnSkill, &GuildRaidHome::OnClickSkill);
    Click(btnGuildRank, [this] { return OnClickOpenRank(false); });
    Click(btnPersonalRank, [this] { return OnClickOpenRank(true); });
    Click(btnStart, &GuildRaidHome::OnClickStart);
    ClickOnce(btnBoxRewards, &GuildRaidHome::OnClickBoxRewards);
    tip.Follow("guild.raid.tasks");
}

void GuildRaidHome::OnOpen() {
    // The consent to play without the buff holds for one visit. OnClickStart sets it when the
    // player agrees, and each opening takes it back.
    GuildControl::Instance().IgnoreTmpBuff = false;
    // Boss() dereferences bossConfig without a check, so nothing is drawn or subscribed to before
    // both the parameter and the boss are known to be there.
    if (!Param() || !Param()->bossConfig) return;
    detail_ = *Param();
    On<LeaveGuildEventArgs>([this](const auto&) { Close(); });
    On<NewDayEventArgs>([this](const auto&) { Run(CallTimeEnd(false)); });  // it brings new challenges
    RefreshUI();
    CheckPopUpgrade();
}

// ---- what it shows

void GuildRaidHome::RefreshUI() {
    const bool isOpen = detail_->yearWeekNum != -1;
    btnStart.GetNode().SetActive(isOpen);
    btnStartGray.SetActive(!isOpen);
    txtRemainCount.GetNode().SetActive(isOpen);
    txtRemainCount.SetTerm("Guild/Challenges Today",
                           fmt::format(" ({}/{})", detail_->remainRaidCount, detail_->dayRaidCount));
    txtParticipants.SetText(std::to_string(detail_->todayParticipants));
    // The week is handed on before DotsChanged is fired and before RefreshBoxRewards reads
    // BoxesTaken. Keep it ahead of both.
    GuildRaid::BeginWeek(detail_->yearWeekNum);
    Fire(DotsChanged{});
    RefreshBoss();
    RefreshTimer();
    RefreshStartBtn();
    RefreshRankUI();
    RefreshBoxRewards();
}

// Draws the boss in detail_. A boss without a row in the raid table leaves the figure as it was,
// one without a name clears the label, and one without skills hides the skill button.
void GuildRaidHome::RefreshBoss() {
    const int boss = static_cast<int>(Boss().bossId);
    const auto& raids = GetData<DataSettingGuildRaid>();
    if (const auto* row = raids.GetEnemyByEnemyId(boss)) bossItem.Show(*row);
    const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(boss);
    txtBossName.SetTerm(enemy && !enemy->NameId.empty() ? "Enemy/" + enemy->NameId : "");
    guildRaidHomeBossLevel.SetItemData(Boss().bossIndex);
    guildRaidHpSlider.InitHpBar(Boss().healthBarLayers, detail_->bossCurrentHp, Boss().hp);
    btnSkill.GetNode().SetActive(!raids.GetBossSkillLibraryList(boss).empty());
}

// Counts down to the end of the settlement while it runs, otherwise to the end of the raid. The
// choice is captured with the callback, so CallTimeEnd learns which countdown ran out even though
// the clock has moved on by then.
void GuildRaidHome::RefreshTimer() {
    const bool isSettling = IsSettling();
    txtTimerCaption.SetTerm(isSettling ? "Home/Settlement Timer:" : "DFWHome/Refresh Timer:");
    timerWrapper.SetEndAt(isSettling ? detail_->lastSettlementEndTime : detail_->endTime, [this, isSettling] {
        Run(CallTimeEnd(isSettling));
        return true;
    });
}

// The start is excluded and the end included, while IsSettling begins just after endTime, so the
// two are never true together. With a freeze from 100, an end at 200 and a settlement until 300,
// 200 is frozen, 201 is settling and 300 is neither.
bool GuildRaidHome::IsFrozen() const {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    return detail_->freezeStartTime < now && now <= detail_->endTime;
}
bool GuildRaidHome::IsSettling() const {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    return detail_->endTime < now && now < detail_->lastSettlementEndTime;
}

// Changes only the colour: a grey button still takes clicks. OnClickStart checks the time and the
// attempts again and tells the player the reason.
void GuildRaidHome::RefreshStartBtn() {
    const bool rests = IsFrozen() || IsSettling() || detail_->remainRaidCount < 1 || detail_->bossCurrentHp < 1;
    Markup::Set(btnStart.GetNode(), "src", rests ? "btn.grey" : "btn.orange");
}

void GuildRaidHome::RefreshRankUI() {
    txtGuildRank.SetText(PlaceOf(detail_->guildRaidRank));
    txtPersonalRank.SetText(PlaceOf(detail_->personalRaidRank));
    // Without a known league the badge keeps its last picture.
    if (detail_->raidLevel)
        Markup::Set(raidLevelIcon, "src", fmt::format("raid.{}", GuildDefinitions::GetRankIcon(*detail_->raidLevel)));
}

// Once a week, when it is known how the guild came out of the last one.
void GuildRaidHome::CheckPopUpgrade() {
    if (GuildRaid::LevelShownIn.Get() == detail_->yearWeekNum) return;
    // The week is copied into the closure, so storing it does not depend on detail_, which OnClose
    // empties. It is marked before the result is examined, so a week without a result is marked
    // too.
    StoreNowOrLater([week = detail_->yearWeekNum] { GuildRaid::LevelShownIn.Set(week); });
    if (!detail_->lastPromotionStatus || !detail_->raidLevel) return;
    const int change = *detail_->lastPromotionStatus;
    // The sign of the change picks one of three form ids, and GuildRaidLevelChange reads the
    // outcome back from that id. The Ref lets it find this page again for the flight of the badge.
    OpenUIForm(change > 0   ? EnumUIForm::GuildRaidLevelPromotion
               : change < 0 ? EnumUIForm::GuildRaidLevelRelegation
                            : EnumUIForm::GuildRaidLevelNoLadder,
               UIGuildRaidUpgradeParam{Ref<GuildRaidHome>(*this), *detail_->raidLevel});
}

// Swells the badge after a rise, shrinks it after a fall and nudges it when the league stayed. The
// two tweens are appended, so they run one after the other: 0.2 seconds out and 0.2 back to scale
// 1.
void GuildRaidHome::PlayUpgradeAnimation(int change) {
    constexpr float Swing = 0.2f;
    engine::Sequence::New()
        .Append(engine::Tween::Scale(raidLevelIcon,
                                     change < 0   ? 0.7f
                                     : change > 0 ? 1.4f
                                                  : 1.15f,
                                     Swing))
        .Append(engine::Tween::Scale(raidLevelIcon, 1, Swing));
}

// Fetches the detail anew and redraws the page. It runs when a countdown ends and on a new day;
// isSettlement is true only if the settlement's countdown was the one that ended.
Task<> GuildRaidHome::CallTimeEnd(bool isSettlement) {
    const bool answered = co_await GuildControl::GetGuildRaidDetail();
    const auto& now = GuildControl::Instance().RaidDetail;
    // With no answer, or an answer without a boss, the old detail stays on show, since RefreshUI
    // needs a boss.
    if (!answered || !now->bossConfig) co_return;
    detail_ = *now;
    // The guild's own record is shared beyond this form. After a settlement its damage starts from
    // zero and its attempts follow the new detail; after other calls it is left untouched.
    if (auto& guild = GuildControl::Instance().GuildDetail; guild && isSettlement) {
        guild->raidTotalDamage = 0;
        guild->remainRaidCount = detail_->remainRaidCount;
    }
    RefreshUI();
    CheckPopUpgrade();
}

// ---- the ways to the other pages

Task<> GuildRaidHome::OnClickPart() {
    const auto record = co_await Ask(GuildRaidApi::GetTodayGuildRaidRecord(GuildControl::Asked<GuildRaidAsk::Own>()),
                                     GuildControl::OnRefusal);
    if (!record) co_return;
    // The count is taken from the fresh list, so the number on this page agrees with the rows on
    // the page about to open.
    detail_->todayParticipants = static_cast<std::int64_t>(record->todayRaidDamageInfo.size());
    txtParticipants.SetText(std::to_string(detail_->todayParticipants));
    OpenUIForm(EnumUIForm::GuildRaidChallenge, *record);
}

Task<> GuildRaidHome::OnClickTask() {
    const auto answer = co_await Ask(GuildRaidApi::GetGuildRaidTaskInfo(GuildControl::Asked<GuildRaidAsk::Own>()),
                                     GuildControl::OnRefusal);
    if (!answer) co_return;
    GuildRaidTaskInfoDto tasks = *answer;
    // The end time comes from the detail held here, so the task page works with the same moment as
    // this page's timer.
    tasks.endTime = detail_->endTime;
    OpenUIForm(EnumUIForm::GuildRaidTask, tasks);
}

Task<> GuildRaidHome::OnClickOpenRank(bool personal) {
    const auto answer =
        co_await Ask(GuildRaidApi::GetGuildRaidRank(GuildControl::Asked<GuildRaidAsk::Own>()), GuildControl::OnRefusal);
    if (!answer) co_return;
    // The bool becomes the flag of GuildRaidRankData: false gives 0, which opens the guilds first,
    // and true gives 1, which opens the members.
    GuildRaidRankData data{*answer, personal};
    GuildRaid::CompareRanks(data.ranks);
    // The fresh places replace those from the detail, so this page and the ranking agree. A
    // missing place becomes -1, which PlaceOf draws as a dash.
    detail_->guildRaidRank = data.ranks.myGuildRaidRank ? data.ranks.myGuildRaidRank->rank : -1;
    detail_->personalRaidRank = data.ranks.myPersonalRaidRank ? data.ranks.myPersonalRaidRank->rank : -1;
    RefreshRankUI();
    OpenUIForm(EnumUIForm::GuildRaidRank, data);
}

void GuildRaidHome::OnClickSkill() {
    // The layer index counts from 0 and the preview's stages from 1, hence the added one.
    OpenUIForm(EnumUIForm::GuildRaidSkillPreview,
               UIGuildRaidSkillPreview{Boss().bossId, guildRaidHpSlider.CurHpLayerIndex() + 1, Boss().bossIndex});
}

// ---- a battle

Task<> GuildRaidHome::OnClickStart() {
    // Goes from what is known locally to what the server must decide: time and attempts first,
    // then GetCanStart, then the player's consent where it is needed. Every way out after a
    // granted start has to consider whether that start must be cancelled.
    if (!detail_) co_return;
    if (IsSettling()) co_return ShowTip("The current guild raid has ended and is now being settled!");
    if (IsFrozen()) co_return ShowTip("The guild raid is currently locked and unavailable to play!");
    if (detail_->remainRaidCount < 1) co_return ShowTip("Come back tomorrow");
    auto begun = co_await GuildRaid::GetCanStart();
    if (begun && begun->buffStatus == 1) {
        const bool goesOn = co_await Pop4IgnoreBuff();
        // The answer is stored before the second request, so that GetCanStart runs with the
        // player's choice already in place. Saying no ends here, before anything has begun.
        GuildControl::Instance().IgnoreTmpBuff = goesOn;
        if (!goesOn) co_return;
        begun = co_await GuildRaid::GetCanStart();
    }
    if (begun.Code() == begun.NoAnswer) co_await GuildRaid::CancelStartRaid();  // it may have arrived
    if (!begun || !begun->bossConfig) co_return;

    // Must be worked out before the next lines overwrite bossConfig, because Boss() reads it and
    // the two ids would then always match.
    const bool isNext = begun->bossId != Boss().bossId;
    detail_->bossConfig = begun->bossConfig;
    detail_->bossCurrentHp = begun->bossCurrentHp;
    // Redraws first, so the player already sees the next boss behind the question whether to fight
    // it.
    RefreshUI();
    if (begun->bossCurrentHp < 1) co_return ShowTip("Your guild has defeated all Bosses!");
    if (isNext) {
        const bool goesOn = co_await AskPlayer(
            "Tips", "The current boss has been defeated. Do you want to challenge the next boss?", "Start");
        if (!goesOn) {
            // The server has already granted the start by now, so declining has to withdraw it.
            co_await GuildRaid::CancelStartRaid();
            co_return;
        }
    }
    GuildRaid::StartGame(Boss(), begun->bossCurrentHp);
}

// ---- boxes

int GuildRaidHome::Reachable() const {
    // A boss that still has health has not left its box. With boss 5 at 10 health the result is 4,
    // and once its health is 0 the result is 5.
    return Boss().bossIndex - (detail_->bossCurrentHp > 0);
}

// Those that wait to be opened; when there are none, what the boss that still stands will leave.
void GuildRaidHome::RefreshBoxRewards() {
    const auto next =
        std::ranges::find(detail_->killBossRewards, Boss().bossIndex, &GuildRaidKillBossRewardDto::bossIndex);
    // The iterator is valid only if the current boss has an entry in the list. The early return
    // below guards the read of next->rewards at the end.
    const bool isShown = detail_->etherStatus == 1 && next != detail_->killBossRewards.end();
    btnBoxRewards.GetNode().SetActive(isShown);
    boxRewardPreview.GetNode().SetActive(false);
    if (!isShown) return;
    constexpr int Second = 8, Third = 13;
    // Bosses 1 to 7 use background 0, bosses 8 to 12 use 1, and those from 13 on use 2.
    const int look = Boss().bossIndex < Second ? 0 : Boss().bossIndex < Third ? 1 : 2;
    // If box 4 can be reached and 2 are taken, 2 are waiting and the label reads "x2". At zero or
    // below, the animation, the tip and the count all disappear.
    const int waiting = Reachable() - GuildRaid::BoxesTaken.Get();
    for (int i = 0; i < 3; ++i) Bind<Node>(fmt::format("boxBg{}", i)).SetActive(i == look);
    boxAnimation.SetActive(waiting > 0);
    boxTip.SetActive(waiting > 0);
    txtBoxCount.SetText(waiting > 0 ? fmt::format("x{}", waiting) : "");
    boxRewardPreview.Show(RewardUtil::Read(next->rewards));
}

// Each box is an exchange of its own: one that was given before holds up none of the others.
Task<> GuildRaidHome::OnClickBoxRewards() {
    // Both limits are read once, before the loop. BoxesTaken grows while boxes are being opened
    // and must not shift the range halfway through.
    const int taken = GuildRaid::BoxesTaken.Get(), reachable = Reachable();
    // With nothing to open, a click shows or hides the preview. A tip that is still lit means the
    // page is out of date, so that click redraws it instead.
    if (reachable <= taken) {
        if (boxTip.Active()) co_return RefreshBoxRewards();  // they came with a late answer
        Node& preview = boxRewardPreview.GetNode();
        preview.SetActive(!preview.Active());
        co_return;
    }
    const NetWait wait;
    std::vector<RewardsDto> all;
    // A copy, because detail_ may be replaced by CallTimeEnd or emptied by OnClose while an
    // exchange is awaited, which would leave the loop on a dead list.
    const std::vector<GuildRaidKillBossRewardDto> boxes = detail_->killBossRewards;
    for (const GuildRaidKillBossRewardDto& box : boxes) {
        // Takes only boxes above taken and up to reachable. With 2 taken and 4 reachable, boxes 3
        // and 4 are opened.
        if (box.bossIndex <= taken || box.bossIndex > reachable) continue;
        const auto opened = co_await openBox(ContentOf(box, detail_->yearWeekNum));
        // A box claimed earlier counts as taken and is passed over quietly. Other refusals are
        // reported, and the loop still goes on to the next box.
        if (opened.Code() == GuildCode::Claimed)
            GuildRaid::BoxesTaken.Set(box.bossIndex);
        else if (!opened)
            GuildControl::OnRefusal(opened.Code());
        if (opened.Code() == opened.NoAnswer || !detail_) break;  // asked again by itself, or in no guild any more
        all.insert(all.end(), opened.Rewards.begin(), opened.Rewards.end());
    }
    // The rewards of all boxes are merged and shown once, after the loop, instead of one window
    // per box.
    if (!all.empty()) ShowRewards(RewardUtil::MergeRewards(all));
    if (detail_) RefreshBoxRewards();
}

}  // namespace kelvrax
