#include "battle/screens/MultiModeGameTalent.h"

#include "battle/controls/TowerControl.h"

namespace kelvrax {

bool MultiModeGameTalent::IsFor(const LevelControl& level) {
    const GameMode mode = level.GetGameMode();
    return mode == GameMode::Hard || mode == GameMode::Hell ||
           (mode == GameMode::Champion && level.Team().TowerIdList().size() > 1);
}
void MultiModeGameTalent::OnShow() {
    towerList.Clear();
    LevelControl* level = Level();
    selectTowerId_ = chosenTowerId_ = level ? level->Team().MainTowerId() : 0;
    if (!level || !IsFor(*level)) return;
    for (const int towerId : level->Team().TowerIdList())
        towerList.Add({.level = level,
                       .towerId = towerId,
                       .mainSlime = towerId == level->Team().MainTowerId(),
                       .select = [this](int chosen) { SelectSlime(chosen); }});
    FitCards();
    SelectSlime(selectTowerId_);
}

// Beside them stand the chosen one's name and the steps: four are as wide as three.
void MultiModeGameTalent::FitCards() {
    constexpr float Room = 772, Card = 250, Gap = 10;  // of the layout
    const float scale = std::min(Room / (static_cast<float>(towerList.Count()) * (Card + Gap) - Gap), 1.0f);
    towerList.GetNode().SetScale(scale);
    towerList.GetNode().MakeFrame().anchored = {(scale - 1) * Room / 2, 0};
}

std::vector<MultiModeTalentSlimeItem*> MultiModeGameTalent::Cards() const {
    std::vector<MultiModeTalentSlimeItem*> cards;
    for (View* view : towerList.Views())
        if (auto* card = dynamic_cast<MultiModeTalentSlimeItem*>(view)) cards.push_back(card);
    return cards;
}

void MultiModeGameTalent::SelectSlime(int towerId) {
    chosenTowerId_ = towerId;
    ShowSlime(towerId);
}
void MultiModeGameTalent::ShowSlime(int towerId) {
    for (MultiModeTalentSlimeItem* card : Cards()) card->SetSelected(card->Data().towerId == towerId);
    if (const TowerData* row = GetData<DataTower>().GetTowerData(towerId)) selectedName.SetTerm("Slime/" + row->NameId);
    if (std::exchange(selectTowerId_, towerId) != towerId && onSelect) onSelect();
}

void MultiModeGameTalent::OnUpdate(FrameTime) {
    for (const MultiModeTalentSlimeItem* card : Cards())
        if (card->Data().towerId == selectTowerId_ && card->Lost()) return SelectSurvivalSlime();
}

// When all are lost, the choice stays.
void MultiModeGameTalent::SelectSurvivalSlime() {
    for (const MultiModeTalentSlimeItem* card : Cards())
        if (!card->Lost()) return ShowSlime(card->Data().towerId);
}

}  // namespace kelvrax
