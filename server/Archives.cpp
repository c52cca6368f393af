// Keeps copies of the players' files: archives by their id, the store channels' copies, and the objects of the cloud.
#include "net/GameMetadataApi.h"
#include "net/QCloudApi.h"
#include "server/Members.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

// ---- archives by their id

struct LatestArchive {
    // The archive that ValidId names. Push and Recovered both replace the whole record.
    std::string id;
    // Push leaves this at 0, so a newly pushed archive counts as not recovered yet.
    std::int64_t recovered = 0;  // ms
    FIELDS(id, recovered)
};

std::string ValidId(Caller& caller, const Nothing&) {
    const auto latest = caller.Load<LatestArchive>("latestArchive");
    // An empty id means that no archive has been named yet. It is refused, so the caller never
    // gets an empty id to pull with.
    if (latest.id.empty()) throw Refusal(404, "There is no archive");
    return latest.id;
}

GameEncryptData Pull(Caller& caller, const ArchiveAsk& ask) {
    if (!caller.Has("archive", ask.archiveId)) throw Refusal(404, "There is no such archive");
    return caller.Load<GameEncryptData>("archive", ask.archiveId);
}

// Answers 1 for a kept archive and 0 for one without an id or content, which leaves everything
// stored as it was.
std::int32_t Push(Caller& caller, const GameEncryptData& archive) {
    if (archive.ArchiveId.empty() || archive.Archive.empty()) return 0;
    caller.Store("archive", archive, archive.ArchiveId);
    // Comes after the archive itself is stored, so that the latest id points to something Pull can
    // find.
    caller.Store("latestArchive", LatestArchive{archive.ArchiveId});
    return 1;
}

// The recovered archive becomes the latest one, even if another was pushed after it. An unknown id
// changes nothing and is not refused.
Nothing Recovered(Caller& caller, const ArchiveAsk& ask) {
    if (caller.Has("archive", ask.archiveId))
        caller.Store("latestArchive", LatestArchive{ask.archiveId, caller.Milliseconds()});
    return {};
}

const Serve validId(GameMetadataApi::GetValidArchiveId, ValidId), pull(GameMetadataApi::Pull, Pull),
    push(GameMetadataApi::Push, Push), recovered(GameMetadataApi::SetRecoverSuccess, Recovered);

// ---- the copies of the store channels

void CheckOwner(const Caller& caller, const std::string& userId) {
    if (userId != caller.Member().userId) throw Refusal(403, "The archive is somebody else's");
}

std::optional<std::string> PullCopy(Caller& caller, const GameMetaAsk& ask) {
    CheckOwner(caller, ask.userId);
    // A channel without a copy is an ordinary answer here, while Pull refuses an unknown archive
    // with 404.
    if (!caller.Has("saveCopy", ask.channel)) return {};
    return caller.Load<std::string>("saveCopy", ask.channel);
}

Nothing PushCopy(Caller& caller, const OriginalGameDataReq& ask) {
    CheckOwner(caller, ask.userId);
    caller.Store("saveCopy", ask.archiveZip, ask.channel);
    return {};
}

Nothing DeleteCopy(Caller& caller, const GameMetaAsk& ask) {
    CheckOwner(caller, ask.userId);
    caller.Remove("saveCopy", ask.channel);
    return {};
}

const Serve pullCopy(GameMetaData::Pull, PullCopy), pushCopy(GameMetaData::Push, PushCopy),
    deleteCopy(GameMetaData::Delete, DeleteCopy);

// ---- the object store

constexpr std::int64_t CredentialSeconds = 1800;

// A caller has one credential at a time: a new one replaces the last, whose session token then no
// longer passes CheckCredential.
CosCredentialDto GiveCredential(Caller& caller, const Nothing&) {
    const std::int64_t now = caller.Milliseconds() / 1000;
    // The time is kept as "start;end" in seconds: at 1000 it reads "1000;2800".
    const CosCredentialDto credential{NewToken(), NewToken(), NewToken(),
                                      fmt::format("{};{}", now, now + CredentialSeconds)};
    caller.Store("credential", credential);
    return credential;
}

void CheckCredential(Caller& caller, const CloudObject& object) {
    const auto credential = caller.Load<CosCredentialDto>("credential");
    // Reads the part after the semicolon, 2800 in "1000;2800". Without a semicolon npos + 1 wraps
    // to 0 and the whole text is read; an empty text gives 0, which has long expired.
    const std::int64_t end = std::atoll(credential.tmpKeyTime.substr(credential.tmpKeyTime.find(';') + 1).c_str());
    const bool valid = !object.sessionToken.empty() && object.sessionToken == credential.sessionToken &&
                       caller.Milliseconds() / 1000 < end;
    // The slash matters: for member 42 the key "save/42" passes, but "save/142" does not.
    if (!valid || !object.key.ends_with("/" + std::to_string(caller.Member().id)))
        throw Refusal(403, "The credential doesn't open this");
}

// The caller names the number of the copy it means to replace, 0 for none. If another device has
// stored one meanwhile, the numbers differ and nothing is overwritten.
std::int64_t PutObject(Caller& caller, const CloudObject& object) {
    CheckCredential(caller, object);
    const std::int64_t kept =
        caller.Has("object", object.key) ? caller.Load<CloudCopy>("object", object.key).number : 0;
    if (kept != object.replaces) throw Refusal(QCloudApi::Outdated, "There is another copy by now");
    // If the kept number is 5000 and the clock says 4990, the new one is 5001, so it grows even
    // when the clock goes back.
    const std::int64_t number = std::max(kept + 1, caller.Milliseconds());  // never one that was there before
    caller.Store("object", CloudCopy{number, object.bytes}, object.key);
    return number;
}

CloudCopy GetObject(Caller& caller, const CloudObject& object) {
    CheckCredential(caller, object);
    if (!caller.Has("object", object.key)) return {};
    return caller.Load<CloudCopy>("object", object.key);
}

Nothing DeleteObject(Caller& caller, const CloudObject& object) {
    CheckCredential(caller, object);
    caller.Remove("object", object.key);
    return {};
}

const Serve giveCredential(QCloudApi::GetCosCredential, GiveCredential), putObject(QCloudApi::PutObject, PutObject),
    getObject(QCloudApi::GetObject, GetObject), deleteObject(QCloudApi::DeleteObject, DeleteObject);

}  // namespace
}  // namespace kelvrax::server
