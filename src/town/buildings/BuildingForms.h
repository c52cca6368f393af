// The forms in which a building of the slime town is built, raised and explained. They pay and store by themselves; the
// buildings hear of it by SlimeTownBuildingEventArgs.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "town/buildings/ExpendMaterialsItem.h"
#include "ui/Form.h"

namespace kelvrax {

struct BuildingFormParam {
    int BuildingId = 0;
    std::vector<ExpendMaterialsItemData> ListShowItems;  // what it gives, or will give
    std::string LanKey;                                  // a term: why it can't be raised
    std::vector<std::string> Tip;                        // the values in it
};

// What they have in common: the picture, the name, the level and the lines.
class BuildingForm : public Form<BuildingFormParam> {
    UI_NODE(Label, tmp_title);
    UI_NODE(Node, imgBuilding);

protected:
    void OnOpen() override;
    int BuildingId() const { return Param().BuildingId; }

    // Needs, and how much of them the player has, in slots that the layout numbers.
    void ShowCost(int slots);
    bool ShowHint();  // where hearts of crystal come from
    void BindHint();

    // Takes what the next level costs, together with the work. False: the player was told why not. `action` tells the
    // statistics what is tried.
    Task<bool> Pay(bool withDiamonds, AppMetricaDataDto from, void (*work)(int buildingId), const char* action);

private:
    void ShowLines();
};

}  // namespace kelvrax
