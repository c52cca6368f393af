// Where guilds live: the player's own, or the way into one.
#include "data/player/Dots.h"
#include "data/player/MemberInfoUtil.h"
#include "framework/ConfigComponent.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/events/NavigationEvents.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "net/chat/WebSocketClient.h"
#include "social/guild/GuildChat.h"
#include "social/guild/GuildReports.h"
#include "social/guild/join/GuildJoin.h"
#include "social/guild/settings/GuildInfo.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// The page has two faces, chosen by whether GuildControl holds a guild. Joining and leaving reach
// it as events, so the forms that cause them needn't know it.
class HomeGuild final : public Form<> {
    UI_NODE(List<GuildDetailDto>, guildMainView);
    UI_NODE(Node, noGuild);
    UI_NODE(Button, btnCreate);
    UI_NODE(Button, btnJoin);
    UI_NODE(Button, btnOpenRank);
    UI_NODE(Button, btnQuit);

    void OnInit() override {
        // Empty enter data: no existing guild is passed along when one is to be founded.
        Click(btnCreate, [] { OpenUIForm(EnumUIForm::GuildInfo, GuildInfoEnterData{}); });
        Click(btnJoin, &HomeGuild::LookForOne);
        Click(btnOpenRank, [] { return OpenGuildRank(); });
        Click(btnQuit, [] {
            CATransition::Show([] {
                Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene())});
            });
        });
    }
    void OnOpen() override {
        ShowPage();
        // The order matters: the guild is entered first, since clan_action stays silent without a
        // guild id, and the page is drawn last from the new state.
        On<JoinGuildEventArgs>([this](const JoinGuildEventArgs& joined) {
            GuildControl::Enter(joined.GuildDetail);
            GuildReports::clan_action(GuildActionEnum::Enter);
            StartChat();
            ShowPage();
        });
        // LeaveGuild reports the leaving before it fires this event, so no report is made here.
        // The page is redrawn once GuildControl has dealt with the leaving.
        On<LeaveGuildEventArgs>([this](const auto&) {
            GuildControl::Leave();
            WebSocketClient::Instance().SendMessageAsync(ChatProtocol::CreateExitGuildMessage());
            GuildChat::Instance().ClearMessage();
            ShowPage();
        });
        // The page is already drawn from what is known; the server is asked afterwards, without
        // holding up the opening.
        Run(Renew());
    }
    void OnClose() override { GuildChat::Instance().ClearMessage(); }  // nobody listens until the next visit

    // Others have come, gone and given since the game heard of the guild last.
    Task<> Renew() {
        // Awaited first, so that the count of invitations below is read after the renewal.
        co_await GuildControl::Renew();
        if (GuildControl::Instance().PendingInvitationCount > 0) co_await ShowInvitations();
    }

    static void StartChat() {
        // Old messages go before the connection is renewed, so that none of the new ones are
        // cleared with them.
        GuildChat::Instance().ClearMessage();
        ChatWebSocketHelper::RefreshWebSocketConnection();
    }
    void ShowPage() {
        // Exactly one of the two parts is active. The list holds one guild at most; it is cleared
        // each time because Add would put a second one beside the first.
        const auto& guild = GuildControl::Instance().GuildDetail;
        guildMainView.GetNode().SetActive(guild.has_value());
        noGuild.SetActive(!guild);
        guildMainView.Clear();
        if (guild) guildMainView.Add(*guild);
    }
    Task<> LookForOne() {
        const auto found = co_await Ask(GuildApi::GetGuilds(GuildControl::Asked<GuildAsk::Search>()));
        // The guilds found go along as the form's parameter, so it opens with a filled list.
        if (found) OpenUIForm(EnumUIForm::GuildJoin, *found);
    }
    Task<> ShowInvitations() {
        const auto invited = co_await GuildApi::GetGuildInvitations(GuildControl::Asked<GuildAsk::Own>());
        if (!invited) co_return;
        // The list replaces the renewed count: if 3 were pending and 1 is returned, the count
        // becomes 1. The dot is told even when the list is empty, as it may have to go out, but
        // then no form opens.
        GuildControl::Instance().PendingInvitationCount = static_cast<int>(invited->size());
        FireNow(GuildRedPointEventArgs{});
        if (!invited->empty()) OpenUIForm(EnumUIForm::GuildJoinCNS, *invited);
    }
};
REGISTER_FORM(HomeGuild);

}  // namespace
}  // namespace kelvrax
