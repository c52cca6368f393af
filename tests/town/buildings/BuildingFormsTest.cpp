#include "town/buildings/BuildingForms.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Finger.h"
#include "data/player/Dots.h"
#include "data/player/GuideSpines.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/App.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "framework/events/FileEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/GiftShop.h"
#include "town/SlimeTownView.h"
#include "ui/Adapter.h"
#include "ui/guide/GuideMaskNode.h"

using namespace kelvrax;

namespace {

constexpr int Vein = SlimeTownId::CrystalVein;

void KnowTime() {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:00"));
}
void Tap(EnumUIForm form, const char* button) {
    GetUIForm(form)->Find<Button>(button)->Click();
    HttpPeer::Settle();
    engine::App::Frame(0.1f);
}
void TapUpgrade() {
    OpenUIForm(EnumUIForm::CommonBuildingUpgrade, BuildingFormParam{.BuildingId = Vein});
    Tap(EnumUIForm::CommonBuildingUpgrade, "btnUpgradeNow");
}

float Bottom(const Node& node) {
    return (node.WorldMatrix() * engine::Vec2{0, node.LocalRect().y}).y;
}
float Top(const Node& node) {
    return (node.WorldMatrix() * engine::Vec2{0, node.LocalRect().Top()}).y;
}

struct Town : GiftShop {
    Town() {
        SlimeTownInfoDto vein;
        vein.SlimeTownId = Vein;
        vein.TownLv = 1;
        vein.TownStatus = SlimeTownStatusEnum::UNLOCK;
        MemberDataManager::SetOneSlimeTown(vein);
        cost = SlimeTownService::GetUpgradeCost(Vein);
        for (const Price& price : cost) {
            if (price.material == EnumMaterial::gold)
                MemberDataManager::AddMemberCoin(price.count);
            else
                MaterialDataManager::AddMaterialCount(price.material, price.count);
        }
        HttpPeer::Settle();
    }
    static bool IsRaised() { return SlimeTownService::GetBuilding(Vein).TownLv == 2; }

    std::vector<Price> cost;
};

}  // namespace

TEST_CASE("whenever the game ends, a building is paid and raised, or neither") {
    Town town;
    REQUIRE(town.cost.size() > 1);
    const auto isPaid = [](const Price& price) { return Wallet::Balance(price.material) == 0; };
    int write = 0;
    while (!Town::IsRaised()) {
        CHECK(Covers(town.cost));
        REQUIRE(write < 100);
        Town::EndAtWrite(++write);
        KnowTime();
        try {
            TapUpgrade();
        } catch (const std::exception&) {  // the game has ended
        }
        Town::EndAtWrite(0);
        town.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
    }
    CHECK(write > 3);
    CHECK(std::ranges::all_of(town.cost, isPaid));
}

TEST_CASE("without the server's clock nothing is built, until the player tries again") {
    const Town town;
    ServerTimeComponent::Reset();
    ServerTimeComponent::SetServerURL("http://127.0.0.1:1");
    TapUpgrade();
    REQUIRE(HasUIForm(EnumUIForm::GetTimeFailed));
    CHECK_FALSE(Town::IsRaised());
    KnowTime();
    Tap(EnumUIForm::GetTimeFailed, "_btnConfirm");
    CHECK(Town::IsRaised());
}

TEST_CASE("a building's window is as high as its lines, and its price stands below them") {
    const Town town;
    const ExpendMaterialsItemData line{EnumItem::ExpendMaterialsItem, EnumItem::IconBelief, "Capacity", "1"};
    for (const int lines : {1, 3}) {
        const BuildingFormParam param{Vein, std::vector(static_cast<std::size_t>(lines), line)};
        auto form = OpenUIForm(EnumUIForm::BuildingDescription, param);
        engine::Layout::RebuildNow(form->GetNode());
        const Node& window = *Markup::Find(form->GetNode(), "imgBuilding")->Parent();
        CHECK(Bottom(*Markup::Find(form->GetNode(), "materialParent")) > Bottom(window));
        form->Close();
        form = OpenUIForm(EnumUIForm::CommonBuildingUpgrade, param);
        engine::Layout::RebuildNow(form->GetNode());
        CHECK(Bottom(*Markup::Find(form->GetNode(), "expendMaterialItemParent")) >
              Top(*Markup::Find(form->GetNode(), "imgMaterial0")));
        form->Close();
    }
}

