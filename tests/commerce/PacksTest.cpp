#include <doctest/doctest.h>

#include "commerce/packs/PackChain.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"
#include "ui/Form.h"

using namespace kelvrax;

namespace {

constexpr int CustomRunes = 21;

void Buy(int count) {
    for (int bag = 2101; bag < 2101 + count; ++bag) GiftBagDataManager::RecordPurchase(CustomRunes, bag, "", 1);
}
void Tap(engine::UIForm& form, const char* button) {
    form.Find<Button>(button)->Click();
}

}  // namespace

TEST_CASE("who buys a pack with something to choose is asked first, and gets just that") {
    const GiftShop shop;
    GiftBagController::GetActivity(CustomRunes, true);
    Buy(11);
    const GiftBagVo last = *GiftBagController::GetActivity(CustomRunes)->Next();  // two runes are to be chosen
    CHECK(RewardChoice::Of(last).size() == 2 + last.Rewards.size());
    for (const int part : {11, 13}) {
        CHECK_FALSE(RewardChoice::ChosenOf(last));
        auto& form = *GetUIForm(EnumUIForm::ChooseRunes);
        Tap(form, "btnConfirm");  // nothing is chosen yet
        REQUIRE(HasUIForm(EnumUIForm::ChooseRunes));
        if (part == 13) Tap(form, "btnHelmet");
        const auto options = RewardChoice::ToChoose(last).front().Options;
        const auto rune = std::ranges::find_if(options, [=](const auto& each) { return each.Id() % 1000 == part; });
        RewardChoice::ToChoose(last).at(part == 11 ? 0 : 1).Choose(*rune);
        form.Close();
    }
    const auto chosen = RewardChoice::ChosenOf(last);
    REQUIRE(chosen);
    GiftShop::Pay("1", last.ProductId, RewardUtil::ToConfigStr(*chosen));
    GiftShop::Deliver();
    for (const RewardsDto& rune : *chosen)
        CHECK(std::ranges::any_of(Collection<MemberInscriptionDo>::All(),
                                  [&](const auto& own) { return own.second.InscriptionId == rune.Id() / 1000; }));
    engine::Events::Dispatch();
    CHECK_FALSE(RewardChoice::ToChoose(last).front().Chosen());  // the next one is another choice
}

TEST_CASE("a chain winds through its columns, and only its next bag is open") {
    const GiftShop shop;
    GiftBagController::GetActivity(CustomRunes, true);
    Buy(2);
    auto& form = *OpenUIForm(EnumUIForm::CustomRuneOffer);
    std::string steps;
    auto& chain = *form.Find<PackChain>("itemContainer");
    for (const View* view : chain.Views()) {
        const PackStep& step = chain.RecordOf(*view);
        steps += fmt::format("{}{} ", step.Index, "+.-"[step.Now]);
    }
    CHECK(steps == "1+ 2+ 4- 3. 5- 6- 8- 7- 9- 10- 12- 11- ");
}
