/*
 * Turns the rows of runes into finished records at load and searches that flat list afterwards.
 * Rune reads what holds for a whole row; OnLoad then stores one copy for each part that the row
 * names, with the item and icon of that part. The pointers handed out go into runes_, so they must
 * not be kept across another load.
 */
#include "data/tables/equipment/DataSettingInscriptionLoader.h"

#include "data/tables/Cells.h"
#include "data/tables/catalogue/DataRestrictedModule.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

// Rune parses the Attribution cell into a list of these; Max becomes the Value of the finished
// rune.
struct InscriptionRangeAttribution {  // as the table has it
    int TalentId = 0;
    TalentAddTypeEnum AddType = TalentAddTypeEnum::None;
    double Max = 0;
    int Digits = 4;
    FIELDS(TalentId, AddType, Max, Digits)
};

constexpr int GrievousWound = 1070;  // the talent of runes that may still be shut

// Items and icons stand in rows of six for each part, the best quality first.
int Picture(int best, InscriptionQualityEnum quality) {
    // Myth is 6 and adds nothing, Common is 1 and adds 5: from 70040, Myth gets 70040 and Common
    // 70045.
    return best + static_cast<int>(InscriptionQualityEnum::Myth) - static_cast<int>(quality);
}

std::pair<int, int> BestPictures(EquipPartEnum part) {  // item, icon
    switch (part) {
        case EquipPartEnum::WUQI:
            return {70030, 70058};
        case EquipPartEnum::YIFU:
            return {70040, 70064};
        case EquipPartEnum::TOUKUI:
            return {70020, 70052};
        case EquipPartEnum::HUFU:
            return {70010, 70046};
        default:
            throw rec::FormatError(fmt::format("Part {} has no runes", static_cast<int>(part)));
    }
}

SettingInscriptionDto Rune(const DRSettingInscription& row) {
    SettingInscriptionDto rune;
    rune.InscriptionId = row.Id;
    rune.Describe = row.Describe;
    // An unknown name ends the load here; otherwise the rune would pass as Common, the default.
    if (!rec::SetText(rec::TypeOf<InscriptionQualityEnum>(), &rune.Quality, row.Quality))
        throw rec::FormatError(fmt::format("'{}' is no quality of a rune", row.Quality));
    // Only the first element counts, and at(0) throws when the list is empty.
    const auto raised = rec::FromJson<std::vector<InscriptionRangeAttribution>>(row.Attribution).at(0);
    rune.Attribution = {raised.TalentId, raised.AddType, raised.Max, raised.Digits};
    return rune;
}

}  // namespace

void DataSettingInscriptionLoader::OnLoad() {
    runes_.clear();
    for (const DRSettingInscription& row : rows_) {
        SettingInscriptionDto rune = Rune(row);
        for (const int part : Numbers(row.BodyPartId)) {
            // The same record is reused for each part, so all that depends on the part has to be
            // set again before the copy is stored.
            rune.EquipPart = static_cast<EquipPartEnum>(part);
            const auto [item, icon] = BestPictures(rune.EquipPart);
            rune.ItemId = Picture(item, rune.Quality);
            rune.IconId = Picture(icon, rune.Quality);
            runes_.push_back(rune);
        }
    }
}

const SettingInscriptionDto* DataSettingInscriptionLoader::GetById(int inscriptionId, EquipPartEnum part) const {
    // The id alone is not enough, as a row for several parts gives several runes with the same id.
    const auto found = std::ranges::find_if(runes_, [=](const SettingInscriptionDto& rune) {
        return rune.InscriptionId == inscriptionId && rune.EquipPart == part;
    });
    return found == runes_.end() ? nullptr : &*found;
}

std::vector<const SettingInscriptionDto*> DataSettingInscriptionLoader::ListByQuality(
    InscriptionQualityEnum quality, std::optional<EquipPartEnum> part) const {
    // Asked at each call and not at load, so runes of this talent can join the draw without the
    // tables being read again.
    const bool withWounds = GetData<DataRestrictedModule>().IsRelease("GrievousWound");
    std::vector<const SettingInscriptionDto*> drawn;
    for (const SettingInscriptionDto& rune : runes_) {
        if (rune.Quality == quality && (!part || rune.EquipPart == *part) &&
            (withWounds || rune.Attribution.TalentId != GrievousWound))
            drawn.push_back(&rune);
    }
    return drawn;
}

}  // namespace kelvrax
