// What leaders do about people: let them in, give them positions, send them away. And what the guild's level brings
// all.
#include "data/player/Dots.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/boosts/Privileges.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "social/guild/ShowGuild.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/people/Faces.h"
#include "ui/people/Ranking.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

std::string About(const std::string& term, const std::string& name) {  // XXX stands for the member's name
    std::string text = Texts::Get(term);
    // The term is looked up with its XXX and filled in afterwards, because the texts are kept
    // under the term as it stands in the code. Only the name goes through Plain.
    StringUtility::Replace(text, "XXX", Texts::Plain(name));
    return text;
}

// ---- who wants to join

class GuildJoinApprovalItem final : public ItemView<GuildApplicationDto> {
    UI_NODE(Node, imgHead);
    UI_NODE(Label, txtFightingCapacity);
    UI_NODE(Label, txtTime);
    UI_NODE(Button, btnAccept);
    UI_NODE(Button, btnRefuse);

    void OnInit() override {
        Click(btnAccept, [this] { return Decide(true); });
        Click(btnRefuse, [this] { return Decide(false); });
    }
    void OnShow() override {
        const PlayerCard card = Data().ToPlayerCard();
        ShowPlayer(*this, card);
        ShowHead(imgHead, card.head);
        txtFightingCapacity.SetText(NumberUtil::Short(std::nearbyint(card.power)));
        // createTime is in milliseconds: 120500 becomes 120, and at 180 seconds of server time the
        // request is 60 seconds old. At 0 or less the label stays empty.
        const auto ago =
            static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) - Data().createTime / 1000;
        txtTime.SetText(ago > 0 ? DateTimeUtility::doFormatDateStr(ago) : "");
    }
    // Defined below GuildJoinApproval, since it calls that form's Remove and needs the whole class
    // for it.
    Task<> Decide(bool approve);
};
REGISTER_ITEM(GuildJoinApprovalItem);

// The rows are the list that counts while this form is open. Load fills them, a decision takes one
// or all away, and Keep has to follow each such change to carry it over to GuildControl and the
// dots.
class GuildJoinApproval final : public Form<> {
    UI_NODE(List<GuildApplicationDto>, content);
    UI_NODE(Node, objNoApproval);
    UI_NODE(Button, btnRefuseAll);
    UI_NODE(Button, btnAcceptAll);

    void OnInit() override {
        Click(btnRefuseAll, [this] { return DecideAll(false); });
        Click(btnAcceptAll, [this] { return DecideAll(true); });
    }
    void OnOpen() override {
        content.Clear();
        objNoApproval.SetActive(false);
        Run(Load());
    }
    // Those let in are members now: GuildMainView answers this by renewing the guild.
    void OnClose() override { FireNow(RefreshGuildMembersEventArgs{GuildControl::GuildId()}); }

    Task<> Load() {
        const auto asking =
            co_await Ask(GuildApi::GetApplicationList(GuildControl::Asked<GuildAsk::Own>()), GuildControl::OnRefusal);
        // On a refusal the form stays empty, and GuildControl keeps the list it had.
        if (!asking) co_return;
        content.Show(*asking);
        Keep();
    }
    void Keep() {
        auto& known = GuildControl::Instance().GuildApplicationDtoList;
        // Rebuilt from the rows, so it holds just what is on the screen.
        known.clear();
        for (const View* view : content.Views()) known.push_back(content.RecordOf(*view));
        objNoApproval.SetActive(known.empty());
        Fire(DotsChanged{});
    }
    Task<> DecideAll(bool approve) {
        if (content.Count() == 0) co_return;
        GuildAsk::Applications ask = GuildControl::Asked<GuildAsk::Applications>();
        ask.approve = approve;
        const auto answer = co_await Ask(GuildApi::BatchProcessApplications(ask), GuildControl::OnRefusal);
        if (!answer) co_return;
        // Emptied before Keep, which would otherwise write the decided requests back to
        // GuildControl.
        content.Clear();
        Keep();
        Close();
    }

public:
    void Remove(std::int64_t application) {
        content.Remove(&GuildApplicationDto::id, application);
        // The next one has come under the finger: a double tap was meant for the one before.
        for (const View* row : content.Views())
            for (Button* button : row->GetNode().GetAllInChildren<Button>()) button->Rest();
        Keep();
    }
};
REGISTER_FORM(GuildJoinApproval);

