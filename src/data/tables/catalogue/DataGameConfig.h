// Rules of the game by name.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"
#include "engine/record/Json.h"

namespace kelvrax {

// When a lost battle can be gone on with: from this wave of this world on, for diamonds or for a few adverts a day.
struct GameReviveInfoDto {
    int unlockWorld = 0, unlockWave = 0, adCount = 0, zsNum = 0;
    FIELDS(unlockWorld, unlockWave, adCount, zsNum)
};

class DataGameConfig : public DataBase {
public:
    std::optional<GameReviveInfoDto> GetGameReviveInfo() const {
        const DRGameConfig* row = byKey_.Find("ReviveConfig");
        return row ? std::optional(rec::FromJson<GameReviveInfoDto>(row->ConfigValue)) : std::nullopt;
    }

private:
    Table<DRGameConfig> rules_{*this};
    Index<&DRGameConfig::ConfigKey> byKey_{rules_};
};
REGISTER_DATA(DataGameConfig);

}  // namespace kelvrax
