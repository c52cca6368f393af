/*
 * Runs the whole login on a device: consent, the channel's accounts, the sign-in at the server and
 * the change from one account to another. BeginLoginFlow starts it, and its end arrives as a
 * LoginEventArgs that Desktop keeps in signedIn until NextMember takes it. PrepareForRelogin has
 * to come before the flow is begun again by hand. The save folder stands for the device: a new
 * folder is a new device, and going back to the old one is a restart there.
 */
#include "net/login/QuickEventHandle.h"

#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "framework/AppUtility.h"
#include "net/channel/AccountPanel.h"
#include "net/channel/DesktopChannel.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

QuickEventHandle& Login() {
    return QuickEventHandle::Instance();
}

// Stands in for a procedure from which the player can go back to the login. A change of account
// gets there through ToLogin, which begins the flow anew.
struct LoginTestHome : engine::Procedure, IProcedureLoginBase {
    void ToLogin() override {
        Procedure::Change("LoginTestHome");
        Login().BeginLoginFlow();
    }
};
REGISTER_PROCEDURE(LoginTestHome);

// A device whose player has agreed to the terms, unless a test says otherwise.
struct Desktop {
    Desktop() {
        LoadGameTables();
        engine::SaveFolder::Set(folder.Path());
        engine::Preferences::Set("qs_privacy_agreed", 1);
        engine::Procedure::Change("LoginTestHome");
    }
    // Runs before the members are destroyed, so the server and the folder are still there while
    // forms and login are put away.
    ~Desktop() {
        engine::UIForms::CloseAll();
        engine::Procedure::Leave();
        Login().PrepareForRelogin();
    }

    void Tap(engine::RowId form, std::string_view button) const {
        CHECK(HttpPeer::WaitFor([&] { return HasUIForm(form); }));
        // CHECK goes on after a failure, so the form is looked for again before it is used.
        if (HasUIForm(form)) Markup::Find(GetUIForm(form)->GetNode(), button)->Get<Button>()->Click();
    }
    static void ChooseAccount(std::size_t row) {
        // Rows follow the order of ChannelAccounts::All, with the account used last in front.
        const auto rows = GetUIForm(EnumUIForm::AccountPanel)->Find<List<ChannelAccount>>("accountList")->Views();
        REQUIRE(rows.size() == 2);
        rows[row]->Find<Button>("btnChoose")->Click();
    }
    // Tells the channel who plays, as the login procedure does.
    std::string NextMember() {
        CHECK(HttpPeer::WaitFor([this] { return !signedIn.empty(); }));
        DesktopChannel::Report({.gameRoleID = signedIn});
        // Empties signedIn as it hands it out; otherwise the next wait would be content with the
        // old login.
        return std::exchange(signedIn, "");
    }
    std::string SignIn() {
        Login().BeginLoginFlow();
        return NextMember();
    }

    TemporaryFolder folder;
    TestServer server;
    std::string signedIn;
    const engine::Subscription listening = engine::Events::Subscribe<LoginEventArgs>(
        [this](const LoginEventArgs& login) { signedIn = login.loginParam->MemberNo; });
};

}  // namespace

TEST_CASE("players agree once, and come back as who they were on this device") {
    Desktop first;
    // Takes back the consent that Desktop has given, so the form has to appear.
    engine::Preferences::Delete("qs_privacy_agreed");
    // Two callers wait for the same answer, and a single tap must satisfy both.
    const auto agreed = Login().EnsurePrivacyAsync(), asked = Login().EnsurePrivacyAsync();
    Login().BeginLoginFlow();
    first.Tap(EnumUIForm::PrivacyConsent, "_btnConfirm");
    const std::string member = first.NextMember();
    CHECK((agreed.Done() && asked.Done()));
    const auto& user = CurrentUserInfoManager::Instance();
    CHECK(user.MemberNo == member);
    CHECK(user.Channel == "50197");
    CHECK_FALSE(user.AccessToken.empty());

    CHECK(GetData<DataTower>().GetServerType() == 2);
    // Forgets the login but not the device, so the consent still holds and the same member comes
    // back.
    Login().PrepareForRelogin();
    engine::Session::End();
    CHECK(GetData<DataTower>().GetServerType() == 1);
    CHECK(Login().EnsurePrivacyAsync().Done());
    CHECK(first.SignIn() == member);
    CHECK_FALSE(HasUIForm(EnumUIForm::PrivacyConsent));

    const TemporaryFolder another;
    engine::SaveFolder::Set(another.Path());
    // Given anew for this folder, so that the flow doesn't stop at the consent form.
    engine::Preferences::Set("qs_privacy_agreed", 1);
    Login().PrepareForRelogin();
    CHECK(first.SignIn() != member);
}

TEST_CASE("a player who goes on with another account is logged out first, and can come back") {
    Desktop desktop;
    const std::string first = desktop.SignIn();
    DesktopChannel::ShowAccounts();
    desktop.Tap(EnumUIForm::AccountPanel, "btnNew");
    // The member's number falls to zero between the two logins, which shows that the first player
    // was logged out before the second came.
    CHECK(HttpPeer::WaitFor([] { return !CurrentUserInfoManager::Instance().MemberId; }));
    const std::string second = desktop.NextMember();
    CHECK(second != first);
    CHECK(ChannelAccounts::All().front().memberNo == second);

    DesktopChannel::ShowAccounts();
    desktop.Tap(EnumUIForm::AccountPanel, "btnLogOut");
    CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::AccountPanel); }));
    // The second account was used last and is in row 0, so the first one is in row 1.
    Desktop::ChooseAccount(1);
    CHECK(desktop.NextMember() == first);
}

