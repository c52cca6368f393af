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
    template <class T>
    std::optional<T> Get(const char* name) const {
        const DRGameConfig* row = byKey_.Find(name);
        return row ? std::optional(rec::FromJson<T>(row->ConfigValue)) : std::nullopt;
    }
    std::optional<GameReviveInfoDto> GetGameReviveInfo() const { return Get<GameReviveInfoDto>("ReviveConfig"); }

private:
    Table<DRGameConfig> rules_{*this};
    Index<&DRGameConfig::ConfigKey> byKey_{rules_};
};
REGISTER_DATA(DataGameConfig);

}  // namespace kelvrax
