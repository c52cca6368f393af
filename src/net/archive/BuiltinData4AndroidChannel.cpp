/*
 * Pulls and pushes the player's file through ChannelArchive for one fixed channel, going by data
 * version and device id. Push looks at the stored copy first: a higher version there sets
 * outdated_, which Outdated() then reports, and nothing is sent.
 */
#include "net/archive/BuiltinData4AndroidChannel.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "framework/storage/DBComponent.h"
#include "net/archive/ChannelArchive.h"

namespace kelvrax {
namespace {

constexpr ChannelEnum Channel = ChannelEnum::CNS;
constexpr const char* FileName = "kelvrax_original.byte";

}  // namespace

engine::Task<ArchiveCopy> BuiltinData4AndroidChannel::Pull() {
    const ChannelCopy copy = co_await ChannelArchive::PullGameMetaData(Channel);
    // An unknown answer must not pass for an empty channel, since an ArchiveCopy without a file
    // means that nothing is stored yet.
    if (!copy.known) throw std::runtime_error("The channel gives no answer");
    const bool isOurs = copy.file && copy.file->DeviceUniqueIdentifier == engine::Device::UniqueId();
    co_return ArchiveCopy{copy.file, isOurs, copy.file ? copy.file->VersionNo : 0};
}

engine::Task<bool> BuiltinData4AndroidChannel::Push() {
    const ChannelCopy there = co_await ChannelArchive::PullGameMetaData(Channel);
    if (!there.known) co_return false;
    const int version = DBComponent::GetDataVersion();
    outdated_ = there.file && there.file->VersionNo > version;
    if (outdated_) {
        engine::Log::Warning("Another device plays with the same account");
        co_return false;
    }
    const bool isOurs = there.file && there.file->DeviceUniqueIdentifier == engine::Device::UniqueId();
    // With version 12 here and 12 there from this device, nothing is left to send. The same 12
    // from another device is replaced.
    if (isOurs && there.file->VersionNo == version) co_return true;
    const OriginalGameData file = AssembleDataUtil::Assemble();
    co_return co_await ChannelArchive::PushGameMetaData(Channel, FileName, file);
}

}  // namespace kelvrax
