// What is in a pack, one by one, also what the player chooses before taking it. A choice stays while the game runs,
// and goes once its pack is taken.
//   UI_NODE(List<RewardChoice>, rewards);   rewards.Show(RewardChoice::Of(bag));      each a ChooseBtnItem
#pragma once

#include <string>

#include "data/player/gifts/OptionalRewardBuilder.h"

namespace kelvrax {

struct RewardChoice : OptionalReward {  // no options: it is just what it is
    std::string Key;                    // of its pack
    int Place = 0;                      // among the choices there
    bool CanClick = true;               // false: it is only shown

    const RewardsDto* Chosen() const;  // null: not yet
    void Choose(std::optional<RewardsDto> reward) const;
    void Open() const;  // the form to choose in

    static std::vector<RewardChoice> Of(const GiftBagVo& bag);  // those to be chosen come first
    static std::vector<RewardChoice> ToChoose(const GiftBagVo& bag);
    // None: one of them still has to be chosen, and its form has opened.
    static std::optional<std::vector<RewardsDto>> ChosenOf(const GiftBagVo& bag);
};

struct RewardChosenEventArgs {
    std::string Key;
    int Place = 0;
};

}  // namespace kelvrax
