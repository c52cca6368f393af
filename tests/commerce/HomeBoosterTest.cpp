#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/App.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"
#include "ui/params/HomeParams.h"

using namespace kelvrax;

namespace {

bool Shows(const char* id) {
    engine::App::Frame(0.05f);
    engine::App::FrameEnd();
    return GetUIForm(EnumUIForm::HomeBooster)->Find<Node>(id)->Active();
}

}  // namespace

TEST_CASE("one tap on the booster page claims all of today, and the next day there is more") {
    const Player player;
    MemberInfo::Change([](MemberInfoDto& member) { member.Avatar = 101; });
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 10:00:00"));
    MemberDataManager::SetMonthlyCardEventOrder(61);
    OpenUIForm(EnumUIForm::HomeBooster, int{EnumMaterial::SuperMonthlyCard});
    CHECK(Shows("btnClaimAll"));
    GetUIForm(EnumUIForm::HomeBooster)->Find<Button>("btnClaimAll")->Click();
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 10 + 120);
    CHECK_FALSE(Shows("btnClaimAll"));
    CHECK(Shows("btnClaimAllGrey"));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-02 00:00:00"));
    engine::App::Frame(1);
    CHECK(Shows("btnClaimAll"));
    CHECK(engine::App::Tree().Overlay().FindAnywhere("btnFree")->Active());
    engine::UIForms::CloseAll();
}

TEST_CASE("who buys one of the two goods for good is congratulated, and both leave the page with the second") {
    const Player player;
    MemberInfo::Change([](MemberInfoDto& member) { member.Avatar = 101; });
    OpenUIForm(EnumUIForm::HomeBooster);
    auto& offered = *GetUIForm(EnumUIForm::HomeBooster)->Find<engine::ViewList>("RemoveAds");
    for (const EnumStore bought : {EnumStore::RemoveAds, EnumStore::X5Speed}) {
        const StoreData& goods = *GetData<DataStore>().GetData(bought);
        CAPTURE(goods.Type);
        CHECK(offered.Count() == 1);
        REQUIRE(DeliverGoodsUtility::DeliverGoods(goods.ProductId, goods.Type));
        engine::UIForm* thanks = GetUIForm(EnumUIForm::CongratulateBattlePass);
        REQUIRE(thanks);
        CHECK(thanks->GetUserData().Get<MerchandiseOpenParam>()->type == goods.Type);
        thanks->Close();
        engine::Events::Dispatch();
    }
    CHECK(offered.Count() == 0);
    engine::UIForms::CloseAll();
}
