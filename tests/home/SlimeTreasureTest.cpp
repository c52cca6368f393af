/*
 * Walks the chest from locked to claimed on two days running, by tapping real buttons and then
 * looking at forms and stored counts. A tap while the unlock record is missing brings a tip; with
 * it, the chest's form takes a ticket, pays and hides the chest until the day changes.
 */
#include <doctest/doctest.h>

#include "data/player/GameInfo.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/App.h"
#include "framework/CrossDayComponent.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("the chest on the Battle button opens once a day, also for a ticket in place of the advert") {
    const GiftPlayer player;
    CrossDayComponent::Instance();  // knows today
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 2);
    OpenUIForm(EnumUIForm::HomeWorldSelect);
    Node& chest = *GetUIForm(EnumUIForm::HomeWorldSelect)->GetNode().FindAnywhere("slimeTreasure");
    const auto tap = [](Node& button) {
        button.Get<Button>()->Click();
        for (int i = 0; i < 3; ++i) engine::App::Frame(0.05f);
    };
    tap(chest);
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK_FALSE(HasUIForm(EnumUIForm::HomeSlimeTreasure));

    MemberDataManager::AddMemberUnlockModelRecord("108");
    // The values are the tickets expected after each round: two at the start, so 1 after the first
    // claim and 0 after the second.
    for (const int ticketsLeft : {1, 0}) {
        REQUIRE(chest.Active());
        tap(chest);
        tap(*GetUIForm(EnumUIForm::HomeSlimeTreasure)->GetNode().FindAnywhere("btnAd"));
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicket) == ticketsLeft);
        CHECK(HasUIForm(EnumUIForm::CongratulateCommon));
        CHECK_FALSE(HasUIForm(EnumUIForm::HomeSlimeTreasure));
        CHECK_FALSE(chest.Active());
        GiftPlayer::Pass(std::chrono::days(1));
        CrossDayComponent::Instance().Update();
        for (int i = 0; i < 3; ++i) engine::App::Frame(0.05f);
    }
    CHECK(GameInfo::Get().SlimeTreasureNum == 2);
    int stones = 0;
    // The stones are summed over the whole range of elements, so the check holds however the four
    // from the two claims are spread.
    for (int element = EnumMaterial::StoneFire; element <= EnumMaterial::StoneSpecial; ++element)
        stones += MaterialDataManager::GetMaterialCount(element);
    CHECK(stones == 4);
    engine::UIForms::CloseAll();
}
