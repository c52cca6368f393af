// The player's guild: who it is, what its members say, and the ways to all that they do together.
#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/motion/Sequence.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ChatEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/StringUtility.h"
#include "modes/guildwar/GuildWarControl.h"
#include "social/chat/ChatPanel.h"
#include "social/guild/GuildChat.h"
#include "social/guild/GuildControl.h"
#include "social/guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "social/guild/ShowGuild.h"
#include "social/guild/join/GuildJoin.h"
#include "social/guild/quests/GuildQuests.h"
#include "social/guild/settings/GuildInfo.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"
#include "ui/home/DotView.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

constexpr int DonationsADay = 5;

bool IsLeader(GuildRoleEnum role) {
    return role != GuildRoleEnum::member;
}

// The player first, then who is online by role, then who was here last.
void Sort(std::vector<GuildMemberInfoDto>& members) {
    std::ranges::stable_sort(members, {}, [](const GuildMemberInfoDto& member) {
        const bool isOnline = member.onlineState == 1;
        const auto role = rec::FromName<GuildRoleEnum>(member.role).value_or(GuildRoleEnum::leader);
        return std::tuple(member.memberId != GuildControl::Instance().MemberId, !isOnline,
                          isOnline ? role : GuildRoleEnum::leader, isOnline ? 0 : -member.lastActive);
    });
}

// A game that opens with the guild's third level, and shows so once.
class GuildGameButton {
public:
    struct Parts {
        Node &open, &lock, &light;
        const char* seen;  // the mark that its lock has sprung
    };
    explicit GuildGameButton(Parts parts) : parts_(parts) {}

    bool IsUnlocked() const { return unlocked_; }
    void Show(View& view, bool unlocked) {
        unlocked_ = unlocked;
        parts_.open.SetActive(unlocked);
        parts_.lock.SetActive(!unlocked);
        bool seen = false;
        KeyValueDataManager::TryGetData(parts_.seen, seen);
        if (!unlocked || seen) return;
        KeyValueDataManager::SetData(parts_.seen, true);
        parts_.light.SetActive(true);
        view.DoDelay(1, [light = Ref<Node>(parts_.light)] {
            if (light) light->SetActive(false);
        });
    }

private:
    const Parts parts_;
    bool unlocked_ = false;
};

