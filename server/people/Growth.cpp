#include "server/people/Growth.h"

#include <algorithm>
#include <cmath>

#include "server/people/NeighbourRows.h"

namespace kelvrax::server::Growth {
namespace {

struct Known {
    double day;
    Stage stage;
};

const std::vector<Known>& Table() {
    static const std::vector<Known> table = [] {
        std::vector<Known> days;
        for (const NeighbourRow& row : NeighbourRows("pace"))
            days.push_back({static_cast<double>(row.id),
                            {std::atof(row.text.c_str()), std::atof(row.more.c_str()), std::atof(row.of.c_str()),
                             row.pace, row.lead}});
        return days;
    }();
    return table;
}

int WavesOf(int world) {
    return world <= 5 ? 30 : 40;
}

}  // namespace

// Power grows by a share each day, also after the last day of the table; the rest has an end. What a guild adds up over
// a week has to stay a number, too.
Stage On(double day) {
    constexpr double MostPower = 1e13;
    const auto& table = Table();
    const auto after =
        std::clamp(std::ranges::lower_bound(table, day, {}, &Known::day), table.begin() + 1, table.end() - 1);
    const Known &a = after[-1], &b = *after;
    const double part = std::max(0.0, (day - a.day) / (b.day - a.day)), inside = std::min(part, 1.0);
    const auto mix = [&](double Stage::*value) { return std::lerp(a.stage.*value, b.stage.*value, inside); };
    return {mix(&Stage::waves), mix(&Stage::firstLevel), mix(&Stage::nextLevel), mix(&Stage::talent),
            std::min(a.stage.power * std::pow(b.stage.power / a.stage.power, part), MostPower)};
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

Place PlaceOf(int waves) {
    constexpr int LastWorld = 20;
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
    const Place place = PlaceOf(std::max(waves, 1));
    return std::exp2(place.world - 1) * std::pow(5.0, (place.wave - 1.0) / (WavesOf(place.world) - 1));
}

}  // namespace kelvrax::server::Growth
