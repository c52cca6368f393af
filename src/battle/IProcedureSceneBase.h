// How the parts of a battle reach the battle that runs: Procedure::CurrentAs<IProcedureSceneBase>().
#pragma once

#include "battle/LevelControl.h"
#include "framework/GameMode.h"

namespace kelvrax {

class IProcedureSceneBase {
public:
    virtual ~IProcedureSceneBase() = default;
    virtual GameMode GetGameMode() const = 0;  // what the battle counts as
    virtual LevelControl* GetLevelControl() const = 0;
};

}  // namespace kelvrax
