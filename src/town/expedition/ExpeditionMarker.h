// A task on the expeditions' map: waiting, or with the slimes that are out for it.
#pragma once

#include "data/player/expedition/SlimeExpedition.h"
#include "ui/ItemView.h"
#include "ui/Widgets.h"

namespace kelvrax {

struct ExpeditionMarker {
    SlimeExpeditionTaskDto task;
    std::function<void()> tap;
};

class SlimeExpeditionTaskItem final : public ItemView<ExpeditionMarker> {
public:
    UI_NODE(Button, itemBtn);

private:
    UI_NODE(Node, taskObj);
    UI_NODE(Node, imgTask);
    UI_NODE(Node, lowerObj);
    UI_NODE(Node, upperObj);
    UI_NODE(Label, upperTimeTmp);
    UI_NODE(Node, upperConfirmObj);

    void OnInit() override;
    void OnShow() override;
    void ShowTime();
};

}  // namespace kelvrax
