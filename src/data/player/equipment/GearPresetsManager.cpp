#include "data/player/equipment/GearPresetsManager.h"

#include <ranges>

#include "data/player/equipment/EquipService.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/equipment/MemberEquipDto.h"
#include "engine/app/Events.h"
#include "engine/text/Texts.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"

namespace kelvrax {
namespace {

using Plans = Collection<MemberGearPlanPresets>;

bool IsSamePlace(const MemberGearPresets& one, const MemberGearPresets& other) {
    return one.PartId == other.PartId && one.PresetIndex == other.PresetIndex;
}

struct MemberEquipPresets : StoredRecord {  // a piece in a plan, in old files
    static constexpr const char* Stored = "Vantor_Data_Equip_Dto_MemberEquipPresets";
    std::int32_t Plan = 0;
    std::string BackId;
    std::int32_t PartId = 0;
    FIELDS_AFTER(StoredRecord, Plan, BackId, PartId)
};

const StartStep old(StartTurn::Repairs, "plans of old versions", [] {
    const auto places = DBComponent::FindAll<MemberEquipPresets>();
    if (places.empty()) return;
    DBComponent::Transaction([&] {
        for (const MemberEquipPresets& place : places)
            GearPresetsManager::SetEquipPreset(place.Plan, {.PartId = place.PartId, .BackId = place.BackId});
        DBComponent::DeleteAll<MemberEquipPresets>();
    });
});

}  // namespace

std::string GearPresetsManager::NameOf(const Plan& plan) {
    constexpr const char* Term = "预设 {0}";
    const std::vector number{std::to_string(plan.Plan)};
    // Old versions stored the term itself, whatever the language.
    if (!plan.PlanName.empty() && plan.PlanName != engine::Texts::Fill(Term, number)) return plan.PlanName;
    return engine::Texts::Fill(engine::Texts::Get(Term), number);
}

GearPresetsManager::Plan GearPresetsManager::Get(Kind kind, int plan) {
    for (const auto& [id, stored] : Plans::All())
        if (stored.PlanType == kind && stored.Plan == plan) return stored;
    Plan empty;
    empty.Plan = plan;
    empty.PlanType = kind;
    return empty;
}

std::vector<GearPresetsManager::Plan> GearPresetsManager::All(Kind kind) {
    std::map<int, Plan> plans;
    for (const auto& [id, stored] : Plans::All())
        if (stored.PlanType == kind) plans.emplace(stored.Plan, stored);
    for (int plan = 1; plan <= MaxPlanCount; ++plan) plans.try_emplace(plan, Get(kind, plan));
    const auto values = std::views::values(plans);
    return {values.begin(), values.end()};
}

void GearPresetsManager::Change(Kind kind, int plan, const std::function<void(Plan&)>& change) {
    DBComponent::Together([&] {
        int id = Get(kind, plan)._id;
        if (id == 0) id = Plans::Add(Get(kind, plan))._id;
        Plans::Change(id, change);
        DBComponent::AfterCommit([kind, plan] {
            if (kind == Equipment)
                engine::Fire(RefreshPresetEquipStatusEventArgs{plan});
            else
                engine::Fire(RefreshPresetRuneStatusEventArgs{plan});
        });
    });
}

void GearPresetsManager::Set(Kind kind, int plan, const MemberGearPresets& place) {
    Change(kind, plan, [&](Plan& changed) {
        changed.IsEquip = false;
        std::erase_if(changed.Presets, [&](const MemberGearPresets& other) { return IsSamePlace(place, other); });
        if (!place.BackId.empty() || place.MemberRuneId != 0) changed.Presets.push_back(place);
    });
}

void GearPresetsManager::RemovePresetRuneById(int memberRuneId) {
    const auto isIt = [memberRuneId](const MemberGearPresets& place) { return place.MemberRuneId == memberRuneId; };
    for (const Plan& plan : All(Runes)) {
        if (std::ranges::none_of(plan.Presets, isIt)) continue;
        Change(Runes, plan.Plan, [&](Plan& changed) {
            changed.IsEquip = false;
            std::erase_if(changed.Presets, isIt);
        });
    }
}

std::vector<int> GearPresetsManager::TalentsBeside(int plan, int partId, int socket) {
    std::vector<int> talents;
    for (const MemberGearPresets& place : GetRunePreset(plan).Presets) {
        if (place.PartId != partId || place.PresetIndex == socket) continue;
        if (const auto rune = InscriptionDataManager::GetById(place.MemberRuneId))
            talents.push_back(rune->Attribution.TalentId);
    }
    return talents;
}

bool GearPresetsManager::Rename(Kind kind, int plan, const std::string& name) {
    const bool taken =
        std::ranges::any_of(All(kind), [&](const Plan& other) { return other.Plan != plan && NameOf(other) == name; });
    if (!taken) Change(kind, plan, [&](Plan& changed) { changed.PlanName = name; });
    return !taken;
}

void GearPresetsManager::ImportCurrentEquipsToPlan(int plan) {
    Change(Equipment, plan, [](Plan& changed) {
        changed.Presets.clear();
        for (const auto& [id, worn] : MemberEquipDataManager::Worn::All())
            changed.Presets.push_back({.PartId = std::atoi(worn.Key.c_str()), .BackId = worn.BackEquipId});
    });
}

void GearPresetsManager::ImportCurrentRunesToPlan(int plan) {
    Change(Runes, plan, [](Plan& changed) {
        changed.Presets.clear();
        for (const auto& [id, worn] : MemberEquipDataManager::Worn::All()) {
            const int part = std::atoi(worn.Key.c_str());
            for (const auto& rune : InscriptionDataManager::ListByEquipPartId(static_cast<EquipPartEnum>(part)))
                changed.Presets.push_back({.PartId = part, .PresetIndex = rune.EquipSocketId, .MemberRuneId = rune.Id});
        }
    });
}

void GearPresetsManager::WearEquipPlan(int plan) {
    DBComponent::Transaction([plan] {
        const auto owned = EquipService::FindMemberEquipList();
        const auto places = GetEquipPreset(plan).Presets;
        for (int part = 11; part <= 14; ++part) {
            const auto planned = std::ranges::find_if(owned, [&](const auto& piece) {
                return piece->EquipmentPartId == part &&
                       std::ranges::find(places, piece->BackEquipId, &MemberGearPresets::BackId) != places.end();
            });
            if (planned != owned.end())
                EquipService::Equip(**planned);
            else if (MemberEquipDataManager::Worn::Has(std::to_string(part)))
                EquipService::ReMoveEquip(part);
        }
        Use(Equipment, plan);
        DBComponent::AfterCommit([] {
            engine::Fire(RefreshPackEventArgs{});
            engine::Fire(MergeSuccessEventArgs{});
        });
    });
}

void GearPresetsManager::WearRunePlan(int plan) {
    DBComponent::Transaction([plan] {
        InscriptionDataManager::UnbindAllInscriptions();
        for (const MemberGearPresets& place : GetRunePreset(plan).Presets)
            if (InscriptionDataManager::GetById(place.MemberRuneId))
                InscriptionDataManager::BindEquip(place.MemberRuneId, place.PresetIndex);
        Use(Runes, plan);
    });
}

void GearPresetsManager::Leave(Kind kind) {
    for (const Plan& plan : All(kind))
        if (plan.IsEquip) Change(kind, plan.Plan, [](Plan& changed) { changed.IsEquip = false; });
}

void GearPresetsManager::Use(Kind kind, int plan) {
    Leave(kind);
    Change(kind, plan, [](Plan& changed) { changed.IsEquip = true; });
}

}  // namespace kelvrax
