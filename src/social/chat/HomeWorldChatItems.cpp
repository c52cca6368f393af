#include "social/chat/ChatItems.h"
#include "social/chat/HomeWorldChatView.h"
#include "social/guild/GuildControl.h"
#include "ui/BtnPress.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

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
        Click(btnGuildInvite, &HomeWorldChatMessageItem::AskToInvite);
    }
    void OnShow() override {
        ChatMessageItem::OnShow();
        btnGuildInvite.GetNode().SetActive(GuildControl::CanInvite());
    }
    void AskToInvite() {
        const std::int64_t member = Said().memberId;
        OpenUIForm(EnumUIForm::Disconnect,
                   UIDialogPro{.CallConfirm = [member] { GuildControl::InviteToGuild(member).Start(); },
                               .CallCancel = [] {},
                               .TextConfirm = "Confirm",
                               .TextCancel = "Cancel",
                               .TextContent = "您确定要邀请该玩家加入公会吗？",
                               .IsConnectionError = false});
    }
};
REGISTER_ITEM(HomeWorldChatMessageItem, "HomeWorldChatMessageLeft");

}  // namespace
}  // namespace kelvrax
