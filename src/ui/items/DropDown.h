// A field that unfolds a list to choose from, as the template "dropdown" draws it.
//   UI_NODE(DropDown, ddPlan);
//   ddPlan.onChosen = [this](int which) { … };          also for the one that was chosen already
//   ddPlan.Show({"Plan 1", "Plan 2"}, 0);
#pragma once

#include <functional>

#include "ui/ItemView.h"

namespace kelvrax {

struct DropDownChoice {
    std::string text;  // as it stands, whoever wrote it
    bool chosen = false;
    std::function<void()> choose;
};

class DropDown final : public Panel {
public:
    void Show(const std::vector<std::string>& texts, int chosen);
    std::function<void(int which)> onChosen;

private:
    void OnInit() override;
    void OnShow() override { Markup::SetOn(GetNode(), false); }

    List<DropDownChoice>* list_ = nullptr;
};

}  // namespace kelvrax
