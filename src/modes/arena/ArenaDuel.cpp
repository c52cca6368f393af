// A duel of the arena. When its season has ended meanwhile, it doesn't count.
#include "battle/duel/Duel.h"
#include "data/player/events/EventRun.h"
#include "data/player/tasks/Deeds.h"
#include "framework/events/ArenaEvents.h"
#include "modes/arena/ArenaReports.h"
#include "modes/arena/PvpController.h"
#include "net/ArenaApi.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

// Ties the common duel to the arena: it remembers the season it began in, reports the result to
// the server and keeps the answer for the result window.
class ArenaDuel final : public Duel {
public:
    explicit ArenaDuel(const ProcedureData& data) : Duel(data.pvpGameConfig, GameMode::Pvp) {
        // Happens as the duel is made, whatever its result will be.
        PvpController::UsePaidBattle();
    }

private:
    int Home() const override { return 900; }
    void Settle(DuelResult result) override {
        const EventRun now = Runs::Find("arena");  // the next season has begun already, if the game has asked again
        // Both are needed: another id means that a new season runs, while the same id can still
        // belong to one that is over.
        if (now.id == season_ && now.Now() != EventRun::Over) return Duel::Settle(result);
        Run(TellTimeOut());
    }
    Task<> TellTimeOut() {
        co_await TellPlayer("Time Out", "This match has timed out, and the result won't be recorded.", "Continue");
        GoHome();
    }
    Task<Sent> Send(DuelResult result) override {
        const UpdateBattleResultReq ask{Config().battleRecordId, static_cast<int>(result)};
        const auto reply = co_await PvpGameApi::UpdateBattleResult(ask);
        // Asked before the general failure, so that a missing answer counts as lost and not as
        // refused.
        if (reply.Code() == Reply<UpdateBattleResultResp>::NoAnswer) co_return Sent::Lost;
        if (!reply) co_return Sent::Refused;
        answer_ = *reply;
        // The players come from the duel's config, set before the event, the report and the result
        // window read the answer.
        answer_.PlayerInfo = Config().fightPlayerInfoList;
        FireNow(ArenaBattleEventArgs{&answer_});
        ArenaReports::arena_battle_finish(result, *this, answer_);
        Did(Deed::Arena);
        co_return Sent::Counted;
    }
    void ShowResult() override { OpenUIForm(EnumUIForm::PVPGameOver, answer_); }

    // Set once at construction, so Settle can compare it with the season of that moment.
    const std::string season_ = Runs::Find("arena").id;
    UpdateBattleResultResp answer_;
};
REGISTER_DUEL(ArenaDuel, GameMode::Pvp);

}  // namespace
}  // namespace kelvrax
