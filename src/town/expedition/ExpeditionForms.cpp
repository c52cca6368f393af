/*
 * Turns a task into what the forms of the expedition show: title, description, quality, frame and
 * picture. The quality is found through the task's row in the tables, the place through its
 * TaskConfigId. ShowExpedition() fills nodes by their names, so a layout that uses it needs title,
 * desc, qualityTitle, qualityFrame and imgTask.
 */
#include "town/expedition/ExpeditionForms.h"

#include "framework/text/StringUtility.h"
#include "town/expedition/DataSlimeExpedition.h"

namespace kelvrax {
namespace {

struct Quality {
    std::string_view name, frame, term;
};
// A task without a row, or with a quality that isn't listed, counts as Normal, the first entry.
// The list is static, so the reference stays valid after the return.
const Quality& QualityOf(const SlimeExpeditionTaskDto& task) {
    static constexpr Quality all[] = {
        {"Normal", "frame.COMMON", "Common/COMMON"}, {"Good", "frame.GOOD", "Common/GOOD"},
        {"Rare", "frame.RARE", "Common/RARE"},       {"Epic", "frame.EPIC", "Common/EPIC"},
        {"Legend", "frame.LEGEND", "Common/LEGEND"}, {"Myth", "frame.MYTH", "Common/MYTH"}};
    const DRSlimeExpeditionTask* row = GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskData(task.TaskLevelId);
    const auto* found = std::ranges::find(all, row ? row->TaskQuality : "", &Quality::name);
    return found == std::end(all) ? all[0] : *found;
}

}  // namespace

std::string ExpeditionFrame(const SlimeExpeditionTaskDto& task) {
    return std::string(QualityOf(task).frame);
}

std::string ExpeditionPicture(const SlimeExpeditionTaskDto& task) {
    return fmt::format("trip.{}", task.TaskConfigId);
}

void ShowExpedition(View& form, const SlimeExpeditionTaskDto& task) {
    const auto* place = GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskConfigData(task.TaskConfigId);
    // Without a row for the place, the two labels keep the text they had.
    if (place) {
        form.Bind<Label>("title").SetTerm("Expedition/" + place->TaskName);
        form.Bind<Label>("desc").SetTerm("Expedition/" + place->TaskDesc);
    }
    form.Bind<Label>("qualityTitle").SetTerm(std::string(QualityOf(task).term));
    Markup::Set(form.Bind<Node>("qualityFrame"), "src", ExpeditionFrame(task));
    Markup::Set(form.Bind<Node>("imgTask"), "src", ExpeditionPicture(task));
}

std::string ExpeditionBonus(float share) {
    std::string text = Texts::Get("Expedition/Bonus+#param1#%");
    // The percent sign is replaced together with the placeholder, as the number brings its own:
    // 0.06 becomes "6.00%".
    StringUtility::Replace(text, "#param1#%", fmt::format("{:.2f}%", share * 100));
    return text;
}

}  // namespace kelvrax