class GuildMainView final : public ItemView<GuildDetailDto> {
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, figureImg);
    UI_NODE(Node, iconImg);
    UI_NODE(Node, bottomTransform);
    UI_NODE(Label, txtMember);
    UI_NODE(Button, btnTipDes);
    UI_NODE(Button, btnPrivilege);
    UI_NODE(Button, btnActivity);
    UI_NODE(Button, btnTournament);
    UI_NODE(Node, raidBtn);
    UI_NODE(Node, raidLock);
    UI_NODE(Node, raidUnlockAnimation);
    UI_NODE(DotView, raidTabTip);
    UI_NODE(Node, warBtn);
    UI_NODE(Node, warLock);
    UI_NODE(Node, warUnlockAnimation);
    UI_NODE(DotView, warTabTip);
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

    GuildGameButton raid_{{raidBtn, raidLock, raidUnlockAnimation, "guild.raid.unlock.icon"}};
    GuildGameButton war_{{warBtn, warLock, warUnlockAnimation, "guild.war.unlock.icon"}};

    Ref<engine::UIForm> unlock_;  // tells of a new game just now

    static GuildDetailDto& Guild() { return *GuildControl::Instance().GuildDetail; }

    void OnInit() override {
        chatObj.Follow(GuildChat::Instance());
        Click(btnTipDes, [] { OpenUIForm(EnumUIForm::GuildDetail); });
        Click(btnPrivilege, [] { OpenUIForm(EnumUIForm::GuildLevelReward); });
        Click(btnActivity, &GuildMainView::EnterRaid);
        Click(btnTournament, &GuildMainView::EnterWar);
        Click(btnExpand, [this] { Expand(true); });
        Click(btnShrink, [this] { Expand(false); });
        Click(tabChat, [this] { ShowTab(true); });
        Click(tabMember, [this] { ShowTab(false); });
        Click(btnQuest, [] { return OpenQuests(); });
        Click(btnDonate, &GuildMainView::Donate);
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
        Click(btnQuit, &GuildMainView::Quit);
        raidTabTip.Follow("guild.raid");
        warTabTip.Follow("guild.war");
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
            GuildControl::Enter(changed.GuildDetail);
            Refresh();
        });
        On<RefreshGuildMembersEventArgs>([this](const auto&) { Run(RefreshMembers()); });
        On<ChatMessageEventArgs>([this](const ChatMessageEventArgs& said) { chatObj.Hear(*said.chatMessage); });
        On<EventMessageEventArgs>([this](const EventMessageEventArgs& told) { Hear(*told.eventMessage); });
        On<QuestGoToPagesEventArgs>([this](const QuestGoToPagesEventArgs& to) {
            if (to.PageType == "GuildRaidHome" && raid_.IsUnlocked()) Run(EnterRaid());
            if (to.PageType == "GuildWar" && war_.IsUnlocked()) Run(EnterWar());
            if (to.PageType == "GuildDonate") Donate();
        });
        Run(WatchApplications());
        Run(LearnOfWar());
        const auto page = static_cast<EnumUIForm>(std::exchange(GuildControl::Instance().NeedOpenForm, 0));
        if (page == EnumUIForm::GuildRaidHome && GuildControl::Instance().RaidDetail)
            OpenUIForm(page, *GuildControl::Instance().RaidDetail);
        if (page == EnumUIForm::GuildWarHome && GuildWarDataManage::Instance().CurrentSeasonInfo) OpenUIForm(page);
    }

    void Refresh() {
        if (!GuildControl::Instance().GuildDetail) return;
        GuildDetailDto& guild = Guild();
        Sort(guild.guildMembers);
        ShowGuild(*this, guild);
        const GuildEmblemData emblem = GuildControl::GetEmblemData(guild.logo);
        Markup::Set(iconImg, "src", fmt::format("guild.sign.{}", emblem.designId));
        Markup::Set(figureImg, "src", fmt::format("guild.shape.{}_{}", emblem.patternId, emblem.colorId));
        for (int level = 0; level < 10; ++level)
            if (Node* icon = Find<Node>(fmt::format("icon_{}", level))) icon->SetActive(guild.level == level + 1);
        memberContentObj.Show(guild.guildMembers);
        const bool leads = IsLeader(GuildControl::MemberRole());
        btnMember.GetNode().SetActive(leads);
        btnSetting.GetNode().SetActive(leads);
        btnApplyList.GetNode().SetActive(leads && guild.joinType == rec::NameOf(GuildJoinType::apply));
        ShowGames();
    }

    void ShowGames() {
        const bool isRaidOpen = GuildControl::CanUnlockGuildRaid(), isWarOpen = GuildWarControl::CanUnlockGuildWar();
        if (isRaidOpen && !GuildControl::HasPlayedUnlockGuildRaidGuide())
            Unlock("GuildRaid");
        else if (isWarOpen && !MemberDataManager::boolUnlockModel("GuildWar"))
            Unlock("GuildWar");
        raid_.Show(*this, isRaidOpen);
        war_.Show(*this, isWarOpen && MemberDataManager::boolUnlockModel("GuildWar"));
    }
    // One after the other: its end asks for the next one.
    void Unlock(const char* module) {
        if (unlock_) return;
        const auto goOn = [view = Ref<GuildMainView>(*this)] {
            if (!view) return;
            view->unlock_ = nullptr;
            if (GuildControl::Instance().GuildDetail) view->ShowGames();
        };
        unlock_ = OpenUIForm(EnumUIForm::UnlockModule,
                             UnlockUIFormParam{.UnlockEnum = module, .SkipFlyIcon = true, .OnCompleted = goOn});
    }
    // Who has joined a guild after the start hears of its war here.
    Task<> LearnOfWar() {
        if (GuildWarDataManage::Instance().CurrentSeasonInfo) co_return;
        co_await GuildWarDataManage::Load();
        if (GuildWarDataManage::Instance().CurrentSeasonInfo && GuildControl::Instance().GuildDetail) ShowGames();
    }

    void Arrive() {
        constexpr float Rise = 0.2f, Settle = 4.0f / 30, Below = -169, Over = 6;
        emblemItem.SetScale(1.4f);
        engine::Sequence::New()
            .Append(engine::Tween::Scale(emblemItem, 0.9f, Rise))
            .Append(engine::Tween::Scale(emblemItem, 1, Settle));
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
        if (!isOnline && told.eventType != "Offline") return Run(RefreshMembers()), void();
        const auto whose = rec::FromJson<std::map<std::string, std::int64_t>>(told.messageContent);
        const auto id = whose.find("memberId");
        const auto member = id == whose.end()
                                ? Guild().guildMembers.end()
                                : std::ranges::find(Guild().guildMembers, id->second, &GuildMemberInfoDto::memberId);
        if (member == Guild().guildMembers.end()) return;
        member->onlineState = isOnline;
        Refresh();
    }

    // Roles may have changed, the player's own, too; or somebody has sent the player away.
    Task<> RefreshMembers() {
        co_await GuildControl::GetMemberGuildDetail();
        if (!GuildControl::Instance().GuildDetail) co_return GuildControl::CheckRetrunCode(GuildCode::Removed);
        Refresh();
        chatObj.RefreshSpeakers();
        co_await CheckApplications();
    }

    Task<> WatchApplications() {
        constexpr float Pause = 300;
        while (true) {
            co_await CheckApplications();
            co_await engine::RealSeconds(Pause);
        }
    }
    Task<> CheckApplications() {
        if (!IsLeader(GuildControl::MemberRole())) co_return GuildControl::Instance().GuildApplicationDtoList.clear();
        const auto answer = co_await GuildApi::GetApplicationList(GuildControl::Asked<GuildAsk::Own>());
        if (!answer) co_return;
        GuildControl::Instance().GuildApplicationDtoList = *answer;
        FireNow(GuildRedPointEventArgs{});
        Fire(DotsChanged{});
    }

    static Task<> OpenQuests() {
        constexpr float Soon = 0.5f;
        bool known = false;
        {
            const NetWait wait(Soon);
            known = co_await GuildTaskController::GetGuildQuestPanel();
        }
        if (known)
            OpenUIForm(EnumUIForm::GuildQuest);
        else
            ShowTip("No internet connection.Please connect and retry!");
    }

    void Donate() {
        if (Guild().todayDonationCount.value_or(0) >= DonationsADay)
            return ShowTip("You have donated 5 times today, please wait for tomorrow");
        OpenUIForm(EnumUIForm::GuildDonation);
    }

    Task<> EnterRaid() {
        if (!raid_.IsUnlocked()) co_return ShowTip("Guild Level 3 to Unlock Guild Raid");
        const bool answered = co_await GuildControl::GetGuildRaidDetail();
        if (!answered) co_return;
        const GuildRaidDetailDto& raid = *GuildControl::Instance().RaidDetail;
        if (raid.exitGuildsFlag == 1) co_return ShowTip("Can challenge 1 day after changing guild");
        OpenUIForm(EnumUIForm::GuildRaidHome, raid);
    }

    Task<> EnterWar() {
        if (!war_.IsUnlocked())
            co_return ShowTip(Guild().level < 3 ? "Guild Level 3 to Unlock Guild War"
                                                : "This feature is not available yet.");
        const bool goesOn = co_await GuildWarDataManage::GetMyGuildWarInfo();
        if (goesOn) OpenUIForm(EnumUIForm::GuildWarHome);
    }

    // The last one turns off the light.
    Task<> Quit() {
        ShowMenu(false);
        const auto limit =
            co_await Ask(GuildApi::CheckQuitGuild(GuildControl::Asked<GuildAsk::Own>()), GuildControl::CheckRetrunCode);
        if (!limit) co_return;
        const bool leads = GuildControl::MemberRole() == GuildRoleEnum::leader, isLast = Guild().currentMembers <= 1;
        UIDialogPro question{.CallConfirm = [disbands = leads && isLast] { Go(disbands).Start(); },
                             .CallCancel = [] {},
                             .TextConfirm = "Confirm",
                             .TextCancel = "Cancel",
                             .IsConnectionError = false};
        if (leads) {
            question.TextContent =
                isLast ? "Are you sure you want to disband the Guild?" : "Confirm to leave the guild?";
        } else {
            std::string warning =
                Texts::Get("Tip/Are you sure you want to leave? You won't be able to rejoin for #Time#!");
            StringUtility::Replace(warning, "#Time#",
                                   DateTimeUtility::doFormatDateStr(limit->sameGuildJoinLimitTime / 1000));
            question.TextContent = warning;
            question.IsNoPrefix = true;
        }
        OpenUIForm(EnumUIForm::Disconnect, question);
    }
    static Task<> Go(bool disbands) {
        const GuildAsk::Own ask = GuildControl::Asked<GuildAsk::Own>();
        if (disbands) {
            const auto answer = co_await Ask(GuildApi::DisbandGuild(ask), GuildControl::CheckRetrunCode);
            if (!answer) co_return;
        } else {
            const auto answer = co_await Ask(GuildApi::QuitGuild(ask), GuildControl::CheckRetrunCode);
            if (!answer) co_return;
            GuildReports::clan_action(GuildActionEnum::Leave);
        }
        FireNow(LeaveGuildEventArgs{});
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
        const auto away =
            static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) - Data().lastActive / 1000;
        txtOnlineTime.SetText(away > 0 ? DateTimeUtility::doFormatDateStr(away) : "");
    }
};
REGISTER_ITEM(GuildMemberItem);

}  // namespace
}  // namespace kelvrax
