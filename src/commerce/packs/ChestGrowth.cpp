// A week of artifact chests: quests that count how many are opened, and packs with more keys.
#include "commerce/packs/PackForm.h"
#include "data/player/Dots.h"
#include "data/player/tasks/QuestGate.h"
#include "engine/ui/PageTab.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Gate and quest list both use this name for the run, so the two can't drift apart.
constexpr const char* Growth = "gift.15";
const QuestGate growthGate("ArtifactChest", Growth);
const QuestList GrowthQuests{.category = "ArtifactChest", .run = Growth};
// The window follows these dots by their names, so the texts here and in OnInit must be the same.
// The dot for packs asks for Enabled first; a free bag in a disabled activity doesn't light it.
const Dot growthQuests("gift.15.quests", [] { return QuestController::HasReward(GrowthQuests); }),
    growthPacks("gift.15.packs", [] {
        const auto packs = GiftBagController::GetActivity(15);
        return packs->Enabled && packs->HasFree();
    });

// The window has two lists, quests and packs. OpenChests is public because the quest items call it
// through their owner.
class ChestGrowth final : public PackForm {
public:
    void OpenChests() {
        Close("");
        HomeBottomTab::ToShop("Artifacts");
    }

private:
    UI_NODE(DotView, taskBtnTip);
    UI_NODE(DotView, packBtnTip);
    UI_NODE(List<QuestDto>, taskContent);
    UI_NODE(List<GiftBagVo>, packList);
    UI_NODE(Button, openChestBtn);
    UI_NODE(Button, btnRules);
    UI_NODE(Button, ruleObjectBtn);
    UI_NODE(Node, ruleObject);

    void OnInit() override {
        taskBtnTip.Follow("gift.15.quests");
        packBtnTip.Follow("gift.15.packs");
        // Both buttons turn the same node on and off, so the rules can be closed with either.
        for (Button* rules : {&btnRules, &ruleObjectBtn})
            ClickOnce(*rules, [this] { ruleObject.SetActive(!ruleObject.Active()); });
        Click(openChestBtn, [this] { OpenChests(); });
    }
    void OnClose() override {  // the next time begins with the quests
        ruleObject.SetActive(false);
        Bind<engine::PageTab>("tasksBtn").Select();
    }
    // Only the bags come from the activity; the quests are looked up by GrowthQuests each time the
    // pack is shown.
    void ShowPack(const GiftActivityVo& growth) override {
        taskContent.Show(QuestController::Find(GrowthQuests));
        std::vector<GiftBagVo> bags = growth.Bags;
        // Bags with something left come first, each group in its old order: with 0, 2 and 1 left,
        // the first goes to the end.
        std::ranges::stable_partition(bags, [](const GiftBagVo& bag) { return bag.Left() > 0; });
        packList.Show(bags);
    }
};
REGISTER_FORM(ChestGrowth);

class ChestGrowthTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, [] {
            // The claim is for the whole list, not just the quest of this item. If that brings
            // nothing, as after an earlier claim, the player gets a tip instead of an empty window
            // of rewards.
            const std::vector<RewardsDto> rewards = QuestController::ClaimAll(GrowthQuests);
            rewards.empty() ? ShowTip("Reward has been claimed!") : ShowRewards(rewards);
        });
        Click(goNowBtn, [this] { Owner<ChestGrowth>().OpenChests(); });
    }
    void OnShow() override { ShowQuest(*this, Data()); }
};
REGISTER_ITEM(ChestGrowthTaskItem);

}  // namespace
}  // namespace kelvrax
