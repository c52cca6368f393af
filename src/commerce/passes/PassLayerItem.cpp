/*
 * Fills one layer of a pass from its LadderRow and from the Ladder that the list shows: the marks
 * for reached and highest, then a list of rewards per track. A track's state is worked out here
 * from the ladder's claims and ownership, while a tap on a claim button is passed on to the list.
 */
#include "commerce/passes/PassLayerItem.h"

#include "commerce/passes/PassRewardItem.h"
#include "data/player/rewards/RewardUtil.h"

namespace kelvrax {

REGISTER_ITEM(PassLayerItem);

void PassLayerItem::OnInit() {
    // A layout may have fewer tracks, so a button that isn't found is skipped.
    for (const char* claim : {"claim0", "claim1", "claim2"})
        if (Button* button = Find<Button>(claim)) Click(*button, [this] { Owner<LadderList>().Claim(); });
    greyMaskObj.SetTouchable(false);  // what it covers still tells what it is
}

void PassLayerItem::OnShow() {
    const LadderRow& layer = Data();
    if (Label* number = Find<Label>("layerNumTmp")) number->SetText(std::to_string(layer.step.id));
    pointNumTmp.SetText(std::to_string(layer.step.need));
    greyMaskObj.SetActive(!layer.isReached);
    lineObj2.SetActive(layer.isReached);
    lineObj.SetActive(layer.isHighest);
    const Ladder& pass = Owner<LadderList>().Shown();
    for (int track = 0; track < std::ssize(layer.step.rewards); ++track) ShowTrack(pass, track);
}

void PassLayerItem::ShowTrack(const Ladder& pass, int track) {
    auto* cells = Find<List<PassReward>>(fmt::format("rewards{}", track));
    if (!cells) return;
    const bool isBought = pass.owns(track);
    // Claims are asked first, so a taken reward stays taken even if its track is no longer owned.
    const auto state = pass.IsClaimed({Data().step.id, track}) ? PassRewardState::Claimed
                       : Data().isReached && isBought          ? PassRewardState::Claimable
                                                               : PassRewardState::Locked;
    cells->Clear();
    for (RewardsDto& reward : RewardUtil::Read(Data().step.rewards[static_cast<std::size_t>(track)]))
        cells->Add({std::move(reward), state, isBought});
    Bind<Node>(fmt::format("claim{}", track)).SetActive(state == PassRewardState::Claimable);
}

}  // namespace kelvrax
