/*
 * Runs the settings page: two tables describe the switches and graphics levels, and loops bind
 * their buttons and redraw them. OnInit binds the clicks, while OnOpen fills in the texts, draws
 * the stored choices and asks the server for a copy of the player's data. That answer decides
 * whether saving or recovering is offered. Deletion and recovery first ask for consent, then run
 * as static tasks that don't touch the form, and on success end in a dialog whose confirmation
 * closes the app.
 */
#include "home/HomeSetting.h"

#include "analytics/AppMetricaUtility.h"
#include "commerce/QuickPayManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/record/Json.h"
#include "framework/AppUtility.h"
#include "heroes/DataToServiceController.h"
#include "net/archive/ArchiveRestore.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/archive/ServerArchive.h"
#include "ui/NetLoading.h"
#include "ui/OpenUIForm.h"
#include "ui/QualitySettingsManager.h"
#include "ui/SeetingTips.h"
#include "ui/SoundExtension.h"
#include "ui/UIDialog.h"
#include "ui/UITip.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

REGISTER_FORM(HomeSetting, "HomeSetting", "HomeSettingCNS");

namespace {

// One row for each on/off setting. The member pointer lets the same loop read, flip and draw them,
// so a new switch needs only a row here and nodes with those names.
struct Switch {
    const char *button, *off, *on;
    bool GameInfoDto::*stored;
    const char* report;  // empty: the statistics don't hear of it
};
constexpr Switch Switches[] = {
    {"musicCButton", "musicClose", "musicOpen", &GameInfoDto::MusicController, "music"},
    {"soundCButton", "soundClose", "soundOpen", &GameInfoDto::SoundController, "sound"},
    {"combatTexCButton", "combatTexClose", "combatTexOpen", &GameInfoDto::CombatTexController, "combattext"},
    {"dropTipsCButton", "dropTipsClose", "dropTipsOpen", &GameInfoDto::DropTipsTexController, "droptips"},
    {"shakeCButton", "shakeClose", "shakeOpen", &GameInfoDto::ShakeController, ""}};

// A row's place matters as well as its code: InitGraphicsItem uses the stored code as an index
// into Levels.
struct Level {
    const char *button, *mark, *term, *report;
    int code;
};
constexpr Level Levels[] = {
    {"GraphicsLow", "activeLow", "Common/Low", "graphics_low", QualitySettingsManager::CODE_LOW},
    {"GraphicsMedium", "activeMedium", "Common/Medium", "graphics_medium", QualitySettingsManager::CODE_MEDIUM},
    {"GraphicsHigh", "activeHigh", "Common/High", "graphics_high", QualitySettingsManager::CODE_HIGH}};

// All actions go out under the one event "settings" and differ only in the "action" value, such as
// "cloud_save".
void Report(std::string action) {
    AppMetricaUtility::ReportEvent("settings", {{"action", std::move(action)}});
}

// Takes the name of a deployment setting, whose text is the page to open, and not an address
// itself.
void OpenPage(const char* setting) {
    engine::Device::OpenUrl(engine::Deployment::Text(setting));
}

// There is no way on but to start again.
void EndWith(const char* title, const char* content) {
    OpenUIForm(
        EnumUIForm::Disconnect,
        UIDialogPro{
            .CallConfirm = AppUtility::CloseApp, .TextConfirm = "OK", .TextTitle = title, .TextContent = content});
}

}  // namespace

void HomeSetting::OnInit() {
    // Shown in development builds only.
    toolObj.SetActive(engine::Device::DevelopmentBuild());
    BindSwitches();
    BindAccount();
    Click(Bind<Button>("_btnLanguage"), [] {
        OpenUIForm(EnumUIForm::ChooseLanguage);
        Report("change_language");
    });
    Click(Bind<Button>("_btnPolicy"), [] { OpenPage("AgreementPage"); });
    Click(Bind<Button>("_btnTerm"), [] { OpenPage("TermsPage"); });
}

