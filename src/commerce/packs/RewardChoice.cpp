/*
 * Keeps what the player picks for the optional rewards of a bag, in memory and keyed by bag and
 * place. Of() and ToChoose() build the entries to show, Open() asks the form, and Choose() stores
 * or drops the pick and fires an event with the same key and place. ChosenOf() gathers the picks
 * for a purchase, and the purchase event then erases them.
 */
#include "commerce/packs/RewardChoice.h"

#include "data/EnumMaterial.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/events/PurchaseEvents.h"
#include "store/GiftGrants.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

std::string KeyOf(int bagId) {
    return fmt::format("bag.{}", bagId);
}

struct Choices : engine::Singleton<Choices> {
    std::map<std::pair<std::string, int>, RewardsDto> chosen;

private:
    void InitData() override {
        // The key is rebuilt from the bag's id, so all places of that bag are forgotten at once
        // and other bags keep theirs.
        taken_ = engine::Events::Subscribe<GiftBuySuccessEventArgs>([this](const GiftBuySuccessEventArgs& taken) {
            std::erase_if(chosen, [&](const auto& choice) { return choice.first.first == KeyOf(taken.GiftBagId); });
        });
    }
    engine::Subscription taken_;
};

EnumUIForm FormOf(const RewardsDto& option) {
    if (option.PropCategory == "Equip") return EnumUIForm::ChooseEquip;
    if (option.PropCategory == "Inscription") return EnumUIForm::ChooseRunes;
    return option.PropCategory == "Artifact" ? EnumUIForm::ChooseArtifacts : EnumUIForm::ChooseMaterial;
}

}  // namespace

const RewardsDto* RewardChoice::Chosen() const {
    const auto& chosen = Choices::Instance().chosen;
    const auto found = chosen.find({Key, Place});
    return found == chosen.end() ? nullptr : &found->second;
}

void RewardChoice::Choose(std::optional<RewardsDto> reward) const {
    auto& chosen = Choices::Instance().chosen;
    if (reward)
        chosen.insert_or_assign({Key, Place}, std::move(*reward));
    else
        chosen.erase({Key, Place});
    Fire(RewardChosenEventArgs{Key, Place});
}

void RewardChoice::Open() const {
    // Works on a copy: options already picked at another place of this bag are taken out, while
    // the one picked here stays and can be picked again.
    RewardChoice asked = *this;
    if (Reward.Id() == EnumMaterial::OptionalTwoMaterial)  // two different ones
        for (const auto& [place, other] : Choices::Instance().chosen)
            if (place.first == Key && place.second != Place)
                std::erase_if(asked.Options, [&](const RewardsDto& one) { return one.PropCode == other.PropCode; });
    if (!asked.Options.empty()) OpenUIForm(FormOf(asked.Options.front()), asked);
}

std::vector<RewardChoice> RewardChoice::ToChoose(const GiftBagVo& bag) {
    std::vector<RewardChoice> choices;
    // The size is read before the entry is added, so places run 0, 1, 2.
    for (OptionalReward& choice : OptionalRewardBuilder::ChoicesOf(bag))
        choices.push_back({std::move(choice), KeyOf(bag.Id), static_cast<int>(choices.size()), bag.Left() > 0});
    return choices;
}

std::vector<RewardChoice> RewardChoice::Of(const GiftBagVo& bag) {
    std::vector<RewardChoice> all = ToChoose(bag);
    const std::size_t choices = all.size();
    for (const RewardsDto& reward : bag.Rewards) {
        // A reward with the same PropCode as a choice is already shown by that choice and is not
        // listed twice. Just the leading choices are compared, so two equal fixed rewards both
        // stay.
        const bool isChosen =
            std::any_of(all.begin(), all.begin() + static_cast<std::ptrdiff_t>(choices),
                        [&](const RewardChoice& choice) { return choice.Reward.PropCode == reward.PropCode; });
        if (!isChosen) all.push_back({{reward, {}}});
    }
    return all;
}

std::optional<std::vector<RewardsDto>> RewardChoice::ChosenOf(const GiftBagVo& bag) {
    std::vector<RewardsDto> chosen;
    for (const RewardChoice& choice : ToChoose(bag)) {
        const RewardsDto* reward = choice.Chosen();
        // The first open choice ends the search, so the player gets one prompt at a time. A bag
        // without choices gives an empty vector, which is not the same as none.
        if (!reward) {
            // Those out of one list are picked in places of their own, before the purchase.
            choice.Reward.PropCode.empty() ? ShowTip("Please Select Items First.") : choice.Open();
            return {};
        }
        chosen.push_back(*reward);
    }
    return chosen;
}

}  // namespace kelvrax
