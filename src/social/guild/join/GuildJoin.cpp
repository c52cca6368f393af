/*
 * Leads a player into a guild, by choosing from a list, by chance or by invitation. The answers to
 * joining, random joining and accepting go through Take, which either enters the guild and fires
 * JoinGuildEventArgs or says how long to wait. The open forms close on that event and not by
 * themselves. Applying is different: it only marks the guild as applied for. GuildJoinButtons
 * holds the joining and applying for both the list items and the page of a single guild.
 */
#include "social/guild/join/GuildJoin.h"

#include "data/player/Worlds.h"
#include "engine/ui/TextInput.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "net/login/GuestFeatureGuard.h"
#include "social/guild/GuildReports.h"
#include "social/guild/ShowGuild.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

// Who has just left a guild waits: for that guild, or for any.
void TellWait(const JionGuildRespDto& answer) {
    // The time left comes in milliseconds, so 90000 is told as 90 seconds; a missing value counts
    // as 0.
    const std::int64_t seconds = answer.remainTime.value_or(0) / 1000;
    const bool isSame = answer.joinStatus == 1;
    std::string text = Texts::Get(isSame ? "Tip/You have left this guild. Please wait #Time# before reapplying."
                                         : "Tip/Guild join CD:");
    if (isSame) {
        StringUtility::Replace(text, "#Time#", DateTimeUtility::doFormatDateStr(seconds));
    } else {
        // The second text has no place for the time, so it is added at the end, after a colon set
        // between spaces: "Guild join CD : " and then the time.
        StringUtility::Replace(text, ":", " : ");
        text += DateTimeUtility::doFormatDateSecondStr(seconds);
    }
    ShowTipText(text);
}

// A refused request has been dealt with by the caller's Ask, so nothing more is said here.
void Take(const Reply<JionGuildRespDto>& answer) {
    if (!answer) return;
    // Entering needs both status 0 and the guild itself; an answer without the guild is treated as
    // a wait.
    if (answer->joinStatus != 0 || !answer->guildDetail) return TellWait(*answer);
    // Entered before the event is fired, so that listeners already find the guild in GuildControl.
    GuildControl::Enter(*answer->guildDetail);
    FireNow(JoinGuildEventArgs{*answer->guildDetail});
    // An open HomeGuild reports Enter from its own listener; a report here as well would count the
    // same joining twice.
    if (!HasUIForm(EnumUIForm::HomeGuild)) GuildReports::clan_action(GuildActionEnum::Enter);  // else the hall tells it
}

}  // namespace

Task<> OpenGuildRank() {
    const auto ranked = co_await Ask(GuildApi::GetGuildRank(GuildControl::Asked<GuildAsk::Own>()));
    if (ranked) OpenUIForm(EnumUIForm::GuildRank, *ranked);
}

// ---- joining one

void GuildJoinButtons::Init(View& view) {
    btnJoin_ = &view.Bind<Button>("btnJoin");
    btnApply_ = &view.Bind<Button>("btnApply");
    btnJoinGray_ = &view.Bind<Node>("btnJoinGray");
    btnApplyGray_ = &view.Bind<Node>("btnApplyGray");
    view.Click(*btnJoin_, [this] { return Join(); });
    view.Click(*btnApply_, [this] { return Apply(); });
}

void GuildJoinButtons::Show(const GuildDetailDto& guild) {
    // A copy is kept, because Join and Apply run later, on a tap, and need the guild's id and
    // conditions.
    guild_ = guild;
    // Two yes-or-no facts choose exactly one of four buttons. A free guild not yet applied to
    // shows btnJoin; one that isn't free and has been applied to shows btnApplyGray.
    const bool isFree = guild.joinType == rec::NameOf(GuildJoinType::free), hasApplied = guild.isApply == 1;
    btnJoin_->GetNode().SetActive(isFree && !hasApplied);
    btnJoinGray_->SetActive(isFree && hasApplied);
    btnApply_->GetNode().SetActive(!isFree && !hasApplied);
    btnApplyGray_->SetActive(!isFree && hasApplied);
}

// Compares the furthest world unlocked in the guild's mode with its limit: for a limit of 12,
// world 11 gets the tip and world 12 passes. No unlocked world in that mode counts as too little.
// The guest check comes second, so a guest who is short of the level hears about the level.
bool GuildJoinButtons::MayJoin() const {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(guild_.joinLimitMode);
    if (furthest && furthest->RealWorldId >= guild_.joinLimitChapter)
        return !GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Guild);
    ShowTip("Game level does not meet the application requirements.");
    return false;
}

