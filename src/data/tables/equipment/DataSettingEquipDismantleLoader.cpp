/*
 * Joins each dismantle row with the rune pools that it draws from. This happens at load, so
 * GetSettingByQuality only searches a finished list. An unknown equipment quality or a missing
 * pool throws out of OnLoad, rather than leaving a setting with gaps.
 */
#include "data/tables/equipment/DataSettingEquipDismantleLoader.h"

namespace kelvrax {
namespace {

InscriptionGenPoolDto PoolOf(const DRSettingInscriptionPool& row, int count) {
    using enum InscriptionQualityEnum;
    InscriptionGenPoolDto pool{row.Id, count};
    // Rates of 0 or less are left out. With 0.7 for Common, 0.2 for Good and 0 elsewhere, the map
    // has two entries, and the 0.1 that remains gives nothing.
    for (const auto& [quality, rate] : {std::pair(Common, row.InsRateCommon),
                                        {Good, row.InsRateGood},
                                        {Rare, row.InsRateRare},
                                        {Epic, row.InsRateEpic},
                                        {Legend, row.InsRateLegend},
                                        {Myth, row.InsRateMyth}})
        if (rate > 0) pool.Rates[quality] = rate;
    return pool;
}

}  // namespace

void DataSettingEquipDismantleLoader::OnLoad() {
    settings_.clear();
    for (const DRSettingEquipDismantle& row : rows_) {
        const auto quality = rec::FromName<EquipmentQualityEnum>(row.EquipmentQuality);
        if (!quality) throw rec::FormatError(fmt::format("{} has no quality in row {}", rows_.Name(), row.Id));
        SettingEquipDismantleDto setting{*quality, static_cast<EquipSuperEnum>(row.SuperLevel), row.FragmentCount};
        for (int i = 0; i < row.InsPoolCount(); ++i) {
            // Comes before the lookup, so a slot without draws may name a pool that doesn't exist.
            if (row.GetInsCountAt(i) < 1) continue;
            const auto* pool = pools_.GetDataRow(row.GetInsPoolAt(i));
            if (!pool) throw rec::FormatError(fmt::format("{} has no such pool as in row {}", pools_.Name(), row.Id));
            setting.InsPools.push_back(PoolOf(*pool, row.GetInsCountAt(i)));
        }
        // Unlike the equipment's quality, a rune quality that matches no name is accepted: the
        // optional stays empty and there is no fixed rune.
        setting.FixReturn = rec::FromName<InscriptionQualityEnum>(row.RuneQuality);
        settings_.push_back(std::move(setting));
    }
}

const SettingEquipDismantleDto* DataSettingEquipDismantleLoader::GetSettingByQuality(EquipmentQualityEnum quality,
                                                                                     EquipSuperEnum superLevel) const {
    // If two rows share quality and super level, the earlier one counts. The pointer leads into
    // settings_, so it doesn't outlast the next load.
    for (const SettingEquipDismantleDto& setting : settings_)
        if (setting.EquipmentQuality == quality && setting.SuperLevel == superLevel) return &setting;
    return nullptr;
}

}  // namespace kelvrax
