/*
 * Translates between loadouts and the record that a server keeps of a team. One constructor takes
 * such a record and sorts it by place, the other builds it from loadouts, with the shared parts
 * taken from the first. LoadoutOf goes the other way for one slime and lays the shared parts over
 * its own. CombatPower rests on LoadoutOf, so whatever is changed in one direction has to be
 * matched in the other.
 */
#include "battle/duel/Preset.h"

#include <algorithm>
#include <cmath>

#include "battle/talents/TeamFortress.h"
#include "data/player/talents/FightingCapacity.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {
namespace {

constexpr const char *AddValue = "AddValue", *AddScale = "AddScale";

std::vector<PresetAdditionalDataDto> Sent(const std::vector<FortressRaise>& raises) {
    std::vector<PresetAdditionalDataDto> sent;
    for (const FortressRaise& raise : raises)
        sent.push_back({raise.talentId, raise.isScale ? AddScale : AddValue, static_cast<float>(raise.amount)});
    return sent;
}
FortressRaise RaiseOf(const PresetAdditionalDataDto& sent) {
    // Every word but AddValue is read as a scale, so a list that may hold other words has to be
    // filtered first, as LoadoutOf does with the town buffs.
    return {sent.talentId, sent.value, sent.talentAddType != AddValue};
}

PresetTowerDataDto SlimeOf(const Loadout& loadout, int place) {
    // The loadout counts element plans from 0, the record from 1: plan 0 is sent as 1, and
    // LoadoutOf takes the 1 off again.
    PresetTowerDataDto slime{.socketId = place,
                             .towerId = loadout.slimeId,
                             .level = loadout.level,
                             .skinId = loadout.skinId,
                             .starLevel = loadout.stars,
                             .slimeStarEntryDatas = Sent(loadout.gifts),
                             .elementData = PresetAElementDataDto{loadout.elementPlan + 1, loadout.elements}};
    // Without an artifact the field stays unset, which LoadoutOf reads as none.
    if (const ArtifactMemberDetailDto& carried = loadout.artifact; carried.ArtifactId > 0)
        slime.artifactData = {carried.ArtifactId, carried.ArtifactLevel, carried.ArtifactStarLevel};
    return slime;
}

}  // namespace

Preset::Preset(PresetDataDto data) : data_(std::move(data)) {
    // Team() reports the slimes in this order. The sort is stable, so slimes that share a place
    // keep the order they came in.
    std::ranges::stable_sort(data_.presetSlimeDefender, {}, &PresetTowerDataDto::socketId);
    for (const PresetTowerDataDto& slime : data_.presetSlimeDefender) KeepForm(slime.towerId, slime.towerState);
}

Preset::Preset(const std::vector<Loadout>& team, PresetMode mode, EnumSkillCastMode casts) {
    data_.presetMode = mode;
    // Casts() reads these words back, with the same fallback to Range.
    data_.presetSkillReleaseModeDefender = casts == EnumSkillCastMode::Manual    ? "Manual"
                                           : casts == EnumSkillCastMode::Counter ? "Counter"
                                                                                 : "Range";
    // The number of slimes already in the list is the place of the next: 0, 1, 2 and so on.
    for (const Loadout& slime : team)
        data_.presetSlimeDefender.push_back(SlimeOf(slime, static_cast<int>(data_.presetSlimeDefender.size())));
    // An empty team keeps just its mode and its way of casting; there is no first slime to read
    // the rest from.
    if (team.empty()) return;
    const Loadout& all = team.front();
    data_.presetBonusValueDefender = static_cast<float>(all.slimeBonus);
    for (const auto& [talent, level] : all.talents) data_.presetTalentDefender.push_back({talent, level});
    for (const Loadout::Relic& relic : all.relics) data_.presetRelicDefender.push_back({relic.id, relic.star});
    data_.presetBuffDefender = Sent(all.townBuffs);
    // Both lists are created even if nothing is worn, so they are sent as empty and not as absent.
    auto& worn = data_.presetEquipDefender.equipDatas.emplace();
    auto& runes = data_.presetRuneDefender.inscriptionDatas.emplace();
    for (const Loadout::Piece& piece : all.worn) {
        const auto* row = GetData<DataSettingEquipmentQuality>().FindDtoById(piece.qualityId);
        // The loadout knows only the quality; the id of the equipment comes from the table, or is
        // 0 where it has no such row.
        worn.push_back({row ? row->EquipmentId : 0, piece.part, piece.level, piece.qualityId});
        // Runes leave their piece for one flat list, and the part is what leads them back to it.
        for (const auto& [rune, socket] : piece.runes) runes.push_back({rune, piece.part, socket});
    }
}

