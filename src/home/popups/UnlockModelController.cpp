/*
 * Works out which modules the player has, which have just come within reach, and which of those
 * the home must present. FindAndRefreshUnlockModelDto builds the list in a fixed order: table rows
 * first, then the anniversary's entry, then events behind a shared icon, and last fresh icons and
 * dialogs from the registries. A module counts as owned once its id is in the unlock record, which
 * Unlock writes together with its guide and gifts. Until then a module with a picture stays due
 * and is found again at each call.
 */
#include "home/popups/UnlockModelController.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/events/HomeIconEvents.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

constexpr std::string_view Anniversary = "Anniversary";
constexpr std::string_view AnniversaryEvents[] = {"AnniversaryBlessWheel", "AnniversaryPuzzle", "AnniversaryFirework",
                                                  "AnniversaryIsland"};
// Asked besides the unlock record, so that the entry is injected only as long as it has never been
// unlocked.
const Value<bool> AnniversaryShown{"anniversary.first.unlock.done"};

UnlockModelDto Describe(const DRSettingUnlockModel& module) {
    // Unlock and PlaySpine are left at their defaults; the caller settles them.
    return {.ModelEnum = module.ModelEnum,
            .TipDesr = GetData<DataSettingUnlockModel>().findDesc(module.Id).value_or(""),
            .IsForcePop = module.IsForcePop,
            .Group = module.Group,
            .GroupParam = module.GroupParam};
}

bool Has(const DRSettingUnlockModel& module) {
    // The record holds ids as text, so every lookup and deletion has to convert the number the
    // same way.
    return MemberUnlockModelRecord::Has(std::to_string(module.Id));
}

bool CanBeginAgain(const DRSettingUnlockModel& gift) {
    const auto activity = GiftBagService::GetActivity(gift.GroupParam);
    return activity && activity->CanRestart;
}

// The first chest is on the house, so that the guide has one to open.
void GiveFirstChest() {
    // Only for a player who has none, so the guide's chest never adds to a stock. The two flags
    // below are set either way.
    if (MaterialDataManager::GetMaterialCount(4001) == 0)
        MaterialDataManager::AddMaterialCount(
            4001, 1, {.Action = "get", .Screen = "shop_window", .Source = "normal_chest", .ItemId = "shop_guide"});
    MemberInfo::Change(
        [](MemberInfoDto& member) { member.StoreGoldFirstFreeGet = member.StoreDiamondFirstFreeGet = 1; });
}

void AddGuide(const std::string& module) {
    static constexpr std::string_view guided[] = {"Talents",       "Shop",  "Slime",           "Equip", "Artifacts",
                                                  "Slime Village", "Arena", "SlimeExpedition", "League"};
    // The whole list is read, changed and written back. Its order matters, because HomeGuides
    // tries the guides from the front: "SlimeHard" goes before all others, the rest behind. A
    // module outside the list gets no guide, nor does the arena for a VipPlus player.
    std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
    if (module == "SlimeHard")
        guides.insert(guides.begin(), module);
    else if (std::ranges::find(guided, module) != std::end(guided) &&
             (module != "Arena" || !KeyValueDataManager::IsVipPlus()))
        guides.push_back(module);
    MemberDataManager::SetMemberGuideAnimRecord(guides);
}

// Who reads that the anniversary is on needn't read of each of its events, which are behind the same icon. When it is
// back, the first of them tells so.
void UnlockBehindNewIcons(UnlockModelController::Modules& modules) {
    const auto& rows = GetData<DataSettingUnlockModel>();
    std::set<int> told;
    for (UnlockModelDto& module : modules) {
        const DRSettingUnlockModel* row = module.PlaySpine ? rows.GetUnlockModelByName(module.ModelEnum) : nullptr;
        SpecialUnlockHandler* handler = row ? HomeIconData(*row).Handler() : nullptr;
        const DRSettingUnlockModel* icon = handler ? rows.GetUnlockModelById(handler->SharedIcon()) : nullptr;
        // This points into modules, so nothing may be added to the list during the loop.
        const UnlockModelDto* shared = icon ? UnlockModelController::Find(modules, icon->ModelEnum) : nullptr;
        // If the icon's own module is being presented, all events behind it stay silent. If it
        // isn't, the first event inserts the icon's id and keeps its presentation, and the next
        // ones find the id there and fall silent. With A and B due behind an old icon, A is shown
        // and B is unlocked quietly.
        if (!shared || (!shared->PlaySpine && told.insert(icon->Id).second)) continue;
        module.PlaySpine = false;
        // No presentation will follow that could do this, so the record and the handler's part are
        // taken care of here.
        UnlockModelController::Unlock(*row);
        handler->HandleUnlock();
    }
}

}  // namespace

// The result points into the list and is valid only until the list grows.
const UnlockModelDto* UnlockModelController::Find(const Modules& modules, std::string_view name) {
    const auto found = std::ranges::find(modules, name, &UnlockModelDto::ModelEnum);
    return found == modules.end() ? nullptr : &*found;
}

// An activity that can begin once more is presented once more.
void UnlockModelController::ResetUnlockStatus() {
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll()) {
        if (module->Group != "Gift" || !Has(*module)) continue;
        if (!CanBeginAgain(*module)) continue;
        // With the record gone, Has is false again, and CanUnlockNoInsert lets the gift through
        // because it can restart. The next pass over the table therefore presents it like a new
        // one.
        MemberDataManager::delUnlockRecord(std::to_string(module->Id));
        Fire(RefreshHomeModelIconsEventArg{.IconType = HomeIconGroupEnum::Gift, .IsHide = true});
    }
}