TEST_CASE("whoever has logged out chooses at the next start on this device, too") {
    Desktop desktop;
    desktop.SignIn();
    DesktopChannel::ShowAccounts();
    desktop.Tap(EnumUIForm::AccountPanel, "btnLogOut");
    CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::AccountPanel); }));
    // Writes the preferences out before the folder changes, so that the logout is still known when
    // this folder is started again.
    engine::Preferences::Save();
    // Does what a new start of the game on that device would do, with the consent already given.
    const auto startIn = [](const TemporaryFolder& folder) {
        engine::UIForms::CloseAll();
        engine::SaveFolder::Set(folder.Path());
        engine::Preferences::Set("qs_privacy_agreed", 1);
        Login().PrepareForRelogin();
        Login().BeginLoginFlow();
    };
    const TemporaryFolder another;
    startIn(another);
    desktop.NextMember();
    // The logout belongs to the other folder, so here the player goes straight in.
    CHECK_FALSE(HasUIForm(EnumUIForm::AccountPanel));
    startIn(desktop.folder);
    CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::AccountPanel); }));
}

TEST_CASE("a player whose other account can't log in goes back to the one before") {
    Desktop desktop;
    const std::string first = desktop.SignIn(), server = Requests::BaseUrl();
    // Answers whatever is asked with an error, so the new account can't log in.
    const HttpPeer refusing([&](const std::string&) { return HttpPeer::Ok(R"({"code":500,"msg":"busy"})"); });
    Requests::SetBaseUrl(refusing.Url());
    DesktopChannel::ShowAccounts();
    desktop.Tap(EnumUIForm::AccountPanel, "btnNew");
    CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::Disconnect); }));
    Requests::SetBaseUrl(server);
    DesktopChannel::ShowAccounts();
    // Row 0 is still the first account: one that has failed to log in doesn't move to the front.
    Desktop::ChooseAccount(0);
    CHECK(desktop.NextMember() == first);
}

TEST_CASE("where the player can't leave, another account changes nothing") {
    Desktop desktop;
    const std::string member = desktop.SignIn();
    // Without a current procedure there is nothing that could lead back to the login.
    engine::Procedure::Leave();
    DesktopChannel::ShowAccounts();
    desktop.Tap(EnumUIForm::AccountPanel, "btnNew");
    // Nothing should happen, so there is no event to wait for; the traffic is left to settle
    // before the checks.
    HttpPeer::Settle();
    CHECK(CurrentUserInfoManager::Instance().MemberNo == member);
    CHECK(desktop.signedIn.empty());
    CHECK(ChannelAccounts::All().front().memberNo == member);
}

TEST_CASE("a login that fails can be tried again, unless the account is closed; no password is logged") {
    Desktop desktop;
    std::string log;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { log += line; });
    const std::string server = Requests::BaseUrl();
    std::string answer = HttpPeer::Ok(R"({"code":500,"msg":"busy"})");
    // Reads the answer anew at each request, so the loop below can change it between two attempts.
    const HttpPeer refusing([&](const std::string&) { return answer; });
    Requests::SetBaseUrl(refusing.Url());
    Login().BeginLoginFlow();
    // The first form comes from the 500, and confirming it tries again and meets an empty answer.
    // The second form comes from that, and the try after it meets the 518.
    for (const std::string& next : {std::string(), HttpPeer::Ok(R"({"code":518})")}) {
        CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::Disconnect); }));
        answer = next;
        desktop.Tap(EnumUIForm::Disconnect, "_btnConfirm");
    }
    CHECK(HttpPeer::WaitFor([] { return HasUIForm(EnumUIForm::Disconnect); }));
    const std::string said = GetUIForm(EnumUIForm::Disconnect)->Find<Label>("_textBtnConfirm")->Term();
    // After the 518 the button only says OK, since another try would be of no use.
    CHECK(said == "Popup/OK");

    engine::UIForms::CloseAll();
    Requests::SetBaseUrl(server);
    Login().PrepareForRelogin();
    desktop.SignIn();
    // The uid does appear, which proves that the login was logged at all; without that, the two
    // checks for the secrets would mean little.
    CHECK(log.find(ChannelAccounts::All().front().uid) != log.npos);
    CHECK(log.find(ChannelAccounts::All().front().token) == log.npos);
    CHECK(log.find(CurrentUserInfoManager::Instance().AccessToken) == log.npos);
}

TEST_CASE("while the disk takes no new account, the panel stays and says why") {
    Desktop desktop;
    desktop.SignIn();
    DesktopChannel::ShowAccounts();
    // A folder of this name keeps a file from being written there, so the new account can't be
    // saved.
    const std::filesystem::path inTheWay = desktop.folder.Path() / "accounts.new";
    std::filesystem::create_directory(inTheWay);
    desktop.Tap(EnumUIForm::AccountPanel, "btnNew");
    CHECK(HasUIForm(EnumUIForm::AccountPanel));
    CHECK(HasUIForm(EnumUIForm::UITip));
    std::filesystem::remove(inTheWay);
    // The same panel works once the way is free, so the failure has left nothing behind that
    // blocks it.
    desktop.Tap(EnumUIForm::AccountPanel, "btnNew");
    CHECK_FALSE(HasUIForm(EnumUIForm::AccountPanel));
}
