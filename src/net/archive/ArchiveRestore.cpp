/*
 * Replaces the player's stored file with an archived copy, all inside one database transaction.
 * What the server hasn't been told yet is read first, then the old collections are deleted, the
 * copy is inserted and its account is given to the current user. If the game holds the server's
 * side too, that side follows the copy; otherwise the unsent records are put back. The two entry
 * points differ in the version they set and in the collections they leave out.
 */
#include "net/archive/ArchiveRestore.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberAccountDto.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "engine/base/Deployment.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/NumberUtil.h"
#include "net/ExceptionReports.h"

namespace kelvrax {
namespace {

using Names = std::vector<std::string>;

void InsertAll(const OriginalGameData::Documents& collections, const Names& except) {
    for (const auto& [name, documents] : collections) {
        if (std::ranges::find(except, name) != except.end()) continue;
        DBComponent::Insert4BsonDocument(name, {documents.begin(), documents.end()});
    }
}

// The copy may carry another user's id, so user and channel are overwritten. Its ArchiveId stays
// if it has one: with "A1" in the copy and "B2" passed in, "A1" remains. A new one is made only
// when both are empty.
void NameOwner(const std::string& archiveId) {
    auto account = DBComponent::FindOne<MemberAccountDto>().value_or(MemberAccountDto());
    account.GoogleUserId = CurrentUserInfoManager::Instance().UserId;
    account.Channel = CurrentUserInfoManager::Instance().Channel;
    if (account.ArchiveId.empty()) account.ArchiveId = archiveId.empty() ? NumberUtil::GenShortUuid() : archiveId;
    DBComponent::Upsert(account, false);
}

// What the server hasn't heard of yet, if it is of the player who has signed in.
template <class T>
std::vector<T> Unsent() {
    // Looks at the account in the file as it stands, so it has to run before the file is replaced:
    // afterwards NameOwner has written the current user there and the check would always pass.
    const auto account = DBComponent::FindOne<MemberAccountDto>();
    if (!account || account->GoogleUserId != CurrentUserInfoManager::Instance().UserId) return {};
    return DBComponent::FindAll<T>();
}

template <class T>
bool AreSame(const T& one, const T& other) {
    return one.material == other.material && one.uniqueCode == other.uniqueCode;
}
// Trades are told apart by their request id alone; overload resolution prefers this one to the
// template.
bool AreSame(const OpenTradeDto& one, const OpenTradeDto& other) {
    return one.requestId == other.requestId;
}

// The copy may hold some of them too.
template <class T>
void Keep(std::vector<T> unsent) {
    // Read once before the loop, so unsent records are compared with those of the copy and not
    // with each other.
    const std::vector<T> copied = DBComponent::FindAll<T>();
    for (T& record : unsent) {
        if (std::ranges::any_of(copied, [&](const T& other) { return AreSame(record, other); })) continue;
        // The old id was given in the file that is gone and could belong to another record in the
        // copy.
        record._id = 0;
        DBComponent::Insert(record);
    }
}

bool Replace(const OriginalGameData& archive, int version, const Names& except, const std::string& archiveId) {
    const bool bothSides = engine::Deployment::Text("GameServer").empty();  // else the server's side stays as it is
    const auto replace = [&] {
        // These must be in memory before the deletion below, which can take both the records and
        // the account that they are checked against.
        const auto changes = Unsent<AssetChangeHisDto>();
        const auto spends = Unsent<OpenSpendDto>();
        const auto trades = Unsent<OpenTradeDto>();
        for (const std::string& name : DBComponent::QueryVesselSystemCols())
            DBComponent::DeleteAll4CollectionName(name);
        InsertAll(archive.Collations, except);
        NameOwner(archiveId);
        if (bothSides) {
            MaterialSync::FollowFile(archive.Time);
        } else {
            Keep(changes);
            Keep(spends);
            Keep(trades);
        }
        RewardUtil::MarkRestored();
        // To end at version 12 it is set to 11 here, and the transaction makes it 12.
        DBComponent::SetDataVersion(version - 1);  // the transaction itself counts one up
    };
    return DBComponent::DoSaveInTrans(replace);
}

}  // namespace

bool ArchiveRestore::PullGooglePlayGameDataCallback4Trans(const OriginalGameData& archive, int version,
                                                          const std::string& archiveId) {
    return Replace(archive, version, AssembleDataUtil::ExcludedTableName, archiveId);
}

// Takes over every collection of the archive, with none left out, and the archive's own version
// number. The report goes out before the transaction, so it is sent even if the replacement fails.
bool ArchiveRestore::PullGooglePlayGameDataCallback4AccountBelongs(const OriginalGameData& archive) {
    ExceptionReports::Send("ChangedAccount", "");
    return Replace(archive, archive.VersionNo, {}, "");
}

}  // namespace kelvrax
