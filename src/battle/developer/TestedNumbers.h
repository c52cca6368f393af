// Battles go by the numbers that developers try, with --dev: Tested(talentRow), ApplyTested(kind, enemyRow). They hold
// for everybody who fights, also for rivals.
#pragma once

#include "data/player/developer/TestValues.h"
