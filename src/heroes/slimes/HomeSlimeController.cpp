/*
 * Decides which slimes the home lists, in which order, and what a tap on a locked one leads to.
 * Slimes in the Ways table come from an event or a shop: their source is found by name in the
 * SlimeSource registry, checked for being unlocked and open, and then asked to open itself. The
 * others follow the slime table, either to a form over the home's first page or to the slime
 * detail form. Nothing is remembered between calls, so each answer follows the player data, tables
 * and server time of that moment.
 */
#include "heroes/slimes/HomeSlimeController.h"

#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/events/EventRun.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/motion/Tween.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "heroes/slimes/SlimeSource.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/TellLock.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

using namespace SlimeIdEnum;

// One name serves three lookups: source is the key in the registry, the module that must be
// unlocked, and the row that IsAhead reads. asked only changes the answer of CanGetSlime; Follow
// goes by source.
struct Way {
    const char* source;  // where the slime is had
    const char* refusal;
    const char* asked = nullptr;  // whose being open counts, where that is another one; "": it always counts as open
    const char* run = nullptr;    // while that is open, who hasn't come far enough for it learns what opens it
};
constexpr const char* LimitedTime = "Available from a limited-time event.";
constexpr const char* InBingo = "Available from Ocean Bingo event.";
constexpr const char* OnTheIsland = "Available from Island Treasure event.";

// A slime with "" as asked, such as Aelwenya, passes CanGetSlime even while Bingo is closed, yet a
// tap on it still goes through Follow and gets the refusal then.
const std::map<int, Way> Ways = {
    {Hollis, {"Bingo", InBingo}},
    {Lunax, {"Bingo", InBingo}},
    {Auralis, {"Bingo", InBingo}},
    {Aelwenya, {"Bingo", InBingo, ""}},
    {Feyria, {"Island", OnTheIsland}},
    {Agnaros, {"Island", OnTheIsland, ""}},
    {Taranis, {"Island", OnTheIsland, ""}},
    {Jack, {"Guild", "Available in Guild Shop."}},
    {Sylvia, {"Christmas2025", LimitedTime, "HalloweenActivity"}},
    {Panda, {"Christmas2025", LimitedTime}},
    {Monilia, {"AnniversaryFirework", LimitedTime, nullptr, "gift.54"}},
    {Fenicis, {"DragonNestMagicOrb", "Available from Dragon Orb Hoard event."}},
    {Nyxarion, {"RelicSummon", LimitedTime, nullptr, "relics"}},
};

// A name that nobody has registered counts as closed. The null check has to stay in front of
// isOpen.
bool IsOpen(const char* name) {
    const SlimeSource* source = engine::Registry<SlimeSource>::Find(name);
    return source && MemberDataManager::IsUnlocked(name) && source->isOpen();
}

// It can still be joined, and the player has to come that far first.
bool IsAhead(const Way& way) {
    // The row is read only once way.run is known to be set, so it matters just for the slimes that
    // have a run, Monilia and Nyxarion.
    const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().GetUnlockModelByName(way.source);
    return way.run && Runs::Find(way.run).Now() == EventRun::Open && !MemberDataManager::IsUnlocked(way.source) &&
           WorldWaveUtil::IsAfterWorldWave(module->WorldId, module->Wave, "Normal") == WorldWaveUtil::NotYet;
}

// IsAhead has to come first: a module that isn't unlocked also fails IsOpen, and the player would
// read the plain refusal instead of what unlocks it. The way is taken by value, so the coroutine
// keeps its own copy over the await.
engine::Task<> Follow(Way way) {
    if (IsAhead(way)) co_return void(TellLock(way.source));
    if (!IsOpen(way.source)) co_return ShowTip(way.refusal);
    // Find can't give null here, as IsOpen has just found the same name. The source may still fail
    // to open, which ends in the same refusal.
    const bool opened = co_await engine::Registry<SlimeSource>::Find(way.source)->open();
    if (!opened) ShowTip(way.refusal);
}

// Quests of the first week bring one of the slimes.
bool InFirstWeek() {
    // In seconds, 604800. The comparison is strict, so the week is over at exactly that many
    // seconds after the start, and a date that can't be parsed counts as past it.
    constexpr std::int64_t week = 7 * 24 * 3600;
    DateTime began;
    if (!DateTimeUtility::TryParse(MemberInfo::Get().NewBieUnlockDate, began)) return false;
    return ServerTimeComponent::GetServerTimeTotalSeconds() < DateTimeUtility::TotalSecondsLong(began) + week;
}

}  // namespace

std::vector<TowerDataDto> HomeSlimeController::SortTower() {
    std::vector<TowerDataDto> slimes;
    const auto& known = GetData<DataTower>().GetAllTowerDatas();
    for (const auto& [id, tower] : known)
        if (MemberDataManager::GetTowerInfoById(id) || tower.Data.IsNewHomeShow == 1)
            slimes.push_back(GetMemberTowerData(id));
    // false sorts before true, so unlocked slimes lead: one with RarityLevelId 3 stands before a
    // locked one with 1. The id settles ties and keeps the order the same from call to call.
    std::ranges::sort(slimes, {}, [&known](const TowerDataDto& slime) {
        return std::tuple(!slime.Unlock, known.at(slime.TowerId).Data.RarityLevelId, slime.TowerId);
    });
    return slimes;
}

TowerDataDto HomeSlimeController::GetMemberTowerData(int towerId) {
    if (const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId)) return *slime;
    TowerDataDto unknown;
    unknown.TowerId = towerId;
    return unknown;
}

bool HomeSlimeController::CanGetSlime(int towerId) {
    const auto way = Ways.find(towerId);
    if (way == Ways.end()) return true;
    // Without asked the source itself is checked. With "" the first character is the terminator,
    // so the answer is true and no source is looked up.
    const char* asked = way->second.asked ? way->second.asked : way->second.source;
    return !*asked || IsOpen(asked);
}

bool HomeSlimeController::CanBuyInDetail(int towerId) {
    return towerId == Chilbert || towerId == Sully || towerId == Vinomera || towerId == Doraks;
}

engine::Task<> HomeSlimeController::OnClickHomeSlimeGetBtn(int towerId) {
    // The Ways table wins over the slime table: FormGetId isn't read for a slime that stands in
    // it.
    if (const auto way = Ways.find(towerId); way != Ways.end()) {
        co_await Follow(way->second);
        co_return;
    }
    const Tower* tower = GetData<DataTower>().GetTowerById(towerId);
    if (!tower) co_return;
    // Willer goes to its form only in the first week and to the detail form afterwards. The slimes
    // of CanBuyInDetail get the detail form even when their row names another one.
    const bool elsewhere =
        tower->Data.FormGetId > 0 && !CanBuyInDetail(towerId) && (towerId != Willer || InFirstWeek());
    if (elsewhere) co_return GoHomeAndPopUp(tower->Data.FormGetId);
    OpenUIForm(EnumUIForm::SlimeDetail,
               UISlimeLevelParam{.TowerData = tower,
                                 .towerDataDto = std::make_shared<TowerDataDto>(GetMemberTowerData(towerId))});
}

void HomeSlimeController::GoHomeAndPopUp(int formId) {
    engine::Events::Fire(QuestGoToPagesEventArgs{.PageType = "Home"});
    // The event asks for the home page first, and the form follows a sixth of a second later so
    // that it comes after the change. formId is captured by value because this method has returned
    // by then.
    engine::Tween::Wait(1.0f / 6).OnDone([formId] { OpenUIForm(formId); });
}

}  // namespace kelvrax
