/*
 * Writes the forge's chances into labels that it looks up by id. A single table ties each pair of
 * ids to a quality and kind, and the two public methods differ only in which id of the pair they
 * fill.
 */
#include "town/smith/EquipForgeRatioForm.h"

#include <algorithm>

namespace kelvrax {
namespace {

struct RateLabel {
    const char *id, *idOfNext;
    EquipmentQualityEnum quality;
    EquipSuperEnum kind = EquipSuperEnum::None;
};
// A quality may occur twice, plain and as S, with a rate of its own for each: "epic" and "sEpic"
// are both EPIC.
constexpr RateLabel RateLabels[] = {{"common", "nextCommon", EquipmentQualityEnum::COMMON},
                                    {"good", "nextGood", EquipmentQualityEnum::GOOD},
                                    {"rare", "nextRare", EquipmentQualityEnum::RARE},
                                    {"epic", "nextEpic", EquipmentQualityEnum::EPIC},
                                    {"legend", "nextLegend", EquipmentQualityEnum::LEGEND},
                                    {"sEpic", "nextSEpic", EquipmentQualityEnum::EPIC, EquipSuperEnum::S},
                                    {"sLegend", "nextSLegend", EquipmentQualityEnum::LEGEND, EquipSuperEnum::S}};

double RateOf(const SettingEquipForgeLvDto& level, const RateLabel& label) {
    const auto found = std::ranges::find_if(level.Output, [&](const EquipForgeRate& rate) {
        return rate.Quality == label.quality && rate.SuperLevel == label.kind;
    });
    // A combination that the level's output doesn't list has no chance, so it is written as 0%.
    return found == level.Output.end() ? 0 : found->Rate;
}

// The member pointer selects the column of ids. Labels that the layout lacks are skipped, which
// lets one table serve layouts with and without the next level.
void Fill(EquipForgeRatioForm& panel, const char* RateLabel::*id, const SettingEquipForgeLvDto* level) {
    for (const RateLabel& label : RateLabels)
        if (auto* text = panel.Find<Label>(label.*id))
            text->SetText(level ? EquipForgeRatioForm::Written(RateOf(*level, label)) : "");
}

}  // namespace

void EquipForgeRatioForm::ApplyRatio(const SettingEquipForgeLvDto* level) {
    Fill(*this, &RateLabel::id, level);
}
void EquipForgeRatioForm::ApplyRatio4NextLv(const SettingEquipForgeLvDto* level) {
    Fill(*this, &RateLabel::idOfNext, level);
}

std::string EquipForgeRatioForm::Written(double rate) {
    // Two decimals guarantee a point, so only zeros behind it are cut: 0.5 becomes "50.00", "50."
    // and then "50%"; 1 keeps its zeros as "100%". Rates outside 0 to 1 are clamped first.
    std::string text = fmt::format("{:.2f}", std::clamp(rate, 0.0, 1.0) * 100);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text + "%";
}

}  // namespace kelvrax
