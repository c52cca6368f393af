/*
 * Ties the account record to the device in use and stores what the server says about the user's
 * type. Get writes only when the archive id is missing or the device is another one; Change always
 * goes through Own first, which makes the record if needed.
 */
#include "data/player/AccountDataManager.h"

#include "data/CommonConfig.h"
#include "data/player/KeyValueDataManager.h"
#include "engine/device/Device.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

using engine::Device;

const MemberAccountDto* AccountDataManager::Get() {
    const auto& records = Collection<MemberAccountDto>::All();
    if (records.empty()) return nullptr;
    const MemberAccountDto& account = records.begin()->second;
    // Own changes the record in place, so the reference stays good and shows the new values.
    if (account.ArchiveId.empty() || account.DeviceId != Device::UniqueId()) Own();
    return &account;
}

// The record's id. Whoever opens the file next sees on which device it was used last.
int AccountDataManager::Own() {
    const auto& records = Collection<MemberAccountDto>::All();
    const int id = records.empty() ? Collection<MemberAccountDto>::Add({})._id : records.begin()->first;
    Collection<MemberAccountDto>::Change(id, [](MemberAccountDto& account) {
        // Only an empty id is filled, so moving to another device keeps the archive.
        if (account.ArchiveId.empty()) account.ArchiveId = NumberUtil::GenShortUuid();
        account.DeviceMode = Device::Model();
        account.DeviceId = Device::UniqueId();
    });
    return id;
}

void AccountDataManager::ApplyUserType(const UserTypeInfo& info) {
    KeyValueDataManager::SetUserType(info.userType);
    KeyValueDataManager::SetBlockFeatures(info.blockFeatures);
}

void AccountDataManager::RefreshUserType() {
    GetUserType.Send({}, [](const Reply<UserTypeInfo>& answer) {
        // Without an answer the stored type stays as it was.
        if (answer) ApplyUserType(*answer);
    });
}

}  // namespace kelvrax
