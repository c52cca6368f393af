// What the talents of a hero's element add to its strength. Those that act by themselves are perks
// (battle/gear/ElementTalents.cpp).
#include "data/player/talents/FortressSource.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {
namespace {

using Fortress = MemberFortressDto;

struct ElementNumbers {
    double TenacityReduction = 0, ShieldAvoRate = 0, KnockBack = 0, StunTime = 0;
    double HPLos = 0, TriggerProbability = 0, DamagePercentage = 0;
    FIELDS(TenacityReduction, ShieldAvoRate, KnockBack, StunTime, HPLos, TriggerProbability, DamagePercentage)
};

struct Special {
    int id = 0;
    double ElementNumbers::*number = nullptr;
    double Fortress::*raises = nullptr;
};
const Special Specials[] = {
    {10003, &ElementNumbers::TenacityReduction, &Fortress::slowTenacityReductionRate},
    {10005, &ElementNumbers::ShieldAvoRate, &Fortress::shieldDamageResistance},
    {10006, &ElementNumbers::KnockBack, &Fortress::knockBackNumAddate},
    {10009, &ElementNumbers::StunTime, &Fortress::elementsStunTime},
    {10012, &ElementNumbers::TenacityReduction, &Fortress::knockBackTenacityReductionRate},
    {10013, &ElementNumbers::TenacityReduction, &Fortress::criticalTenacityReductionRate},
    {10014, &ElementNumbers::HPLos, &Fortress::elementsHPLos},
    {10014, &ElementNumbers::TriggerProbability, &Fortress::elementsTriggerRate},
    {10014, &ElementNumbers::DamagePercentage, &Fortress::elementsReductionRate},
    {10015, &ElementNumbers::TenacityReduction, &Fortress::stunTenacityReductionRate},
};

void AddSpecial(Fortress& fortress, int id) {
    const auto* row = GetData<DataTowerElementsTalents>().GetAdditionalAttribute(id);
    if (!row) return;
    const auto numbers = FlexibleJsonUtil::Deserialize<ElementNumbers>(row->Variable);
    for (const Special& special : Specials)
        if (special.id == id) fortress.*special.raises += numbers.*special.number;
}

void AddElements(Fortress& fortress, const Loadout& loadout) {
    std::vector<int> usual;
    for (const int id : loadout.elements) {
        const auto* talent = GetData<DataTowerElementsTalents>().GetDRTowerElementsTalents(id);
        if (!talent) continue;  // of an older version
        if (talent->AdditionalType == 0)
            usual.push_back(talent->AdditionalAllAttributeIds);
        else
            AddSpecial(fortress, talent->AdditionalAllAttributeIds);
    }
    AddEquipAttributes(fortress, usual);
}

const bool known = engine::Registry<FortressSource>::Add("elements", {FortressLayer::Slime, AddElements});

}  // namespace
}  // namespace kelvrax
