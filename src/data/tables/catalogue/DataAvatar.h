// The pictures that players choose for themselves, and what unlocks each.
#pragma once

#include <string_view>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/CatalogueRows.h"

namespace kelvrax {

class DataAvatar : public DataBase {
public:
    const DRAvatar* getDrAvatar(int id) const;  // an unknown one is the first slime's
    // What a slime ("tower"), a skin ("towerSkin") or a world level ("enemy") unlocks.
    std::vector<const DRAvatar*> GeteDRAvatars(const std::string& type, int entityId) const;
    const std::vector<DRAvatar>& GetAllData() const { return avatars_.GetAllDataRows(); }

private:
    Table<DRAvatar> avatars_{*this};
    Groups<&DRAvatar::Type> byType_{avatars_};
};
REGISTER_DATA(DataAvatar);

}  // namespace kelvrax
