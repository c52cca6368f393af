// The player's guild: who it is, what its members say, and the ways to all that they do together.
#include "data/player/Dots.h"
#include "engine/motion/Sequence.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ChatEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/chat/ChatPanel.h"
#include "social/guild/GuildChat.h"
#include "social/guild/GuildGames.h"
#include "social/guild/LeaveGuild.h"
#include "social/guild/ShowGuild.h"
#include "social/guild/join/GuildJoin.h"
#include "social/guild/quests/GuildQuests.h"
#include "social/guild/settings/GuildInfo.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

// Whoever is not a plain member counts, vice leaders included.
bool IsLeader(GuildRoleEnum role) {
    return role != GuildRoleEnum::member;
}

// The player first, then who is online by role, then who was here last.
void Sort(std::vector<GuildMemberInfoDto>& members) {
    // Keys are compared from left to right, and false comes before true. Of two offline members
    // last active at 5000 and 9000, the keys end in -5000 and -9000, so the one from 9000 stands
    // first. Equal keys keep their order, because the sort is stable.
    std::ranges::stable_sort(members, {}, [](const GuildMemberInfoDto& member) {
        const bool isOnline = member.onlineState == 1;
        const auto role = rec::FromName<GuildRoleEnum>(member.role).value_or(GuildRoleEnum::leader);
        return std::tuple(member.memberId != GuildControl::Instance().MemberId, !isOnline,
                          isOnline ? role : GuildRoleEnum::leader, isOnline ? 0 : -member.lastActive);
    });
}

