// Base of the developers' panels: each button does a step that scripts know as well, with what stands in the fields.
//   class DebugTest final : public DeveloperPanel {
//       void OnInit() override { Add({{"btnAddSkin", "skin {} {}", {"textTowerId", "textChoiceSkinId"}}}); }
//   };
#pragma once

#include "ui/Form.h"

namespace kelvrax {

class DeveloperPanel : public Form<> {
protected:
    struct Action {
        std::string button;
        std::string step;  // {}: the next field, as it stands
        std::vector<std::string> fields;
        std::string blank = "0";  // what an empty field stands for
    };
    void Add(std::vector<Action> actions);  // several of one button follow each other; only with --dev
    void Set(const std::string& field, const std::string& text);
    void Set(const std::string& field, std::int64_t number) { Set(field, std::to_string(number)); }
    virtual void Fill() = 0;  // the fields, when it opens and after each action

private:
    void OnOpen() override;
    void Do(const std::vector<Action>& actions);
    std::string StepOf(const Action& action);
};

}  // namespace kelvrax
