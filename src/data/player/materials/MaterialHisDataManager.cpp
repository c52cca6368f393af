#include "data/player/materials/MaterialHisDataManager.h"

#include <algorithm>
#include <memory>

#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

constexpr int Most = 201;

constexpr std::pair<int, int> Valuable[] = {{1001, 1001},   {3021, 3021},   {4000, 4000},  {4004, 4012}, {4016, 4016},
                                            {5003, 5006},   {5008, 5009},   {5013, 5013},  {9011, 9011}, {12001, 12006},
                                            {13001, 13001}, {20001, 20018}, {50102, 50117}};

std::int64_t Number(DateTime time) {
    return std::stoll(DateTimeUtility::Format(time, "yyyyMMddHHmmss"));
}

// Since the player's file was opened.
int& Count() {
    static int file = 0, count = 0;
    if (file != DBComponent::FilesOpened()) count = 0;
    file = DBComponent::FilesOpened();
    return count;
}

// All entries of a transaction at once: each insertion by itself would write everything else that waits, too.
void InsertLater(MaterialHisDto entry) {
    static std::weak_ptr<std::vector<MaterialHisDto>> waiting;  // gone once they are written, or the transaction failed
    auto entries = waiting.lock();
    if (!entries) {
        waiting = entries = std::make_shared<std::vector<MaterialHisDto>>();
        DBComponent::WriteLater([entries] { DBComponent::Insert(*entries); });
    }
    entries->push_back(std::move(entry));
}

const StartStep removeOld(StartTurn::Loads, "old changes of materials", MaterialHisDataManager::RemoveOld);

}  // namespace

void MaterialHisDataManager::Add(int material, std::int64_t change, std::int64_t total,
                                 const AppMetricaDataDto& metrica) {
    const auto holds = [material](const auto& range) { return range.first <= material && material <= range.second; };
    if (std::ranges::none_of(Valuable, holds) || Count() >= Most) return;
    ++Count();
    MaterialHisDto entry;
    entry.MaterialId = material;
    entry.ChangedCount = change;
    entry.TotalCount = total;
    entry.UpdateSec = Number(ServerTimeComponent::GetServerTime());
    entry.Screen = metrica.Source.empty() ? metrica.Screen : metrica.Source;
    DBComponent::Together([&] { InsertLater(std::move(entry)); });
}

void MaterialHisDataManager::RemoveOld() {
    const std::int64_t oldest = Number(ServerTimeComponent::GetServerTime() - std::chrono::days(7));
    const int removed = DBComponent::DeleteMany<MaterialHisDto>(
        [oldest](const MaterialHisDto& entry) { return entry.UpdateSec < oldest; });
    engine::Log::Info("{} old changes of materials removed from the history", removed);
}

}  // namespace kelvrax
