// Which marks fighters show for their buffs and statuses.
#pragma once

#include <map>

#include "data/tables/DataComponent.h"

namespace kelvrax {

struct DRBuffMark {
    int Id = 0;
    std::string Fighter, Buffs;
    int Item = 0;
    std::string Icon, Anchor;
    float X = 0, Y = 0, Scale = 0, BigX = 0, BigY = 0, BigScale = 0;
    std::string Place;
    int Uncounted = 0;
    FIELDS(Id, Fighter, Buffs, Item, Icon, Anchor, X, Y, Scale, BigX, BigY, BigScale, Place, Uncounted)
};

// A row together with the names that OnLoad splits from its Buffs.
struct BuffMark : DRBuffMark {
    std::vector<std::string> Names;
};

class DataBuffMark : public DataBase {
public:
    // Gives an empty list, not an error, when nothing matches. The marks belong to this table and
    // last until the next load.
    const std::vector<const BuffMark*>& Of(const std::string& fighter, const std::string& buff) const;

private:
    void OnLoad() override;
    Table<DRBuffMark> rows_{*this};
    // Owns what byBuff_ points to, so it mustn't grow once OnLoad has filled it.
    std::vector<BuffMark> marks_;
    // Keyed by fighter, then buff name.
    std::map<std::pair<std::string, std::string>, std::vector<const BuffMark*>> byBuff_;
};
REGISTER_DATA(DataBuffMark);

}  // namespace kelvrax
