#include "net/archive/ArchiveRestore.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberAccountDto.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/NumberUtil.h"
#include "net/MemberDataApi.h"

namespace kelvrax {
namespace {

using Names = std::vector<std::string>;

void InsertAll(const OriginalGameData::Documents& collections, const Names& except) {
    for (const auto& [name, documents] : collections) {
        if (std::ranges::find(except, name) != except.end()) continue;
        DBComponent::Insert4BsonDocument(name, {documents.begin(), documents.end()});
    }
}

void NameOwner(const std::string& archiveId) {
    auto account = DBComponent::FindOne<MemberAccountDto>().value_or(MemberAccountDto());
    account.GoogleUserId = CurrentUserInfoManager::Instance().UserId;
    account.Channel = CurrentUserInfoManager::Instance().Channel;
    if (account.ArchiveId.empty()) account.ArchiveId = archiveId.empty() ? NumberUtil::GenShortUuid() : archiveId;
    DBComponent::Upsert(account, false);
}

bool Replace(const OriginalGameData& archive, int version, const Names& except, const std::string& archiveId) {
    const auto replace = [&] {
        for (const std::string& name : DBComponent::QueryVesselSystemCols())
            DBComponent::DeleteAll4CollectionName(name);
        InsertAll(archive.Collations, except);
        NameOwner(archiveId);
        DBComponent::SetDataVersion(version);
    };
    return DBComponent::DoSaveInTrans(replace, false);
}

}  // namespace

bool ArchiveRestore::PullGooglePlayGameDataCallback4Trans(const OriginalGameData& archive, int version,
                                                          const std::string& archiveId) {
    return Replace(archive, version, AssembleDataUtil::ExcludedTableName, archiveId);
}

bool ArchiveRestore::PullGooglePlayGameDataCallback4AccountBelongs(const OriginalGameData& archive) {
    const auto& user = CurrentUserInfoManager::Instance();
    MemberDataApi::ExceptionReport.Send({user.UserId, user.Channel, "ChangedAccount", ""});
    return Replace(archive, archive.VersionNo, {}, "");
}

}  // namespace kelvrax