TEST_CASE("the highest tower of the town stands below what the player owns, and that stays while the town zooms") {
    const Town town;
    const engine::Vec2 before = engine::Screen::Pixels();
    for (const engine::Vec2 screen : {engine::Vec2{1125, 2436}, {1125, 1969}, {1455, 1940}}) {
        Adapter::AdaptUI({});
        const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
        engine::Screen::SetPixels(screen);  // somebody pulls at the window
        Adapter::AdaptUI({});
        engine::App::Frame(0.1f);
        engine::Layout::RebuildNow(form->GetNode());
        const Node &gold = *Markup::Find(form->GetNode(), "tmp_jinbi"),
                   &tower = *Markup::Find(form->GetNode(), "building101");
        constexpr float Crown = 316;  // above its middle
        CHECK(tower.WorldPosition().y + Crown * engine::Screen::PixelsPerUnit() < Bottom(gold));
        const float height = Top(gold);
        dynamic_cast<SlimeTownView&>(*form).ZoomAndFocusOnNode(tower);
        for (int i = 0; i < 10; ++i) engine::App::Frame(0.1f);
        CHECK(Top(gold) == doctest::Approx(height));
        form->Close();
    }
    engine::Screen::SetPixels(before);
    Adapter::AdaptUI({});
}

TEST_CASE("what is finished while the disk is full stands in the town, and is stored when there is space") {
    FaultyDisk disk;
    const Town town;
    KnowTime();
    SlimeTownService::Refresh();
    SlimeTownInfoDto tower = SlimeTownService::GetBuilding(SlimeTownId::TowerOfElements);
    tower.TownStatus = SlimeTownStatusEnum::BUILDING;
    tower.BuildTime = SlimeTownService::Now() + 1 - SlimeTownService::GetNextLevel(tower.SlimeTownId)->UpgradeTime;
    MemberDataManager::SetOneSlimeTown(tower);
    int asked = 0;
    const auto trouble = engine::Events::Subscribe<FileTroubleEventArgs>([&](const auto&) { ++asked; });
    const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
    Node& shown = dynamic_cast<SlimeTownView&>(*form).FindBuilding(tower.SlimeTownId)->GetNode();
    engine::App::Frame(0.1f);
    CHECK_FALSE(Markup::Find(shown, "buildingUnlockObj")->Active());
    disk.Set(FaultyDisk::Full);
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:02"));
    for (int i = 0; i < 30; ++i) engine::App::Frame(0.1f);
    CHECK(Markup::Find(shown, "buildingUnlockObj")->Active());
    CHECK(asked < 4);
    CHECK(MemberDataManager::GetSlimeTownById(tower.SlimeTownId)->TownLv == 0);
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});
    CHECK(MemberDataManager::GetSlimeTownById(tower.SlimeTownId)->TownLv == 1);
    form->Close();
}

TEST_CASE("the town's pack is presented as soon as there is space to store its offer") {
    FaultyDisk disk;
    const Town town;
    KnowTime();
    MemberDataManager::GetAllTowerInfo();  // the first look makes them
    disk.Set(FaultyDisk::Full);
    const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.5f);
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});
    REQUIRE(HasUIForm(EnumUIForm::UnlockModule));
    GetUIForm(EnumUIForm::UnlockModule)->Close();
    form->Close();
}

TEST_CASE("a double tap on a building shows what can be done there") {
    const Town town;
    SlimeTownInfoDto tower = SlimeTownService::GetBuilding(SlimeTownId::TowerOfTheWise);
    tower.TownLv = 1;
    tower.TownStatus = SlimeTownStatusEnum::UNLOCK;
    MemberDataManager::SetOneSlimeTown(tower);
    const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
    engine::App::Frame(0.1f);
    if (auto* news = GetUIForm(EnumUIForm::UnlockModule)) news->Close();
    Node& shown = dynamic_cast<SlimeTownView&>(*form).FindBuilding(tower.SlimeTownId)->GetNode();
    TapTwice(*Markup::Find(shown, "selfBtn"));
    CHECK(Markup::Find(shown, "toolObj")->Active());
    form->Close();
}

TEST_CASE("whoever leaves the town while its guide builds the tower isn't locked in elsewhere") {
    const Town town;
    SlimeTownInfoDto tower = SlimeTownService::GetBuilding(SlimeTownId::TowerOfTheWise);
    tower.TownStatus = SlimeTownStatusEnum::LOCK;
    MemberDataManager::SetOneSlimeTown(tower);
    MemberDataManager::SetMemberGuideAnimRecord({"Slime Village"});
    const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
    for (int line = 0; line < 3; ++line) {
        engine::App::Frame(0.1f);
        GetUIForm(EnumUIForm::SlimeTownGuide)->Close();
    }
    engine::App::Frame(0.1f);
    dynamic_cast<SlimeTownView&>(*form).FindBuilding(tower.SlimeTownId)->BuildButton().Click();
    engine::App::Frame(0.1f);
    CHECK(GuideMaskNode::IsOpen());
    engine::UIForms::CloseAll();
    engine::App::Frame(0.1f);
    CHECK_FALSE(GuideMaskNode::IsOpen());
}

