/*
 * Puts values under trial in place of the configured ones. The two Tested functions look up one
 * entry by its id and level and fall back to the table's value, while ApplyTested overwrites
 * fields of an enemy row in place.
 */
#include "data/player/developer/TestValues.h"

#include "data/tables/rows/EnemyRows.h"
#include "data/tables/rows/TalentRows.h"

namespace kelvrax {

double Tested(const DRSettingTalent& talent) {
    const auto tried = TestedTalents.InUse({talent.TalentId, talent.TalnetLevel});
    return tried ? tried->Attribute : talent.Attribute;
}

AttackAndHealth Tested(OtherSourceType source, int level, AttackAndHealth configured) {
    const auto tried = TestedOthers.InUse({static_cast<int>(source), level});
    return tried ? AttackAndHealth{tried->AttackValue, tried->HpValue} : configured;
}

void ApplyTested(int category, DREnemyLevel& enemy) {
    for (const TestEnemyAttributeItem& tried : TestedEnemies.InUse()) {
        if (tried.Category != category) continue;
        // The enumerator's name is used as the field's name, so the two must match exactly for
        // Find to give a field.
        const auto column = rec::NameOf(static_cast<TestEnemyAttributeEnum>(tried.AttributeType));
        const rec::Field* field = rec::TypeOf<DREnemyLevel>().Find(column);
        // The value is a double: an int field drops its fraction, 12.9 becoming 12, and a field of
        // another kind is written as a double.
        if (field->type->kind == rec::Kind::Int32)
            *static_cast<int*>(field->In(static_cast<void*>(&enemy))) = static_cast<int>(tried.Value);
        else
            *static_cast<double*>(field->In(static_cast<void*>(&enemy))) = tried.Value;
    }
}

}  // namespace kelvrax
