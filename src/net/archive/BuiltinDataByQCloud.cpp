// Copies of the player's file in the cloud.
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "engine/motion/Background.h"
#include "net/ExceptionReports.h"
#include "net/archive/ArchiveBackend.h"
#include "net/archive/BuiltinData4AndroidChannel.h"
#include "net/archive/QCloudController.h"

namespace kelvrax {
namespace {

// Tells copies apart by their number as well as by the device that made them. Push commits once;
// if that is refused as outdated, it looks whether the copy in the way is this device's own, and
// then commits once more.
class BuiltinDataByQCloud final : public ArchiveBackend {
public:
    engine::Task<ArchiveCopy> Pull() override {
        auto& cloud = QCloudController::Instance();
        const bool ready = co_await cloud.RefreshTempCredential();
        if (!ready) throw std::runtime_error("The cloud gives no credential");
        const auto copy = co_await cloud.PullData();
        if (!copy) throw std::runtime_error("The cloud gives no answer");
        // The cloud has answered but holds no copy, so the result is an empty ArchiveCopy and not
        // an exception.
        if (!copy->bytes) co_return ArchiveCopy{};
        const OriginalGameData file = co_await Read(*copy->bytes);
        // The number alone is enough: a copy taken over from another device still carries that
        // device's identifier, but Accept has noted its number.
        const bool isOurs =
            copy->number == QCloudController::KnownCopy() || file.DeviceUniqueIdentifier == engine::Device::UniqueId();
        co_return ArchiveCopy{file, isOurs, copy->number, copy->number};
    }
    void Accept(const ArchiveCopy& copy) override { QCloudController::SetKnownCopy(copy.number); }
    engine::Task<bool> Push() override {
        // Covers the pull and the second commit too; otherwise the frame update could see the
        // outdated flag before TakesOwnCopy has decided.
        const engine::While pushing(isPushing_);
        const engine::Ref<QCloudController> cloud = QCloudController::Instance();
        const bool ready = co_await cloud->RefreshTempCredential();
        if (!ready) co_return false;
        const bool done = co_await cloud->CommitData();
        if (done || !cloud || !cloud->Outdated()) co_return done;
        const bool wasOurs = co_await TakesOwnCopy();
        if (!wasOurs) co_return false;
        // With 7 known and an own copy 8 in the cloud, the first commit is refused, Accept notes
        // 8, and this one names 8 as the copy to replace.
        co_return co_await cloud->CommitData();
    }
    // During a save what is in the way may still turn out to be this device's own.
    bool Outdated() const override { return !isPushing_ && QCloudController::Instance().Outdated(); }

private:
    static engine::Task<OriginalGameData> Read(rec::Bytes bytes) {
        try {
            // The work in the background owns the bytes, so nothing that it reads belongs to the
            // caller.
            const auto read = [bytes = std::move(bytes)] { return AssembleDataUtil::ReadSaveData(bytes); };
            co_return co_await engine::InBackground(read);
        } catch (const std::exception& error) {
            ExceptionReports::Send("DeserializeRemoteData", error.what());
            // Passed on after the report, so that a copy that can't be read isn't taken for a
            // missing one.
            throw;
        }
    }

    // What is in the way may be an earlier save of this device, whose answer got lost.
    engine::Task<bool> TakesOwnCopy() {
        const engine::Ref<QCloudController> signIn = QCloudController::Instance();
        try {
            const ArchiveCopy there = co_await Pull();
            if (!signIn || !there.isOurs) co_return false;
            Accept(there);
            co_return true;
        } catch (const std::exception& error) {
            engine::Log::Exception("The copy in the cloud can't be looked at", error);
        }
        co_return false;
    }

    bool isPushing_ = false;
};

}  // namespace

ArchiveBackend& ArchiveBackend::Instance() {
    static BuiltinDataByQCloud cloud;
    // Any text other than "channel" selects the cloud.
    if (engine::Deployment::Text("ArchiveStore") == "channel") return BuiltinData4AndroidChannel::Instance();
    return cloud;
}

}  // namespace kelvrax
