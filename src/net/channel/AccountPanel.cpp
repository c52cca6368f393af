#include "net/channel/AccountPanel.h"

#include "engine/base/Log.h"
#include "net/channel/LostPlayers.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

REGISTER_FORM(AccountPanel);
REGISTER_ITEM(AccountItem);

void AccountPanel::OnInit() {
    Click(btnNew, [this] { Choose(nullptr); });
    Click(btnLogOut, [this] {
        const auto logOut = Param().LogOut;
        Close();
        logOut();
    });
}

void AccountPanel::OnOpen() {
    std::vector<ChannelAccount> accounts = ChannelAccounts::All();
    std::ranges::move(LostPlayers::Find(), std::back_inserter(accounts));
    accountList.Show(accounts);
    btnClose.GetNode().SetActive(Param().LogOut != nullptr);
    btnLogOut.GetNode().SetActive(Param().LogOut != nullptr);
}

void AccountPanel::OnCloseClick() {
    if (Param().LogOut) Close();
}

void AccountPanel::Choose(const ChannelAccount* known) {
    ChannelAccount account;
    try {
        account = known ? *known : ChannelAccounts::Create();
        ChannelAccounts::Add(account);  // one that was lost
    } catch (const std::exception& error) {
        engine::Log::Exception("The account can't be stored", error);
        return ShowTip("common.file.trouble");
    }
    const auto chosen = Param().Chosen;
    Close();
    chosen(account);
}

void AccountItem::OnInit() {
    Click(btnChoose, [this] { Owner<AccountPanel>().Choose(&Data()); });
}

void AccountItem::OnShow() {
    txtName.SetPlain(Data().userName);
    txtId.GetNode().SetActive(!Data().memberNo.empty());
    txtId.SetTerm("channel.id", Data().memberNo);
}

}  // namespace kelvrax
