/*
 * Builds a slot machine from the server's list of wheels and draws from it by weight. Read splits
 * the list into scales and multipliers and accepts both or nothing, so the other functions can
 * count on cells that have positive values and weights. A cell is known by its place in the
 * vector, which is what Roll returns and what the screen shows.
 */
#include "minigames/pinball/SlotMachineRewardUtility.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <numeric>

#include "engine/base/TextParts.h"
#include "framework/RandomUtils.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax::SlotMachineRewardUtility {
namespace {

constexpr int WheelTypeBaseScale = 9, WheelTypeMultiplier = 10;

// The whole trimmed text must be one number: "30" gives 30, while "30x", an empty text, a negative
// number or one too large for an int gives 0.
int ValueOf(const MiniGameWheelDto& wheel) {  // 0: none
    const std::string_view text = engine::Trimmed(wheel.rewards);
    int value = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), value);
    return read.ec == std::errc() && read.ptr == text.data() + text.size() ? std::max(value, 0) : 0;
}

// Takes whole numbers only, with a little room for rounding: 25 stays 25, 24.5 becomes 0.
int WeightOf(const MiniGameWheelDto& wheel) {  // 0: none
    constexpr double Tolerance = 0.0001;
    const double whole = std::nearbyint(wheel.probability);
    return whole > 0 && std::abs(whole - wheel.probability) < Tolerance ? static_cast<int>(whole) : 0;
}

// Takes the list by value because it sorts it. Wheels with the same id keep the server's order.
std::vector<Cell> CellsOf(std::vector<MiniGameWheelDto> wheels, int type) {
    std::ranges::stable_sort(wheels, {}, &MiniGameWheelDto::wheelId);
    std::vector<Cell> cells;
    for (const MiniGameWheelDto& wheel : wheels)
        if (wheel.wheelType == type) cells.push_back({ValueOf(wheel), WeightOf(wheel)});
    return cells;
}

// One bad cell rejects the whole list. Leaving it out instead would shift the places and the odds
// of the others.
bool IsWhole(const std::vector<Cell>& cells) {
    return !cells.empty() && std::ranges::all_of(cells, [](Cell cell) { return cell.value > 0 && cell.weight > 0; });
}

// Sorts a copy, so 5, 1, 3 passes in any order, but 1, 1, 3, 5 doesn't.
bool HasDial(const std::vector<Cell>& cells) {  // the one that is painted
    std::vector<int> values;
    for (const Cell& cell : cells) values.push_back(cell.value);
    std::ranges::sort(values);
    return values == std::vector{1, 3, 5};
}

}  // namespace

std::optional<Machine> Read(const std::vector<MiniGameWheelDto>& wheelList) {
    Machine machine{CellsOf(wheelList, WheelTypeBaseScale), CellsOf(wheelList, WheelTypeMultiplier)};
    if (!IsWhole(machine.scales) || !IsWhole(machine.multipliers) || !HasDial(machine.multipliers)) return {};
    return machine;
}

std::optional<Machine> GetRemote() {
    const MiniGameDetailInfoResp* config = MiniGame::Get("dragon").Config();
    return config ? Read(config->WheelList) : std::nullopt;
}

// Takes the weights off the drawn number until it falls below zero. With weights 50, 30 and 20, a
// draw of 60 leaves 10 and then -20, so place 1 is drawn.
int Roll(const std::vector<Cell>& cells) {
    const int sum =
        std::accumulate(cells.begin(), cells.end(), 0, [](int sum, Cell cell) { return sum + cell.weight; });
    int left = RandomUtils::Range(0, sum);
    const auto drawn = std::ranges::find_if(cells, [&left](Cell cell) { return (left -= cell.weight) < 0; });
    return static_cast<int>(drawn - cells.begin());
}

// Two balls, a launch multiplier of 5 and a lowest scale of 10 give 100. A count or multiplier
// below 1 is taken as 1; without a machine the least is 0.
std::int64_t GetMinSlotGrant(int tigerHoleCount, int launchMultiplier) {
    const std::optional<Machine> machine = GetRemote();
    if (!machine) return 0;
    const int scale = std::ranges::min(machine->scales, {}, &Cell::value).value;
    return std::int64_t{std::max(tigerHoleCount, 1)} * std::max(launchMultiplier, 1) * scale;  // multiplied by one
}

}  // namespace kelvrax::SlotMachineRewardUtility
