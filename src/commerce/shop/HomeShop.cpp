// The shop's page at home. So far it has the chests that hold equipment; what the layout keeps for other goods is
// hidden.
#include "data/player/GuideSpines.h"
#include "data/tables/store/DataStore.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/NavigationEvents.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

class HomeShop final : public Form<std::optional<QuestGoToPagesEventArgs>> {
    UI_NODE(engine::ScrollView, centerEquipmentShop);

    void OnInit() override {
        for (const char* id : {"tabRelic", "lockRelic", "tabRecharge", "tabArtifacts", "lockArtifacts",
                               "tabEquipmentTip", "chapterTitle", "chapterTab", "chapterChest", "LimitedChestTitle"})
            Bind<Node>(id).SetActive(false);
    }
    void OnOpen() override {
        for (const StoreData* row : GetData<DataStore>().getChestData())
            Bind<List<const StoreData*>>(row->ScriptName).Show(std::vector{row});
        MemberDataManager::RemoveMemberGuideAnimRecord("Artifacts");  // it would go on with their chests
        if (Records<&GuideSpines::GuideSpine>::Has("Shop")) Run(ShowFirstChest());
    }
    Task<> ShowFirstChest() {
        co_await engine::FrameEnd();
        centerEquipmentShop.SetPosition({0, 0});
    }
};
REGISTER_FORM(HomeShop);

}  // namespace
}  // namespace kelvrax
