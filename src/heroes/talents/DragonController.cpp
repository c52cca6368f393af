/*
 * Works out what the tasks of the dragon guide ask for and moves the player from segment to
 * segment. WantsOf turns a task into pairs of have and need, from kill counters for the two hunts
 * and from the wallet for materials; the check, the payment and the report are built on it.
 * Complete pays and then calls Finish, which writes DragonGuideRecord. All progress is in that
 * record; this class keeps only the two kill numbers for trying things out.
 */
#include "heroes/talents/DragonController.h"

#include <algorithm>

#include "data/player/DragonGuideRecord.h"
#include "data/player/Worlds.h"
#include "data/player/materials/Purchase.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/Cells.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/SettingDragonGuide.h"
#include "engine/app/Events.h"
#include "engine/device/Device.h"
#include "engine/text/Texts.h"
#include "framework/AppMetricaUtility.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/StringUtility.h"
#include "heroes/talents/TalentService.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {
namespace {

// A task that is met by kills instead of materials. The counter is a pointer to a member, so the
// same code reads and resets either hunt; tried is a reference, so a number set while the program
// runs is seen although the table is constant.
struct Hunt {
    int segment;
    std::int32_t DragonGuideRecord::*counter;
    const char *icon, *reported, *name;
    int chapter;       // where they are met
    const int& tried;  // in place of the task's count
};
constexpr Hunt Hunts[] = {
    {4, &DragonGuideRecord::KillDesertPriest, "foe.DesertMaster", "kill_500_desert_master", "Enemy/DesertMaster", 3,
     DragonController::killFaShi},
    {10, &DragonGuideRecord::KillGolemofGlacialFrost, "foe.StoneMan", "kill_12_stone_man", "Enemy/StoneMan", 4,
     DragonController::killShixiang},
};
const Hunt* HuntOf(const DRSettingDragonGuide* row) {
    // A null row counts as no hunt, so callers can pass on the result of Next() or findNextGuide
    // unchecked.
    const auto* hunt = row ? std::ranges::find(Hunts, row->Sequeue, &Hunt::segment) : std::end(Hunts);
    return hunt == std::end(Hunts) ? nullptr : hunt;
}

void Change(const std::function<void(DragonGuideRecord&)>& change) {
    DragonGuide::Change(change);
    // The event waits for the commit, so the red dot is not refreshed for a change that hasn't
    // been stored.
    DBComponent::AfterCommit([] { Fire(DragonRedPointEventArgs{}); }, "dragon guide");
}

void ReportTask(const DRSettingDragonGuide& task) {
    std::string step;
    if (const Hunt* hunt = HuntOf(&task)) step = hunt->reported;
    for (const DragonController::Want& want : DragonController::WantsOf(task))
        if (const auto* material = GetData<DataMaterials>().GetMaterial(want.material))
            step += (step.empty() ? "" : ",") + std::to_string(want.need) + "_" +
                    StringUtility::CamelCaseSpaceToSnakeCase(material->Name);
    // The division drops the remainder: segment 4 is reported as step 3, and segment 10 as step 6.
    DragonController::Report("complete", step, task.Sequeue / 2 + 1);
}

const HomeTabDot guide(HomeTab::Talents, "tasks of the dragons", DragonController::isShowTips);
const StartStep hunting(StartTurn::Repairs, "what the dragons wait for", DragonController::CheckGuildTask);

}  // namespace

std::vector<DragonController::Want> DragonController::WantsOf(const DRSettingDragonGuide& task) {
    if (const Hunt* hunt = HuntOf(&task)) {
        // The shorter count holds only in development builds and only above 0; otherwise the
        // second number of the task's condition is the need.
        const bool isTried = hunt->tried > 0 && engine::Device::DevelopmentBuild();
        const int need = isTried ? hunt->tried : Numbers(task.TaskCondition, '&').at(1);
        // The counter can be below 0 as long as nobody has counted, and the player sees that as 0.
        // The material stays 0, which marks a want that can't be paid.
        return {{0, hunt->icon, std::max(0, DragonGuide::Get().*hunt->counter), need, hunt->name}};
    }
    std::vector<Want> wants;
    for (const auto& [material, count] : RewardUtil::ParseRewards(task.TaskCondition)) {
        const auto* row = GetData<DataMaterials>().GetMaterial(material);
        wants.push_back({material, "item." + std::to_string(material), Wallet::Balance(material), count,
                         row ? "Home/" + row->Name : ""});
    }
    return wants;
}

