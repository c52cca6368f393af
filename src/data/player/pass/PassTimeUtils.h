// When a battle pass begins and ends. The server dates its own; those of old files follow each other, three weeks each.
#pragma once

#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

class PassTimeUtils {
public:
    static DateTime FindThisDay(DateTime during);  // the end of the old pass of that time
    static DateTime FindThisDay();                 // the end of the player's pass; none: long ago
    static DateTime FindStartDay();
};

}  // namespace kelvrax
