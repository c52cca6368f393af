// What the statistics service hears in one shape from many features: whatever makes the player stronger, what is drawn,
// and what comes and goes.
//   SystemReports::Upgrade({"equip", "helmet"}, 4, 5, SystemReports::Paid({{EnumMaterial::gold, 120}}));
//   SystemReports::Draw("artifact_pool", 10, SystemReports::Paid("ticket", 10), prizes);
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/Purchase.h"
#include "data/player/rewards/RewardsDto.h"
#include "framework/Statistics.h"

namespace kelvrax {

struct StrengthenedEventArgs {  // what came just before may have made the player stronger
    std::string reason;
};

namespace SystemReports {

// Reports have a place for one item and one currency.
Parameters Paid(const std::vector<Price>& prices);
// "free", "ad", "ticket", "diamond", or an item by the name that receivers know it by
Parameters Paid(const std::string& means, std::int64_t count, std::int64_t coins = 0);

struct Target {
    std::string type, id;
};
void Upgrade(const Target& target, int before, int now, const Parameters& paid);
void StarUp(const Target& target, int star, const Parameters& paid);
void Breakthrough(const Target& target, int capBefore, int cap, const Parameters& paid);
// "level_up", "star_up", "talent_up": right after the change, whether it did any good or not
void PowerUp(const char* reason);

struct Prize {
    std::string item, quality = "common", part;
    std::int64_t count = 1;
};
Prize PrizeOf(const RewardsDto& reward);
void Draw(const std::string& pool, int times, const Parameters& paid, const std::vector<Prize>& prizes,
          bool isGuaranteed = false);
void Draw(const std::string& pool, int times, const Parameters& paid, const std::vector<RewardsDto>& prizes);
void Compose(int equipmentQualityId, const std::vector<int>& used);  // a piece out of others

void CompleteSection(int worldId);  // a chapter was won for the first time

void Goods(int id, const std::string& category, std::int64_t change, const AppMetricaDataDto& from);
void Goods(const std::string& type, const std::string& item, std::int64_t change, const std::string& sourceType,
           const std::string& sourceId);

}  // namespace SystemReports
}  // namespace kelvrax
