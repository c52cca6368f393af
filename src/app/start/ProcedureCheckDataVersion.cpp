/*
 * Settles which copy of the player's file this start goes on with, before anything else uses it.
 * Work pulls the cloud's copy, lets Compare or the player choose, and takes that copy over or
 * keeps the local file. Only then does it look for lost entries, compare balances, raise the
 * version and push the result back, since these steps must work on the file that was chosen.
 * Without a file in the cloud the choice and the push fall away, and the rest still runs.
 */
#include "app/start/ProcedureCheckDataVersion.h"

#include "app/start/ProcedureLogin.h"

#include "data/player/AccountDataManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/text/Texts.h"
#include "framework/ServerTimeComponent.h"
#include "net/ExceptionReports.h"
#include "net/archive/ArchiveRestore.h"
#include "net/archive/ServerArchive.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

namespace {

// The file is the newer one from now on, also if it can't be saved there yet.
void GoOnFrom(int version) {
    // Only ever raised: 7 here and 9 there gives 9, while 9 here and 7 there stays 9. Compare goes
    // by this number at the next start.
    if (DBComponent::GetDataVersion() < version) DBComponent::SetDataVersion(version);
}

Task<> TellLoss() {
    return TellPlayer("TIPS", Texts::Get("common.file.shortened"));
}

}  // namespace

REGISTER_PROCEDURE(ProcedureCheckDataVersion);

const char* ProcedureCheckDataVersion::WhyItFailed() const {
    return "Failed to obtain google play game archives,check the network and retry.";
}

// What can't be read doesn't count as missing: the next save would take its place.
Task<> ProcedureCheckDataVersion::Work() {
    ArchiveBackend& backend = ArchiveBackend::Instance();
    ServerArchive::Instance().InitUploadLimit();
    Show(LoadingState::OpenRemoteGameArchives);
    const ArchiveCopy copy = co_await backend.Pull();
    Show(LoadingState::ReadRemoteGameArchives);
    if (copy.file && copy.file->IsSavedByLater()) co_await OfferNewVersion();
    if (copy.file) {
        const bool takesCloud = co_await TakesCloud(copy);
        if (takesCloud)
            co_await TakeFromCloud(*copy.file);
        else if (!copy.isOurs)  // another device has played on, and all that it did is given up
            DBComponent::Transaction([] { MaterialSync::FollowFile(); });
    }
    // Both come after the choice, because TakeFromCloud may have replaced the file that they look
    // at.
    co_await FollowLoss();
    co_await MaterialSync::Instance().CompareBalances();
    if (copy.file) GoOnFrom(copy.file->VersionNo);
    backend.Accept(copy);
    if (copy.file) {
        Show(LoadingState::PushLocalDataToRemoteGameArchives);
        co_await backend.Push();  // now as this device's; if it fails, the next save does it
    }

    // Written last, when it is settled which file is open; TakeFromCloud opens the database anew.
    DBComponent::Together([] {
        AccountDataManager::Change([](MemberAccountDto& account) {
            const auto& user = CurrentUserInfoManager::Instance();
            account.GoogleUserId = user.UserId;
            account.Channel = user.Channel;
            account.MemberId = user.MemberId;
            account.AreaCode = user.AreaCode;
        });
    });
    Change("ProcedureInitPlayerData");
}

// What was paid for goods that are no longer in the player's file comes back.
Task<> ProcedureCheckDataVersion::FollowLoss() {
    // Zero means that nothing is missing; any other value is the point from which FollowFile has
    // to work.
    const std::int64_t since = co_await MaterialSync::FindLoss();
    if (since == 0) co_return;
    engine::Log::Error("The end of the player's file is missing");
    // One transaction for both, so that the file isn't followed without the mark being stored as
    // well.
    DBComponent::Transaction([since] {
        MaterialSync::FollowFile(since);
        RewardUtil::MarkRestored();
    });
    co_await TellLoss();
}

// The order of the checks matters. Without play here the cloud wins, even if it holds no player
// either. A copy that isn't ours, or a local record that can't be read, makes the versions
// worthless, so the player decides. After that 12 here against 12 there keeps the device, and 12
// against 15 takes the cloud, unless no player is in it.
ProcedureCheckDataVersion::Newest ProcedureCheckDataVersion::Compare(const Copies& copies) {
    if (!copies.hasPlayedHere) return Newest::InCloud;
    if (!copies.isOurs || !copies.isReadableHere) return Newest::Unclear;
    if (copies.versionHere >= copies.versionThere) return Newest::OnDevice;
    return copies.hasPlayedThere ? Newest::InCloud : Newest::Unclear;
}

