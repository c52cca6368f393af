/*
 * Turns the player's file into text for the game server and back: JSON, deflate, then Base64,
 * undone in reverse order. Each request names the user signed in at the call and the channel.
 * Reading and writing fail softly: callers get an unknown copy or false when the server gives no
 * answer.
 */
#include "net/archive/ChannelArchive.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Log.h"
#include "engine/motion/Background.h"
#include "engine/record/Json.h"
#include "framework/encoding/EncodeUtility.h"
#include "net/ExceptionReports.h"
#include "net/archive/ServerArchive.h"

namespace kelvrax {
namespace {

using engine::Task;

// Without the user: the copy already stands under their name.
struct ChannelText {
    std::string deviceUniqueIdentifier;
    std::int32_t versionNo = 0;
    OriginalGameData::Documents collations;
    FIELDS(deviceUniqueIdentifier, versionNo, collations)
};

std::string Pack(const OriginalGameData& file) {
    const ChannelText text{file.DeviceUniqueIdentifier, file.VersionNo, file.Collations};
    // Base64 comes last because the compressed bytes aren't text.
    return EncodeUtility::ToBase64(EncodeUtility::CompressDeflate(rec::ToJson(text)));
}

GameMetaAsk AskOf(ChannelEnum channel) {
    return {CurrentUserInfoManager::Instance().UserId, std::string(rec::NameOf(channel))};
}

}  // namespace

Task<ChannelCopy> ChannelArchive::PullGameMetaData(ChannelEnum channel) {
    const GameMetaAsk ask = AskOf(channel);
    const auto answer = co_await GameMetaData::Pull(ask);
    // Two cases end here: no answer gives known = false, while an answer without content gives
    // known = true and no file.
    if (!answer || !*answer) co_return ChannelCopy{bool(answer)};
    try {
        const std::string json = EncodeUtility::DecompressDeflate(EncodeUtility::FromBase64(**answer));
        co_return ChannelCopy{true, OriginalGameData::ToObject(json)};
    } catch (const std::exception& error) {
        engine::Log::Exception("The channel's copy can't be read", error);
        ExceptionReports::Send("DeserializeRemoteData", error.what());
    }
    // Unreadable counts as unknown, not as missing; otherwise BuiltinData4AndroidChannel::Push
    // would go on and replace the copy.
    co_return ChannelCopy{};
}

Task<bool> ChannelArchive::PushGameMetaData(ChannelEnum channel, std::string fileName, OriginalGameData file) {
    // Noted before the packing, so that the check after it can tell whether the same user is still
    // signed in.
    GameMetaAsk owner = AskOf(channel);
    // Has to come before the next line, which moves the file away.
    ServerArchive::Instance().Push4Paid(file, true);
    const auto pack = [file = std::move(file)] { return Pack(file); };
    const std::string packed = co_await engine::InBackground(pack);
    if (owner.userId != CurrentUserInfoManager::Instance().UserId) co_return false;  // the player has left
    const OriginalGameDataReq ask{owner.userId, owner.channel, {}, packed, fileName};
    const auto answer = co_await GameMetaData::Push(ask);
    co_return bool(answer);
}

Task<bool> ChannelArchive::DeleteGameMetaData(ChannelEnum channel) {
    const GameMetaAsk ask = AskOf(channel);
    const auto answer = co_await GameMetaData::Delete(ask);
    co_return bool(answer);
}

}  // namespace kelvrax
