/*
 * Interpolates one growth table, taken from the "pace" rows, in both directions: from a day to
 * what a player has by then, and from waves or combat power back to a day or a strength in battle.
 * The table must rise by day, waves and power and hold at least two rows, because the lookups work
 * between two neighbouring ones. The functions for worlds and waves do plain counting and need no
 * table.
 */
#include "server/people/Growth.h"

#include <algorithm>
#include <cmath>

#include "server/people/NeighbourRows.h"

namespace kelvrax::server::Growth {
namespace {

struct Known {
    double day;
    Stage stage;
    double strength;
};

const std::vector<Known>& Table() {
    static const std::vector<Known> table = [] {
        std::vector<Known> days;
        // This kind puts its own meaning into the shared columns: `of` is the level of the other
        // slimes, `pace` the talent, `worth` the power and `lead` the strength.
        for (const NeighbourRow& row : NeighbourRows("pace"))
            days.push_back({static_cast<double>(row.id),
                            {std::atof(row.text.c_str()), std::atof(row.more.c_str()), std::atof(row.of.c_str()),
                             row.pace, row.worth},
                            row.lead});
        return days;
    }();
    return table;
}

int WavesOf(int world) {
    return world <= 5 ? 30 : 40;
}

}  // namespace

// After the last day of the table only what the years bring still makes stronger, and ever less.
Stage On(double day) {
    constexpr double DaysForDouble = 30;  // of attack and health
    const auto& table = Table();
    const Known& last = table.back();
    const double years = day > last.day ? 1 + std::log(day / last.day) : 1;
    // The clamp leaves a row on both sides even for days off the table, where `part` then stays at
    // 0 or 1.
    const auto after =
        std::clamp(std::ranges::lower_bound(table, day, {}, &Known::day), table.begin() + 1, table.end() - 1);
    const Known &a = after[-1], &b = *after;
    const double part = std::clamp((day - a.day) / (b.day - a.day), 0.0, 1.0);
    const auto mix = [&](double Stage::*value) { return std::lerp(a.stage.*value, b.stage.*value, part); };
    return {.waves = mix(&Stage::waves),
            .firstLevel = mix(&Stage::firstLevel),
            .nextLevel = mix(&Stage::nextLevel),
            .talent = mix(&Stage::talent),
            .power = a.stage.power * std::pow(b.stage.power / a.stage.power, part) * years,  // by a share each day
            .more = std::min(day, last.day) / DaysForDouble * years};
}

double DayOf(double waves) {
    const auto& table = Table();
    for (std::size_t i = 1; i < table.size(); ++i) {
        const Known &a = table[i - 1], &b = table[i];
        if (waves <= b.stage.waves)
            return std::lerp(a.day, b.day, std::max(0.0, waves - a.stage.waves) / (b.stage.waves - a.stage.waves));
    }
    return table.back().day;
}

double StrengthOf(double power) {
    const auto& table = Table();
    const double known = std::clamp(power, table.front().stage.power, table.back().stage.power);
    const auto after =
        std::clamp(std::ranges::lower_bound(table, known, {}, [](const Known& row) { return row.stage.power; }),
                   table.begin() + 1, table.end() - 1);
    const Known &a = after[-1], &b = *after;
    // Between powers 100 and 400 with strengths 1 and 9, power 200 gives 3. Above the table
    // strength rises in proportion to power.
    const double part = std::log(known / a.stage.power) / std::log(b.stage.power / a.stage.power);
    return a.strength * std::pow(b.strength / a.strength, part) * std::max(power / known, 1.0);
}

Place PlaceOf(int waves) {
    constexpr int LastWorld = 20;
    // Of 160 waves five worlds of 30 take 150, which leaves world 6, wave 10. Exactly 30 still
    // stand in world 1.
    Place place{1, waves};
    while (place.world < LastWorld && place.wave > WavesOf(place.world)) place.wave -= WavesOf(place.world++);
    place.wave = std::min(place.wave, WavesOf(place.world));
    return place;
}

int WavesUpTo(int world, int wave) {
    for (int before = 1; before < world; ++before) wave += WavesOf(before);
    return wave;
}

double StrengthAt(int waves) {
    // At least 1, as wave 0 would fall below the scale. World 1 ends at 5 and world 2 starts at 2.
    const Place place = PlaceOf(std::max(waves, 1));
    return std::exp2(place.world - 1) * std::pow(5.0, (place.wave - 1.0) / (WavesOf(place.world) - 1));
}

}  // namespace kelvrax::server::Growth
