// Makes the expeditions of a day: which place, how good, what it brings, what elements it asks for, and where on the
// map it lies. All of it is drawn by the player's fixed chances.
#pragma once

#include <map>

#include "data/player/expedition/SlimeExpedition.h"
#include "town/expedition/DataSlimeExpedition.h"

namespace kelvrax {

struct ExpeditionWish {  // of a developer, for the next task alone
    std::string quality;
    int place = 0;
};

class ExpeditionMaker {
public:
    static constexpr int Positions = 20;  // on the map

    // The day, as its tasks keep it, and those that are on the map already.
    ExpeditionMaker(std::int64_t day, const std::vector<SlimeExpeditionTaskDto>& open);
    SlimeExpeditionTaskDto Make(const DRSlimeExpeditionLevel& level);

    // In hundredths of a percent, by the names of the qualities, and in the table's order.
    static std::vector<std::pair<std::string, int>> GetTaskQualityProbability(const DRSlimeExpeditionLevel& level);

    static inline ExpeditionWish next;

private:
    const DRSlimeExpeditionTask& DrawTask(const DRSlimeExpeditionLevel& level);
    static std::string DrawRewards(const DRSlimeExpeditionTask& task, const DRSlimeExpeditionTaskQuality& quality);
    std::string DrawElements(const DRSlimeExpeditionTask& task, int count) const;

    const std::int64_t day_;
    std::map<int, int> places_;  // how often each is on the map
    std::vector<int> free_;      // positions
};

}  // namespace kelvrax
