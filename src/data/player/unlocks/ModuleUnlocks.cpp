/*
 * Keeps the reached modules as records whose mere presence means unlocked, under the module's id
 * as text or a word. Questions by name or activity are first turned into an id by the table. New
 * ones all pass through AddMemberUnlockModelRecord, which fires the events after the commit.
 */
#include "data/player/unlocks/ModuleUnlocks.h"

#include "data/player/Dots.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

constexpr const char* Guide = "Game";
constexpr const char* BattlePass = "9";

}  // namespace

bool IsUnlocked(std::string_view name) {
    const int id = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(name);
    // A negative id means that the table doesn't know the name, which counts as locked.
    return id >= 0 && MemberUnlockModelRecord::Has(std::to_string(id));
}

bool boolUnlockModelByActivityId(int activityId) {
    const DRSettingUnlockModel* model = GetData<DataSettingUnlockModel>().FindByGroup("Gift", activityId);
    return model && MemberUnlockModelRecord::Has(std::to_string(model->Id));
}

void AddMemberUnlockModelRecord(const std::string& record) {
    // A repeated unlock neither starts the passes nor fires again; after delUnlockRecord it does.
    if (MemberUnlockModelRecord::Has(record)) return;
    DBComponent::Together([&] {
        // There is nothing to fill in, as only the key is ever asked for.
        MemberUnlockModelRecord::Change(record, [](UnlockModelIds&) {});
        if (record == BattlePass) StartPasses();
    });
    DBComponent::AfterCommit([record] {
        Fire(SyncGameInfoUnlockModelEventArgs{record});
        Fire(DotsChanged{});
    });
}

void delUnlockRecord(const std::string& id) {
    MemberUnlockModelRecord::Remove(id);
}

bool IsGameGuideCompleted() {
    return MemberUnlockModelRecord::Has(Guide);
}
void SetGameGuideCompleted() {
    // Takes the common way, so listeners to the event also get this word and can't count on a
    // number.
    AddMemberUnlockModelRecord(Guide);
}

}  // namespace kelvrax::MemberDataManager
