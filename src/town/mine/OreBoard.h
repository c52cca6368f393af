// The part of the mine that is seen: a cell for each ore, and the miner at the end of his way. A finger that lies on it
// shows what the chosen tool would break; where it is lifted, that happens.
#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "town/mine/MiningClickerGameControl.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct OreCell {
    const MiningClickerGameControl* mine = nullptr;
    MineField::Place place;
};

class OreItem final : public ItemView<OreCell> {
public:
    enum Mark { Unmarked, Green, Red };
    void SetMark(Mark mark);
    void Draw();   // as it is now
    void Burst();  // and is gone

private:
    UI_NODE(Node, bgObj);
    UI_NODE(Node, maskObj);
    UI_NODE(Node, greenObj);
    UI_NODE(Node, redObj);
    UI_NODE(Node, hpObj);
    UI_NODE(Node, breakAnim);

    void OnShow() override;
};

class OreBoard final : public Panel {
public:
    using Place = MineField::Place;
    using Dug = MiningClickerGameControl::Dug;

    std::function<void(Place)> dig;

    void Show(const MiningClickerGameControl& mine);  // from where the line is now
    void SetTool(MiningToolEnum tool) { tool_ = tool; }
    Node* CellOf(Place place) const;  // none: it isn't seen. Its name is "ore8_1", for walks

    // What was dug, cell by cell. The line stays where it was.
    Task<> Strike(MiningToolEnum tool, Place place, MineField::Places broken);
    Task<> Sink(int rows);
    void Reveal(const RewardsDto& found, Place place);

private:
    UI_NODE(engine::ScrollView, mineralScrollRect);
    UI_NODE(Node, mineralRectcontent);
    UI_NODE(List<OreCell>, oreContent);
    UI_NODE(Node, miner);
    UI_NODE(Node, tool);

    void OnInit() override;
    void OnShow() override;
    void OnHide() override;
    void FitToWindow();
    int RowsSeen() const;
    std::int64_t FirstSeen() const;  // where the board begins, so that the line is seen
    std::int64_t End() const;        // of the rows that it has
    void AddRows(std::int64_t end);
    OreItem* ItemOf(Place place) const;
    void Burst(const MineField::Places& broken);
    Task<> StrikeByHand(Place place, MineField::Places broken);
    Task<> Drill(int column, MineField::Places broken);
    Task<> Blast(Place place, MineField::Places broken);
    void PutOn(Node& node, Place place) const;  // its middle on that of the cell
    std::optional<Place> PlaceAt(engine::Vec2 pixels) const;
    void Touch(std::optional<Place> place);
    void MoveMiner();  // at the deepest place of his way, near to where he last dug
    void Draw();

    const MiningClickerGameControl* mine_ = nullptr;
    MiningToolEnum tool_ = MiningToolEnum::IronPickaxe;
    std::vector<Ref<OreItem>> items_;  // row by row
    std::int64_t first_ = 0;
    int minerColumn_ = 1;
    std::optional<Place> touched_;
};

}  // namespace kelvrax
