/*
 * Fills two columns with the chance of each quality at a spring, one for the present level of
 * belief and one for the next. Show decides which columns are visible and hands each to
 * ShowColumn, which finds its labels by the column's name and the quality's.
 */
#include "town/fountain/BuffRates.h"

#include "data/player/town/HolySpringBuffController.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using namespace BlessingQuality;

// The order has to match the indices of Rates, and the words are part of the labels' names in the
// layout.
constexpr const char* Names[] = {"Normal", "Good", "Rare", "Epic", "Legend", "Permanent"};

}  // namespace

void BuffRates::OnInit() {
    for (const char* id : {"buffRateNodeBtn", "buffRateCloseBtn"})
        Click(Bind<Button>(id), [this] { GetNode().SetActive(false); });
}

void BuffRates::Show(int spring) {
    const int level = MemberDataManager::GetSlimeTownBeliefLevel();
    // At the highest level the current column is hidden, and the "next" one shows the level the
    // player has.
    const bool grows = level < HolySpringBuffController::MaxBeliefLevel();
    for (Node* part : {&beliefLevelTitleNode, &upArrowNode, &currentBeliefLevel.GetNode()}) part->SetActive(grows);
    for (const char* name : Names) Bind<Node>(fmt::format("current{}Rate", name)).SetActive(grows);
    if (grows) ShowColumn("current", spring, level);
    ShowColumn("next", spring, grows ? level + 1 : level);
}

void BuffRates::ShowColumn(const char* column, int spring, int level) {
    auto rates = HolySpringBuffController::GetSpringBeliefLevel(spring, level).Rates;
    // Once no more permanent blessings can be had, their chance goes to Legend: 4% and 1% become
    // 5% and 0%, so the sum stays. This changes a copy, not the table.
    if (HolySpringBuffController::IsPermanentBuffsReachedCap()) rates[Legend] += std::exchange(rates[Permanent], 0);
    Bind<Label>(fmt::format("{}BeliefLevel", column)).SetText(fmt::format("Lv {}", level));
    for (std::size_t quality = 0; quality < rates.size(); ++quality)
        Bind<Label>(fmt::format("{}{}Rate", column, Names[quality]))
            .SetText(NumberUtil::formatPercentTwo(rates[quality]));
}

}  // namespace kelvrax
