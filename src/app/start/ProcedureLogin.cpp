#include "app/start/ProcedureLogin.h"

#include "app/start/StartReport.h"
#include "engine/base/Log.h"
#include "framework/DBComponent.h"
#include "net/QuickEventHandleBridge.h"

namespace kelvrax {

REGISTER_PROCEDURE(ProcedureLogin);

void ProcedureLogin::OnEnter() {
    player_.reset();
    On<LoginEventArgs>([this](const LoginEventArgs& login) {
        if (login.loginParam && login.loginParam->Result == "Success")
            player_ = login.loginParam;
        else
            engine::Log::Debug("本次登录是失败登录");
    });
    Loading().SetProgress(0.4f);
    StartProcedure::OnEnter();
}

Task<> ProcedureLogin::Work() {
    if (!player_) {
        QuickEventHandleBridge::BeginLoginFlow();
        co_await engine::Until([this] { return player_.has_value(); });
    }
    DBComponent::Init("kelvrax_" + player_->MemberNo + ".db");
    StartReport::RecordLogin(player_->NewFlag == 1);
    Loading().ShowLoginSlider();
    Change("ProcedureGetServerTime");
}

void ProcedureLogin::OnLeave() {
    StartProcedure::OnLeave();
    Loading().AddProgress(0.1f);
}

}  // namespace kelvrax
