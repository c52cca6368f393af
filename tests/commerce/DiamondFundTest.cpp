/*
 * Checks the diamond funds, whose stages pay out gems for progress in talents, chapters and the
 * lair. A test sets the progress, claims a stage through its ladder and compares the gems gained.
 * Bought stages come by delivery or by mail and are kept in FundSave. Saver switches the funds on
 * for one test and off again, since that switch is shared by the whole program.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "commerce/passes/DiamondFundController.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/App.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

using Funds = DiamondFundController;
using Fund = DiamondFundType;
const Funds::Stage First{Fund::Talent, 1}, Second{Fund::Talent, 2};

struct Saver : Player {
    Saver() { Funds::IsFundEnabled = true; }
    ~Saver() {
        Funds::IsFundEnabled = false;
        engine::UIForms::CloseAll();
    }
    // Claims what the stage has ready and returns only the gems gained by it. The count is read
    // right after Start, so the claim has to finish without a further frame.
    static int GemsOf(const Funds::Stage& stage) {
        const int before = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
        engine::Routines running;
        running.Start([](Funds::Stage claimed) -> Task<> { co_await Funds::LadderOf(claimed).ClaimAll(); }(stage));
        return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) - before;
    }
    static void Unlock(const char* module) {
        const int id = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(module);
        MemberDataManager::AddMemberUnlockModelRecord(std::to_string(id));
    }
};

}  // namespace

TEST_CASE("talents lead from stage to stage of their fund, also when they were reset; bought stages bring more") {
    const Saver saver;
    MemberDataManager::SetTalent(1001, 199);
    CHECK(Saver::GemsOf(First) == 20);
    // The step from 199 to 200 reaches the next reward. Setting the talent back to 0 doesn't take
    // it away, so another 20 can be claimed.
    MemberDataManager::UpgradeTalent(1001);
    MemberDataManager::SetTalent(1001, 0);
    CHECK(Saver::GemsOf(First) == 20);
    // A second order for the same stage is accepted too, but the stage is saved once.
    for (const char* order : {"a", "b"}) CHECK(DeliverGoodsUtility::DeliverGoods("710", order));
    CHECK(FundSave.Get().PurchasedStages == std::vector<std::string>{"1_1"});
    CHECK(HasUIForm(EnumUIForm::CongratulateDiamondFund));
    // The free rewards of 20 were taken above, so these 260 gems come from what the purchase adds
    // for progress already made.
    CHECK(Saver::GemsOf(First) == 120 + 140);
    CHECK(Saver::GemsOf(First) == 0);

    CHECK_FALSE(Funds::IsStageUnlocked(Second));
    MemberDataManager::SetTalent(1001, 800);
    CHECK(Funds::TryMarkStageUnlockAnimationPlayed(Second));
    // The unlocking may be shown once: the first call marks it and returns true, and later ones
    // return false.
    CHECK_FALSE(Funds::TryMarkStageUnlockAnimationPlayed(Second));
    MemberDataManager::SetTalent(1001, 900);
    CHECK(Saver::GemsOf(Second) == 20);
    // At 900 talents the first stage has rewards waiting again, so it is named although the second
    // was claimed last.
    CHECK(Funds::TryGetFirstClaimableFund() == First);
}

TEST_CASE("while funds aren't for sale they give nothing, but a letter's stage is kept") {
    const Saver saver;
    MemberDataManager::SetTalent(1001, 500);
    Funds::IsFundEnabled = false;
    CHECK_FALSE(Funds::HasCanClaimRewards());
    CHECK(Saver::GemsOf(First) == 0);
    // A stage that comes by mail is recorded even while the funds are off, whereas claiming and
    // the hub stay closed.
    CHECK(Funds::TryReceiveFromMail(9021));
    CHECK_FALSE(Funds::TryReceiveFromMail(9023));
    CHECK(Funds::IsStagePurchased({Fund::DragonLair, 1}));
    Saver::Unlock("Battle Pass");
    CHECK_FALSE(Funds::CanOpenHub());
}

TEST_CASE("chapters count once their last wave is won, and the lair by its difficulty") {
    const Saver saver;
    for (int world = 1; world <= 5; ++world) MemberDataManager::UnLockWorld(world);
    // Unlocking world 5 proves only that the four before it were won. Its own last wave, 30, makes
    // it the fifth.
    CHECK(DiamondFunds::GetProgress(Fund::Chapter) == 4);
    MemberDataManager::SetMaxMave(5, 30);
    CHECK(DiamondFunds::GetProgress(Fund::Chapter) == 5);
    MemberDungeons::Change(1, [](MemberDungeonInfo& lair) { lair.MaxPassDifficulty = 25; });
    const Funds::Stage lair{Fund::DragonLair, 1};
    // The difficulty alone pays nothing; the fund's module has to be unlocked as well, after which
    // the same progress brings 40.
    CHECK(Saver::GemsOf(lair) == 0);
    Saver::Unlock("DragonLairFund");
    CHECK(Saver::GemsOf(lair) == 40);
}

TEST_CASE("the page of the funds opens at the stage it was asked for, and claims all of it") {
    const Saver saver;
    Saver::Unlock("Battle Pass");
    MemberDataManager::SetTalent(1001, 1000);
    Funds::OpenBattlePassUi(Second);
    engine::UIForm* hub = GetUIForm(EnumUIForm::HomeDiamondFundHub);
    REQUIRE(hub);
    engine::App::Frame(0.05f);
    CHECK(hub->Find<engine::Node>("talentContent")->Active());
    // The button is searched for inside the talent page only, so that a button of the same name on
    // another fund's page isn't hit.
    hub->Find<engine::Node>("talentContent")->FindAnywhere("btnFreeClaim")->Get<engine::Button>()->Click();
    for (int i = 0; i < 3; ++i) engine::App::Frame(0.05f);
    // The list must match exactly: the two free rewards of the stage asked for, and none of the
    // first stage, which at 1000 talents has some waiting as well.
    CHECK(FundSave.Get().ClaimedFreeIds == std::vector<std::int32_t>{111, 112});
}
