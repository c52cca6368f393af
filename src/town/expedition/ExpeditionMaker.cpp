/*
 * Draws new tasks for the map, one with each call of Make(). The constructor notes which positions
 * are free and how often each place is used; Make() draws a quality and a place, then rewards,
 * elements and a position, and updates both notes, so one maker has to serve all tasks that are
 * made together. Chances come from FixedRandom under a purpose of their own for each kind of draw.
 * Table texts are split by Read(), and bad rows end in an exception.
 */
#include "town/expedition/ExpeditionMaker.h"

#include <fmt/ranges.h>

#include <ranges>
#include <stdexcept>

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/unlocks/ModuleUnlocks.h"

namespace kelvrax {
namespace {

constexpr int FallenStar = 10004, FirstPlace = 10001, MostOfAPlace = 3;
constexpr int ElementStones[] = {4004, 4005, 4006, 4007, 4008};

// "a&1#b&2": two dimensions, without what is empty.
std::vector<std::vector<std::string>> Read(std::string_view text, char within) {
    // Rows whose first cell is empty are dropped, so an empty text gives no rows, and "a&1##b&2"
    // gives two.
    std::vector<std::vector<std::string>> rows;
    for (const auto row : std::views::split(text, '#')) {
        std::vector<std::string> cells;
        for (const auto cell : std::views::split(std::string_view(row.begin(), row.end()), within))
            cells.emplace_back(cell.begin(), cell.end());
        if (!cells.empty() && !cells.front().empty()) rows.push_back(std::move(cells));
    }
    return rows;
}

// Draws a number below the sum of the weights and takes them off one by one until it falls below
// 0. With weights 50, 30 and 20, a draw of 60 leaves 10 after the first and -20 after the second,
// so the index is 1. An entry of weight 0 is never picked.
int PickByWeight(const auto& entries, auto weight, FixedRandom& random) {  // -1: none has any
    int sum = 0;
    for (const auto& entry : entries) sum += std::invoke(weight, entry);
    if (sum <= 0) return -1;
    int drawn = random.Next(sum);
    for (int i = 0; i < std::ssize(entries); ++i)
        if ((drawn -= std::invoke(weight, entries[static_cast<std::size_t>(i)])) < 0) return i;
    return -1;
}

struct Prize {
    int material = 0, count = 0, weight = 0;
};

// Removes the drawn entry from the list, so that drawing again from the same list can't repeat it.
// The list must not be empty.
int TakeOne(std::vector<int>& list, const std::string& purpose, int validDays = -1) {
    const auto chosen = list.begin() + FixedRandom::Take(purpose, 1, validDays).Next(static_cast<int>(list.size()));
    const int taken = *chosen;
    list.erase(chosen);
    return taken;
}

}  // namespace

// Starts with all positions free, then takes out those of the open tasks and counts their places,
// so that new tasks neither cover them nor ignore the limit for a place.
ExpeditionMaker::ExpeditionMaker(std::int64_t day, const std::vector<SlimeExpeditionTaskDto>& open) : day_(day) {
    for (int position = 0; position < Positions; ++position) free_.push_back(position);
    for (const SlimeExpeditionTaskDto& task : open) {
        ++places_[task.TaskConfigId];
        std::erase(free_, task.TaskPosIndex);
    }
}

std::vector<std::pair<std::string, int>> ExpeditionMaker::GetTaskQualityProbability(
    const DRSlimeExpeditionLevel& level) {
    std::vector<std::pair<std::string, int>> chances;
    // "Good&3000" becomes {"Good", 3000}. A row without a number throws.
    for (const auto& quality : Read(level.TaskQualityProbability, '&'))
        chances.emplace_back(quality.at(0), std::stoi(quality.at(1)));
    return chances;
}

const DRSlimeExpeditionTask& ExpeditionMaker::DrawTask(const DRSlimeExpeditionLevel& level) {
    const auto& data = GetData<DataSlimeExpedition>();
    // The wish is used up here, before anything can fail, so one that can't be met throws once and
    // doesn't hold up later tasks.
    const ExpeditionWish wish = std::exchange(next, {});
    std::string quality = wish.quality;
    if (quality.empty()) {
        const auto chances = GetTaskQualityProbability(level);
        FixedRandom random = FixedRandom::Take("slimeExpedition.taskQuality");
        const int drawn = PickByWeight(chances, &std::pair<std::string, int>::second, random);
        // A level whose chances are empty or all 0 gives Normal tasks.
        quality = drawn < 0 ? "Normal" : chances[static_cast<std::size_t>(drawn)].first;
    }
    std::vector<int> places;
    for (const DRSlimeExpeditionTaskConfig& place : data.Places()) {
        if (place.Id == FallenStar && !MemberDataManager::IsUnlocked("ExpeditionTask10004")) continue;
        // A place that isn't on the map yet gets an entry of 0 here, which changes nothing.
        if (places_[place.Id] < MostOfAPlace) places.push_back(place.Id);
    }
    // A wished place goes past both the limit and the unlock. When every place is at its limit,
    // FirstPlace is used all the same, so there is always a place to go to.
    const int place = wish.place       ? wish.place
                      : places.empty() ? FirstPlace
                                       : TakeOne(places, "slimeExpedition.taskConfigId");
    if (const DRSlimeExpeditionTask* task = data.GetSlimeExpeditionTask(place, quality)) return *task;
    throw std::out_of_range(fmt::format("There is no expedition to {} of the quality {}", place, quality));
}

// Small prizes are drawn first, with half their count. The map, the first entry of all, can only be the first of them.
std::string ExpeditionMaker::DrawRewards(const DRSlimeExpeditionTask& task,
                                         const DRSlimeExpeditionTaskQuality& quality) {
    std::vector<Prize> pool;
    // Each entry is material, count and weight: "4004,5,20" is 5 of 4004 with a weight of 20.
    // Fewer than three cells throw.
    for (const auto& prize : Read(task.Rewards, ','))
        pool.push_back({std::stoi(prize.at(0)), std::stoi(prize.at(1)), std::stoi(prize.at(2))});
    // Each prize leaves the pool once drawn, so small and main draws never share an entry. When no
    // weight is left, the empty prize with a count of 0 comes back, which the callers leave out.
    const auto draw = [&pool](FixedRandom& random) {
        const int drawn = PickByWeight(pool, &Prize::weight, random);
        if (drawn < 0) return Prize();
        const Prize prize = pool[static_cast<std::size_t>(drawn)];
        pool.erase(pool.begin() + drawn);
        return prize;
    };
    std::vector<std::string> small, main;
    if (quality.SecRewardCount > 0) {
        FixedRandom random = FixedRandom::Take("slimeExpedition.sectask", quality.SecRewardCount);
        for (int i = 0; i < quality.SecRewardCount; ++i) {
            const Prize prize = draw(random);
            // Half, rounded up, so that a count of 1 stays 1 and 5 becomes 3.
            if (prize.count > 0) small.push_back(fmt::format("{}&{}", prize.material, (prize.count + 1) / 2));
            // Done after the first small draw whether or not it brought the map, so neither the
            // later small draws nor the main ones can.
            if (i == 0)
                std::erase_if(pool, [](const Prize& left) { return left.material == EnumMaterial::ExpeditionMap; });
        }
    }
    if (quality.MainRewardCount > 0) {
        FixedRandom random = FixedRandom::Take("slimeExpedition.maintask", quality.MainRewardCount);
        for (int i = 0; i < quality.MainRewardCount; ++i)
            if (const Prize prize = draw(random); prize.count > 0)
                main.push_back(fmt::format("{}&{}", prize.material, prize.count));
    }
    // The main prizes are drawn last but written first, as "material&count" joined by "#".
    std::ranges::move(small, std::back_inserter(main));
    return fmt::format("{}", fmt::join(main, "#"));
}

std::string ExpeditionMaker::DrawElements(const DRSlimeExpeditionTask& task, int count) const {
    if (count < 2) return "";  // a single one would be no choice
    std::vector<int> stones(std::begin(ElementStones), std::end(ElementStones)), drawn;
    // At most as many as there are stones. TakeOne() removes each from the list, so no element is
    // asked for twice. The purpose holds the day, the task's row and the number of the draw.
    for (int i = 0; i < std::min<int>(count, std::size(ElementStones)); ++i)
        drawn.push_back(TakeOne(stones, fmt::format("{}{}.{}", day_, task.Id, i), 2));
    return fmt::format("{}", fmt::join(drawn, "#"));
}

SlimeExpeditionTaskDto ExpeditionMaker::Make(const DRSlimeExpeditionLevel& level) {
    const DRSlimeExpeditionTask& task = DrawTask(level);
    const DRSlimeExpeditionTaskQuality* quality =
        GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskQualityData(task.TaskQuality);
    if (!quality) throw std::out_of_range("There is no expedition of the quality " + task.TaskQuality);
    // Both checks come before places_ and free_ change, and TakeOne() below needs at least one
    // free position.
    if (free_.empty()) throw std::length_error("The map of the expeditions is full");
    ++places_[task.TaskConfigID];
    SlimeExpeditionTaskDto made;
    made.TaskLevelId = task.Id;
    made.TaskConfigId = task.TaskConfigID;
    made.StartTime = day_;
    made.Rewards = DrawRewards(task, *quality);
    made.Elements = DrawElements(task, quality->DifferentElement);
    made.TaskPosIndex = TakeOne(free_, "slimeExpedition.taskPosIndex");
    return made;
}

}  // namespace kelvrax
