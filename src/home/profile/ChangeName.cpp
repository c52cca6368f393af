// Where the player takes another name. The first one is free.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/rewards/Grant.h"
#include "engine/base/TextParts.h"
#include "engine/ui/TextInput.h"
#include "framework/events/LoginEvents.h"
#include "home/profile/ProfileReports.h"
#include "net/MemberInfoApi.h"
#include "net/archive/DataToServiceController.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/dialogs/TellMissing.h"

namespace kelvrax {
namespace {

constexpr int NamePrice = 300;  // gems

// Turns the refusal code of the name check into a tip. A code that is none of the three known ones
// is treated as a missing answer.
void TellNameRefused(int code) {
    if (code == MemberInfoApi::NameIsEmpty) return ShowTip("Please enter your name");
    if (code == MemberInfoApi::NameExists) return ShowTip("Nickname already exists.");
    if (code != MemberInfoApi::NameIsForbidden) return ShowNoAnswer();
    ShowTip("昵称存在敏感词，请修改昵称!");
}

// A new name passes the checks made here first, then the one of the server, and only then is it
// paid for and stored. Each step that fails ends OnSubmit with nothing changed.
class ChangeName final : public Form<> {
    UI_NODE(engine::TextInput, Name);
    UI_NODE(Button, _btnSubmit);
    UI_NODE(Button, _btnSubmitGray);

    void OnInit() override {
        Click(_btnSubmit, &ChangeName::OnSubmit);
        // The gray button submits as well, so a player who can't pay is told so instead of getting
        // no reaction.
        Click(_btnSubmitGray, &ChangeName::OnSubmit);
    }
    void OnOpen() override {
        Name.Set(MemberInfo::Get().Name);
        _btnSubmitGray.GetNode().SetActive(!IsAffordable());
        ReportProfile("open");
    }

    static bool IsFree() { return GameInfo::Get().IsFirstChangeName; }
    static bool IsAffordable() { return IsFree() || Wallet::Covers(EnumMaterial::gem, NamePrice); }

    Task<> OnSubmit() {
        // Trimmed first, so that a name of blanks counts as empty and blanks at the ends don't
        // make a new name.
        const std::string name(engine::Trimmed(Name.Text()));
        if (name.empty()) co_return ShowTip("Please enter your name");
        // The same name closes the form without asking the server or taking gems.
        if (name == MemberInfo::Get().Name) co_return Close();
        if (!IsAffordable()) co_return ShowTip("Not Enough Gems");
        const UserNameAsk ask{CurrentUserInfoManager::Instance().Channel, name};
        const auto answer = co_await Ask(MemberInfoApi::CheckUserName(ask), TellNameRefused);
        if (!answer) co_return;
        // A free change still goes through Wallet::Pay, with a price of 0, so both cases share one
        // path.
        const int price = IsFree() ? 0 : NamePrice;
        const AppMetricaDataDto from{"change", "avatar_window", "avator", "change_name", "material"};
        Payment paid = co_await Wallet::Pay(EnumMaterial::gem, price, from);
        if (!paid) co_return TellUnpaid(paid);
        // The name and the end of the free change are written together once the payment has
        // succeeded. From then on IsFree is false and a change costs 300.
        paid.Use([&name] {
            MemberInfo::Change([&name](MemberInfoDto& me) { me.Name = name; });
            GameInfo::Change([](GameInfoDto& game) { game.IsFirstChangeName = false; });
        });
        ReportProfile("change");
        // An open HomeProfile listens for this and writes the name anew.
        Fire(ChangeNameEventArgs{name});
        DataToServiceController::ToData();  // the rankings take it from there
        ShowTip("Changed Successfully!");
        Close();
    }
};
REGISTER_FORM(ChangeName);

}  // namespace
}  // namespace kelvrax