// The click handlers keep references to table rows. That holds because the tables are constants at
// namespace scope and outlive the form.
void HomeSetting::BindSwitches() {
    for (const Switch& one : Switches) {
        Bind<Button>(one.button).AddClick([this, &one] {
            // The new state, worked out from the stored one before it is overwritten. All that
            // follows goes by it.
            const bool on = !(GameInfo::Get().*one.stored);
            GameInfo::Change([&](GameInfoDto& game) { game.*one.stored = on; });
            ShowSwitches();
            // Music switched off is reported as "music_off". The row for shaking has an empty name
            // and is skipped.
            if (*one.report) Report(one.report + std::string(on ? "_on" : "_off"));
            // The music switch answers by starting or stopping the music itself, the other
            // switches with a click sound.
            if (one.stored != &GameInfoDto::MusicController)
                PlaySound(EnumSound::tf_click);
            else if (on)
                SoundExtension::PlayMusic(EnumSound::bgmusic_home);
            else
                SoundExtension::StopMusic();
        });
    }
    Click(Bind<Button>("BtnChooseGraphics"), [this] { GraphicsCont.SetActive(!GraphicsCont.Active()); });
    for (const Level& level : Levels) {
        Click(Bind<Button>(level.button), [this, &level] {
            GraphicsCont.SetActive(false);
            SetGraphics(level.code);
            Report(level.report);
        });
    }
}

void HomeSetting::BindAccount() {
    // Copies what the label shows, which is the user id that OnOpen put there.
    Click(Bind<Button>("copyButton"), [this] { engine::Device::SetClipboardText(_ttId.Text()); });
    Click(Bind<Button>("_btnCloud"), &HomeSetting::OnClickCloud);
    Click(Bind<Button>("recoverButton"), &HomeSetting::DoRecover);
    Click(Bind<Button>("_btnDetele"), &HomeSetting::OnClickDelete);
    // Started without waiting for it, so the page stays usable meanwhile.
    Click(Bind<Button>("restorePurchasesBtn"), [] { CNSController::CheckUnDeliveredOrders().Start(); });
    Click(Bind<Button>("editEmailBtn"), [] { OpenUIForm(EnumUIForm::EditEmail, EditEmailUIOpenParam{"Email", ""}); });
}

void HomeSetting::OnOpen() {
    GraphicsCont.SetActive(false);
    _ttId.SetText(CurrentUserInfoManager::Instance().UserId);
    versionText.SetText(std::string(engine::Device::Version()));
    ShowSwitches();
    InitGraphicsItem(GameInfo::Get().GraphicsController);
    // The id from an earlier opening must not stay in use, so the page goes back to offering a
    // save until CheckForRecover has a new answer.
    remoteArchiveId_.clear();
    cloudContent.SetActive(true);
    recoverContent.SetActive(false);
    Run(CheckForRecover());
}

// Each switch has one node for on and one for off, and exactly one of the two is active. All rows
// are drawn again even if one changed.
void HomeSetting::ShowSwitches() {
    for (const Switch& one : Switches) {
        const bool on = GameInfo::Get().*one.stored;
        Bind<Node>(one.on).SetActive(on);
        Bind<Node>(one.off).SetActive(!on);
    }
}

// Stores the choice, applies it and then moves the mark, so the page shows what was just stored.
void HomeSetting::SetGraphics(int code) {
    GameInfo::Change([code](GameInfoDto& game) { game.GraphicsController = code; });
    QualitySettingsManager::ApplyQualityLevel(code);
    InitGraphicsItem(code);
}

void HomeSetting::InitGraphicsItem(int code) {
    // A stored code outside the table still gets a valid row: 7 shows as the last level, -1 as the
    // first. Only the display is clamped, not the stored value.
    const Level& shown = Levels[std::clamp(code, 0, 2)];
    GraphicsText.SetTerm(shown.term);
    // Rows are compared by address, so exactly one mark is active.
    for (const Level& level : Levels) Bind<Node>(level.mark).SetActive(&level == &shown);
}

