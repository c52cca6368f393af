#include "app/start/ProcedureLogin.h"

#include <sys/stat.h>

#include "app/start/StartReport.h"
#include "data/player/MemberInfo.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "engine/record/SqlDatabase.h"
#include "framework/storage/DBComponent.h"
#include "net/archive/QCloudController.h"
#include "net/login/QuickEventHandle.h"
#include "net/login/QuickRoleReporter.h"
#include "ui/CATransition.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

std::int64_t WrittenAt(const std::string& file) {
    struct stat known {};
    return stat(file.c_str(), &known) == 0 ? known.st_mtime : 0;
}

// That the file can't be read, and how old the copy is that can take its place.
std::string WhatIsLeft() {
    std::string text = Texts::Get("common.file.damaged");
    const std::int64_t copied = QCloudController::KnownCopy(), now = engine::Clock::UtcMilliseconds();
    if (copied <= 0 || copied > now) return text;
    const std::string age = DateTimeUtility::doFormatDateStr((now - copied) / 1000);
    return text + "\n" + Texts::Fill(Texts::Get("common.file.age"), {&age, 1});
}

enum class Opened { Yes, No, DiskIsFull };

Opened Open(const std::string& name) {
    try {
        DBComponent::Init(name);
        return Opened::Yes;
    } catch (const engine::SqlFullDisk& error) {
        engine::Log::Exception("The player's file can't be written", error);
        return Opened::DiskIsFull;
    } catch (const std::exception& error) {
        engine::Log::Exception("The player's file can't be opened", error);
        return Opened::No;
    }
}

void PutAside(const std::string& file) {
    const std::string aside = fmt::format("{}.{}", file, engine::Clock::UtcMilliseconds());
    std::filesystem::rename(file, aside);
    std::error_code none;  // what isn't in the file yet stays with it
    std::filesystem::rename(file + "-wal", aside + "-wal", none);
}

}  // namespace

REGISTER_PROCEDURE(ProcedureLogin);

void ProcedureLogin::OnEnter() {
    player_.reset();
    MemberDataManager::IsInitPlayerDataComplete = false;
    On<LoginEventArgs>([this](const LoginEventArgs& login) {
        if (login.loginParam && login.loginParam->Result == "Success")
            player_ = login.loginParam;
        else
            engine::Log::Debug("本次登录是失败登录");
    });
    Loading().SetProgress(0.4f);
    StartProcedure::OnEnter();
    CATransition::ForceHide();  // the last player may have left between two scenes
}

Task<> ProcedureLogin::Work() {
    if (!player_) co_await WaitForPlayer();
    const std::string file = "kelvrax_" + player_->MemberNo + ".db";
    co_await OpenFile(file);
    const bool cameBackWithoutFile = player_->NewFlag != 1 && !DBComponent::FindOne<MemberInfoDto>();
    if (cameBackWithoutFile) RewardUtil::MarkRestored();
    StartReport::RecordLogin(player_->NewFlag == 1);
    TellChannel(*player_);
    Loading().ShowLoginSlider();
    Change("ProcedureGetServerTime");
}

// The channel may never answer. It has time while the player reads or chooses something.
Task<> ProcedureLogin::WaitForPlayer() {
    constexpr float Patience = 20;
    for (;;) {
        QuickEventHandle::Instance().BeginLoginFlow();
        for (float silence = 0; !player_ && silence < Patience;) {
            co_await engine::Frames();
            silence = engine::UIForms::All().empty() ? silence + engine::Clock::Frame().real : 0;
        }
        if (player_) co_return;
        engine::Log::Error("The channel doesn't answer");
        co_await AskToRetry("Please check your network and retry.");
        if (player_) co_return;
        QuickEventHandle::Instance().PrepareForRelogin();
    }
}

// Nobody is shut out by a file that can't be opened: it can be put aside, and the copy in the cloud takes its place.
// While the disk is full the file is in order, and stays.
Task<> ProcedureLogin::OpenFile(std::string name) {
    const std::string path = (engine::SaveFolder::Get() / name).string();
    fileWritten_ = std::max(WrittenAt(path), WrittenAt(path + "-wal"));  // the newest changes may still lie beside it
    for (Opened opened = Open(name); opened != Opened::Yes; opened = Open(name)) {
        const bool isFull = opened == Opened::DiskIsFull;
        const std::string text = isFull ? "common.file.trouble" : WhatIsLeft();
        const char* otherWay = isFull ? "" : "common.file.cloud";
        const bool again = co_await AskPlayer("Tips", text, "Retry", otherWay);
        if (!again && !isFull) PutAside(path);
        engine::SaveFolder::LetWrite();  // what lies beside a read-only file has become so, too
    }
}

void ProcedureLogin::TellChannel(const LoginParam& player) {
    const std::string zone = player.gameZoneId ? std::to_string(*player.gameZoneId) : "";
    const std::int64_t now = engine::Clock::UtcMilliseconds() / 1000;
    const RoleInfo role =
        QuickRoleReporter::Build(zone, player.gameZoneName, player.MemberNo, player.Nickname, 1, 0, now, "", "0");
    const std::string told = "quick_role_created_" + player.MemberNo;
    if (player.NewFlag == 1 && !engine::Preferences::Get<bool>(told)) {
        QuickRoleReporter::CreateRole(role);
        engine::Preferences::Set(told, 1);
    }
    QuickRoleReporter::EnterGame(role);
}

void ProcedureLogin::OnLeave() {
    StartProcedure::OnLeave();
    Loading().AddProgress(0.1f);
}

}  // namespace kelvrax
