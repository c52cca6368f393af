// The channel's accounts: a tap goes on with one of them, or makes another.
#pragma once

#include <functional>

#include "net/channel/ChannelAccounts.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct AccountPanelParam {
    std::function<void(const ChannelAccount&)> Chosen;
    std::function<void()> LogOut;  // none: nobody is signed in, so one has to be chosen
};

class AccountPanel final : public Form<AccountPanelParam> {
public:
    void Choose(const ChannelAccount* known);  // none: a new one

private:
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnNew);
    UI_NODE(Button, btnLogOut);
    UI_NODE(List<ChannelAccount>, accountList);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
};

class AccountItem final : public ItemView<ChannelAccount> {
    UI_NODE(Button, btnChoose);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtId);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
