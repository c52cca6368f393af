// Which home belongs to the difficulty that the player has chosen.
#pragma once

#include "data/player/MemberInfo.h"
#include "framework/GameMode.h"

namespace kelvrax::MemberInfoUtil {

inline std::string_view GetGameModeHomeScene() {  // its name in the configuration
    GameMode mode = GameMode::Normal;
    rec::SetText(rec::TypeOf<GameMode>(), &mode, MemberInfo::Get().DifficultyMode);
    return mode == GameMode::Hard   ? "Scene.MultiModeHome"
           : mode == GameMode::Hell ? "Scene.MultiModeHellHome"
                                    : "Scene.Home";
}

}  // namespace kelvrax::MemberInfoUtil
