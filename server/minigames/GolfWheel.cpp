// The wheel of the golf game: a token for each spin. The server draws and names the prizes, and counts the points among
// them; the game gives the rest.
#include "net/minigames/GolfApi.h"
#include "server/Assets.h"
#include "server/Chance.h"
#include "server/Serve.h"
#include "server/TableText.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

// Compared as text with the WheelId column; rows of other wheels are skipped.
constexpr const char* Wheel = "9";
constexpr int Token = EnumMaterial::GolfWheelToken;

// Chance::Pick needs the member weight; the reward is what the game is told.
struct WheelPrize {
    GolfWheelRewardData reward;
    int weight = 0;
};

const std::vector<WheelPrize>& WheelPrizes() {
    // Built from the table at the first spin and kept for as long as the server runs.
    static const std::vector<WheelPrize> prizes = [] {
        constexpr double Parts = 10'000;
        std::vector<WheelPrize> all;
        for (const TableText::Row& row : TableText::Of("SettingWheelProbability")) {
            if (row.at("WheelId") != Wheel) continue;
            const std::string& rewards = row.at("Rewards");
            // Rewards hold a material and an amount around '&': "12&3" gives 12 and 3, as the
            // first reading stops at the sign. The probability becomes a whole weight, so 0.125
            // turns into 1250. It is rounded and not cut, as the product may fall just short of a
            // whole number. The weights needn't add up to 10,000, because Pick sums them itself.
            all.push_back({{.wheelId = std::atoi(row.at("Id").c_str()),
                            .materialId = std::atoi(rewards.c_str()),
                            .materialNum = std::atoi(rewards.c_str() + rewards.find('&') + 1)},
                           static_cast<int>(std::lround(std::atof(row.at("Probability").c_str()) * Parts))});
        }
        return all;
    }();
    return prizes;
}

GolfWheelSpinInfoResp SpinGolfWheel(Caller& caller, const GolfSpins& ask) {
    MiniGames::MustBeOpen(caller, "golf");
    if (ask.playCount != 1 && ask.playCount != 10) throw Refusal(400, "One spin, or ten");
    const std::string token = fmt::format("mt.{}", Token), run = MiniGames::RunKey(caller, "golf");
    if (Assets::Get(caller, token).leftInTime < ask.playCount)
        throw Refusal(MiniGameApi::NotEnough, "There aren't enough tokens");
    // Counts requests and not single spins, so ten spins at once share one number and one code.
    const int number = caller.Load<std::int32_t>("golfSpins", run) + 1;
    caller.Store("golfSpins", number, run);
    const std::string code = fmt::format("{}.wheel.{}", run, number);

    GolfWheelSpinInfoResp spin;
    // The tokens for all the spins are taken in one step, before the first draw.
    spin.remainAssets = {Assets::Grant(caller, Token, -ask.playCount, code)};
    int points = 0;
    for (int i = 0; i < ask.playCount; ++i) {
        // Each spin draws anew from the whole wheel, so a prize can come more than once.
        const GolfWheelRewardData& won = spin.rewards.emplace_back(Chance::Pick(WheelPrizes()).reward);
        if (won.materialId == GolfKeys.points) points += won.materialNum;
    }
    // Points are added once for the whole request; if none were won the call still runs, with 0,
    // as its result fills currentPoint.
    spin.currentPoint = MiniGames::AddPoints(caller, "golf", points, code);
    return spin;
}

const Serve spinGolfWheel(MiniGameApi::GetGolfWheelSpinIndo, SpinGolfWheel);

}  // namespace
}  // namespace kelvrax::server
