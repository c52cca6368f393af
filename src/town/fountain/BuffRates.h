// How likely each quality is at a spring, now and with the next level of belief.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

class BuffRates final : public Panel {
public:
    void Show(int spring);

private:
    UI_NODE(Node, beliefLevelTitleNode);
    UI_NODE(Node, upArrowNode);
    UI_NODE(Label, currentBeliefLevel);

    void OnInit() override;
    void ShowColumn(const char* column, int spring, int level);
};

}  // namespace kelvrax