UnlockModelController::Modules UnlockModelController::FindAndRefreshUnlockModelDto() {
    GiftBagService::ComeHome();
    // Has to run before the loop, which would otherwise still find the old records and take those
    // gifts for owned.
    ResetUnlockStatus();
    Modules modules;
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll()) {
        UnlockModelDto& dto = modules.emplace_back(Describe(*module));
        dto.Unlock = Has(*module) || CanUnlockNoInsert(*module);
        // What is already recorded ends here as unlocked but not to be presented; what is out of
        // reach ends as neither.
        if (!dto.Unlock || Has(*module)) continue;
        if (module->Group == "Gift") GiftBagService::SetActivityStarted(module->GroupParam);  // keeps its rivals away
        dto.PlaySpine = !module->UnlockImage.empty();
        // With a picture, nothing is recorded yet: the module stays due until it has been
        // presented, even if the player leaves before.
        if (!dto.PlaySpine) Unlock(*module);
    }
    // Comes before UnlockBehindNewIcons, which must see that the entry is presented in order to
    // silence the events behind it.
    TryInjectAnniversaryEntryUnlockAnim(modules);
    UnlockBehindNewIcons(modules);
    for (const auto& [name, source] : engine::Registry<HomeIconSource>::All())
        for (HomeIconData& icon : source.fresh()) {
            const std::string module = icon.Name();
            // A forced module lets a waiting guide go first, see HomePopups::Present. The icon is
            // moved in the last field; braces evaluate in order, so its type and bizId are read
            // before that.
            modules.push_back({.ModelEnum = module,
                               .Unlock = true,
                               .PlaySpine = true,
                               .IsForcePop = 1,
                               .Group = icon.type,
                               .GroupParam = icon.bizId,
                               .UserData = std::move(icon)});
        }
    for (const auto& [name, dialogs] : engine::Registry<HomeDialogs>::All())
        std::ranges::move(dialogs.due(modules), std::back_inserter(modules));
    return modules;
}

bool UnlockModelController::CanUnlockNoInsert(const DRSettingUnlockModel& module) {
    SpecialUnlockHandler* handler = HomeIconData(module).Handler();
    // A handler with an answer of its own decides alone; without one, the general rules below
    // apply.
    if (const auto own = handler ? handler->CanUnlock() : std::nullopt) return *own;
    if (module.Group == "Gift" && !GiftBagService::IsActActive(module.GroupParam) && !CanBeginAgain(module))
        return false;
    if (module.Group == "Event" && !handler) return false;  // only the event itself opens it
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(module.WorldId);
    // Any result other than NotYet counts as far enough. A module whose world isn't in the table
    // stays closed.
    return world && WorldWaveUtil::IsAfterWorldWave(world->Row.RealWorldId, module.Wave, world->Row.GameMode) !=
                        WorldWaveUtil::NotYet;
}

bool UnlockModelController::IsChatViewUnlock() {
    const DRSettingUnlockModel* chat = GetData<DataSettingUnlockModel>().GetUnlockModelByName("WorldChat");
    // Reaching it is enough; the chat doesn't wait until the module has been presented.
    return chat && (Has(*chat) || CanUnlockNoInsert(*chat));
}

void UnlockModelController::Unlock(const DRSettingUnlockModel& module) {
    // Makes a second call harmless: the guide and the first chest come only with a new record.
    if (Has(module)) return;
    DBComponent::Together([&] {
        MemberDataManager::AddMemberUnlockModelRecord(std::to_string(module.Id));
        AddGuide(module.ModelEnum);
        if (module.ModelEnum == "Shop") GiveFirstChest();
        if (module.ModelEnum == Anniversary) AnniversaryShown.Set(true);
    });
}

std::optional<std::string> UnlockModelController::GetUnlockEnumByAct(int activityId) {
    const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().FindByGroup("Gift", activityId);
    if (!module) return std::nullopt;
    return module->ModelEnum;
}

std::vector<const DRSettingUnlockModel*> UnlockModelController::GetUnlockedModules(
    const std::optional<std::vector<std::string>>& homePositions) {
    std::vector<const DRSettingUnlockModel*> modules;
    for (const auto& [number, record] : MemberUnlockModelRecord::All()) {
        const std::string& text = record.UnlockModelId;  // some are words
        int id = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), id);
        // Only text that is a number to its end counts: "12" gives 12, while "12a" stops early and
        // a word fails at once. Ids without a row in the table drop out below.
        if (error != std::errc() || end != text.data() + text.size()) continue;
        const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().GetUnlockModelById(id);
        // An empty list of positions matches no module; only a missing one means all of them.
        const bool wanted = module && (!homePositions ||
                                       std::ranges::find(*homePositions, module->HomePosition) != homePositions->end());
        if (wanted) modules.push_back(module);
    }
    return modules;
}

void UnlockModelController::TryInjectAnniversaryEntryUnlockAnim(Modules& modules) {
    const DRSettingUnlockModel* entry = GetData<DataSettingUnlockModel>().GetUnlockModelByName(Anniversary);
    if (!entry || Has(*entry) || AnniversaryShown.Get()) return;
    // An event counts only while it is still to be presented, so one unlocked earlier doesn't
    // bring the entry.
    const bool begins = std::ranges::any_of(AnniversaryEvents, [&](std::string_view name) {
        const UnlockModelDto* event = Find(modules, name);
        return event && event->PlaySpine;
    });
    if (!begins) return;
    // The entry is usually in the list already, perhaps as not unlocked; it is then changed in
    // place rather than added twice.
    auto found = std::ranges::find(modules, Anniversary, &UnlockModelDto::ModelEnum);
    if (found == modules.end()) found = modules.insert(modules.end(), Describe(*entry));
    found->Unlock = found->PlaySpine = true;
}

}  // namespace kelvrax