Task<bool> ProcedureCheckDataVersion::TakesCloud(const ArchiveCopy& copy) {
    Show(LoadingState::FetchRemoteGameArchivesData);
    // Looks for raw documents first and decodes second: a record that exists but can't be decoded
    // still counts as played here, so Compare answers Unclear instead of taking the cloud's copy
    // unasked.
    const bool hasPlayedHere = !DBComponent::FindAll2BsonDocument(MemberInfoDto::Stored).empty();
    const bool isReadableHere = !hasPlayedHere || DBComponent::FindOne<MemberInfoDto>();
    if (!isReadableHere) ExceptionReports::Send("DeserializeLocalData", "");
    const Newest newest = Compare({.hasPlayedHere = hasPlayedHere,
                                   .hasPlayedThere = !copy.file->Player().empty(),
                                   .isReadableHere = isReadableHere,
                                   .versionHere = DBComponent::GetDataVersion(),
                                   .versionThere = copy.file->VersionNo,
                                   .isOurs = copy.isOurs});
    if (newest == Newest::InCloud && hasPlayedHere)  // after a crash, or as somebody has put an earlier file back
        co_await TellPlayer("TIPS", Texts::Get("common.file.older"));
    if (newest != Newest::Unclear) co_return newest == Newest::InCloud;
    co_return co_await AskForCloud(copy);
}

Task<bool> ProcedureCheckDataVersion::AskForCloud(const ArchiveCopy& copy) {
    Show(LoadingState::SelectDataVersion);
    const Completion<> chosen;
    // Shared with the dialog's callback, which holds its own copy; false stands for the local
    // file, so that answer only has to set chosen.
    const auto takesCloud = std::make_shared<bool>(false);
    UIArchiveConflictParam question;
    question.getMemberInfoDtos =
        std::make_shared<MemberInfoDto>(DBComponent::FindOne<MemberInfoDto>().value_or(MemberInfoDto()));
    question.getBsonDocument = copy.file->Player();
    // Both are ages in seconds: a copy saved 90,000 ms before the server's present time gives 90.
    // The local age goes by the device's clock, the other by the server's. A savedAt of 0 would
    // give all the time since the clock's zero, so it is shown as 0.
    question.localSeconds = engine::Clock::UtcMilliseconds() / 1000 - ProcedureLogin::FileWritten();
    question.cloudSeconds = (ServerTimeComponent::GetMillisecondTimestamp() - copy.savedAt) / 1000;
    if (copy.savedAt == 0) question.cloudSeconds = 0;
    question.DoLocalAtion = [chosen] { chosen.Set(); };
    // The answer is stored before chosen is set, so whoever finds chosen done reads the right
    // value.
    question.DoCloudAtion = [chosen, takesCloud] {
        *takesCloud = true;
        chosen.Set();
    };
    while (!chosen.Done()) {
        OpenUIForm(EnumUIForm::ArchiveConflict, question);  // closed without an answer it comes again
        co_await engine::Frames();
    }
    co_return *takesCloud;
}

Task<> ProcedureCheckDataVersion::TakeFromCloud(const OriginalGameData& archive) {
    if (!ArchiveRestore::PullGooglePlayGameDataCallback4AccountBelongs(archive)) {
        co_await AskToRetry("Pull data failed,please check the network and retry.");
        AppUtility::RestartApp();
        // Nobody else holds this completion, so the wait has no end. If Work went on from here, it
        // would accept the copy that was not taken and push the local file over it.
        const Completion<> never;
        co_await never;
    }
    // Whatever was read of the file before is forgotten with it.
    DBComponent::Init("kelvrax_" + CurrentUserInfoManager::Instance().MemberNo + ".db");
}

void ProcedureCheckDataVersion::Show(LoadingState state) {
    Loading().AddProgress(0.02f, 0.6f);
    Loading().ShowDes(state);
}

void ProcedureCheckDataVersion::OnLeave() {
    if (engine::UIForm* question = GetUIForm(EnumUIForm::ArchiveConflict)) question->Close("");
    StartProcedure::OnLeave();
    // Show adds a different amount on each path, so the bar is put at 0.6 here, where
    // ProcedureInitPlayerData counts on.
    Loading().SetProgress(0.6f);
}

}  // namespace kelvrax
