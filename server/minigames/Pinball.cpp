// The dragon nest: points that the balls have brought.
#include "net/minigames/PinballApi.h"

#include "server/Serve.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

// Balls that were in the air when the run ended still count; those of an earlier run don't.
std::int64_t AddPoints(Caller& caller, const DragonNestPointsAsk& ask) {
    const std::string run = std::string("dragon.") + ask.uniqueCode;
    if (!run.starts_with(MiniGames::RunKey(caller, "dragon") + "."))
        throw Refusal(MiniGameApi::IsOver, "These points are of another run");
    if (ask.points < 1) throw Refusal(MiniGameApi::NotEnough, "There are no points");
    return MiniGames::AddPoints(caller, "dragon", ask.points, ask.uniqueCode);
}
const Serve addPoints(PinballApi::AddDragonNestPoints, AddPoints);

}  // namespace
}  // namespace kelvrax::server
