/*
 * Answers two questions about an enemy by its id: whether it asks for a tip, and where a named
 * buff's effect sits on it. The place is JSON text in the column that bears the buff's name; it is
 * parsed at the first request and kept in places_ until OnUnload.
 */
#include "data/tables/enemies/DataEnemy.h"

#include "engine/base/Log.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

// The cell of a column that is known by its name only.
const std::string* Cell(const DREnemyBuffTransformConfig& row, std::string_view column) {
    // A buff name that matches no Text column ends in null, not in an error.
    for (const rec::Field& field : rec::TypeOf<DREnemyBuffTransformConfig>().fields) {
        if (field.name == column && field.type->kind == rec::Kind::Text)
            return static_cast<const std::string*>(field.In(&row));
    }
    return nullptr;
}

}  // namespace

bool DataEnemy::needNewEnemyTips(int enemyId) const {
    const EnemyData* enemy = GetEnemyData(enemyId);
    return enemy && enemy->NewEnemyTips == 1;
}

const BuffTransformConfig* DataEnemy::GetBuffTransformConfig(int enemyId, const std::string& buffName) const {
    // The empty optional goes in first, so a missing row, an empty cell or a failed parse is
    // remembered too: the error is logged once for the pair, not at each call.
    const auto [place, isNew] = places_.try_emplace({enemyId, buffName});
    const DREnemyBuffTransformConfig* row = isNew ? buffRows_.GetDataRow(enemyId) : nullptr;
    const std::string* cell = row ? Cell(*row, buffName) : nullptr;
    if (cell && !cell->empty()) {
        try {
            place->second = rec::FromJson<BuffTransformConfig>(*cell);
        } catch (const rec::FormatError& error) {
            engine::Log::Error("The place of {} on enemy {}: {}", buffName, enemyId, error.what());
        }
    }
    return place->second ? &*place->second : nullptr;
}

}  // namespace kelvrax