Task<> GuildJoinApprovalItem::Decide(bool approve) {
    GuildAsk::Application ask = GuildControl::Asked<GuildAsk::Application>();
    // Kept in ask, so that the id for Remove doesn't hang on what the row holds after the wait.
    ask.applicationId = Data().id;
    ask.approve = approve;
    bool isDecided = false;  // by somebody else
    // isDecided is written through the reference while this task waits. It lives as long as the
    // task, so the lambda may hold on to it.
    const auto refused = [&isDecided](int code) {
        isDecided = code == GuildCode::Processed || code == GuildCode::InGuild;
        if (isDecided)
            ShowTip("This request has already been processed. Please refresh the list");
        else
            GuildControl::OnRefusal(code);
    };
    const auto answer = co_await Ask(GuildApi::ProcessApplication(ask), refused);
    // The row goes if the server has taken the decision or says that it was taken before. After
    // another refusal it stays, and the player can try again.
    if (answer || isDecided) Owner<GuildJoinApproval>().Remove(ask.applicationId);
}

// ---- members

void TellWhyNot(int code) {
    // Shared by Remove and by Confirm of GuildPositionSet, as the member may have left while the
    // player was being asked.
    if (code == GuildCode::MemberGone)
        ShowTip("Action failed. The member is no longer in the guild.");
    else
        GuildControl::OnRefusal(code);
}

class GuildManageItem final : public ItemView<GuildMemberInfoDto> {
    UI_NODE(Button, btnSetPosition);
    UI_NODE(Button, btnRemove);

    void OnInit() override {
        Click(btnSetPosition, [this] { OpenUIForm(EnumUIForm::GuildPositionSet, Data()); });
        // Remove is static and gets a copy of the member, so it doesn't need this row while it
        // waits; the refresh at its end makes GuildManage show its list anew.
        Click(btnRemove, [this] { Remove(Data()).Start(); });
    }
    void OnShow() override {
        ShowGuildMember(*this, Data());
        // Vice leaders may use the form, but only the leader gives positions.
        btnSetPosition.GetNode().SetActive(GuildControl::MemberRole() == GuildRoleEnum::leader);
    }
    static Task<> Remove(GuildMemberInfoDto member) {
        const bool sure = co_await AskPlayer("Tips", About("Popup/Confirm removing XXX from the guild?", member.name));
        if (!sure) co_return;
        GuildAsk::Kick ask = GuildControl::Asked<GuildAsk::Kick>();
        ask.kickedMemberId = member.memberId;
        const auto answer = co_await Ask(GuildApi::KickMember(ask), TellWhyNot);
        // A member who has already gone is taken off the list like one just sent away; only a real
        // removal is reported.
        if (!answer && answer.Code() != GuildCode::MemberGone) co_return;
        if (answer) GuildReports::clan_action(GuildActionEnum::Kick, member.memberId);
        auto& guild = GuildControl::Instance().GuildDetail;
        if (guild) std::erase_if(guild->guildMembers, [&](const auto& one) { return one.memberId == member.memberId; });
        // Comes after the erase, since GuildManage draws its rows from GuildControl when it hears
        // this.
        FireNow(RefreshGuildMembersEventArgs{GuildControl::GuildId()});
    }
};
REGISTER_ITEM(GuildManageItem);

class GuildManage final : public Form<> {
    UI_NODE(List<GuildMemberInfoDto>, content);
    UI_NODE(Node, objNoMember);

    void OnOpen() override {
        ShowMembers();
        On<RefreshGuildMembersEventArgs>([this](const auto&) { ShowMembers(); });
        On<GuildRedPointEventArgs>([this](const auto&) { ShowMembers(); });
    }
    void ShowMembers() {
        const auto& guild = GuildControl::Instance().GuildDetail;
        if (!guild || GuildControl::MemberRole() == GuildRoleEnum::member) return Close();  // others lead now
        // A copy, because the next step takes out people who must stay in the shared guild.
        std::vector<GuildMemberInfoDto> others = guild->guildMembers;
        // Nobody manages themselves or the leader. A vice leader thus sees the plain members and
        // the other vice leaders.
        std::erase_if(others, [](const GuildMemberInfoDto& member) {
            return member.memberId == GuildControl::Instance().MemberId ||
                   member.role == rec::NameOf(GuildRoleEnum::leader);
        });
        content.Show(others);
        objNoMember.SetActive(others.empty());
    }
};
REGISTER_FORM(GuildManage);

class GuildPositionSet final : public Form<GuildMemberInfoDto> {
    UI_NODE(Label, txtTip);
    UI_NODE(Button, toggleLeader);
    UI_NODE(Button, toggleViceLeader);
    UI_NODE(Button, toggleMember);
    UI_NODE(Button, btnConfirm);

