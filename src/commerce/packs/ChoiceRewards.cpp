/*
 * Lets the player fill two places from one list and hands both picks to the caller. places_ keeps
 * positions in ForSelect, and selected_ is the place where the next pick goes. OnOpen turns
 * earlier picks into positions; from then on taps change these two fields and call Refresh, which
 * builds both lists from them. Confirm answers only when no place is empty.
 */
#include "commerce/packs/ChoiceRewards.h"

#include "commerce/packs/DailyPackRewardItem.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class ChoiceItem final : public ItemView<ChoicePlace> {
    UI_NODE(Node, selectedNode);
    UI_NODE(Node, rewardNode);
    UI_NODE(Button, btnAdd);
    UI_NODE(Button, btnReset);

    void OnInit() override {
        for (Button* button : {&btnAdd, &btnReset}) Click(*button, [this] { CallSafely(Data().OnTap); });
    }
    void OnShow() override {
        selectedNode.SetActive(Data().IsSelected);
        // The mark for another choice needs a reward and CanReset. ChoiceRewards passes false for
        // it, so there the mark stays hidden.
        btnReset.GetNode().SetActive(Data().Reward && Data().CanReset);
        rewardNode.SetActive(Data().Reward.has_value());
        if (Data().Reward) ShowRewardIn(rewardNode, *Data().Reward);
    }
};
REGISTER_ITEM(ChoiceItem);

// A place holds one of the options, not just one that looks like it: a list may offer the same twice.
class ChoiceRewards final : public Form<ChoiceRewardsUserData> {
    using Option = std::optional<std::size_t>;

    UI_NODE(List<ChoicePlace>, selectItemContainer);
    UI_NODE(ViewAreaLoadGrid<DailyPackReward>, rewardList);
    UI_NODE(Button, btnConfirm);

    void OnInit() override {
        Click(btnConfirm, [this] { Confirm(); });
    }
    void OnOpen() override {
        // Emptied before the search, because Find passes over options that already have a place.
        // Places from the last opening would get in its way.
        places_ = {};
        for (std::size_t place = 0; place < places_.size(); ++place) places_[place] = Find(Param().Selected[place]);
        selected_ = Param().SelectIndex;
        Refresh();
    }

    // Gives the first equal option that has no place yet. With the list A, A, B and A selected
    // twice, the first place gets 0 and the second gets 1. No reward, or one that isn't in the
    // list, gives an empty place.
    Option Find(const std::optional<RewardsDto>& reward) const {
        for (std::size_t i = 0; reward && i < Param().ForSelect.size(); ++i) {
            const RewardsDto& option = Param().ForSelect[i];
            const bool isSame = option.PropCode == reward->PropCode && option.PropCategory == reward->PropCategory &&
                                option.GetCount() == reward->GetCount();
            if (isSame && PlaceOf(i) == places_.size()) return i;
        }
        return {};
    }
    // An empty option finds the first empty place. With 3 in the first place and nothing in the
    // second, PlaceOf(3) is 0, PlaceOf({}) is 1 and PlaceOf(5) is 2, which means none.
    std::size_t PlaceOf(Option option) const {  // as many as there are: none
        return static_cast<std::size_t>(std::ranges::find(places_, option) - places_.begin());
    }
    std::optional<RewardsDto> RewardAt(std::size_t place) const {
        if (!places_[place]) return {};
        return Param().ForSelect[*places_[place]];
    }

    void Refresh() {
        std::vector<ChoicePlace> shown;
        for (std::size_t place = 0; place < places_.size(); ++place)
            shown.push_back({RewardAt(place), place == selected_, false, [this, place] {
                                 selected_ = place;
                                 Refresh();
                             }});
        selectItemContainer.Show(shown);
        std::vector<DailyPackReward> options;
        for (std::size_t i = 0; i < Param().ForSelect.size(); ++i)
            options.push_back({Param().ForSelect[i], PlaceOf(i) < places_.size(), [this, i] { Pick(i); }});
        rewardList.SetData(std::move(options), true);
    }

    // A second tap takes it back. The next one fills the place that is still empty.
    void Pick(std::size_t option) {
        // From two empty places, picking 4 and then 2 gives 4, 2 with the second place selected.
        // Picking 7 now replaces the 2, and picking 4 again empties the first place and selects
        // it.
        if (const std::size_t place = PlaceOf(option); place < places_.size()) {
            places_[place].reset();
            selected_ = place;
        } else {
            // The caller sets the first selected_ through SelectIndex; at() throws if that is 2 or
            // more.
            places_.at(selected_) = option;
            if (const std::size_t empty = PlaceOf({}); empty < places_.size()) selected_ = empty;
        }
        Refresh();
    }

    void Confirm() {
        if (PlaceOf({}) < places_.size()) return ShowTip("Please Select Items First.");
        // Callback and picks are copied out of Param before Close, so the call afterwards doesn't
        // depend on the closed form.
        const auto tell = Param().OnConfirmed;
        const ChoiceRewardsUserData::Picked picked{RewardAt(0), RewardAt(1)};
        Close("get");
        CallSafely([&] { tell(picked); });
    }

    std::array<Option, 2> places_;
    std::size_t selected_ = 0;
};
REGISTER_FORM(ChoiceRewards);

}  // namespace
}  // namespace kelvrax
