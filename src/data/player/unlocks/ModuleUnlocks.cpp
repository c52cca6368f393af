#include "data/player/unlocks/ModuleUnlocks.h"

#include "data/player/pass/BattlePass.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

using Unlocked = Records<&UnlockModelIds::UnlockModelId>;

constexpr const char* Guide = "Game";
constexpr const char* BattlePass = "9";

}  // namespace

bool boolUnlockModel(std::string_view name) {
    const int id = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(name);
    return id >= 0 && Unlocked::Has(std::to_string(id));
}

bool boolUnlockModelByActivityId(int activityId) {
    const DRSettingUnlockModel* model = GetData<DataSettingUnlockModel>().FindByGroup("Gift", activityId);
    return model && Unlocked::Has(std::to_string(model->Id));
}

void AddMemberUnlockModelRecord(const std::string& record) {
    if (Unlocked::Has(record)) return;
    DBComponent::Together([&] {
        Unlocked::Change(record, [](UnlockModelIds&) {});
        if (record == BattlePass) StartPasses();
    });
    DBComponent::AfterCommit([record] { Fire(SyncGameInfoUnlockModelEventArgs{record}); });
}

bool IsGameGuideCompleted() {
    return Unlocked::Has(Guide);
}
void SetGameGuideCompleted() {
    AddMemberUnlockModelRecord(Guide);
}

}  // namespace kelvrax::MemberDataManager
