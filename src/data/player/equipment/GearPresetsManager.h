// The player's plans of what to wear together: ten of equipment and ten of runes. One of each kind may be in use, until
// it is changed or something else is worn.
#pragma once

#include <functional>

#include "data/player/equipment/GearPresets.h"
#include "data/tables/equipment/EquipEnums.h"

namespace kelvrax {

struct RefreshPresetEquipStatusEventArgs {  // its places or its use changed
    int Plan = 0;
};
struct RefreshPresetRuneStatusEventArgs {
    int Plan = 0;
};

class GearPresetsManager {
public:
    using Plan = MemberGearPlanPresets;
    static constexpr int MaxPlanCount = 10;

    static std::vector<Plan> GetEquipPresets() { return All(Equipment); }
    static std::vector<Plan> GetRunePresets() { return All(Runes); }
    static Plan GetEquipPreset(int plan) { return Get(Equipment, plan); }
    static Plan GetRunePreset(int plan) { return Get(Runes, plan); }
    static std::string NameOf(const Plan& plan);  // as long as the player gives it none, it has a number

    // What a place holds from now on; without a piece or a rune it is empty.
    static void SetEquipPreset(int plan, const MemberGearPresets& place) { Set(Equipment, plan, place); }
    static void SetRunePreset(int plan, const MemberGearPresets& place) { Set(Runes, plan, place); }
    static void RemovePresetRuneById(int memberRuneId);
    // What the runes in the other sockets of this part raise: a plan holds each talent once.
    static std::vector<int> TalentsBeside(int plan, int partId, int socket);

    // False: another plan of the kind has that name.
    static bool EditEquipPlanName(int plan, const std::string& name) { return Rename(Equipment, plan, name); }
    static bool EditRunePlanName(int plan, const std::string& name) { return Rename(Runes, plan, name); }

    // As what is worn now.
    static void ImportCurrentEquipsToPlan(int plan);
    static void ImportCurrentRunesToPlan(int plan);

    // Puts everything on that there still is, and takes the rest off.
    static void WearEquipPlan(int plan);
    static void WearRunePlan(int plan);

    // Whoever changes single pieces doesn't wear a plan any more.
    static void ChangeAllEquipPresetsUnEquip() { Leave(Equipment); }
    static void ChangeAllRunePresetsUnEquip() { Leave(Runes); }

private:
    enum Kind { Equipment, Runes };  // as PlanType has them

    static std::vector<Plan> All(Kind kind);
    static Plan Get(Kind kind, int plan);
    static void Change(Kind kind, int plan, const std::function<void(Plan&)>& change);
    static void Set(Kind kind, int plan, const MemberGearPresets& place);
    static bool Rename(Kind kind, int plan, const std::string& name);
    static void Leave(Kind kind);
    static void Use(Kind kind, int plan);
};

}  // namespace kelvrax
