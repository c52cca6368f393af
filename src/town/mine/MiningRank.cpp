// Who has dug the deepest. Without an answer of the server it shows how deep the player is.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/mine/MineRecords.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "net/MiningApi.h"
#include "ui/Form.h"
#include "ui/PlayerLabels.h"
#include "ui/people/Ranking.h"

namespace kelvrax {
namespace {

// Slime and artifact are optional in the entry; where one is missing the row gets 0. The depth is
// shortened and shown in metres.
RankRow RowOf(const MiningRankItemDto& player) {
    return {.place = player.RankId,
            .who = player.ToPlayerCard(),
            .points = NumberUtil::Short(static_cast<double>(player.ConditionLong)) + "m",
            .slimeId = player.SlimeId.value_or(0),
            .slimeSkin = player.SlimeSkin.value_or(0),
            .artifactId = player.ArtifactId.value_or(0)};
}

// An entry built from what is known locally. It stands in when the server sent none, and its depth
// is compared with the server's otherwise. The place isn't set here, and without a depth record
// the depth is 0.
MiningRankItemDto Myself() {
    const MemberInfoDto& member = MemberInfo::Get();
    const OreDeepDto* depth = MineDepth();
    const auto& guild = GuildControl::Instance().GuildDetail;
    return {.MemberId = std::to_string(CurrentUserInfoManager::Instance().MemberId),
            .Avatar = std::to_string(member.Avatar),
            .Country = member.CountryCode,
            .ConditionLong = depth ? depth->CurrentLineDeep : 0,
            .GuildName = guild ? guild->name : "",
            .GuildLogo = guild ? guild->logo : "",
            .Name = member.Name};
}

class MiningRank final : public Form<MiningRankDto> {
    UI_NODE(Ranking, personalRankView);
    UI_NODE(ServerName, watcherServer);

    void OnOpen() override {
        // The server may not have heard of the last metres.
        MiningRankItemDto own = Param().MiningDeepOwn.value_or(Myself());
        // The deeper of the two counts: with 120 from the server and 135 here, 135 is shown. The
        // other fields, the place among them, stay as they came.
        own.ConditionLong = std::max(own.ConditionLong, Myself().ConditionLong);
        RankingData ranking{.mine = RowOf(own), .pointsIcon = "item.50139"};
        for (const MiningRankItemDto& player : Param().MiningDeep) ranking.rows.push_back(RowOf(player));
        personalRankView.Show(std::move(ranking));
        // Asks the parameter and not own, because an entry made by Myself() has no Server set.
        if (Param().MiningDeepOwn) watcherServer.RefreshServerName(Param().MiningDeepOwn->Server);
    }
};
REGISTER_FORM(MiningRank);

}  // namespace
}  // namespace kelvrax
