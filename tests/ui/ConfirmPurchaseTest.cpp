/*
 * Takes one offer through six confirming forms, first with 29 gems and then with 30, at a price of
 * 30. Too few gems lead to Short, enough lead to Exchange and Exchanged, and either way the form
 * closes.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "ui/dialogs/ExchangeConfirm.h"

using namespace kelvrax;

namespace {

Task<std::optional<std::vector<RewardsDto>>> Give(int& given, int count) {
    given += count;
    co_return RewardUtil::Read("4004&3");
}

}  // namespace

TEST_CASE("goods are confirmed once, and who can't pay is led to where gems are") {
    const PlayerFile file;
    LoadGameTables();
    for (const EnumUIForm form : {EnumUIForm::ConfirmPurchase, EnumUIForm::ConfirmPurchaseHourCoin,
                                  EnumUIForm::ConfirmPurchaseShop, EnumUIForm::ConfirmPurchaseDailyShop,
                                  EnumUIForm::ConfirmPurchaseDailyShopNew, EnumUIForm::PassUltimateUnLockLayer}) {
        CAPTURE(static_cast<int>(form));
        int given = 0, led = 0, told = 0;
        // The callbacks refer to the three counters, which start anew for each form. Exchange
        // passes its reference on to Give, so the running task needs nothing from the lambda
        // itself.
        const ExchangeOffer offer{.Goods = RewardUtil::GetMaterialReward(4004, 3),
                                  .Voucher = EnumMaterial::gem,
                                  .Price = 30,
                                  .Short = [&] { ++led; },
                                  .Exchange = [&](int count) { return Give(given, count); },
                                  .Exchanged = [&] { ++told; }};
        for (const int gems : {29, 30}) {
            MaterialDataManager::SetMaterialCount(EnumMaterial::gem, gems);
            OpenUIForm(form, offer);
            GetUIForm(form)->Find<Button>("btnPrice")->Click();
            // A single frame of 0.15 s has to be enough for the form to go, whichever way the
            // purchase went.
            engine::App::Frame(0.15f);
            CHECK_FALSE(HasUIForm(form));
        }
        // given grows by the count, so 1 means one exchange of one piece, made with 30 gems and
        // not with 29.
        CHECK(given == 1);
        CHECK(led == 1);
        CHECK(told == 1);
        engine::UIForms::CloseAll();
    }
}