TEST_CASE("who comes to the smith's page for the first time is shown around above it") {
    const Town town;
    SlimeTownInfoDto smith = SlimeTownService::GetBuilding(SlimeTownId::Blacksmith);
    smith.TownLv = 1;
    smith.TownStatus = SlimeTownStatusEnum::UNLOCK;
    MemberDataManager::SetOneSlimeTown(smith);
    MemberDataManager::SetMemberGuideAnimRecord({"Blacksmith"});
    OpenUIForm(EnumUIForm::SlimeTownView);
    Fire(QuestGoToPagesEventArgs{.PageType = "Blacksmith"});
    for (int i = 0; i < 3; ++i) engine::App::Frame(0.1f);
    REQUIRE(HasUIForm(EnumUIForm::BlacksmithInfo));
    REQUIRE(HasUIForm(EnumUIForm::SlimeTownGuide));
    CHECK(GetUIForm(EnumUIForm::SlimeTownGuide)->Depth() > GetUIForm(EnumUIForm::BlacksmithInfo)->Depth());
    engine::UIForms::CloseAll();
}

TEST_CASE("who is in the town when the smith's house is finished is led there at once") {
    const Town town;
    KnowTime();
    SlimeTownService::Refresh();
    SlimeTownInfoDto smith = SlimeTownService::GetBuilding(SlimeTownId::Blacksmith);
    smith.TownStatus = SlimeTownStatusEnum::BUILDING;
    smith.BuildTime = SlimeTownService::Now() + 1 - SlimeTownService::GetNextLevel(smith.SlimeTownId)->UpgradeTime;
    MemberDataManager::SetOneSlimeTown(smith);
    OpenUIForm(EnumUIForm::SlimeTownView);
    engine::App::Frame(0.1f);
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeTownGuide));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:02"));
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.1f);
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeTownGuide));  // what lies over the town is seen first: a pack's news
    GetUIForm(EnumUIForm::UnlockModule)->Close();
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.1f);
    CHECK(HasUIForm(EnumUIForm::SlimeTownGuide));
    engine::UIForms::CloseAll();
}

TEST_CASE("the town's dot at home leads to buildings whose names have one, until there is nothing left to do") {
    using namespace SlimeTownId;
    const Town town;
    KnowTime();
    for (const int id : {+TowerOfTheWise, +TowerOfElements, +FountainOfWishes, +CrystalVein})
        MemberDataManager::SetOneSlimeTown({.SlimeTownId = id,
                                            .TownLv = 1,
                                            .TownStatus = SlimeTownStatusEnum::UNLOCK,
                                            .StartTime = SlimeTownService::Now()});
    const auto useStore = [] {
        CrystalStoreController::TakeFreeHearts(*GetData<DataStore>().FindAllSlimeTownPopStore().front());
        for (const DRSlimeTownStore* row : GetData<DataSlimeTownStore>().OfStore("CrystalStore"))
            if (row->CurrencyType == "AD") CrystalStoreController::UpdateCrystalStoreExchange(*row, row->MaxPurchNum);
    };
    const std::pair<std::function<void()>, std::string> steps[] = {
        {[] {}, "TowerOfTheWise TowerOfElements CrystalVein "},
        {[] { MaterialDataManager::AddMaterialCount(EnumMaterial::WaterOfSacrifice, 100); },
         "TowerOfTheWise TowerOfElements FountainOfWishes CrystalVein "},
        {[] { MemberDataManager::SubtractMemberCoin(MemberDataManager::GetMemberCoin()); },
         "TowerOfElements CrystalVein "},
        {useStore, "TowerOfElements "},
        {[] { ElementalEvolutionController::TakeGift(); }, ""}};
    const auto form = OpenUIForm(EnumUIForm::SlimeTownView);
    for (const auto& [happens, expected] : steps) {
        happens();
        for (int i = 0; i < 2; ++i) engine::App::Frame(0.05f);
        std::string dots;
        for (const DRSlimeTown* row : GetData<DataSlimeTown>().GetActiveSlimeTownData()) {
            Node& building = dynamic_cast<SlimeTownView&>(*form).FindBuilding(row->Id)->GetNode();
            if (Markup::Find(building, "redTip_name")->ActiveInTree()) dots += row->Name + " ";
        }
        CHECK(dots == expected);
        CHECK(Dot::IsDue("town") == !expected.empty());
    }
    form->Close();
}
