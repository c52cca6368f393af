/*
 * Puts a team's heroes and their talents into named text values. Both functions walk the team in
 * the order of its places and read each hero's fortress, so they tell the numbers as they stand at
 * the moment of the call. Several entries in one value are joined by a slash.
 */
#include "battle/talents/TalentSummary.h"

#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

void Append(std::string& list, const std::string& entry) {
    list += (list.empty() ? "" : "/") + entry;
}

// The hero's talents of a category; of income, those whose name says what they bring.
std::string Talents(const TeamFortress& team, const Loadout& hero, std::string_view category,
                    std::string_view brings = "") {
    // The hero has to be a member of this very team, whose constructor makes a fortress for each
    // hero it gets.
    const MemberFortressDto& fortress = *team.GetMemberFortressDtoByTowerId(hero.slimeId);
    std::string list;
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents()) {
        if (talent.TalentCategory != category || !hero.talents.contains(talent.Id)) continue;
        // An empty `brings` is found at the start of any name, so the other categories let all
        // their talents through.
        if (talent.TalentName.find(brings) == std::string::npos) continue;
        Append(list, StringUtility::CamelCaseSpaceToSnakeCase(talent.TalentName) + ":" +
                         StringUtility::InvariantCultureToString(fortress.GetAttrByTalentId(talent.Id)));
    }
    return list;
}

}  // namespace

AppMetricaUtility::Parameters GetSlimeInfo(const TeamFortress& team) {
    std::string names, health, shields;
    for (const Loadout& hero : team.Team()) {
        const TowerData* row = GetData<DataTower>().GetTowerData(hero.slimeId);
        const MemberFortressDto* fortress = team.GetMemberFortressDtoByTowerId(hero.slimeId);
        if (!row || !fortress) continue;
        const std::string name = StringUtility::CamelCaseSpaceToSnakeCase(row->NameId);
        // A lone hero's value stays a bare number, as in 250; with two it reads
        // water:250/grass:300, so that they can be told apart.
        const std::string prefix = team.Team().size() > 1 ? name + ":" : "";
        Append(names, name);
        Append(health, prefix + StringUtility::InvariantCultureToString(fortress->health));
        Append(shields, prefix + StringUtility::InvariantCultureToString(fortress->shieldHP));
    }
    return {{"slime_id", names}, {"hp", health}, {"shield_hp", shields}};
}

AppMetricaUtility::Parameters GetGameTalentInfo(const TeamFortress& team) {
    AppMetricaUtility::Parameters info;
    for (std::size_t i = 0; i < team.Team().size(); ++i) {
        const Loadout& hero = team.Team()[i];
        // The first hero's keys carry no number, the second's end in _2.
        const std::string number = i == 0 ? "" : "_" + std::to_string(i + 1);
        info.emplace_back("battle_t" + number, Talents(team, hero, "FIGHT"));
        info.emplace_back("slime_t" + number, Talents(team, hero, "SUBSIST"));
        // Income and alliance talents are told of the first hero only.
        if (i > 0) continue;
        info.emplace_back("gold_t", Talents(team, hero, "INCOME", "Gold"));
        info.emplace_back("currency_t", Talents(team, hero, "INCOME", "Coin"));
        info.emplace_back("aid_t", Talents(team, hero, "ALLIANCE"));
    }
    return info;
}

}  // namespace kelvrax