std::string DragonController::PlacesOf(const DRSettingDragonGuide& task) {
    if (const Hunt* hunt = HuntOf(&task))
        return engine::Texts::Fill(engine::Texts::Get("worldselect.chapter"),
                                   std::vector{std::to_string(hunt->chapter),
                                               engine::Texts::Get("Home/World" + std::to_string(hunt->chapter))});
    std::vector<std::string> places;
    // Two materials with a common source name it once, in the order in which places are first met.
    for (const Want& want : WantsOf(task)) {
        const auto* material = GetData<DataMaterials>().GetMaterial(want.material);
        for (const std::string& source : material ? material->Sources() : std::vector<std::string>())
            if (std::ranges::find(places, source) == places.end()) places.push_back(source);
    }
    std::string text;
    for (const std::string& place : places)
        text += (text.empty() ? "" : engine::Texts::Get("talents.dragon.and")) + engine::Texts::Get("Common/" + place);
    return text;
}

bool DragonController::IsMet(const DRSettingDragonGuide& task) {
    // A task without wants counts as met, since all_of is true for an empty list.
    return std::ranges::all_of(WantsOf(task), [](const Want& want) { return want.have >= want.need; });
}

const DRSettingDragonGuide* DragonController::Next(int step) {
    return GetData<SettingDragonGuide>().findNextGuide(DragonGuide::Get().GuideId, step);
}

void DragonController::Finish(const DRSettingDragonGuide& row) {
    // This is the segment that Next() will return once the record below has changed.
    const DRSettingDragonGuide* next = GetData<SettingDragonGuide>().findNextGuide(row.Sequeue, 0);
    Change([&](DragonGuideRecord& guide) {
        guide.GuideId = row.Sequeue;
        guide.GuideCategory = row.Category;
        // A hunt that comes next starts from 0, so kills made before it don't count.
        if (const Hunt* hunt = HuntOf(next)) guide.*hunt->counter = 0;
        // The choice opens when no segment is left or the next one is 13 or later, for example
        // after segment 12 if 13 follows it.
        if (!next || next->Sequeue >= Choice) guide.UnlockDragon = true;
    });
}

engine::Task<bool> DragonController::Complete(const DRSettingDragonGuide& task) {
    if (!IsMet(task)) co_return false;
    std::vector<Price> prices;
    // Kills have material 0 and add no price, so a hunt goes to PayAll with an empty list.
    for (const Want& want : WantsOf(task))
        if (want.material) prices.push_back({want.material, want.need});
    const AppMetricaDataDto from{"get", "talents_window", "dragon", "dragon_guide", "material"};
    Payments paid = co_await PayAll(std::move(prices), from);
    if (!paid) co_return false;
    // The task is held by reference across the payment, so the row must outlive this coroutine.
    // Finish and the report are reached only when the payment has succeeded.
    paid.Use([&task] { Finish(task); });
    ReportTask(task);
    co_return true;
}

bool DragonController::CanBegin() {
    constexpr int FirstWorld = 3;
    // Two things are needed: world 3 is unlocked, and no ALLIANCE talent is left to unlock.
    return MemberDataManager::GetGameWorldDto(FirstWorld).UnLocket && !TalentService::FindNextUnlockTalent("ALLIANCE");
}

bool DragonController::isShowTips() {
    const DragonGuideRecord& guide = DragonGuide::Get();
    if (!CanBegin() || guide.SelectDragon > 0) return false;
    // Before the guide goes on by tasks, or from segment 13 on, there is a hint without looking at
    // any wants. In between only a task that is already met gives one; a story segment doesn't.
    if (!guide.TaskContinue || guide.GuideId >= Choice) return true;
    const DRSettingDragonGuide* next = Next();
    return next && IsTask(*next) && IsMet(*next);
}

// Players of old versions have come here before anybody counted.
void DragonController::CheckGuildTask() {
    // Only the hunt that is the player's current segment is repaired, and only from below 0. A
    // count of 0 or more stays, so running this at each start loses no kills.
    const Hunt* hunt = HuntOf(Next());
    if (hunt && DragonGuide::Get().*hunt->counter < 0)
        Change([hunt](DragonGuideRecord& guide) { guide.*hunt->counter = 0; });
}

void DragonController::Report(const std::string& action, const std::string& step, int number,
                              const std::string& dragon) {
    ReportEvent("dragon_task", {{"action", action}, {"step_name", step}, {"step_number", number}, {"dragon", dragon}});
}

}  // namespace kelvrax
