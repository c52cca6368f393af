/*
 * Turns the press of a button into steps written as text. Add, called while a panel is set up,
 * ties each button to its actions; a press puts the fields into the text, and the first word then
 * picks the DeveloperStep that gets the rest. The outcome is shown as a tip, and Fill renews the
 * fields. Outside a development build Add binds nothing and opening fills nothing.
 */
#include "app/developer/DeveloperPanel.h"

#include "app/DeveloperSteps.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

void DeveloperPanel::Add(std::vector<Action> actions) {
    if (!engine::Device::DevelopmentBuild()) return;
    // Grouped first, so that each button gets one handler with its actions in the order given. The
    // handler owns its list, as the map ends with this call.
    std::map<std::string, std::vector<Action>> byButton;
    for (Action& action : actions) byButton[action.button].push_back(std::move(action));
    for (auto& [button, ofIt] : byButton) Click(Bind<Button>(button), [this, ofIt = std::move(ofIt)] { Do(ofIt); });
}

void DeveloperPanel::OnOpen() {
    if (engine::Device::DevelopmentBuild()) Fill();
}
void DeveloperPanel::Set(const std::string& field, const std::string& text) {
    Bind<engine::TextInput>(field).Set(text);
}

std::string DeveloperPanel::StepOf(const Action& action) {
    std::string step = action.step;
    for (const std::string& field : action.fields) {
        const std::string text = Bind<engine::TextInput>(field).Text();
        // Takes the first {} still left, so fields fill the text from left to right. There must be
        // a {} for each field: without one, replace throws out_of_range, which Do shows as a tip.
        step.replace(step.find("{}"), 2, text.empty() ? action.blank : text);
    }
    return step;
}

// The line tells what a script would say, or why nothing has happened.
void DeveloperPanel::Do(const std::vector<Action>& actions) {
    std::string told;
    try {
        // A step that throws ends the loop: earlier steps stay done, later ones are not begun, and
        // the error replaces what was told so far. Fill is skipped too, so the typed text stays.
        for (const Action& action : actions) {
            const std::string step = StepOf(action);
            // For skin 104 104 the name ends at 4 and the rest begins at 5. A step of one word,
            // such as talents, has no space; both bounds then stop at its size and the rest is
            // empty.
            const std::size_t name = std::min(step.find(' '), step.size());
            DeveloperStep::Do(step.substr(0, name), step.substr(std::min(name + 1, step.size())));
            told += (told.empty() ? "" : "; ") + step;
        }
        Fill();
    } catch (const std::exception& error) {
        engine::Log::Exception("A developer's step", error);
        told = error.what();
    }
    ShowTipText(told);
}

}  // namespace kelvrax
