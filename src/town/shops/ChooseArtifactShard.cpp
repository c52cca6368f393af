// Asks whose shards the alchemy workshop is to take.
#include "data/player/materials/Wallet.h"
#include "town/shops/AlchemyForms.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Lets the player pick which of a recipe's sources is to be spent. The form makes one ShardChoice
// for each source; a tap on an item goes through choose to ChangeSelection, which keeps the choice
// and has all items redraw their marks. The opener learns nothing until the confirm button passes
// the choice to done.
struct ShardChoice {
    RewardsDto shards;  // of one exchange
    std::function<void(int material)> choose;
};

class ChooseArtifactShardItem final : public ItemView<ShardChoice> {
public:
    // OnShow doesn't touch the marks, so the form has to call this after it has shown the items.
    void SetChoose(int material) {
        const bool isChosen = Data().shards.Id() == material;
        gouObj.SetActive(isChosen);
        // The cover lies on the chosen shards and on those the player has too few of; only the
        // chosen ones have gouObj as well.
        zhezhaoObj.SetActive(isChosen || !IsEnough());
    }

private:
    UI_NODE(List<RewardsDto>, rewardNode);
    UI_NODE(Node, zhezhaoObj);
    UI_NODE(Node, gouObj);
    UI_NODE(Button, btnMask);

    bool IsEnough() const { return Wallet::Covers(Data().shards.Id(), Data().shards.GetCount()); }
    void OnInit() override {
        ClickOnce(btnMask, [this] {
            if (!IsEnough()) return TellMissing(Data().shards.Id());
            Data().choose(Data().shards.Id());
        });
    }
    void OnShow() override {
        rewardNode.Show(std::vector{Data().shards});
        // The goods don't take touches, so a tap on them is left to the button.
        for (View* view : rewardNode.Views()) view->GetNode().SetTouchable(false);
    }
};
REGISTER_ITEM(ChooseArtifactShardItem);

class ChooseArtifactShard final : public Form<AlchemyChoice> {
    UI_NODE(List<ShardChoice>, rewardNode);
    UI_NODE(List<RewardsDto>, sqImgTF);
    UI_NODE(Node, iconImg);
    UI_NODE(List<RewardsDto>, rewardObj);
    UI_NODE(Label, coinNumTmp);
    UI_NODE(Label, coinNumRedTmp);
    UI_NODE(Button, btnConfirm);

    void OnInit() override {
        Click(btnConfirm, [this] {
            if (chosen_ == 0) return ShowTip("Please choose materials first!");
            // Copied first, because the callback is called after Close.
            const auto done = Param().done;
            Close();
            done(chosen_);
        });
    }
    void OnOpen() override {
        const SlimeTownAlchemyData& recipe = *Param().recipe;
        std::vector<ShardChoice> choices;
        for (const int material : AlchemyController::GetSources(recipe))
            choices.push_back({SourceOf({&recipe, material}), [this](int chosen) { ChangeSelection(chosen); }});
        rewardNode.Show(choices);
        Markup::Set(iconImg, "src", SignOf(recipe));
        rewardObj.Show(std::vector{AlchemyController::GetAlchemyReward(recipe)});
        ShowCoins(recipe, coinNumTmp, coinNumRedTmp);
        // ChangeSelection toggles: if 5 were still chosen from before and 5 were passed in again,
        // it would be cleared instead of selected.
        chosen_ = 0;
        // Comes after Show, since it marks the views made there. A material of 0 leaves them all
        // unchosen.
        ChangeSelection(Param().material);
    }
    // A second tap takes it back.
    void ChangeSelection(int material) {
        // From 0, a tap on 7 chooses 7, a second tap on 7 gives 0 again, and a tap on 8 instead
        // would switch straight to 8.
        chosen_ = chosen_ == material ? 0 : material;
        sqImgTF.Clear();
        if (chosen_ != 0) sqImgTF.Add(SourceOf({Param().recipe, chosen_}));
        iconImg.SetActive(chosen_ == 0);
        // The cast isn't checked, so this list may hold no other kind of item.
        for (View* view : rewardNode.Views()) static_cast<ChooseArtifactShardItem*>(view)->SetChoose(chosen_);
    }

    int chosen_ = 0;
};
REGISTER_FORM(ChooseArtifactShard);

}  // namespace
}  // namespace kelvrax
