// What milestones and passes leave open, the player chooses with the claim, one after the other. Whoever closes a
// choice takes nothing yet.
#include "commerce/packs/RewardChoice.h"
#include "data/player/ladders/Ladder.h"
#include "store/GiftBagController.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

namespace kelvrax {
namespace {

// Settles the open choices among ladder rewards by asking the player about them in turn.
// ChooseOnLadder passes on rewards with nothing to choose and hands the others to ChooseOne, which
// opens a form and waits for a pick or for the forms to be gone. One choice without an answer ends
// the round with nullopt, so the caller gets a full list or nothing.
bool IsChoosing() {
    constexpr EnumUIForm forms[] = {EnumUIForm::ChooseEquip, EnumUIForm::ChooseRunes, EnumUIForm::ChooseArtifacts,
                                    EnumUIForm::ChooseMaterial};
    return std::ranges::any_of(forms, [](EnumUIForm form) { return HasUIForm(form); });
}

Task<std::optional<RewardsDto>> ChooseOne(RewardChoice choice) {
    // A pick left from earlier would end the wait below at once.
    choice.Choose({});
    choice.Open();
    const auto isDecided = [&choice] { return choice.Chosen() || !IsChoosing(); };
    co_await engine::Until(isDecided);
    const RewardsDto* chosen = choice.Chosen();
    std::optional<RewardsDto> answer;
    // Copied before the choice is cleared, as the pointer may not outlast that.
    if (chosen) answer = *chosen;
    choice.Choose({});
    co_return answer;
}

Task<std::optional<Ladder::Rewards>> ChooseOnLadder(Ladder::Rewards rewards) {
    const bool canDraw = co_await GiftBagController::CheckShards(rewards);
    if (!canDraw) co_return std::nullopt;
    Ladder::Rewards settled;
    for (const RewardsDto& reward : rewards) {
        GiftBagVo open;
        open.Rewards = {reward};
        const std::vector<OptionalReward> choices = OptionalRewardBuilder::ChoicesOf(open);
        if (choices.empty()) settled.push_back(reward);
        for (const OptionalReward& choice : choices) {
            RewardChoice asked{choice, "ladder"};
            const auto chosen = co_await ChooseOne(asked);
            if (!chosen) co_return std::nullopt;
            settled.push_back(*chosen);
            settled.back().UniqCode = reward.UniqCode;
        }
    }
    co_return std::move(settled);
}
// Initialising this constant hooks the function into Ladder::choose; the comma then yields true.
const bool known = (Ladder::choose = ChooseOnLadder, true);

}  // namespace
}  // namespace kelvrax