// Draws what GuildControl holds and keeps no guild of its own. Refresh redraws everything from
// there; events either change that shared guild and then call Refresh, or have it renewed through
// RefreshMembers. Applications are looked after apart from that, by a loop that starts with each
// showing.
class GuildMainView final : public ItemView<GuildDetailDto> {
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, figureImg);
    UI_NODE(Node, iconImg);
    UI_NODE(Node, bottomTransform);
    UI_NODE(Button, btnTipDes);
    UI_NODE(Button, btnPrivilege);
    UI_NODE(GuildGames, guildGames);
    UI_NODE(Node, topLayout);
    UI_NODE(Node, touLayout);
    UI_NODE(Button, btnExpand);
    UI_NODE(Button, btnShrink);
    UI_NODE(Button, tabChat);
    UI_NODE(Node, tabChatSelect);
    UI_NODE(Node, tabChatUnselect);
    UI_NODE(ChatPanel, chatObj);
    UI_NODE(Button, tabMember);
    UI_NODE(Node, tabMemberSelect);
    UI_NODE(Node, tabMemberUnselect);
    UI_NODE(Node, memberObj);
    UI_NODE(List<GuildMemberInfoDto>, memberContentObj);
    UI_NODE(Button, btnQuest);
    UI_NODE(Button, btnDonate);
    UI_NODE(Button, btnShop);
    UI_NODE(Button, btnRank);
    UI_NODE(Button, btnManage);
    UI_NODE(DotView, objQuestTip);
    UI_NODE(DotView, objDonateTip);
    UI_NODE(DotView, objManageTip);
    UI_NODE(Button, btnMangeMask);
    UI_NODE(Node, manageObj);
    UI_NODE(Button, btnMember);
    UI_NODE(Button, btnApplyList);
    UI_NODE(DotView, objApplyListTip);
    UI_NODE(Button, btnSetting);
    UI_NODE(Button, btnQuit);

    // Needs a guild: Refresh and Hear check GuildDetail before they come here.
    static GuildDetailDto& Guild() { return *GuildControl::Instance().GuildDetail; }

    void OnInit() override {
        chatObj.Follow<GuildChat>();
        Click(btnTipDes, [] { OpenUIForm(EnumUIForm::GuildDetail); });
        Click(btnPrivilege, [] { OpenUIForm(EnumUIForm::GuildLevelReward); });
        Click(btnExpand, [this] { Expand(true); });
        Click(btnShrink, [this] { Expand(false); });
        Click(tabChat, [this] { ShowTab(true); });
        Click(tabMember, [this] { ShowTab(false); });
        Click(btnQuest, [] { return OpenQuests(); });
        Click(btnDonate, [] { Donate(); });
        Click(btnShop, [] { OpenUIForm(EnumUIForm::GuildShop); });
        Click(btnRank, [] { return OpenGuildRank(); });
        Click(btnManage, [this] { ShowMenu(!manageObj.Active()); });
        Click(btnMangeMask, [this] { ShowMenu(false); });
        FromMenu(btnMember, [] { OpenUIForm(EnumUIForm::GuildManage); });
        FromMenu(btnApplyList, [] { OpenUIForm(EnumUIForm::GuildJoinApproval); });
        FromMenu(btnSetting, [] {
            const auto type = IsLeader(GuildControl::MemberRole()) ? GuildInfoType::Admin : GuildInfoType::Member;
            OpenUIForm(EnumUIForm::GuildInfo, GuildInfoEnterData{type, Guild()});
        });
        // FromMenu drops what its handler returns. Here the result of LeaveGuild is passed on to
        // Click, so the menu is closed by hand.
        Click(btnQuit, [this] {
            ShowMenu(false);
            return LeaveGuild();
        });
        objQuestTip.Follow("guild.quests");
        objDonateTip.Follow("donations.guild");
        objManageTip.Follow("guild.applications");
        objApplyListTip.Follow("guild.applications");
    }

    void OnShow() override {
        Refresh();
        ShowTab(true);
        Expand(false);
        ShowMenu(false);
        Arrive();
        On<UpdateGuildInfoEventArgs>([this](const UpdateGuildInfoEventArgs& changed) {
            // Stored first, because Refresh reads the guild from GuildControl and not from the
            // event.
            GuildControl::Enter(changed.GuildDetail);
            Refresh();
        });
        On<RefreshGuildMembersEventArgs>([this](const auto&) { Run(RefreshMembers()); });
        On<ChatMessageEventArgs>([this](const ChatMessageEventArgs& said) { chatObj.Hear(*said.chatMessage); });
        On<EventMessageEventArgs>([this](const EventMessageEventArgs& told) { Hear(*told.eventMessage); });
        On<QuestGoToPagesEventArgs>([](const QuestGoToPagesEventArgs& to) {
            if (to.PageType == "GuildDonate") Donate();
        });
        Run(WatchApplications());
        // Taken out and set back to 0 in one go, so the page that Enter left there opens once and
        // not again at the next showing.
        const auto page = static_cast<EnumUIForm>(std::exchange(GuildControl::Instance().NeedOpenForm, 0));
        if (page == EnumUIForm::GuildRaidHome && GuildControl::Instance().RaidDetail)
            OpenUIForm(page, *GuildControl::Instance().RaidDetail);
        if (page == EnumUIForm::GuildDonation) Donate();
        if (page == EnumUIForm::GuildWarHome && GuildWarDataManage::Instance().CurrentSeasonInfo) OpenUIForm(page);
    }

    void Refresh() {
        if (!GuildControl::Instance().GuildDetail) return;
        GuildDetailDto& guild = Guild();
        // This reorders the shared guild itself, so others who read its members from GuildControl
        // see the new order too.
        Sort(guild.guildMembers);
        ShowGuild(*this, guild);
        const GuildEmblemData emblem = GuildControl::GetEmblemData(guild.logo);
        Markup::Set(iconImg, "src", fmt::format("guild.sign.{}", emblem.designId));
        Markup::Set(figureImg, "src", fmt::format("guild.shape.{}_{}", emblem.patternId, emblem.colorId));
        // Icons count from 0, levels from 1: at level 3 only icon_2 is on. A level beyond 10
        // leaves all of them off, and an icon that can't be found is passed over.
        for (int level = 0; level < 10; ++level)
            if (Node* icon = Find<Node>(fmt::format("icon_{}", level))) icon->SetActive(guild.level == level + 1);
        memberContentObj.Show(guild.guildMembers);
        const bool leads = IsLeader(GuildControl::MemberRole());
        btnMember.GetNode().SetActive(leads);
        btnSetting.GetNode().SetActive(leads);
        btnApplyList.GetNode().SetActive(leads && guild.joinType == rec::NameOf(GuildJoinType::apply));
        guildGames.Refresh();
    }

    void Arrive() {
        constexpr float Rise = 0.2f, Settle = 4.0f / 30, Below = -169, Over = 6;
        // Set outright before the tween, so each showing starts large again: 1.4 shrinks past its
        // goal to 0.9 and then settles at 1.
        emblemItem.SetScale(1.4f);
        engine::Sequence::New()
            .Append(engine::Tween::Scale(emblemItem, 0.9f, Rise))
            .Append(engine::Tween::Scale(emblemItem, 1, Settle));
        // Likewise from -169 up to 6, a little too far, and back to 0. Both sequences take 0.2 +
        // 4/30, about 0.33 in all, and so come to rest together.
        bottomTransform.MakeFrame().anchored.y = Below;
        engine::Sequence::New()
            .Append(engine::Tween::MoveAnchored(bottomTransform, {0, Over}, Rise))
            .Append(engine::Tween::MoveAnchored(bottomTransform, {0, 0}, Settle));
    }

    void ShowTab(bool chat) {
        tabChatSelect.SetActive(chat);
        tabChatUnselect.SetActive(!chat);
        chatObj.GetNode().SetActive(chat);
        tabMemberSelect.SetActive(!chat);
        tabMemberUnselect.SetActive(chat);
        memberObj.SetActive(!chat);
        if (!chat) Expand(false);  // the way back is in the chat
    }

    // The chat takes the place of all that stands above it.
    void Expand(bool expanded) {
        topLayout.SetActive(!expanded);
        Markup::Set(touLayout, "wh", expanded ? "0 340" : "0 940");
        Markup::Set(touLayout, "xy", expanded ? "0 -30" : "0 270");
        btnExpand.GetNode().SetActive(!expanded);
        btnShrink.GetNode().SetActive(expanded);
    }

    void ShowMenu(bool open) {
        manageObj.SetActive(open);
        btnMangeMask.GetNode().SetActive(open);
    }
    template <class F>
    void FromMenu(Button& button, F open) {
        Click(button, [this, open] {
            ShowMenu(false);
            open();
        });
    }

    void Hear(const EventMessage& told) {
        if (!GuildControl::Instance().GuildDetail) return;
        const bool isOnline = told.eventType == "Online";
        // Other events may have changed who belongs to the guild, so the members are renewed as a
        // whole. The void() gives the expression the type that this function returns.
        if (!isOnline && told.eventType != "Offline") return Run(RefreshMembers()), void();
        const auto whose = rec::FromJson<std::map<std::string, std::int64_t>>(told.messageContent);
        const auto id = whose.find("memberId");
        // A message without memberId and one about a stranger both give end() and are dropped
        // below.
        const auto member = id == whose.end()
                                ? Guild().guildMembers.end()
                                : std::ranges::find(Guild().guildMembers, id->second, &GuildMemberInfoDto::memberId);
        if (member == Guild().guildMembers.end()) return;
        constexpr std::int64_t JustNow = 1000;  // ms ago: nothing is shown of whoever leaves in this very second
        member->onlineState = isOnline;
        // GuildMemberItem shows a time only if more than 0 whole seconds have passed. Leaving at
        // 50400 ms stores 49400, and 50 - 49 gives 1; without the second taken off it would be 50
        // - 50 and an empty label.
        member->lastActive = ServerTimeComponent::GetMillisecondTimestamp() - JustNow;
        // Sorts the list again, so member may point to somebody else afterwards.
        Refresh();
    }

    // Roles may have changed, the player's own, too; or somebody has sent the player away.
    Task<> RefreshMembers() {
        // CheckApplications goes by the player's role, which this may change, so it has to be over
        // first.
        co_await GuildControl::Renew();
        chatObj.RefreshSpeakers();
        co_await CheckApplications();
    }

    Task<> WatchApplications() {
        constexpr float Pause = 300;
        while (true) {
            // The first check comes at once, each further one 300 seconds after the last has
            // ended. The loop has no exit of its own.
            co_await CheckApplications();
            co_await engine::RealSeconds(Pause);
        }
    }
    Task<> CheckApplications() {
        // Whoever has lost the position must not keep a list from before.
        if (!IsLeader(GuildControl::MemberRole())) co_return GuildControl::Instance().GuildApplicationDtoList.clear();
        const auto answer = co_await GuildApi::GetApplicationList(GuildControl::Asked<GuildAsk::Own>());
        if (!answer) co_return;
        // In place before the events go out, so that listeners find the new list. Without an
        // answer the old one stays.
        GuildControl::Instance().GuildApplicationDtoList = *answer;
        FireNow(GuildRedPointEventArgs{});
        Fire(DotsChanged{});
    }

    static Task<> OpenQuests() {
        constexpr float Soon = 0.5f;
        int refused = 0;
        {
            const NetWait wait(Soon);
            // Gives 0 on success and the code of the refusal otherwise. The block ends the wait
            // before a form or a message comes up.
            refused = co_await GuildTaskController::GetGuildQuestPanel();
        }
        if (refused)
            GuildControl::OnRefusal(refused);
        else
            OpenUIForm(EnumUIForm::GuildQuest);
    }

    static void Donate() {
        // One gate for the button, the quest link and the page that Enter asks for. With perDay at
        // 5, a player with 4 donations gets in and one with 5 does not.
        if (GuildControl::DonationsToday() >= GuildControl::Prices().donate.perDay)
            return ShowTip("You have donated 5 times today, please wait for tomorrow");
        OpenUIForm(EnumUIForm::GuildDonation);
    }
};
REGISTER_ITEM(GuildMainView);

class GuildMemberItem final : public ItemView<GuildMemberInfoDto> {
    UI_NODE(Node, onLineObj);
    UI_NODE(Node, offLineObj);
    UI_NODE(Label, txtOnlineTime);

    void OnShow() override {
        ShowGuildMember(*this, Data());
        onLineObj.SetActive(Data().onlineState == 1);
        offLineObj.SetActive(Data().onlineState == 0);
        // lastActive is in milliseconds, the server's time here in seconds. If lastActive lies
        // ahead of the server's time, the result is negative and the label stays empty.
        const auto away =
            static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) - Data().lastActive / 1000;
        txtOnlineTime.SetText(away > 0 ? DateTimeUtility::doFormatDateStr(away) : "");
    }
};
REGISTER_ITEM(GuildMemberItem);

}  // namespace
}  // namespace kelvrax