Task<> GuildJoinButtons::Join() {
    if (!MayJoin()) co_return;
    GuildAsk::Guild ask = GuildControl::Asked<GuildAsk::Guild>();
    ask.guildId = guild_.id;
    const auto answer = co_await Ask(GuildApi::JoinGuild(ask), GuildControl::OnRefusal);
    Take(answer);
}

Task<> GuildJoinButtons::Apply() {
    if (!MayJoin()) co_return;
    GuildAsk::Guild ask = GuildControl::Asked<GuildAsk::Guild>();
    ask.guildId = guild_.id;
    const auto answer = co_await Ask(GuildApi::ApplyToJoinGuild(ask), GuildControl::OnRefusal);
    if (!answer && answer.Code() != GuildCode::Applied) co_return;
    if (answer->joinStatus != 0) co_return TellWait(*answer);
    // Applying doesn't make the player a member, so no guild is entered. The kept copy is marked
    // and drawn again, which swaps the button for its gray one without asking the server.
    guild_.isApply = 1;
    Show(guild_);
}

namespace {

class GuildJoinItem final : public ItemView<GuildDetailDto> {
    GuildJoinButtons buttons_;

    void OnInit() override { buttons_.Init(*this); }
    // Runs for whatever guild the item holds now, so the buttons must be given the new data along
    // with the labels.
    void OnShow() override {
        ShowGuildWithLink(*this, Data());
        buttons_.Show(Data());
    }
};
REGISTER_ITEM(GuildJoinItem);

// Guilds to look through, and one to be put into without looking.
class GuildJoin final : public Form<GetAllGuildsRespDto> {
    UI_NODE(engine::TextInput, inpSearch);
    UI_NODE(Button, btnSearch);
    UI_NODE(Button, btnRefresh);
    UI_NODE(Button, btnAutoJoin);
    UI_NODE(List<GuildDetailDto>, itemParentObj);

    void OnInit() override {
        Click(btnSearch, [this] { return Load(inpSearch.Text()); });
        // No words at all, as opposed to the text in the field, which isn't cleared.
        Click(btnRefresh, [this] { return Load({}); });
        Click(btnAutoJoin, &GuildJoin::JoinAny);
    }
    void OnOpen() override {
        inpSearch.Set("");
        // The first list was fetched by whoever opened the form, so opening sends no request.
        ShowList(Param().list);
        On<JoinGuildEventArgs>([this](const auto&) { Close(); });
    }
    void ShowList(const std::vector<GuildDetailDto>& guilds) {
        itemParentObj.Show(guilds);
        if (guilds.empty()) ShowTip("No guild available!");
    }
    // A failed search leaves the list as it was; a successful one without results empties it and
    // shows the tip.
    Task<> Load(std::optional<std::string> words) {
        GuildAsk::Search ask = GuildControl::Asked<GuildAsk::Search>();
        ask.keyWords = std::move(words);
        const auto found = co_await Ask(GuildApi::GetGuilds(ask));
        if (found) ShowList(found->list);
    }
    Task<> JoinAny() {
        // No guild is chosen yet, so there is no chapter limit to compare and only the guest check
        // applies.
        if (GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Guild)) co_return;
        // That no guild is free gets its own tip; the other codes go the common way.
        const auto refused = [](int code) {
            if (code == GuildCode::NoneFree)
                ShowTip("No guilds available to join.");
            else
                GuildControl::OnRefusal(code);
        };
        const auto answer = co_await Ask(GuildApi::RandomJoinGuild(GuildControl::Asked<GuildAsk::Own>()), refused);
        Take(answer);
    }
};
REGISTER_FORM(GuildJoin);

// All about one guild, with its leader. It is opened with the guild's id, and seen when the server has answered.
class GuildJoinInfo final : public Form<std::int64_t> {
    UI_NODE(Button, btnLeaderHead);
    UI_NODE(Node, imgLeaderHead);
    UI_NODE(Node, imgLeaderBan);
    UI_NODE(Label, txtLeaderName);
    UI_NODE(Label, txtLeaderFightingCapacity);
    UI_NODE(Node, stateOnlineObj);
    UI_NODE(Node, stateOfflineObj);
    GuildJoinButtons buttons_;
    // Stays 0 until ShowLeader runs. The click handler reads it at the time of the tap, so it can
    // be set up before the leader is known.
    std::int64_t leader_ = 0;

