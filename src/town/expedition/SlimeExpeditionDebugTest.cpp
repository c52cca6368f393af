// For developers: the next expedition as they wish, other levels, and the guide once more.
#include <charconv>

#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/store/PrivilegeCard.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "town/expedition/ExpeditionMaker.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::TextInput;

// Only fields whose input passes the check in their handler change anything; what is set in
// ExpeditionMaker::next is a wish for a task still to be made, not a change to tasks that exist.
class SlimeExpeditionDebugTest final : public Form<> {
    UI_NODE(Button, reGuideBtn);
    UI_NODE(Button, resetPrivilegeBtn);

    void OnInit() override {
        // Without handlers the buttons and fields do nothing in other builds, even if the form is
        // opened.
        if (!engine::Device::DevelopmentBuild()) return;
        Click(reGuideBtn, [] {
            std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
            // One entry is enough: SlimeExpeditionSceneView starts its guide when it opens and
            // finds this name, then removes it.
            if (std::ranges::find(guides, "SlimeExpedition") != guides.end()) return;
            guides.emplace_back("SlimeExpedition");
            MemberDataManager::SetMemberGuideAnimRecord(guides);
        });
        Click(resetPrivilegeBtn, [] { ExpeditionCardDays.Remove(); });
        Take("nextTaskQuality", [](int id) {
            const auto* quality = GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskQualityDataById(id);
            if (!quality) return Tell("任务品质不存在", id);
            ExpeditionMaker::next.quality = quality->TaskQuality;
        });
        Take("nextTaskType", [](int id) {
            if (!GetData<DataSlimeExpedition>().GetSlimeExpeditionTaskConfigData(id)) return Tell("任务类型不存在", id);
            ExpeditionMaker::next.place = id;
        });
        Take("exp", [](int exp) {
            // At level 0 nothing is changed.
            if (SlimeExpeditionInfo.Get().ExpeditionLevel == 0) return;
            SlimeExpeditionInfo.Change([exp](SlimeExpeditionInfoDto& info) {
                info.ExpeditionLevel = 0;  // down as well as up
                SlimeExpeditionController::CheckAndSetExpeditionLevel(info, exp);
            });
        });
    }

    template <class F>
    void Take(const std::string& name, F action) {
        // The handler runs long after Take has returned, so it keeps a reference to the bound
        // field and its own copy of the action. The text is read at the tap.
        auto& field = Bind<TextInput>(name + "InputField");
        Click(Bind<Button>(name + "SureBtn"), [&field, action] {
            const std::string text = field.Text();
            int number = 0;
            // Reading stops at the first character that isn't a digit, so "12a" gives 12. Empty
            // text, letters or a number too big for an int leave the action uncalled.
            if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc()) action(number);
        });
    }
    static void Tell(std::string_view problem, int id) { ShowTipText(fmt::format("{} {}", problem, id)); }
};
REGISTER_FORM(SlimeExpeditionDebugTest);

}  // namespace
}  // namespace kelvrax
