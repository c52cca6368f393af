/*
 * Stores, fetches and deletes the player's copy in the cloud with a temporary credential.
 * RefreshTempCredential has to come first, because each request carries the session token held at
 * that time. Requests also carry the number of the last known copy, which a successful upload
 * replaces with the new one. A failed pull drops the credential, so that the next refresh asks for
 * another.
 */
#include "net/archive/QCloudController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/motion/Background.h"
#include "engine/motion/Waits.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

using engine::Log;
using engine::Task;

namespace {

std::string CopyKey() {
    // One number for each member: with a shared key, a second player on this device would send the
    // number of the first one's copy.
    return fmt::format("archive_copy_{}", CurrentUserInfoManager::Instance().MemberId);
}

}  // namespace

bool QCloudController::Usable() const {
    const auto& [id, key, token, time] = credential_;
    if (id.empty() || key.empty() || token.empty() || time.empty()) return false;
    // The end stands after the semicolon: "100;250" gives 250. Without a semicolon, npos + 1 wraps
    // to 0 and the whole text is taken.
    const std::string end = time.substr(time.find(';') + 1);
    std::int64_t seconds = 0;
    rec::SetText(rec::TypeOf<std::int64_t>(), &seconds, end);
    // The end is in seconds, so the milliseconds are divided first. In the last second itself the
    // credential no longer counts as usable.
    return ServerTimeComponent::GetMillisecondTimestamp() / 1000 < seconds;
}

Task<bool> QCloudController::RefreshTempCredential() {
    if (Usable()) co_return true;
    const auto answer = co_await QCloudApi::GetCosCredential();
    if (!answer) Log::Error("对象存储--获取临时密钥失败，错误码：{}", answer.Code());
    credential_ = *answer;
    co_return bool(answer);
}

CloudObject QCloudController::Object(rec::Bytes bytes) const {
    const auto& user = CurrentUserInfoManager::Instance();
    return {fmt::format("/gameEncryptData/{}/{}", user.Channel, user.MemberId), credential_.sessionToken,
            std::move(bytes), KnownCopy()};
}

// One after the other: the second would replace a copy that is there no more. The player may leave meanwhile, and the
// next one must not get their file.
Task<bool> QCloudController::CommitData() {
    const engine::Ref<QCloudController> signIn = this;
    while (signIn && !upload_.expired()) co_await engine::Frames();
    if (!signIn) co_return false;
    const auto upload = std::make_shared<Upload>();
    // The coroutine alone owns the upload, so upload_ expires on every way out, exceptions
    // included, and lets the next one in line go on.
    upload_ = upload;
    // The file is assembled here, before the work is handed over; only the packing runs in the
    // background.
    const auto pack = [file = AssembleDataUtil::Assemble()] { return AssembleDataUtil::AssembleSaveData(file); };
    const rec::Bytes archive = co_await engine::InBackground(pack);
    if (!signIn) co_return false;
    co_return co_await CommitDataWithData(archive);
}

Task<bool> QCloudController::CommitDataWithData(rec::Bytes archive) {
    const CloudObject object = Object(std::move(archive));
    const auto answer = co_await QCloudApi::PutObject(object);
    Log::Debug("对象存储--上传信息：{}", answer.Code());
    if (answer) SetKnownCopy(*answer);
    // Set anew by each commit, so a later success clears it.
    outdated_ = answer.Code() == QCloudApi::Outdated;
    if (!answer && !outdated_) credential_ = {};  // it may have been taken back: another device has asked for one
    co_return bool(answer);
}

Task<Reply<CloudCopy>> QCloudController::PullData() {
    const CloudObject object = Object();
    const auto answer = co_await QCloudApi::GetObject(object);
    if (!answer) {
        Log::Error("对象存储--拉取远程信息异常：{}", answer.Code());
        credential_ = {};
    }
    // The number isn't noted here: looking at a copy doesn't make it this device's own. That is
    // left to SetKnownCopy.
    co_return answer;
}

std::int64_t QCloudController::KnownCopy() {
    return engine::Preferences::Get<std::int64_t>(CopyKey());
}
void QCloudController::SetKnownCopy(std::int64_t number) {
    engine::Preferences::Set(CopyKey(), number);
}

Task<bool> QCloudController::DeleteData() {
    const CloudObject object = Object();
    const auto answer = co_await QCloudApi::DeleteObject(object);
    if (!answer) Log::Error("对象存储--删除远程信息异常：{}", answer.Code());
    // The old number belongs to a copy that is gone, so the next upload must not name it.
    if (answer) SetKnownCopy(0);
    co_return bool(answer);
}

}  // namespace kelvrax