// A copy that can be had takes the place of making one.
Task<> HomeSetting::CheckForRecover() {
    const auto answer = co_await GameMetadataApi::GetValidArchiveId();
    // No answer and an empty id are treated alike: the page keeps offering to save.
    if (!answer || answer->empty()) co_return;
    remoteArchiveId_ = *answer;
    cloudContent.SetActive(false);
    recoverContent.SetActive(true);
}

Task<> HomeSetting::OnClickCloud() {
    Report("cloud_save");
    DataToServiceController::ToData();
    // Declared outside the block so that the wait ends before the tip with the result appears.
    bool saved = false;
    {
        const NetWait wait;
        saved = co_await BuiltinDataComponent::Instance().CommitData4Player();
    }
    ShowTip(saved ? "Success" : "Failed", 2);
}

void HomeSetting::OnClickDelete() {
    Report("delete_account");
    OpenUIForm(EnumUIForm::SeetingTips,
               SeetingTipsPro{.CallConfirm = [] { DeleteMember().Start(); },
                              .TextTitle = "Delete",
                              .TextContent = "Once deleted, all gameplay records up to this point will be lost and "
                                             "cannot be recovered.Do you want to proceed?"});
}

Task<> HomeSetting::DeleteMember() {
    const bool gone = co_await DataToServiceController::DeleteAccount();
    // The second deletion is tried only after the server has confirmed the first.
    if (!gone) co_return;
    AppUtility::StopAllTask(false);
    if (BuiltinDataComponent::DeleteData4Player())
        EndWith("Delete Account", "Account deleted.Closing the app");
    else
        ShowTip("Delete Account Failed,Please Check Net And Retry.");
}

Task<> HomeSetting::DoRecover() {
    // The id is copied into the dialog's callback, so a later opening that clears remoteArchiveId_
    // can't change which copy the player agreed to.
    OpenUIForm(EnumUIForm::SeetingTips,
               SeetingTipsPro{.CallConfirm = [id = remoteArchiveId_] { Recover(id).Start(); },
                              .TextTitle = "Recover",
                              .TextContent = "Once recovered, all local records up to this point will be lost and "
                                             "cannot be recovered. Do you want to proceed?"});
    co_return;
}

// The id is taken by value because the task goes on after its caller has returned. Download and
// parsing come before the local transaction, so a copy that can't be fetched or read leaves the
// local records as they were.
Task<> HomeSetting::Recover(std::string archiveId) {
    // Lives until the task returns, on each way out.
    const NetWait wait;
    // The log gets the reason, the player only a general message.
    const auto failed = [](const char* why) {
        engine::Log::Error("Recover is ended! {}", why);
        OpenUIForm(EnumUIForm::UITipsLong, UITipPro{"Recover failed.", 3, true});
    };
    const auto copy = co_await ServerArchive::PullAndDecrypt(archiveId);
    if (!copy || copy->Archive.empty()) co_return failed("Pull remote archive failed.");
    OriginalGameData file;
    try {
        file.Collations = rec::FromJson<OriginalGameData::Documents>(copy->Archive);
        const auto version = copy->ExtInfo.find("version");
        // A copy without a version entry keeps the number that file started with.
        if (version != copy->ExtInfo.end()) rec::SetText(rec::TypeOf<std::int32_t>(), &file.VersionNo, version->second);
    } catch (const std::exception& error) {
        co_return failed(error.what());
    }
    // One above both sides, so the restored data is newer than either: copy 12 and local 15 give
    // 16.
    const int next = std::max(file.VersionNo, DBComponent::GetDataVersion()) + 1;
    if (!ArchiveRestore::PullGooglePlayGameDataCallback4Trans(file, next, archiveId))
        co_return failed("DB transaction execute failed.");
    GameMetadataApi::SetRecoverSuccess.Send({archiveId, CurrentUserInfoManager::Instance().MemberId});
    AppUtility::StopAllTask(true);
    // Sends the restored state up again. The local transaction is already done by now, and a
    // failure here doesn't undo it.
    const bool saved = co_await BuiltinDataComponent::Instance().CommitData4Player();
    if (!saved) co_return failed("Push to cloud failed.");
    EndWith("Recover Account", "Account recovered. Please close the app");
}

}  // namespace kelvrax
