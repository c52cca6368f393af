// A layer of the battle pass: its number, what each track brings, and the way to the next one for gems.
#include "commerce/passes/HomePassUltimate.h"
#include "commerce/passes/PassRewardItem.h"
#include "data/player/rewards/RewardUtil.h"

namespace kelvrax {
namespace {

struct TrackCells {
    const char* claim;
    std::vector<const char*> rewards;
};
// A track's number is its index here, so the rows must keep the order free, premium, ultimate. The
// cells also bound what a layer shows: one reward on the free track, two on each of the others.
const TrackCells CellsOf[] = {{"freeClaimBtn", {"freeRewardItem"}},
                              {"preClaimBtn", {"preRewardItem0", "preRewardItem1"}},
                              {"ultClaimBtn", {"ultRewardItem0", "ultRewardItem1"}}};

class HomePassUltimateItem final : public ItemView<PassUltimateItemDto> {
    UI_NODE(Label, levelText);
    UI_NODE(Label, diamondText);
    UI_NODE(Node, levelBgNode);
    UI_NODE(Node, barBg);
    UI_NODE(Node, maskNode);
    UI_NODE(Node, lineNode);
    UI_NODE(Button, unLockBtn);

    void OnInit() override {
        // The handler keeps its own copy of the track, as the loop's variable is gone by the time
        // of a tap.
        for (int track = FreePass; track <= UltimatePass; ++track)
            Click(Bind<Button>(CellsOf[track].claim), [this, track] { return Claim(track); });
        // Data() is asked at the tap and not here, so the purchase starts from the layer that the
        // view holds by then.
        Click(unLockBtn, [this] { Owner<HomePassUltimate>().BuyNextLayer(Data()); });
        maskNode.SetTouchable(false);  // what it covers still tells what it is
    }

    void OnShow() override {
        const PassUltimateItemDto& layer = Data();
        // Layers count from 0 and players from 1: layer 0 reads as 1.
        levelText.SetText(std::to_string(layer.SettingPassUltimate.LayerNum + 1));
        diamondText.SetText(fmt::format("x{}", layer.UnLockDiamond));
        levelBgNode.SetActive(layer.IsReached);
        barBg.SetActive(layer.IsReached);
        maskNode.SetActive(!layer.IsReached);
        // UnLockDiamond is the price of the layer after this one. So the way onward is offered at
        // the highest reached layer, and not where nothing follows it or the price is zero.
        const bool leadsOn = layer.IsHighest && layer.UnLockDiamond > 0;
        lineNode.SetActive(leadsOn);
        unLockBtn.GetNode().SetActive(leadsOn);
        for (int track = FreePass; track <= UltimatePass; ++track) ShowTrack(track);
    }

    const std::string& RewardOf(int track) const {
        return Data().SettingPassUltimate.Rewards[static_cast<std::size_t>(track)];
    }
    PassRewardState StateOf(int track) const { return Data().States[static_cast<std::size_t>(track)]; }

    void ShowTrack(int track) {
        const std::vector<RewardsDto> rewards = RewardUtil::Read(RewardOf(track));
        const bool isBought = PassUltimateController::Owns(track);
        std::size_t place = 0;
        for (const char* cell : CellsOf[track].rewards) {
            auto& list = Bind<List<PassReward>>(cell);
            list.Clear();
            // When a premium text holds one reward, the first cell is filled and the second is
            // hidden.
            list.GetNode().SetActive(place < rewards.size());
            if (place < rewards.size()) list.Add({rewards[place], StateOf(track), isBought});
            ++place;
        }
    }

    bool Claim(int track) {
        // Locked and taken rewards turn the tap down before the page hears of it.
        if (StateOf(track) != PassRewardState::Claimable) return false;
        auto& pass = Owner<HomePassUltimate>();
        const int layer = Data().SettingPassUltimate.LayerNum;
        pass.Claim(layer, track, PassUltimateController::IsOptionalReward(RewardOf(track)));
        return true;
    }
};
REGISTER_ITEM(HomePassUltimateItem);

}  // namespace
}  // namespace kelvrax
