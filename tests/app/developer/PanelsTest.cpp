#include <doctest/doctest.h>

#include "Launched.h"
#include "app/DeveloperSteps.h"
#include "data/player/GuideSpines.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "heroes/SignedIn.h"
#include "ui/items/DropDown.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

struct Developer : Launched {
    Developer() {
        Device::SetDevelopmentBuild(true);
        REQUIRE(ComesHome());
    }
    ~Developer() { Device::SetDevelopmentBuild(false); }
};

struct Opened {
    explicit Opened(EnumUIForm form) : view(*OpenUIForm(form)) {}
    ~Opened() { view.Close(); }
    void Type(std::string_view field, const std::string& text) const { view.Bind<TextInput>(field).Set(text); }
    std::string Read(std::string_view field) const { return view.Bind<TextInput>(field).Text(); }
    UIForm& view;
};

std::int64_t Counted(const char* task) {
    const TaskConditionDto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord(task);
    return counted ? counted->conditionRes : 0;
}

}  // namespace

TEST_CASE("The panels' buttons do what their fields say, and nothing where a field says nonsense") {
    const Developer developer;
    {
        const Opened debug(EnumUIForm::DebugTest);
        const std::int64_t before = Counted("TotalBossChallenge"), today = Counted("NewTodayBossChallenge");
        debug.Type("bossTZNumInputField", "5");
        Tap(debug.view.GetNode(), "btnAddQuest");
        App::Frame(0.05f);
        CHECK(Counted("TotalBossChallenge") == before + 5);
        CHECK(Counted("NewTodayBossChallenge") == today + 1);

        const auto skins = [] { return MemberDataManager::GetTowerInfoById(101)->SkinIdList; };
        for (const auto& [skin, owned] : {std::pair("104", 0), {"x", 0}, {"101", 1}}) {  // another slime's; nonsense
            debug.Type("textTowerId", "101");
            debug.Type("textChoiceSkinId", skin);
            Tap(debug.view.GetNode(), "btnAddSkin");
            CHECK(std::ranges::count(skins(), 101) == owned);
        }
        CHECK(std::ranges::count(skins(), 104) == 0);
    }
    const Opened tester(EnumUIForm::DebuggerForWhiteUser);
    for (const char* count : {"700", "20", "", "0"}) {  // up, down, and twice as it is
        tester.Type("experienceShardInputField", count);
        tester.Type("coinInputField", count);
        Tap(tester.view.GetNode(), "btnSaveMaterial");
        tester.Type("coinInputField", count);
        Tap(tester.view.GetNode(), "btnSaveCoinAndDiamond");
        const int left = std::max(std::atoi(count), 20);
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::UpgradeCrystal) == left);
        CHECK(MemberDataManager::GetMemberCoin() == left);
    }
}

TEST_CASE("The town can be seen for the first time again") {
    const Developer developer;
    REQUIRE(DeveloperStep::Do("town", "3"));
    REQUIRE(SlimeTownService::IsBuilt(105));
    DeveloperStep::Do("reset", "town");
    CHECK_FALSE(SlimeTownService::IsBuilt(105));
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    CHECK(std::ranges::count(guides, "Slime Village") == 1);
    CHECK_THROWS(DeveloperStep::Do("reset", "everything"));
}

TEST_CASE("A parameter is changed where the lists lead, and its neighbour stays") {
    const Developer developer;
    auto& sets = GetData<DataSettingEquipmentSet>();
    const DRSettingEquipmentSet first = sets.GetAllSetInfos().front();
    const Opened panel(EnumUIForm::SlimeSkillTest);
    CHECK(panel.Read("equipSetParam") == first.Variable2);
    panel.view.Bind<DropDown>("dropdownEquipSetNum").onChosen(1);
    CHECK(panel.Read("equipSetParam") == first.Variable4);
    panel.Type("equipSetParam", "tried");
    Tap(panel.view.GetNode(), "btnEquipSetSave");
    CHECK(sets.GetSetInfoById(first.Id)->Variable4 == "tried");
    CHECK(sets.GetSetInfoById(first.Id)->Variable2 == first.Variable2);
    sets.UpdateSkillGrowth(first.Id, first.Variable2, first.Variable4);

    panel.view.Bind<DropDown>("dropdownSlime").onChosen(3);
    for (const char* field : {"skillParam", "relicAffixParam", "relicSetEffectParam", "artifactParam"})
        CHECK_FALSE(panel.Read(field).empty());
}
