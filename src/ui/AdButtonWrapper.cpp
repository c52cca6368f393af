/*
 * Switches the parts around an ad button according to whether its gift is claimed and whether the
 * player has tickets. The parts are found by id from the button's parent, or from the button
 * itself if it has none.
 */
#include "ui/AdButtonWrapper.h"

#include "data/player/materials/MaterialDataManager.h"
#include "engine/text/Label.h"
#include "engine/ui/Markup.h"

namespace kelvrax {

// Some layouts have these within the button, others beside it.
engine::Node* AdButtonWrapper::Find(const char* id) const {
    engine::Node* around = GetNode().Parent();
    return engine::Markup::Find(around ? *around : GetNode(), id);
}

void AdButtonWrapper::Show(const char* id, bool shown) {
    if (engine::Node* part = Find(id)) part->SetActive(shown);
}

void AdButtonWrapper::ShowTickets(bool shown) {
    Show("adTicketNode", shown);
    Show("adTicketText", shown);
}

void AdButtonWrapper::SetClaimed(bool claimed) {
    claimed_ = claimed;
    // Goes only if claimed with hideForAllBuy set; otherwise it stays, and greyBg covers it once
    // claimed.
    GetNode().SetActive(!claimed || !hideForAllBuy);
    Show("greyBg", claimed && !hideForAllBuy);
    ShowTickets(!claimed && MaterialDataManager::HasAdTicketMaterial());
    if (engine::Node* count = Find("adTicketText"))
        count->GetOrAdd<engine::Label>().SetText("x" + MaterialDataManager::GetAllAdTicketMaterialCountStr());
}

}  // namespace kelvrax
