// Chooses a count: less, more (also held), and all at once. The layout's <stepper id="…"> becomes one by being bound:
//   UI_NODE(Stepper, count);
#pragma once

#include <functional>
#include <vector>

#include "engine/text/Label.h"
#include "engine/ui/Button.h"

namespace kelvrax {

class Stepper : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Start(int value, int least, int most);
    int Value() const { return value_; }
    void OnChange(std::function<void(int value)> listener) {
        listener_ = std::move(listener);
    }  // Start tells it as well

protected:
    void OnCreate() override;

private:
    void Set(int value);

    engine::Label* label_ = nullptr;
    std::vector<engine::Button*> buttons_;  // less, more, and for some the most
    std::function<void(int)> listener_;
    int value_ = 0, least_ = 0, most_ = 0;
};

}  // namespace kelvrax
