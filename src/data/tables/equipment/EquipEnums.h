// How good a piece of equipment is, and where it is worn. Their numbers are
// part of its ids: 1011103 is set 101, part 11, quality 3.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

NAMED_ENUM(EquipmentQualityEnum, COMMON = 1, GOOD, RARE, EPIC, LEGEND, MYTH, MYTH1, MYTH2, MYTH3, FANTASY, FANTASY1,
           FANTASY2)
NAMED_ENUM(EquipPartEnum, None, WUQI = 11, YIFU, TOUKUI,
           HUFU)  // weapon, armour, helmet, amulet
NAMED_ENUM(EquipSuperEnum, None, S, SS)

}  // namespace kelvrax
