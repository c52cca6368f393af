#include "battle/screens/MultiModeGameTalent.h"

#include "battle/controls/TowerControl.h"

namespace kelvrax {

void MultiModeGameTalent::OnShow() {
    towerList.Clear();
    LevelControl* level = Level();
    selectTowerId_ = level ? level->Team().MainTowerId() : 0;
    if (!level || !IsFor(level->GetGameMode())) return;
    for (const int towerId : level->Team().TowerIdList())
        towerList.Add({.level = level,
                       .towerId = towerId,
                       .mainSlime = towerId == level->Team().MainTowerId(),
                       .select = [this](int chosen) { SelectSlime(chosen); }});
    SelectSlime(selectTowerId_);
}

std::vector<MultiModeTalentSlimeItem*> MultiModeGameTalent::Cards() const {
    std::vector<MultiModeTalentSlimeItem*> cards;
    for (View* view : towerList.Views())
        if (auto* card = dynamic_cast<MultiModeTalentSlimeItem*>(view)) cards.push_back(card);
    return cards;
}

void MultiModeGameTalent::SelectSlime(int towerId) {
    for (MultiModeTalentSlimeItem* card : Cards()) card->SetSelected(card->Data().towerId == towerId);
    if (const TowerData* row = GetData<DataTower>().GetTowerData(towerId))
        selectedName.SetTerm("Slime/" + row->NameId + " 30");
    if (std::exchange(selectTowerId_, towerId) != towerId && onSelect) onSelect();
}

void MultiModeGameTalent::OnUpdate(FrameTime) {
    for (const MultiModeTalentSlimeItem* card : Cards())
        if (card->Data().towerId == selectTowerId_ && card->Lost()) return SelectSurvivalSlime();
}

// When all are lost, the choice stays.
void MultiModeGameTalent::SelectSurvivalSlime() {
    for (const MultiModeTalentSlimeItem* card : Cards())
        if (!card->Lost()) return SelectSlime(card->Data().towerId);
}

}  // namespace kelvrax
