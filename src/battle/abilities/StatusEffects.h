// What each status does to who has it. The rows are read once, when the tables load, so that the battle reads no texts;
// an effect that can't be read is reported with its row and left out.
//   GetData<DataStatusEffects>().Of(config).effects
#pragma once

#include <unordered_map>
#include <vector>

#include "battle/abilities/Effect.h"
#include "data/tables/DataComponent.h"

namespace kelvrax {

struct ChildStatus {  // comes and goes with the status
    const DRStatusConfig* StatusConfig = nullptr;
    EffectValues Params;
};

struct StatusEffects {
    Effects effects;
    std::vector<ChildStatus> children;
};

class DataStatusEffects : public DataBase {
public:
    const StatusEffects& Of(const DRStatusConfig& status) const;

protected:
    void OnLoad() override;
    void OnUnload() override { byId_.clear(); }

private:
    std::unordered_map<int, StatusEffects> byId_;
};
REGISTER_DATA(DataStatusEffects);

}  // namespace kelvrax
