/*
 * Puts together the text for one star of a slime: the reward from the star's table row, then a
 * line for each skill that takes a new form there, active skills before passive ones.
 */
#include "heroes/slimes/StarText.h"

#include "data/tables/heroes/DataSettingSlimeStarUpEntryLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/text/Texts.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using engine::Texts;

// Entry gives the line about a core slot, and Bonus a percentage that depends on the slime's
// rarity. A missing row or another type gives empty text.
std::string Reward(const DRTower& slime, int star) {
    const auto* row = GetData<DataSettingSlimeStarUpEntryLoader>().GetSettingSlimeStarUpConfigDto(star);
    if (row && row->RewardType == "Entry") return Texts::Get("Slime/Unlock additional core slot");
    if (!row || row->RewardType != "Bonus") return "";
    return Texts::Get("Slime/Slime Bonus") + " +" +
           NumberUtil::formatPercentTwo(DataSettingSlimeStarUpEntryLoader::GetBonusOf(*row, slime.RarityLevel));
}

}  // namespace

// The first growth of exactly this star with a description wins. Growths without one are passed
// over, and which growths are searched depends on the kind of server.
std::string NewFormOf(const DRSettingSkill& skill, int star) {
    for (const auto* growth :
         GetData<DataSkillConfig>().GetSkillLevelGrowthWithStar(skill.SkillId, SlimeLevelControl::IsNewServer()))
        if (growth->SkillStarLevel == star && !growth->SkillStarLevelDesc.empty())
            return Texts::Get("Slime/" + growth->SkillStarLevelDesc);
    return "";
}

std::string WhatStarBrings(const DRTower& slime, int star) {
    std::string text = Reward(slime, star);
    const DataTower& towers = GetData<DataTower>();
    for (const auto* skills : {&towers.GetSettingSkillData(slime.Id), &towers.GetSettingPassiveSkillData(slime.Id)}) {
        for (const SettingSkillData* skill : *skills) {
            const std::string form = NewFormOf(*skill, star);
            if (!form.empty()) text += "\n" + form;
        }
    }
    return text;
}

}  // namespace kelvrax
