// Who has come how far in the dragon's lair.
#include "data/player/CurrentUserInfoManager.h"
#include "net/RankApi.h"
#include "ui/Form.h"
#include "ui/PlayerLabels.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/people/Ranking.h"

namespace kelvrax {
namespace {

// A condition of 0 or less leaves the points blank instead of showing "0"; 12 reads "12". Missing
// slime, skin or artifact become 0.
RankRow InLair(const DungeonsRankItemDto& player) {
    return {.place = player.rankId,
            .who = player.ToPlayerCard(),
            .points = player.condition > 0 ? fmt::format("{:.0f}", player.condition) : "",
            .slimeId = player.slimeId.value_or(0),
            .slimeSkin = player.slimeSkin.value_or(0),
            .artifactId = player.artifactId.value_or(0)};
}

class DungeonsRank final : public Form<> {
    UI_NODE(Ranking, ranking);
    UI_NODE(ServerName, watcherServer);

    void OnOpen() override {
        // Clears the rows of an earlier visit, which would otherwise stand there until the answer
        // comes.
        ranking.Show({});
        Bind<Node>("noDataMask").SetActive(false);  // nobody knows yet
        Run(Load());
    }

    Task<> Load() {
        // Lives as long as the coroutine, so the waiting ends on every way out, also when the
        // request fails.
        const NetWait wait;
        const auto& user = CurrentUserInfoManager::Instance();
        const RankAsk ask{user.UserId, user.Channel};
        const auto answer = co_await GetDungeonsRank(ask);
        if (!answer) co_return ranking.Show({});
        RankingData data;
        for (const DungeonsRankItemDto& player : answer->fbmDifficulty) data.rows.push_back(InLair(player));
        // The player's own row is optional and comes apart from the list. Without it the others
        // are still shown, and the server name isn't refreshed.
        if (answer->fbmDifficultyOwn) {
            data.mine = InLair(*answer->fbmDifficultyOwn);
            watcherServer.RefreshServerName(answer->fbmDifficultyOwn->server);
        }
        ranking.Show(std::move(data));
    }
};
REGISTER_FORM(DungeonsRank);

}  // namespace
}  // namespace kelvrax
