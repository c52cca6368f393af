// The shop's page at home. So far it has the chests that hold equipment; what the layout keeps for other goods is
// hidden.
#include "data/player/GuideSpines.h"
#include "data/player/Worlds.h"
#include "data/player/events/EventRun.h"
#include "data/player/wheels/WheelController.h"
#include "data/tables/store/DataStore.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/NavigationEvents.h"
#include "ui/Form.h"
#include "ui/home/DotView.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {
namespace {

constexpr const char* LimitedRun = "gearChest";
const HomeTabDot shop(HomeTab::Shop, "shop");

class HomeShop final : public Form<std::optional<QuestGoToPagesEventArgs>> {
    UI_NODE(engine::ScrollView, centerEquipmentShop);
    UI_NODE(DotView, tabEquipmentTip);
    UI_NODE(Node, LimitedChestTitle);
    UI_NODE(List<int>, LimitedChestRoot);

    void OnInit() override {
        for (const char* id : {"tabRelic", "lockRelic", "tabRecharge", "tabArtifacts", "lockArtifacts", "chapterTitle",
                               "chapterTab", "chapterChest"})
            Bind<Node>(id).SetActive(false);
        tabEquipmentTip.Follow("shop.chests");
    }
    void OnOpen() override {
        for (const StoreData* row : GetData<DataStore>().getChestData())
            Bind<List<const StoreData*>>(row->ScriptName).Show(std::vector{row});
        ShowLimitedChest();
        On<RunEventArgs>([this](const RunEventArgs& event) {
            if (event.run == LimitedRun) ShowLimitedChest();
        });
        MemberDataManager::RemoveMemberGuideAnimRecord("Artifacts");  // it would go on with their chests
        if (Records<&GuideSpines::GuideSpine>::Has("Shop")) Run(ShowFirstChest());
    }
    // From world 4 on.
    void ShowLimitedChest() {
        const bool open = Runs::Find(LimitedRun).IsOn() && WheelController::Info(5).Enabled &&
                          WorldWaveUtil::IsAfterWorldWave("Normal#4#0") != WorldWaveUtil::NotYet;
        LimitedChestTitle.SetActive(open);
        LimitedChestRoot.GetNode().SetActive(open);
        LimitedChestRoot.Show(std::vector<int>(open ? 1 : 0));
    }
    Task<> ShowFirstChest() {
        co_await engine::FrameEnd();
        centerEquipmentShop.SetPosition({0, 0});
    }
};
REGISTER_FORM(HomeShop);

}  // namespace
}  // namespace kelvrax
