/*
 * Puts the players' ranking and, as the one item of a list, the guilds' into a pop-up. The tab
 * handlers set in OnInit only switch the prize button, and Show ends on the players' tab.
 * RefreshTimeInfo finds the phase by the server's clock and sets the timer to its end.
 */
#include "ui/people/CommonRankTemplate.h"

#include "engine/ui/PageTab.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

// The guilds' page.
class CommonGuildRank final : public ItemView<RankingData> {
    UI_NODE(Ranking, ranking);
    void OnShow() override { ranking.Show(Data()); }
};
REGISTER_ITEM(CommonGuildRank);

}  // namespace

// Guilds get no prizes here.
void CommonRankTemplate::OnInit() {
    Bind<engine::PageTab>("personTabBtn").OnSelect([this] { rewardBtn.SetActive(true); });
    Bind<engine::PageTab>("guildTabBtn").OnSelect([this] { rewardBtn.SetActive(false); });
}

void CommonRankTemplate::Show(RankingData players, std::optional<RankingData> guilds) {
    personalRankView.Show(std::move(players));
    tabGroup.SetActive(guilds.has_value());
    // Cleared even without guilds, or the page of an earlier ranking would stay.
    guildRankView.Clear();
    if (guilds) guildRankView.Add(std::move(*guilds));
    Bind<engine::PageTab>("personTabBtn").Select();
    rewardBtn.SetActive(true);
}

void CommonRankTemplate::RefreshTimeInfo(std::int64_t end, std::int64_t close) {
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    // With end 1000 and close 5000, a clock at 3000 gives isOver; an end of 0 gives neither, so
    // the row is hidden.
    const bool runs = now < end, isOver = !runs && end != 0 && now < close;
    timeRow.SetActive(runs || isOver);
    timeNode.SetActive(runs);
    finishNode.SetActive(isOver);
    // When the running phase ends, this finds the phase anew, which sets the timer to close.
    const auto next = [=, this] {
        if (runs) RefreshTimeInfo(end, close);
        return !runs;
    };
    if (runs || isOver) timer.SetEndAt(runs ? end : close, next);
}

}  // namespace kelvrax
