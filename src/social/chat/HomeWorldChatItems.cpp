#include "guild/GuildControl.h"
#include "social/chat/ChatItems.h"
#include "social/chat/HomeWorldChatView.h"
#include "ui/BtnPress.h"

namespace kelvrax {
namespace {

// Others' lines can be held to report them, and who leads a guild may ask them in.
class HomeWorldChatMessageItem final : public ChatMessageItem {
    UI_NODE(Button, btnGuildInvite);

    void OnInit() override {
        ChatMessageItem::OnInit();
        auto& press = rectTextBg.GetOrAdd<BtnPress>();
        press.pressDurationTime = 0.5f;
        press.responseOnceByPress = true;
        press.onPress = [this] { Owner<HomeWorldChatView>().ShowReportBubble(rectTextBg, Data().line); };
        Click(btnGuildInvite, [this] { GuildControl::InviteToGuild(Said().memberId); });
    }
    void OnShow() override {
        ChatMessageItem::OnShow();
        btnGuildInvite.GetNode().SetActive(GuildControl::CanInvite());
    }
};
REGISTER_ITEM(HomeWorldChatMessageItem);

}  // namespace
}  // namespace kelvrax
