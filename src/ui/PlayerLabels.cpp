#include "ui/PlayerLabels.h"

#include "data/player/boss/BossChallenge.h"
#include "data/player/ranking/LocalRankings.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"

namespace kelvrax {

void AttemptsLestTmp::SetNum() {
    GetNode().GetOrAdd<engine::Label>().SetValue(
        fmt::format("{}/{}", MemberDataManager::getBosschallengeTicketsAll(),
                    MemberDataManager::GetBossChallengeDailyFreeAttemptLimit()));
}

void ServerName::RefreshServerName(std::string server) {
    GetNode().GetOrAdd<engine::Label>().SetValue(std::move(server));
}

void ServerName::OnEnable() {
    const auto board = MemberDataManager::getLocalLeaderBoardData("World");
    if (!board || !board->capabilitiesown || board->capabilitiesown->server.empty()) return;
    engine::Log::Debug("Server Name-Start方法 已执行 缓存的服务器名为: {}", board->capabilitiesown->server);
    RefreshServerName(board->capabilitiesown->server);
}

}  // namespace kelvrax
