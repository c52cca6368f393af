#include <doctest/doctest.h>

#include "data/player/offers/NewbiePack.h"
#include "engine/app/Events.h"
#include "heroes/SignedIn.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"
#include "ui/Form.h"
#include "ui/home/SpecialUnlockHandler.h"

using namespace kelvrax;
using std::chrono::days;

namespace {

SpecialUnlockHandler& Icon() {
    return *SpecialUnlockHandler::Of("Gift", 9);
}
void Pass(days time) {
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + time);
    engine::Events::Dispatch();
}
bool Shows(const engine::UIForm& form, const char* id) {
    return form.Find<Node>(id)->Active();
}

}  // namespace

TEST_CASE("a newcomer pays once and takes gifts on three days; a refund takes back what was taken") {
    constexpr int Premium = 10;
    const GiftShop shop;
    auto& form = *OpenUIForm(EnumUIForm::ThreeDayPack);
    CHECK(Shows(form, "btnPurchase"));
    CHECK_FALSE(*Icon().IsDue());
    const auto before = GiftShop::Goods();
    GiftShop::Pay("1", GiftBagController::GetActivity(Premium)->ProductId);
    GiftShop::Deliver();
    CHECK(GiftShop::Goods() == before);
    for (int day = 1; day <= 3; ++day) {
        CAPTURE(day);
        CHECK(*Icon().IsDue());
        CHECK(Icon().IsShown());
        Tap(EnumUIForm::ThreeDayPack, "btnPremium");
        CHECK(Shows(form, "redtip2"));
        const auto gems = MemberDataManager::GetMemberDiamond();
        Tap(EnumUIForm::ThreeDayPack, "btnClaim");
        CHECK(MemberDataManager::GetMemberDiamond() > gems);
        CHECK_FALSE(Shows(form, "btnClaim"));
        CHECK_FALSE(*Icon().IsDue());
        Pass(days(1));
    }
    CHECK(Shows(form, "tips"));
    CHECK_FALSE(Icon().IsShown());  // all is taken, and the others are no longer on sale
    Tap(EnumUIForm::ThreeDayPack, "btnCommon");
    CHECK(Shows(form, "commonSuo"));
    form.Close("");
    CHECK_FALSE(Shows(*OpenUIForm(EnumUIForm::ThreeDayPack), "btnPurchase"));
    GiftShop::PayBack("1");
    CHECK(GiftShop::Goods() == before);
    CHECK(MemberDataManager::GetMemberDiamond() == 0);
}

TEST_CASE("the pack that newcomers bought before gives all days that have begun at once") {
    const GiftShop shop;
    MemberDataManager::SetNewbiePackOrder();
    CHECK(Icon().IsShown());
    Pass(days(2));
    OpenUIForm(EnumUIForm::NewbiePack);
    Tap(EnumUIForm::NewbiePack, "btnClaim");
    CHECK(GiftShop::Goods().at("material 4000") == 3);
    CHECK(MemberDataManager::ClaimNewbiePack().empty());
    CHECK(MemberDataManager::GetNewbiePackState() == MemberDataManager::NewbieOffer::Taken);
}
