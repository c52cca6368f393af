#include "app/start/ProcedureCheckDataVersion.h"

#include "data/player/AccountDataManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "engine/device/Device.h"
#include "engine/motion/Background.h"
#include "net/archive/ArchiveRestore.h"
#include "net/archive/QCloudController.h"
#include "net/archive/ServerArchive.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureCheckDataVersion);

const char* ProcedureCheckDataVersion::WhyItFailed() const {
    return "Failed to obtain google play game archives,check the network and retry.";
}

// What can't be read doesn't count as missing: the next save would take its place.
Task<> ProcedureCheckDataVersion::Work() {
    auto& cloud = QCloudController::Instance();
    ServerArchive::Instance().InitUploadLimit();
    Show(LoadingState::OpenRemoteGameArchives);
    const bool ready = co_await cloud.RefreshTempCredential();
    if (!ready) throw std::runtime_error("The cloud gives no credential");
    Show(LoadingState::ReadRemoteGameArchives);
    const auto copy = co_await cloud.PullData();
    if (!copy) throw std::runtime_error("The cloud gives no answer");
    if (copy->bytes)
        co_await Settle(*copy);
    else
        QCloudController::SetKnownCopy(0);

    AccountDataManager::Change([](MemberAccountDto& account) {
        const auto& user = CurrentUserInfoManager::Instance();
        account.GoogleUserId = user.UserId;
        account.Channel = user.Channel;
        account.MemberId = user.MemberId;
        account.AreaCode = user.AreaCode;
    });
    Change("ProcedureInitPlayerData");
}

ProcedureCheckDataVersion::Newest ProcedureCheckDataVersion::Compare(const Copies& copies) {
    if (!copies.hasPlayedHere) return Newest::InCloud;
    if (!copies.isOurs) return Newest::Unclear;
    return copies.versionHere >= copies.versionThere ? Newest::OnDevice : Newest::InCloud;
}

Task<> ProcedureCheckDataVersion::Settle(const CloudCopy& copy) {
    Show(LoadingState::FetchRemoteGameArchivesData);
    const auto read = [bytes = *copy.bytes] { return AssembleDataUtil::ReadSaveData(bytes); };
    const OriginalGameData archive = co_await engine::InBackground(read);
    const Newest newest = Compare({.hasPlayedHere = DBComponent::FindOne<MemberInfoDto>().has_value(),
                                   .versionHere = DBComponent::GetDataVersion(),
                                   .versionThere = archive.VersionNo,
                                   .isOurs = copy.number == QCloudController::KnownCopy() ||
                                             archive.DeviceUniqueIdentifier == engine::Device::UniqueId()});
    bool takesCloud = newest == Newest::InCloud;
    if (newest == Newest::Unclear) takesCloud = co_await AskForCloud(archive);
    if (takesCloud) co_await TakeFromCloud(archive);
    QCloudController::SetKnownCopy(copy.number);
    if (takesCloud) co_return;
    Show(LoadingState::PushLocalDataToRemoteGameArchives);
    co_await QCloudController::Instance().CommitData();  // if it fails, the next save does it
}

Task<bool> ProcedureCheckDataVersion::AskForCloud(const OriginalGameData& archive) {
    Show(LoadingState::SelectDataVersion);
    const Completion<> chosen;
    const auto takesCloud = std::make_shared<bool>(false);
    UIArchiveConflictParam question;
    question.getMemberInfoDtos = std::make_shared<MemberInfoDto>(*DBComponent::FindOne<MemberInfoDto>());
    const auto players = archive.Collations.find(MemberInfoDto::Stored);
    if (players != archive.Collations.end() && !players->second.empty()) question.getBsonDocument = players->second[0];
    question.DoLocalAtion = [chosen] { chosen.Set(); };
    question.DoCloudAtion = [chosen, takesCloud] {
        *takesCloud = true;
        chosen.Set();
    };
    const std::function<Ref<engine::UIForm>()> open = [question] {
        return OpenUIForm(EnumUIForm::ArchiveConflict, question);
    };
    co_await Ask(chosen, open);
    co_return *takesCloud;
}

Task<> ProcedureCheckDataVersion::TakeFromCloud(const OriginalGameData& archive) {
    if (!ArchiveRestore::PullGooglePlayGameDataCallback4AccountBelongs(archive)) {
        co_await AskToRetry("Pull data failed,please check the network and retry.", "CheckDataVersion");
        AppUtility::RestartApp();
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
    StartProcedure::OnLeave();
    Loading().SetProgress(0.6f);
}

}  // namespace kelvrax
