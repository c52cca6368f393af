/*
 * Splits the Buffs of each row at '|' and files the mark under its fighter and each name, so a row
 * with "a|b" is one mark found under two keys.
 */
#include "data/tables/skills/DataBuffMark.h"

#include "data/tables/Cells.h"

namespace kelvrax {

void DataBuffMark::OnLoad() {
    byBuff_.clear();
    marks_.clear();
    // byBuff_ keeps pointers into marks_, so room for all rows is made first; a reallocation while
    // filling would leave them dangling.
    marks_.reserve(rows_.GetAllDataRows().size());
    for (const DRBuffMark& row : rows_.GetAllDataRows()) {
        BuffMark& mark = marks_.emplace_back(BuffMark{row, {}});
        for (const std::string_view name : Pieces(row.Buffs, '|')) {
            mark.Names.emplace_back(name);
            byBuff_[{row.Fighter, mark.Names.back()}].push_back(&mark);
        }
    }
}

const std::vector<const BuffMark*>& DataBuffMark::Of(const std::string& fighter, const std::string& buff) const {
    static const std::vector<const BuffMark*> none;
    const auto found = byBuff_.find({fighter, buff});
    return found == byBuff_.end() ? none : found->second;
}

}  // namespace kelvrax
