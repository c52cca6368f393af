/*
 * Turns a flight into a scored shot and carries it through two trades with the server. Start
 * stores the shot and asks to begin it; the answer, handled by Struck, pays the costs, grants the
 * potions of a hole and queues the save; the answer to the save, handled by Landed, brings the new
 * points and the longest distance. The stored shot links the first two steps, because the start
 * request holds only costs.
 */
#include "minigames/golf/GolfShots.h"

#include "data/TaskEnums.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/ServerTook.h"
#include "engine/base/TextParts.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "minigames/hall/MiniGameController.h"

namespace kelvrax {
namespace {

// Expects a holeId of at least 1, which Of makes sure of. The default table serves when there is
// no configuration, when its settings are blank, and also when they list fewer holes than asked
// for.
int GetHoleScore(int holeId) {
    static constexpr int usual[] = {100, 300, 600, 1200, 2000};
    const auto place = static_cast<std::size_t>(holeId - 1);
    const MiniGameDetailInfoResp* config = GolfGame().Config();
    if (config && !engine::Trimmed(config->baseInfo.gameSettings).empty()) {
        auto holes = rec::FromJson<GolfGameSettingsResp>(config->baseInfo.gameSettings).HoleScores;
        // The hole is found by its rank, not by an equal holeIndex: with indexes 3, 1, 2 in the
        // answer, holeId 2 gives place 1, the entry with index 2.
        std::ranges::stable_sort(holes, {}, &HoleScoresResp::holeIndex);
        if (place < holes.size()) return holes[place].holeScore;
    }
    engine::Log::Error("获取服务器配置的每洞分数失败，使用了默认配置");
    return usual[place];
}

// The one that the server was asked to begin: how it ends is certain by then.
const Value<GolfShot> begunShot{"golf.shot"};

void Landed(const SaveGolfGameReq&, const SaveGolfGameResp& saved, Grant& grant) {
    grant.With([saved] {
        MiniGame::Golf::Change([&](GolfGameInfoDto& golf) { golf.maxDistance = saved.maxDistance; });
        MiniGameController::SetPoints(GolfGame(), saved.currentPoint);
    });
}
const Trade saveTrade(MiniGameApi::SaveGolfGameInfo, Landed);

void Struck(const std::vector<StartGolfGameReq>& ask, const StartGolfGameResp& start, Grant& grant) {
    const GolfShot shot = begunShot.Get();
    if (shot.holeId > 0) grant.Add(EnumMaterial::RandomGolfPotion, shot.multiple);
    grant.With([ask, start, shot] {
        // The request holds costs as negative numbers, so the sign is turned to get the count
        // paid: -5 becomes 5.
        for (const StartGolfGameReq& paid : ask)
            GolfShots::Paid(MaterialDataManager::MaterialOf(paid.assetCode), -paid.editNum, start.remainAssets,
                            "golf_hit");
        saveTrade.AskLater({.cycleId = start.cycleId,
                            .playGameKey = start.playGameKey,
                            .distance = shot.distance,
                            .points = shot.SumScore(),
                            .multipleNum = shot.multiple,
                            .isInHole = shot.holeId > 0 ? 1 : 0});
        begunShot.Remove();
        // The task event waits for the commit, so its listeners don't count a shot whose changes
        // aren't stored yet.
        DBComponent::AfterCommit([shot] { Fire(TaskRenewEventArgs{{{shot.multiple, TaskEnums::GolfPlayNumber}}}); });
    });
}
const Trade startTrade(MiniGameApi::StartGolfGame, Struck,
                       {.Action = "get",
                        .Screen = "golf_window",
                        .Source = "mini_game_golf_hit",
                        .ItemId = "golf_hit",
                        .Type = "material"});

}  // namespace

GolfShot GolfShot::Of(const GolfFlight& flight, int multiple) {
    return {.distance = flight.distance,
            .holeId = flight.holeId,
            .holeScore = flight.holeId > 0 ? GetHoleScore(flight.holeId) : 0,
            .multiple = multiple};
}

// Clubs and each potion cost as many pieces as the multiple: with 5 and one potion, ask holds two
// entries of -5. If the shot can't be stored, nothing is asked and the caller gets a result that
// is already set to that failure.
GolfShots::Started GolfShots::Start(const GolfShot& shot, const std::vector<int>& potions) {
    std::vector<StartGolfGameReq> ask{{-shot.multiple, MaterialDataManager::AssetCode(EnumMaterial::GolfClubs)}};
    for (const int potion : potions) ask.push_back({-shot.multiple, MaterialDataManager::AssetCode(potion)});
    if (DBComponent::DoSaveInTrans([&shot] { begunShot.Set(shot); })) return startTrade(ask);
    const Started unasked;
    unasked.Set(startTrade.CantStore());
    return unasked;
}

void GolfShots::Paid(int material, int count, const std::vector<AssetInfoDto>& left, const std::string& forWhat) {
    const auto known = std::ranges::find(left, MaterialDataManager::AssetCode(material), &AssetInfoDto::assetCode);
    ServerTook(material, count, known == left.end() ? AssetInfoDto() : *known,
               {"use", "golf_window", forWhat, "", "material"});
}

engine::Task<bool> GolfShots::Settle() {
    // The start trade has to settle first, since its answers queue new saves for the second wait
    // to include. Both are awaited even if the first yields false.
    const bool areBegun = co_await startTrade.Settle();
    const bool areSaved = co_await saveTrade.Settle();
    co_return areBegun&& areSaved;
}

}  // namespace kelvrax
