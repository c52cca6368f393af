// Fifteen islands; whoever has the points takes what lies there.
#include "data/EnumMaterial.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "events/gala/GalaIslandController.h"
#include "store/GiftBagController.h"
#include "ui/OpenUIForm.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

class GalaIslandItem final : public LadderItem {
    UI_NODE(Node, islandNode);
    UI_NODE(Node, imgIsle);

    void OnShow() override {
        constexpr float Aside = 220;
        LadderItem::OnShow();
        // The last item is told by its asset, so this name has to match the one OnRefresh gives as
        // .last. It stays in the middle and keeps its own picture.
        const bool isLast = Asset() == "item/GalaIslandLastItem";
        // Rows with an even index lie 220 to one side and the odd ones as far to the other, so the
        // path winds.
        islandNode.MakeFrame().anchored = {isLast ? 0 : Data().index % 2 == 0 ? Aside : -Aside, 0};
        // Three pictures take turns: index 0, 1 and 2 give isle.1, isle.2 and isle.3, and index 3
        // begins with isle.1 again.
        if (!isLast) Markup::Set(imgIsle, "src", "isle." + std::to_string(1 + Data().index % 3));
    }
};
REGISTER_ITEM(GalaIslandItem);

class GalaIsland final : public EventForm<> {
    UI_NODE(LadderList, milestoneContainer);
    UI_NODE(engine::ScrollView, milestoneScroll);
    UI_NODE(MaterialCounter, shellCoinText);
    UI_NODE(Node, iconShellCoin);
    UI_NODE(Button, btnTask);
    UI_NODE(Button, btnShop);
    UI_NODE(Button, btnRule);
    UI_NODE(DotView, taskRedPoint);
    UI_NODE(DotView, shopRedPoint);

    std::string Event() const override { return GalaIslandController::Event; }
    void OnInit() override {
        shellCoinText.Count(EnumMaterial::GalaShellCoin, iconShellCoin);
        Click(btnTask, [] { OpenUIForm(EnumUIForm::GalaIslandTask); });
        Click(btnShop, [] { OpenUIForm(EnumUIForm::GalaIslandShop); });
        Click(btnRule, [] { OpenUIForm(EnumUIForm::GalaIslandRule); });
        // These names are those of the dots registered in GalaIslandController.cpp; a dot renamed
        // there has to be renamed here.
        taskRedPoint.Follow("gala.island.quests");
        shopRedPoint.Follow("gala.island.shop");
    }
    void OnOpen() override {
        GiftBagController::GetActivity(GalaIslandController::ActId, true);  // with no points yet
        EventForm::OnOpen();
        engine::Layout::RebuildNow(GetNode());  // the path has its length now
        // Comes last, because it scrolls to a row's place, which is known only once the rows are
        // laid out. OnRefresh leaves the scroll alone, so a claim does not carry the player away.
        LookAtNext();
    }
    void OnRefresh() override {
        milestoneContainer.Show(GalaIslandController::Islands, {.last = "GalaIslandLastItem", .upwards = true});
    }
    // The top of the path when everything was taken.
    void LookAtNext() {
        if (View* next = milestoneContainer.FirstDue())
            milestoneScroll.Show(next->GetNode());
        else
            milestoneScroll.SetPosition({0, 1});
    }
};
REGISTER_FORM(GalaIsland);

// Adds nothing to EventForm but the run it belongs to.
class GalaIslandRule final : public EventForm<> {
    std::string Event() const override { return GalaIslandController::Event; }
};
REGISTER_FORM(GalaIslandRule);

}  // namespace
}  // namespace kelvrax
