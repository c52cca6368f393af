// Base of the tools that try numbers in place of configured ones: a switch between both, a list of what can be tried,
// and a button that forgets all of it. Rows are asked for anew whenever something has changed.
#pragma once

#include "data/player/developer/TestValues.h"
#include "engine/ui/TextInput.h"
#include "ui/Form.h"

namespace kelvrax {

inline std::string NumberText(double number, int decimals = 4) {  // 0.05, not 0.0500000007
    std::string text = fmt::format("{:.{}f}", number, decimals);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

// What was typed goes to `take`; then the row shows again what holds, also in place of what is no number.
template <class F>
void TakeNumber(engine::TextInput& field, F take) {
    field.SetEnded([take](const std::string& text) {
        double number = 0;
        take(rec::SetText(rec::TypeOf<double>(), &number, text) ? std::optional(number) : std::nullopt);
    });
}

template <class Record, class Data>
class ValueTest : public Form<> {
protected:
    explicit ValueTest(const TestValues<Data>& values) : values_(values) {}

    void OnInit() override {
        Click(toggleApplyConfig, [this] { Switch(false); });
        Click(toggleApplyCustom, [this] { Switch(true); });
        Click(btnReset, [this] {
            values_.RemoveAll();
            ShowRows();
        });
    }
    void OnOpen() override {
        ShowSwitch();
        ShowRows();
    }
    void ShowRows() { listView.Show(Rows()); }
    virtual std::vector<Record> Rows() const = 0;

private:
    UI_NODE(Button, toggleApplyConfig);
    UI_NODE(Button, toggleApplyCustom);
    UI_NODE(Button, btnReset);
    UI_NODE(List<Record>, listView);

    void Switch(bool custom) {
        values_.Switch(custom);
        ShowSwitch();
    }
    void ShowSwitch() {
        const bool custom = values_.IsTestMode();
        Markup::SetOn(toggleApplyConfig.GetNode(), !custom);
        Markup::SetOn(toggleApplyCustom.GetNode(), custom);
    }

    const TestValues<Data>& values_;
};

}  // namespace kelvrax
