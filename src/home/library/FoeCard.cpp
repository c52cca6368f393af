/*
 * Picks the frame and the picture with which a view shows an enemy.
 */
#include "home/library/FoeCard.h"

#include "data/tables/assets/DataItem.h"
#include "engine/text/Label.h"

namespace kelvrax {

void ShowFoeFrame(engine::View& view, std::string_view enemyType) {
    // Other types, such as "Ordinary", get the Normal frame.
    const std::string_view kind = enemyType == "Boss" || enemyType == "Elite" ? enemyType : "Normal";
    for (const char* frame : {"Normal", "Elite", "Boss"}) view.Bind<engine::Node>(frame).SetActive(kind == frame);
}

std::string FoeSprite(int figureItem) {
    const ItemData* figure = GetData<DataItem>().GetItemData(figureItem);
    // The first folder is cut off; a path without a slash stays whole.
    return figure ? figure->AssetPath.substr(figure->AssetPath.find('/') + 1) : "";
}

}  // namespace kelvrax
