#include "net/channel/AccountPanel.h"

#include "net/channel/LostPlayers.h"

namespace kelvrax {

REGISTER_FORM(AccountPanel);
REGISTER_ITEM(AccountItem);

void AccountPanel::OnInit() {
    Click(btnNew, [this] { Choose(ChannelAccounts::Create()); });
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

void AccountPanel::Choose(const ChannelAccount& account) {
    const auto chosen = Param().Chosen;
    const ChannelAccount copy = account;  // of a row that goes with the panel
    Close();
    ChannelAccounts::Add(copy);  // one that was lost
    chosen(copy);
}

void AccountItem::OnInit() {
    Click(btnChoose, [this] { Owner<AccountPanel>().Choose(Data()); });
}

void AccountItem::OnShow() {
    txtName.SetPlain(Data().userName);
    txtId.GetNode().SetActive(!Data().memberNo.empty());
    txtId.SetTerm("channel.id", Data().memberNo);
}

}  // namespace kelvrax
