/*
 * Deletes the account, or puts a copy from the server in place of the local records. Recover pulls
 * the copy, asks the player and hands it to Replace, which parses it, compares versions, waits for
 * the materials, writes the database and then pushes to the cloud. Failures up to the write leave
 * early; a failed push is only logged. Success on both ways ends in EndGame, which closes the app.
 */
#include "home/settings/AccountActions.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/materials/MaterialSync.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/record/Json.h"
#include "framework/AppUtility.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/DateTimeUtility.h"
#include "net/archive/ArchiveRestore.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/archive/DataToServiceController.h"
#include "net/archive/ServerArchive.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// What the game still has in memory is no longer true.
Task<> EndGame(std::string title, std::string content) {
    // Comes before the dialog, so that these tasks don't go on with the old data while the player
    // reads.
    AppUtility::StopAllTask(true);
    co_await TellPlayer(std::move(title), std::move(content));
    AppUtility::CloseApp();
}

void RecoverFailed(std::string_view why) {
    engine::Log::Error("Recover is ended! {}", why);
    OpenUIForm(EnumUIForm::UITipsLong, UITipPro{"Recover failed.", 3, true});
}

// 0 stands for a missing name and, because of atoll, for text that doesn't begin with a number.
// Callers can't tell either from a real 0.
std::int64_t NumberIn(const GameEncryptData& copy, const std::string& name) {
    const auto number = copy.ExtInfo.find(name);
    return number == copy.ExtInfo.end() ? 0 : std::atoll(number->second.c_str());
}

// On a line of its own. Copies of earlier versions don't say when they were made.
std::string AgeOf(const GameEncryptData& copy) {
    const std::int64_t time = NumberIn(copy, "time");
    if (time == 0) return "";
    // The difference is in milliseconds and is handed on in seconds: a copy made 7,200,000 ms ago
    // goes in as 7200.
    const std::string age = DateTimeUtility::doFormatDateStr((engine::Clock::UtcMilliseconds() - time) / 1000, false);
    return "\n" + Texts::Fill(Texts::Get("common.save.age"), std::array{age});
}

// Apart from Recover so that the wait ends with this call; otherwise it would still be held while
// the question is asked.
Task<std::optional<GameEncryptData>> Pull(std::string archiveId) {
    const NetWait wait;
    const auto copy = co_await ServerArchive::PullAndDecrypt(archiveId);
    co_return copy;
}

Task<> Replace(GameEncryptData copy) {
    const NetWait wait;
    OriginalGameData file;
    file.VersionNo = static_cast<int>(NumberIn(copy, "version"));
    file.Time = NumberIn(copy, "time");
    // Parsing comes before any write, so a copy that can't be read leaves the local records as
    // they are.
    try {
        file.Collations = rec::FromJson<OriginalGameData::Documents>(copy.Archive);
    } catch (const std::exception& error) {
        RecoverFailed(error.what());
        co_return;
    }
    if (file.IsSavedByLater()) co_return ShowTip("Your client version is outdated. Please update to continue.");
    while (MaterialSync::Instance().IsSynchronizing()) co_await engine::Frames();  // what comes late would count twice
    // One above both sides: a copy at 12 and a local version of 15 give 16.
    const int version = std::max(file.VersionNo, DBComponent::GetDataVersion()) + 1;
    if (!ArchiveRestore::PullGooglePlayGameDataCallback4Trans(file, version, copy.ArchiveId)) {
        RecoverFailed("DB transaction execute failed.");
        co_return;
    }
    engine::Log::Info("Recover success to version: {}", file.VersionNo);
    co_await MaterialSync::Instance().CatchUp();  // else the next start does
    GameMetadataApi::SetRecoverSuccess.Send({copy.ArchiveId, CurrentUserInfoManager::Instance().MemberId});
    const bool saved = co_await BuiltinDataComponent::Instance().CommitData4Player();
    if (!saved) engine::Log::Error("Recover is ended! Push to cloud failed.");  // the next start saves it
    // Started, not awaited: Replace returns and lets go of its wait while the dialog is still
    // open.
    EndGame("Recover Account", "Account recovered. Please close the app").Start();
}

}  // namespace

Task<> AccountActions::Delete() {
    const NetWait wait;
    // The server goes first. Where that fails, the method ends here and the local data stay.
    const bool deleted = co_await DataToServiceController::DeleteAccount();
    if (!deleted) co_return;
    const auto member = std::to_string(CurrentUserInfoManager::Instance().MemberId);
    DataToServiceController::ExceptionReport("DeleteDataByPlayer", "memberId:" + member);
    if (BuiltinDataComponent::DeleteData4Player())
        EndGame("Delete Account", "Account deleted.Closing the app").Start();
    else
        ShowTip("Delete Account Failed,Please Check Net And Retry.");
}

Task<> AccountActions::Recover(std::string archiveId) {
    const auto copy = co_await Pull(archiveId);
    if (!copy || copy->Archive.empty()) {
        RecoverFailed("Pull remote archive failed.");
        co_return;
    }
    const std::string question = Texts::Get(
        "Popup/Once recovered, all local records up to this point will be lost and cannot be recovered. Do "
        "you want to proceed?");
    const bool sure = co_await AskPlayer("Recover", question + AgeOf(*copy), "OK", "Cancel", EnumUIForm::SeetingTips);
    if (sure) co_await Replace(*copy);
}

}  // namespace kelvrax
