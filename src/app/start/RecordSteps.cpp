// What the player's records need at each sign-in.
#include "data/player/AccountDataManager.h"
#include "data/player/GuideSpines.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "framework/StartStep.h"
#include "net/RemoteConfiguration.h"
#include "net/archive/ServerArchive.h"

namespace kelvrax {
namespace {

// With no composite, canGet turns false, while the user type and FreePushCount keep what they held
// before.
const StartStep allowances(StartTurn::Records, "what the server lets the player do", [] {
    const auto& composite = RemoteConfiguration::Instance().composite;
    HalloweenGift::Instance().canGet = composite && composite->canGetHalloweenGift;
    if (!composite) return;
    if (composite->userType) AccountDataManager::ApplyUserType(*composite->userType);
    ServerArchive::Instance().FreePushCount = composite->freeArchiveTimes;
});

// Nothing is done with the instance here: asking for it is the whole step. It is marked as
// Required, unlike the others in this group.
const StartStep quests(
    StartTurn::Records, "what quests count", [] { TaskComponent::Instance(); }, StartStep::Required);

// It leads to the first artifact, and waits for who hasn't followed it yet.
const StartStep guides(StartTurn::Repairs, "guides that are no more", [] {
    // One artifact of any kind is enough to drop the record.
    if (!Collection<MemberArtifactInfo>::All().empty()) MemberDataManager::RemoveMemberGuideAnimRecord("Artifacts");
});

const StartStep materials(StartTurn::Materials, "the materials", [] { MaterialDataManager::InitMaterial(); });

// Asks for the balances of the materials that the table lists as remote. The ids are moved into
// the call, so kept must not be used after it.
engine::Task<> FetchBalances() {
    std::vector<int> kept;
    for (const MaterialsData* material : GetData<DataMaterials>().RemoteMaterials()) kept.push_back(material->Id);
    const bool known = co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(kept));
    // A false answer becomes an exception, so that the task ends as failed and not as done.
    if (!known) throw std::runtime_error("the server gave no answer");
}
const StartStep balances(StartTurn::Loads, "the balances that the server keeps", FetchBalances);

}  // namespace
}  // namespace kelvrax
