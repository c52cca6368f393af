/*
 * Turns the fountain's blessings into rows and texts. AllLastingBlessings adds up the owned values
 * by talent and matches the sums with the table of permanent buffs; the item then draws each
 * result, taking its term from BlessingText and a value of 0 as not owned. QualityOfBlessing
 * stands apart and maps a code to a frame name, with COMMON for unknown codes.
 */
#include "ui/items/BlessingRow.h"

#include "data/player/talents/EffectiveTalents.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "framework/text/NumberUtil.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

class LastingBlessingItem final : public ItemView<LastingBlessing> {
    UI_NODE(Node, buffIconNode);
    UI_NODE(Label, buffAddDesc);
    UI_NODE(Label, buffAddValue);

    void OnShow() override {
        const auto& [buff, value] = Data();
        // The description in the table decides the format: if it ends in '%' the value is shown as
        // a percentage, otherwise as a short number.
        const bool isShare = buff->Describe.ends_with('%');
        Markup::Set(buffIconNode, "src", PictureOfItem(buff->BuffIconId));
        buffAddDesc.SetTerm(BlessingText(buff->Describe).term);
        buffAddValue.SetText("+" + (isShare ? NumberUtil::formatPercentTwo(value) : NumberUtil::Short(value)));
        buffAddValue.GetNode().SetActive(value != 0);
        GetNode().SetGrey(value == 0 ? 1.0f : 0.0f);
        GetNode().SetAlpha(value == 0 ? 0.6f : 1.0f);
    }
};
REGISTER_ITEM(LastingBlessingItem);

}  // namespace

BlessingText::BlessingText(const std::string& description) {
    // Without a '+' the cut falls at the end: the whole description becomes the term and amount is
    // empty. Passing npos on to the second substr would throw.
    const std::size_t plus = std::min(description.find('+'), description.size());
    term = "Talent/" + description.substr(0, plus);
    amount = description.substr(plus);
}

std::string QualityOfBlessing(const std::string& code) {
    static const std::map<std::string_view, const char*> names{
        {"20", "GOOD"}, {"30", "RARE"}, {"40", "EPIC"}, {"50", "LEGEND"}, {"60", "LEGEND"}};
    const auto found = names.find(code);
    return found == names.end() ? "COMMON" : found->second;
}

// Owned kinds come first, and both groups keep the table's order. Two effective buffs of one
// talent worth 5 and 3 give one sum of 8. A restricted talent without a sum is left out.
std::vector<LastingBlessing> AllLastingBlessings(const std::vector<SlimeTownBuffDetail>& owned) {
    std::map<int, float> values;
    for (const SlimeTownBuffDetail& buff : owned)
        if (TalentService::IsTalentEffective(buff.TalentId)) values[buff.TalentId] += buff.Value;
    std::vector<LastingBlessing> has, lacks;
    for (const DRSlimeTownBuff* buff : GetData<DataSlimeTownBuff>().GetAllPermanentBuffs()) {
        if (const auto found = values.find(buff->TalentId); found != values.end())
            has.push_back({buff, found->second});
        else if (!TalentService::IsTalentRestricted(buff->TalentId))
            lacks.push_back({buff});
    }
    has.insert(has.end(), lacks.begin(), lacks.end());
    return has;
}

}  // namespace kelvrax
