// What the arena tells.
#pragma once

namespace kelvrax {

struct UpdateBattleResultResp;

struct ArenaBattleEventArgs {  // the server has counted one
    const UpdateBattleResultResp* result;
};

}  // namespace kelvrax