    GuildRoleEnum chosen_ = GuildRoleEnum::member;

    GuildRoleEnum Role() const { return rec::FromName<GuildRoleEnum>(Param().role).value_or(GuildRoleEnum::member); }
    void OnInit() override {
        Click(toggleLeader, [this] { Choose(GuildRoleEnum::leader); });
        Click(toggleViceLeader, [this] { Choose(GuildRoleEnum::vice_leader); });
        Click(toggleMember, [this] { Choose(GuildRoleEnum::member); });
        Click(btnConfirm, &GuildPositionSet::Confirm);
    }
    void OnOpen() override {
        // Starts at the position the member has, so Confirm without another choice just closes.
        Choose(Role());
        txtTip.SetText(About("Guild/Adjust player XXX's position to:", Param().name));
    }
    // Sets all three toggles each time, so exactly one of them is on.
    void Choose(GuildRoleEnum role) {
        chosen_ = role;
        Markup::SetOn(toggleLeader.GetNode(), role == GuildRoleEnum::leader);
        Markup::SetOn(toggleViceLeader.GetNode(), role == GuildRoleEnum::vice_leader);
        Markup::SetOn(toggleMember.GetNode(), role == GuildRoleEnum::member);
    }
    Task<> Confirm() {
        if (chosen_ == Role()) co_return Close();
        // The choice differs from the present role by now, so the last question is put only about
        // somebody who stands above a plain member.
        const char* question = chosen_ == GuildRoleEnum::leader        ? "Popup/Transfer Leadership to XXX?"
                               : chosen_ == GuildRoleEnum::vice_leader ? "Popup/Appoint XXX as Vice-Leader?"
                                                                       : "Popup/Demote XXX to member";
        const bool sure = co_await AskPlayer("Tips", About(question, Param().name));
        if (!sure) co_return;
        GuildAsk::Role ask = GuildControl::Asked<GuildAsk::Role>();
        ask.memberId = Param().memberId;
        ask.role = rec::NameOf(chosen_);
        const auto answer = co_await Ask(GuildApi::SetMemberRole(ask), TellWhyNot);
        if (!answer) co_return;
        // The answer brings the guild with its new roles. It has to be stored before the event,
        // because GuildManage looks up the player's role there and closes if leadership was given
        // away and the player is a plain member now.
        GuildControl::Enter(*answer);
        GuildReports::ChangeRole(chosen_, Param().memberId);
        FireNow(RefreshGuildMembersEventArgs{GuildControl::GuildId()});
        Close();
    }
};
REGISTER_FORM(GuildPositionSet);

// ---- what the guild's level brings

class GuildPrivilegeItem final : public ItemView<const DRSettingPrivilege*> {
    UI_NODE(Label, txtDescribe);
    UI_NODE(Node, lockObj);

    void OnShow() override {
        txtDescribe.SetTerm("Guild/" + Data()->PrivilegeDes);
        // Privileges not yet held are listed as well, under a lock.
        lockObj.SetActive(!PrivilegeSource::Holds(*Data()));
    }
};
REGISTER_ITEM(GuildPrivilegeItem);

class GuildLevelReward final : public Form<> {
    UI_NODE(List<const DRSettingPrivilege*>, content);
    void OnOpen() override { content.Show(GetData<DataPrivilege>().GetAllConfigDatasBySource("GuildPrivilege")); }
};
REGISTER_FORM(GuildLevelReward);

// Which guilds are the strongest.
class GuildRank final : public Form<GuildRankDto> {
    UI_NODE(Ranking, ranking);

    static RankRow ToRow(const GuildRankItemDto& guild) {
        // A guild without a fightingCapacity is shown with 0.
        return {.place = guild.rank,
                .who = {.guildId = guild.guildId, .guildName = guild.name, .guildLogo = guild.logo},
                .points = NumberUtil::Short(static_cast<double>(guild.fightingCapacity.value_or(0)))};
    }
    void OnOpen() override {
        RankingData data{.pointsIcon = "module.battle"};
        for (const GuildRankItemDto& guild : Param().rankList) data.rows.push_back(ToRow(guild));
        if (Param().myGuildRank) data.mine = ToRow(*Param().myGuildRank);
        ranking.Show(std::move(data));
        // Whoever joins a guild while the ranking is open is taken out of it.
        On<JoinGuildEventArgs>([this](const auto&) { Close(); });
    }
};
REGISTER_FORM(GuildRank);

}  // namespace
}  // namespace kelvrax
