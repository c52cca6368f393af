#include <doctest/doctest.h>

#include "commerce/packs/DailyPackRewardItem.h"
#include "commerce/packs/PackChain.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/Dots.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "engine/app/Stage.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/PurchaseEvents.h"
#include "heroes/SignedIn.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"
#include "ui/Form.h"

using namespace kelvrax;

namespace {

constexpr int CustomRunes = 21, Relay = 7;

void Buy(int count) {
    for (int bag = 2101; bag < 2101 + count; ++bag) GiftBagDataManager::RecordPurchase(CustomRunes, bag, "", 1);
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
        Tap(EnumUIForm::ChooseRunes, "btnConfirm");  // nothing is chosen yet
        REQUIRE(HasUIForm(EnumUIForm::ChooseRunes));
        if (part == 13) Tap(EnumUIForm::ChooseRunes, "btnHelmet");
        const auto options = RewardChoice::ToChoose(last).front().Options;
        const auto rune = std::ranges::find_if(options, [=](const auto& each) { return each.Id() % 1000 == part; });
        RewardChoice::ToChoose(last).at(part == 11 ? 0 : 1).Choose(*rune);
        form.Close();
    }
    const auto chosen = RewardChoice::ChosenOf(last);
    REQUIRE(chosen);
    RewardChoice::ToChoose(last).front().Open();
    auto& form = *GetUIForm(EnumUIForm::ChooseRunes);
    const auto isShown = [&form] {
        View& preview = *form.Find<List<RewardChoice>>("selectProp")->Views().front();
        return preview.Find<List<RewardsDto>>("propContent")->Count() > 0;
    };
    CHECK(isShown());
    const auto runes = form.Find<ViewAreaLoadGrid<DailyPackReward>>("rewardList")->ItemsData();
    std::ranges::find_if(runes, &DailyPackReward::IsChosen)->OnTap();
    CHECK_FALSE(isShown());  // a second tap takes the choice back
    form.Close();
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
    Tap(chain.Views().back()->GetNode(), "buyButton");
    CHECK_FALSE(HasUIForm(EnumUIForm::ChooseRunes));  // a locked one asks for no choice, and can't be bought
    CHECK_FALSE(HasUIForm(EnumUIForm::TestStore));

    auto& scroll = *chain.GetNode().GetInParents<engine::ScrollView>();
    scroll.SetPosition({0, 0});
    engine::FireNow(PlayerChangedEventArgs{});
    CHECK(scroll.Position().y == doctest::Approx(0));  // who looks at the last ones isn't taken back to the next
    Buy(3);
    engine::FireNow(PlayerChangedEventArgs{});
    CHECK(scroll.Position().y > 0.1f);  // another one is next
}

TEST_CASE("of the relay four steps are seen: the next one and those behind it, at the end the last ones") {
    const GiftShop shop;
    GiftBagDataManager::StartActivity(Relay, GiftBagDataManager::Now(), false);  // in an old file
    auto& form = *OpenUIForm(EnumUIForm::RelayPack);
    auto& chain = *form.Find<PackChain>("itemContainer");
    const auto steps = [&chain] {
        std::string seen;
        for (const View* view : chain.Views()) {
            const PackStep& step = chain.RecordOf(*view);
            seen += fmt::format("{}{} ", step.Index, "+.-"[step.Now]);
        }
        return seen;
    };
    const auto buyUpTo = [&](int last) {
        for (int bag = 701; bag <= 700 + last; ++bag)
            if (GiftBagController::GetActivity(Relay)->Find(bag)->Left() > 0)
                GiftBagDataManager::RecordPurchase(Relay, bag, "", 1);
        engine::Events::Fire(GiftBuySuccessEventArgs{Relay, 700 + last});
        engine::Events::Dispatch();
        engine::Events::Dispatch();
    };
    CHECK(steps() == "1. 2- 3- 4- ");
    buyUpTo(5);
    CHECK(steps() == "6. 7- 8- 9- ");
    buyUpTo(10);
    CHECK(steps() == "9+ 10+ 11. 12- ");
    buyUpTo(12);
    CHECK(steps() == "9+ 10+ 11+ 12+ ");
}

TEST_CASE("bags that the server sends take the place of the table's, with its own list to choose from") {
    const GiftShop shop;
    RemoteGiftBagDto sent;
    sent.Bag = {.Id = 3704,
                .LimitCount = 1,
                .MaterialId = "1001&100",
                .BagType = 20,
                .CustomizedMaterial = "4000&1#4002&5",
                .TakeCount = 2,
                .Optional = "5021"};
    CHECK_FALSE(GiftBags::AreSent(37));
    GiftBags::Replace(37, {sent});
    const GiftActivityVo party = *GiftBagController::GetActivity(37);
    REQUIRE(party.Bags.size() == 1);
    const auto choices = RewardChoice::ToChoose(party.Bags.front());
    REQUIRE(choices.size() == 2);
    CHECK(choices.back().Options.back().PropCode == "4002");
    GiftBags::Replace(37, {});
    CHECK(GiftBagController::GetActivity(37)->Bags.size() == 4);
}

TEST_CASE("of a material that stands for two, nobody can choose the same one twice") {
    const GiftShop shop;
    const auto choices = RewardChoice::ToChoose(*GiftBagController::GetActivity(37)->Find(3704));
    const RewardsDto taken = choices.at(0).Options.front();
    choices.at(0).Choose(taken);
    for (const RewardChoice& choice : choices) {
        choice.Open();
        const auto offered = GetUIForm(EnumUIForm::ChooseMaterial)->GetUserData().Get<RewardChoice>()->Options;
        CHECK((std::ranges::find(offered, taken.PropCode, &RewardsDto::PropCode) != offered.end()) ==
              (choice.Place == 0));
        GetUIForm(EnumUIForm::ChooseMaterial)->Close();
    }
    choices.at(0).Choose({});
}

TEST_CASE("bags that slide in stand in their column at the end, whatever happens to the pack meanwhile") {
    const GiftShop shop;
    constexpr int PartyPacks = 1659;
    const auto open = [] { return &*OpenUIForm(PartyPacks)->Find<List<GiftBagVo>>("bagContent"); };
    const auto stand = [](const List<GiftBagVo>& bags) {
        return std::ranges::none_of(bags.Views(), [&](View* bag) {
            const auto middle = [](const Node& node) { return node.WorldMatrix() * node.LocalRect().Center(); };
            return std::abs(middle(bag->Bind<Node>("bg1")).x - middle(bags.GetNode()).x) > 1;
        });
    };
    auto* bags = open();
    SignedIn::Frames(1);
    CHECK_FALSE(stand(*bags));
    engine::FireNow(PlayerChangedEventArgs{});  // it is shown anew, and nobody needs the old ones any more
    SignedIn::Frames(1);
    engine::Stage::Items().ReleaseIdle();
    SignedIn::Frames(20);
    CHECK(bags->Count() == 4);
    CHECK(stand(*bags));

    GetUIForm(PartyPacks)->Close();
    open();
    GetUIForm(PartyPacks)->Close();  // before they have come
    SignedIn::Frames(1);
    OpenUIForm(EnumUIForm::SlimeCelebrationPacks);  // has the same rows
    CHECK(stand(*GetUIForm(EnumUIForm::SlimeCelebrationPacks)->Find<List<GiftBagVo>>("bagContent")));
}
