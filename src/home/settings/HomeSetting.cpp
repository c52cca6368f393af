/*
 * Adds the language, the account and the links to what SettingsForm already does. OnInit ties the
 * buttons to their actions once; OnOpen fills in the texts and starts the search for a copy on the
 * server. FindCopy, SaveToCloud and the recover button share copy_: a found id shows the button,
 * and saving searches again. Deleting and recovering are left to AccountActions, which asks by
 * itself only before recovering, so AskToDelete asks here.
 */
#include "home/settings/HomeSetting.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Deployment.h"
#include "engine/device/Device.h"
#include "home/AnnouncementController.h"
#include "home/settings/AccountActions.h"
#include "home/settings/ChooseLanguage.h"
#include "net/GameMetadataApi.h"
#include "net/TestWhiteUserApi.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/archive/DataToServiceController.h"
#include "store/QuickPayManager.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
REGISTER_FORM(HomeSetting);

void HomeSetting::OnInit() {
    SettingsForm::OnInit();
    Click(_btnLanguage, [] {
        Report("change_language");
        OpenUIForm(EnumUIForm::ChooseLanguage);
    });
    Click(copyButton, [this] {
        engine::Device::SetClipboardText(_ttId.Text());
        ShowTip("Copied", 2);
    });
    Click(_btnCloud, &HomeSetting::SaveToCloud);
    LinkTo("_btnPolicy", "AgreementPage");
    LinkTo("_btnTerm", "TermsPage");
    // copy_ is read at the tap, so it is the id that FindCopy found last.
    Click(recoverButton, [this] { return AccountActions::Recover(copy_); });
    Click(_btnDetele, [] { AskToDelete().Start(); });
    Click(Bind<Button>("editEmailBtn"), [] { OpenUIForm(EnumUIForm::EditEmail, EditEmailUIOpenParam{"Email", ""}); });
    Click(Bind<Button>("restorePurchasesBtn"), [] { return CNSController::RestorePurchases(); });
    Bind<Node>("toolObj").SetActive(engine::Device::DevelopmentBuild());
    Click(Bind<Button>("btnForDebug"), [] { OpenUIForm(EnumUIForm::DebugTest); });
    Click(Bind<Button>("btnForSkill"), [] { OpenUIForm(EnumUIForm::SlimeSkillTest); });
    Click(Bind<Button>("btnForWhiteUser"), [] { return OpenForTesters(); });
}

Task<> HomeSetting::OpenForTesters() {
    const TestWhiteUserApi::Who who{CurrentUserInfoManager::Instance().Channel};
    // No answer and a refusal look the same to the player: both end in "Failed".
    const auto allowed = co_await Ask(TestWhiteUserApi::CanTest(who));
    if (allowed && *allowed == TestWhiteUserApi::Allowed)
        OpenUIForm(EnumUIForm::DebuggerForWhiteUser);
    else
        ShowTip("Failed");
}

// The address is read once, when OnInit runs, and the button keeps its own copy. Where the
// deployment has none for the page, the button is hidden.
void HomeSetting::LinkTo(const char* button, const char* page) {
    const std::string url = engine::Deployment::Text(page);
    Bind<Node>(button).SetActive(!url.empty());
    Click(Bind<Button>(button), [url] { engine::Device::OpenUrl(url); });
}

void HomeSetting::OnOpen() {
    SettingsForm::OnOpen();
    _ttId.SetText(CurrentUserInfoManager::Instance().UserId);
    versionText.SetText("v" + std::string(engine::Device::Version()));
    txtLanguage.SetText(std::string(ChooseLanguage::NameOf(Texts::Language())));
    // Covers a change made while this form stays open, as by ChooseLanguage, when OnOpen doesn't
    // run again.
    On<engine::LanguageChanged>([this](const engine::LanguageChanged& now) {
        txtLanguage.SetText(std::string(ChooseLanguage::NameOf(now.language)));
    });
    // Hidden until FindCopy answers, so that a button left from an earlier opening can't offer an
    // old copy_.
    recoverButton.GetNode().SetActive(false);
    Run(FindCopy());
    Run(AnnouncementController::ShowUnread());
}

Task<> HomeSetting::FindCopy() {
    const auto copy = co_await GameMetadataApi::GetValidArchiveId();
    // A failed request and an empty id both leave copy_ empty, so the button then goes away.
    copy_ = copy ? *copy : "";
    recoverButton.GetNode().SetActive(!copy_.empty());
}

Task<> HomeSetting::AskToDelete() {
    Report("delete_account");
    const bool sure = co_await AskPlayer(
        "Delete",
        "Once deleted, all gameplay records up to this point will be lost and cannot be recovered.Do you want to "
        "proceed?",
        "OK", "Cancel", EnumUIForm::SeetingTips);
    if (sure) co_await AccountActions::Delete();
}

Task<> HomeSetting::SaveToCloud() {
    Report("cloud_save");
    // Held to the end of the method, so it covers the search in FindCopy too.
    const NetWait wait;
    const bool saved = co_await BuiltinDataComponent::Instance().CommitData4Player();
    ShowTip(saved ? "Success" : "Failed", 2);
    DataToServiceController::ToData();
    co_await FindCopy();  // the first one can be recovered from now on
}

}  // namespace kelvrax