std::vector<int> Preset::Team() const {
    std::vector<int> team;
    for (const PresetTowerDataDto& slime : data_.presetSlimeDefender) team.push_back(slime.towerId);
    return team;
}

std::int64_t Preset::CombatPower() const {
    const TeamFortress::Layers layers = TeamFortress::LayersIn(GameMode::Pvp);
    double sum = 0;
    for (const int slime : Team()) {
        // Each slime is measured in a team of its own, so the others don't add to its power.
        const TeamFortress alone({LoadoutOf(slime)}, layers);
        sum += std::trunc(CalculateFightingCapacity(*alone.GetMemberFortressDtoByTowerId(slime)));
    }
    // Fractions are cut twice, for each slime and for the mean: 1000.7 and 1501.9 make 2501, and
    // half of that gives 1250. An empty team gives 0 and never divides.
    return sum > 0 ? static_cast<std::int64_t>(sum / static_cast<double>(Team().size())) : 0;
}

Loadout Preset::LoadoutOf(int slimeId) const {
    Loadout loadout{.slimeId = slimeId};
    // A slime that isn't in the team still gets the shared parts below, with defaults for its own.
    const auto slime = std::ranges::find(data_.presetSlimeDefender, slimeId, &PresetTowerDataDto::towerId);
    if (slime != data_.presetSlimeDefender.end()) {
        loadout.level = slime->level;
        loadout.stars = slime->starLevel;
        loadout.skinId = slime->skinId;
        if (slime->slimeStarEntryDatas)
            for (const PresetAdditionalDataDto& gift : *slime->slimeStarEntryDatas)
                loadout.gifts.push_back(RaiseOf(gift));
        if (const auto& plan = slime->elementData) {
            // A presetId of 0 would give -1, so it is held at the first plan.
            loadout.elementPlan = std::max(plan->presetId - 1, 0);
            loadout.elements = plan->elementalIds.value_or(std::vector<int>());
        }
        if (const auto& carried = slime->artifactData)
            loadout.artifact = {carried->artifactId, carried->level, carried->starLevel};
    }
    // The pieces have to be in place before the runes, which are hung on them by their part.
    if (data_.presetEquipDefender.equipDatas)
        for (const PresetEquipDataDto& piece : *data_.presetEquipDefender.equipDatas)
            loadout.worn.push_back({piece.partId, piece.equipmentQualityId, piece.level});
    if (data_.presetRuneDefender.inscriptionDatas)
        for (const PresetInscriptionDataDto& rune : *data_.presetRuneDefender.inscriptionDatas) {
            const auto piece = std::ranges::find(loadout.worn, rune.equipPartId, &Loadout::Piece::part);
            // A rune whose part isn't worn is dropped.
            if (piece != loadout.worn.end()) piece->runes.push_back({rune.inscriptionId, rune.equipSocketId});
        }
    for (const PresetRelicDataDto& relic : data_.presetRelicDefender)
        if (relic.relicId > 0) loadout.relics.push_back({relic.relicId, relic.star});
    for (const PresetTalentDataDto& talent : data_.presetTalentDefender)
        loadout.talents[talent.talentId] = talent.level;
    loadout.slimeBonus = std::max(data_.presetBonusValueDefender, 0.f);
    // Other words are left out here, because RaiseOf would take them for scales.
    for (const PresetAdditionalDataDto& buff : data_.presetBuffDefender)
        if (buff.talentAddType == AddValue || buff.talentAddType == AddScale)
            loadout.townBuffs.push_back(RaiseOf(buff));
    // These come from Strengthen and not from the record, so Data() doesn't show them.
    loadout.privileges = raises_;
    return loadout;
}

EnumSkillCastMode Preset::Casts() const {
    const std::string& stored = data_.presetSkillReleaseModeDefender;
    // Any other stored text, an empty one included, means Range.
    return stored == "Manual"    ? EnumSkillCastMode::Manual
           : stored == "Counter" ? EnumSkillCastMode::Counter
                                 : EnumSkillCastMode::Range;
}

}  // namespace kelvrax