    void OnInit() override {
        buttons_.Init(*this);
        Click(btnLeaderHead, [this] { return ShowProfile(leader_); });
    }
    void OnOpen() override {
        // Kept transparent until the answer is here, so the player sees no empty page; after a
        // failure it closes unseen.
        GetNode().SetAlpha(0);
        Run(Load());
        On<JoinGuildEventArgs>([this](const auto&) { Close(); });
    }
    Task<> Load() {
        GuildAsk::Id ask = GuildControl::Asked<GuildAsk::Id>();
        ask.id = Param();
        const auto answer = co_await Ask(GuildApi::GetGuildDetailByGuildId(ask), GuildControl::OnRefusal);
        if (!answer) co_return Close();
        GetNode().SetAlpha(1);
        ShowGuild(*this, *answer);
        buttons_.Show(*answer);
        const auto role = [](const GuildMemberInfoDto& member) { return rec::FromName<GuildRoleEnum>(member.role); };
        // The leader is the member whose role comes first in the order of GuildRoleEnum, so that
        // order matters here. With no members the leader's part is left as it is.
        const auto leader = std::ranges::min_element(answer->guildMembers, {}, role);
        if (leader != answer->guildMembers.end()) ShowLeader(*leader);
    }
    // Any status but 0 shows the mark and hides the strength behind a dash, but only status 2
    // stops the tap on the head, so with another status the profile can still be opened.
    void ShowLeader(const GuildMemberInfoDto& leader) {
        const PlayerCard card = leader.ToPlayerCard();
        leader_ = leader.memberId;
        ShowHead(imgLeaderHead, card.head);
        ShowName(txtLeaderName, card.name, card.nickColor);
        imgLeaderBan.SetActive(leader.memberStatus != 0);
        txtLeaderFightingCapacity.SetText(leader.memberStatus ? "—" : NumberUtil::Short(std::nearbyint(card.power)));
        btnLeaderHead.SetInteractable(leader.memberStatus != 2);
        stateOnlineObj.SetActive(card.online);
        stateOfflineObj.SetActive(!card.online);
    }
};
REGISTER_FORM(GuildJoinInfo);

// ---- guilds that invite the player

class GuildJoinItemCNS final : public ItemView<GuildInvitationDto> {
    UI_NODE(Button, btnAccept);
    UI_NODE(Button, btnIgnore);

    void OnInit() override;
    void OnShow() override { ShowGuildWithLink(*this, Data().guildDetail); }
    GuildAsk::Invitation ToAsk() const {
        GuildAsk::Invitation ask = GuildControl::Asked<GuildAsk::Invitation>();
        ask.invitationId = Data().invitationId;
        return ask;
    }
    // Doesn't remove the invitation from the list: on success Take fires the joining event, which
    // closes the whole form.
    Task<> Accept() {
        const auto answer = co_await Ask(GuildApi::AcceptGuildInvitation(ToAsk()), GuildControl::OnRefusal);
        Take(answer);
    }
    // Defined after GuildJoinCNS, because it calls that form's Remove and needs the complete
    // class.
    Task<> Ignore();
};
REGISTER_ITEM(GuildJoinItemCNS);

class GuildJoinCNS final : public Form<std::vector<GuildInvitationDto>> {
    UI_NODE(List<GuildInvitationDto>, itemParentObj);

    void OnOpen() override {
        // Sorted in a copy, latest first: creation times 10, 30, 20 are shown as 30, 20, 10. Being
        // stable, the sort keeps the given order for equal times.
        std::vector<GuildInvitationDto> newest = Param();
        std::ranges::stable_sort(newest, std::greater(), &GuildInvitationDto::createTime);
        itemParentObj.Show(newest);
        On<JoinGuildEventArgs>([this](const auto&) { Close(); });
    }

public:
    // Keeps the list, the pending count and the red dot in step. The count is taken after the
    // removal and before the event, so listeners read the new number: of two invitations one is
    // left, and after the second the form closes.
    void Remove(std::int64_t invitation) {
        itemParentObj.Remove(&GuildInvitationDto::invitationId, invitation);
        GuildControl::Instance().PendingInvitationCount = itemParentObj.Count();
        FireNow(GuildRedPointEventArgs{});
        if (itemParentObj.Count() == 0) Close();
    }
};
REGISTER_FORM(GuildJoinCNS);

void GuildJoinItemCNS::OnInit() {
    Click(btnAccept, &GuildJoinItemCNS::Accept);
    Click(btnIgnore, &GuildJoinItemCNS::Ignore);
}
Task<> GuildJoinItemCNS::Ignore() {
    const auto answer = co_await Ask(GuildApi::IgnoreGuildInvitation(ToAsk()), GuildControl::OnRefusal);
    // Removed only when the server has accepted it, so after a failure the invitation stays and
    // can be tried again.
    if (answer) Owner<GuildJoinCNS>().Remove(Data().invitationId);
}

}  // namespace
}  // namespace kelvrax
