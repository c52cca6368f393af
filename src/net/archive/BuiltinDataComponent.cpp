/*
 * Runs the timed saves from a frame update, with one routine at a time: either a save, or the
 * question to restart once the backend is outdated. A pause stops the clock and new saves, but not
 * a save that is under way. CommitData4Player stands apart from this: it heeds neither the pause
 * nor the routines.
 */
#include "net/archive/BuiltinDataComponent.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/motion/Waits.h"
#include "framework/AppUtility.h"
#include "framework/PlayerWork.h"
#include "framework/storage/DBComponent.h"
#include "net/ExceptionReports.h"
#include "net/archive/ArchiveBackend.h"
#include "net/archive/ServerArchive.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

constexpr float Interval = 300;

const bool ticking =
    PlayerWork::Add([](engine::FrameTime frame) { BuiltinDataComponent::Instance().Update(frame.real); });

}  // namespace

void BuiltinDataComponent::RenewSaveGameData() {
    paused_ = false;
    // Only the time starts over. A request in isWanted_ outlives the pause, and the next Update
    // can act on it.
    elapsed_ = 0;
}

// Once another device has saved, this one rests until it starts again: then the player chooses.
void BuiltinDataComponent::Update(float real) {
    if (paused_ || !engine::Device::NetworkReachable()) return;
    if (ArchiveBackend::Instance().Outdated()) {
        // This branch is reached on every frame, so the check keeps the question from being
        // started twice and lets a running save end first.
        if (routines_.Empty()) routines_.Start(LeaveToOtherDevice());
        return;
    }
    elapsed_ += real;
    // A wanted save starts at 40 s as well as at 300 s, but it waits for the routine that is
    // running.
    if (!routines_.Empty() || (!isWanted_ && elapsed_ < Interval)) return;
    elapsed_ = 0;
    // Cleared before the save starts, so that a request made during it stays set and leads to
    // another save.
    isWanted_ = false;
    routines_.Start(Save());
}

// What is recovered later is this, or a newer one.
engine::Task<bool> BuiltinDataComponent::CommitData4Player() {
    const bool isInCloud = co_await ArchiveBackend::Instance().Push();
    // Runs even when the first push returned false; only an exception from there skips it.
    const bool canBeRecovered = co_await ServerArchive::Instance().Push(AssembleDataUtil::Assemble());
    co_return isInCloud && canBeRecovered;
}

bool BuiltinDataComponent::DeleteData4Player() {
    return DBComponent::DoSaveInTrans([] {
        for (const std::string& name : DBComponent::QueryVesselSystemCols())
            DBComponent::DeleteAll4CollectionName(name);
        DBComponent::SetDataVersion(-1);  // the transaction itself counts one up
    });
}

engine::Task<> BuiltinDataComponent::Save() {
    try {
        // Not waited for, and placed first, so that a failing cloud push doesn't keep the file
        // from the recovery archive.
        ServerArchive::Instance().Push4Paid(AssembleDataUtil::Assemble(), true);
        co_await ArchiveBackend::Instance().Push();
    } catch (const std::exception& error) {
        engine::Log::Exception("The player's file can't be saved in the cloud", error);
        ExceptionReports::Send("CommitUpdate", error.what());
    }
}

engine::Task<> BuiltinDataComponent::LeaveToOtherDevice() {
    const auto canAsk = [this] { return !paused_; };
    bool restarts = false;
    // Only the restart ends the loop. After any other answer the question comes again, though not
    // while saving is paused.
    while (!restarts) {
        co_await engine::Until(canAsk);
        restarts = co_await AskPlayer(
            "Tips", "Two devices are online at the same time,please shut down one of the devices and restart app.",
            "Restart", "");
    }
    AppUtility::RestartApp();
}

}  // namespace kelvrax
