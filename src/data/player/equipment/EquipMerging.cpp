#include "data/player/equipment/EquipMerging.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <set>
#include <unordered_map>

#include "data/TaskEnums.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/Wallet.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/StartStep.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {
namespace {

using enum EquipmentQualityEnum;
using Equips = MemberDataManager::Equips;

EquipmentQualityEnum QualityOf(int equipmentQualityId) {
    return static_cast<EquipmentQualityEnum>(equipmentQualityId % 100);
}

int OthersFor(EquipmentQualityEnum quality) {
    return quality < MYTH3 ? 2 : 1;
}

int EssenceFor(EquipmentQualityEnum quality) {
    return quality == MYTH3 ? 40 : quality == FANTASY ? 120 : quality == FANTASY1 ? 360 : 0;
}

bool IsMyth(EquipmentQualityEnum quality) {
    return quality >= MYTH && quality <= MYTH3;
}

// Pieces that merge have the same: the piece itself, or its part and quality.
int KindOf(int equipmentQualityId) {
    return QualityOf(equipmentQualityId) < MYTH ? equipmentQualityId : equipmentQualityId % 10000;
}

int KeyOf(int equipmentQualityId) {
    return QualityOf(equipmentQualityId) == MYTH3 ? equipmentQualityId : KindOf(equipmentQualityId);
}

bool AreAlike(const std::string& main, const std::vector<std::string>& consumed) {
    const MemberOwnEquip* piece = Equips::Get(main);
    if (!piece || QualityOf(piece->EquipmentQualityId) >= FANTASY2) return false;
    std::set<std::string> all(consumed.begin(), consumed.end());
    all.insert(main);
    const auto fits = [&](const std::string& id) {
        const MemberOwnEquip* other = Equips::Get(id);
        return other && KindOf(other->EquipmentQualityId) == KindOf(piece->EquipmentQualityId) &&
               !MemberEquipDataManager::HasWearEquip(id);  // it would leave its part bare
    };
    return std::ssize(consumed) == OthersFor(QualityOf(piece->EquipmentQualityId)) &&
           all.size() == consumed.size() + 1 && std::ranges::all_of(consumed, fits);
}

// Where only copies merge, the best of their levels stays.
int LevelOfMerged(const MemberOwnEquip& main, const std::vector<std::string>& consumed) {
    const auto quality = QualityOf(main.EquipmentQualityId);
    int level = main.EquipLv;
    if (quality < MYTH || quality == MYTH3)
        for (const std::string& id : consumed) level = std::max(level, Equips::Find(id).EquipLv);
    return level;
}

void TellTasks(std::int64_t merges, std::int64_t newMyths) {
    TaskRenewEventArgs tasks{{{merges, TaskEnums::NBMergeEquipment, true}}};
    if (newMyths > 0) tasks.FireTaskConditionDtos.push_back({newMyths, TaskEnums::TotalMythEquipment, true});
    DBComponent::AfterCommit([tasks] { Fire(tasks); });
    EquipService::TellTasksOfWorn();  // a worn piece may be of another quality now
}

// Mythical pieces may be older than their quest.
const StartStep quest(StartTurn::Repairs, "the quest for mythical equipment", [] {
    const TaskConditionDto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord("TotalMythEquipment");
    const std::int64_t owned = std::ranges::count_if(
        Equips::All(), [](const auto& piece) { return IsMyth(QualityOf(piece.second.EquipmentQualityId)); });
    if (owned == 0 || (counted && counted->conditionRes != 0)) return;
    engine::Events::FireNow(TaskRenewEventArgs{{{owned, TaskEnums::TotalMythEquipment}}});
});

// ---- merging all at once: worked out on a copy of the pack, then stored.

using Three = std::array<MemberOwnEquip, 3>;

bool IsMainEquip(const MemberOwnEquip& piece) {
    return piece.EquipLv > 1 || MemberEquipDataManager::HasWearEquip(piece.BackEquipId);
}

// Three copies of a kind each. One that is worn stays what the others become part of; a second one is left alone.
std::vector<Three> GetCanMergeEquips(const std::vector<MemberOwnEquip>& pack) {
    std::vector<std::vector<MemberOwnEquip>> kinds;
    for (const MemberOwnEquip& piece : pack) {
        if (piece.Lockin == 1 || QualityOf(piece.EquipmentQualityId) >= MYTH || !EquipService::IsKnown(piece)) continue;
        const auto kind = std::ranges::find_if(
            kinds, [&](const auto& copies) { return copies.front().EquipmentQualityId == piece.EquipmentQualityId; });
        if (kind == kinds.end())
            kinds.push_back({piece});
        else if (!IsMainEquip(piece))
            kind->push_back(piece);
        else if (!IsMainEquip(kind->front()))
            kind->insert(kind->begin(), piece);
    }
    std::vector<Three> groups;
    for (const auto& copies : kinds)
        if (copies.size() >= 3) groups.push_back({copies[0], copies[1], copies[2]});
    return groups;
}

struct Synthesis {
    std::vector<MemberOwnEquip> pack;
    std::vector<Three> first = {};  // that merged, as they were
    std::map<std::string, MemberOwnEquip> merged = {};
    std::map<std::string, std::vector<int>> usedFor = {};  // what went into each of them
    std::vector<std::string> consumed = {};

    void Run() {
        for (auto groups = GetCanMergeEquips(pack); !groups.empty(); groups = GetCanMergeEquips(pack)) {
            if (first.empty()) first = groups;
            for (Three& three : groups) Merge(three);
        }
    }
    void Merge(Three& three) {
        for (const MemberOwnEquip& piece : three) {
            std::erase_if(pack, [&](const auto& other) { return other.BackEquipId == piece.BackEquipId; });
            merged.erase(piece.BackEquipId);
        }
        MemberOwnEquip& main = three[0];
        main.EquipmentQualityBefore = main.EquipmentQualityId;
        main.EquipmentQualityId =
            GetData<DataSettingEquipmentQuality>().FindNextLevelQuality(main.EquipmentQualityId)->Id;
        pack.push_back(main);
        merged[main.BackEquipId] = main;
        std::vector<int>& used = usedFor[main.BackEquipId];
        for (const auto& piece : {three[1], three[2]}) {
            consumed.push_back(piece.BackEquipId);
            used.push_back(piece.EquipmentQualityId);
            if (const auto before = usedFor.extract(piece.BackEquipId))
                std::ranges::copy(before.mapped(), std::back_inserter(used));
        }
    }
    void Store() const {
        MemberDataManager::DeleteMemberOwnEquip(consumed);
        std::int64_t myths = 0;
        for (const auto& [id, piece] : merged) {
            MemberDataManager::UpdateEquip(id, [&](MemberOwnEquip& stored) {
                stored.EquipmentQualityId = piece.EquipmentQualityId;
                stored.EquipmentQualityBefore = piece.EquipmentQualityBefore;
            });
            MemberEquipDataManager::TryUpdateWearEquip(id, piece.EquipmentQualityId);
            myths += IsMyth(QualityOf(piece.EquipmentQualityId));
        }
        TellTasks(std::ssize(consumed) / 2, myths);
    }
};

MergeManyPopupVO ToShow(const Synthesis& synthesis) {
    constexpr std::size_t Most = 5;
    MergeManyPopupVO shown;
    for (const auto& [id, piece] : synthesis.merged) shown.ResEquip.push_back(EquipService::ToShow(piece));
    for (const Three& three : synthesis.first)
        for (const MemberOwnEquip& piece : three) shown.ShowEquip.push_back(EquipService::ToShow(piece));
    const auto quality = [](const auto& piece) { return QualityOf(piece->EquipmentQualityId); };
    std::ranges::stable_sort(shown.ResEquip, std::greater(), quality);
    std::ranges::stable_sort(shown.ShowEquip, std::greater(), quality);
    shown.ShowEquip.resize(std::min(shown.ShowEquip.size(), Most));
    return shown;
}

}  // namespace

int EquipMerging::GetRequiredMaterialCount(const MemberEquipDto& piece) {
    return OthersFor(QualityOf(piece.EquipmentQualityId));
}

int EquipMerging::UpQualityCost(const MemberEquipDto& piece) {
    return EssenceFor(QualityOf(piece.EquipmentQualityId));
}

// Those of MYTH3 are listed by what they are, though any two of a part merge.
int EquipMerging::GetMergeKey(const MemberEquipDto& piece) {
    return KeyOf(piece.EquipmentQualityId);
}

std::vector<MergeCandidate> EquipMerging::SelectEquips4Merge() {
    struct Group {
        int pieces = 0, loose = 0;
    };
    std::map<int, Group> groups;
    std::vector<MergeCandidate> all;
    for (const auto& piece : EquipController::FindMemberEquipList()) {
        if (piece->Lockin == 1 || QualityOf(piece->EquipmentQualityId) >= FANTASY2) continue;
        Group& group = groups[GetMergeKey(*piece)];
        ++group.pieces;
        group.loose += piece->WearType == 0;
        all.push_back({piece});
    }
    for (MergeCandidate& candidate : all) {
        const Group& group = groups[GetMergeKey(*candidate.Piece)];
        const int others = GetRequiredMaterialCount(*candidate.Piece);
        candidate.CanMerge = group.pieces > others && group.loose >= others;
    }
    std::ranges::stable_sort(all, {}, [](const MergeCandidate& candidate) {
        const MemberEquipDto& piece = *candidate.Piece;
        return std::tuple(!candidate.CanMerge, -(piece.EquipmentQualityId % 100), piece.EquipmentPartId,
                          -piece.EquipId);
    });
    return all;
}

// A red dot asks this after each change, also of players with thousands of pieces: it only counts.
bool EquipMerging::CanMerge() {
    std::unordered_map<int, std::pair<int, int>> groups;  // all, and those that aren't worn
    for (const auto& [id, piece] : Equips::All()) {
        if (piece.Lockin == 1 || QualityOf(piece.EquipmentQualityId) >= FANTASY2 || !EquipService::IsKnown(piece))
            continue;
        auto& [pieces, loose] = groups[KeyOf(piece.EquipmentQualityId)];
        ++pieces;
        loose += !MemberEquipDataManager::HasWearEquip(piece.BackEquipId);
    }
    return std::ranges::any_of(groups, [](const auto& group) {
        const int others = OthersFor(QualityOf(group.first));
        return group.second.first > others && group.second.second >= others;
    });
}

bool EquipMerging::CanAutoMerge() {
    std::vector<MemberOwnEquip> pack;
    for (const auto& [id, piece] : Equips::All()) pack.push_back(piece);
    return !GetCanMergeEquips(pack).empty();
}

std::shared_ptr<const EquipMergeNextDetail> EquipMerging::FindNextEquipmentQualityDto(const MemberEquipDto& piece) {
    const auto* next = GetData<DataSettingEquipmentQuality>().FindNextLevelQuality(piece.EquipmentQualityId);
    if (!next) return nullptr;
    auto detail = std::make_shared<EquipMergeNextDetail>();
    detail->Merged = MemberEquipDto::Sample(next->Id);
    detail->Merged->Lockin = piece.Lockin;
    MemberEquipDto loose = piece;  // a set would raise only what is worn
    loose.WearType = 0;
    detail->Before = EquipController::FindOneEquip(loose);
    detail->After = EquipController::FindOneEquip(*detail->Merged);
    if (detail->After.Entries.size() > detail->Before.Entries.size()) detail->Entry = detail->After.Entries.back();
    return detail;
}

bool EquipMerging::CheckCanMerge(const std::string& backEquipId, const std::vector<std::string>& consumed) {
    return AreAlike(backEquipId, consumed) &&
           Wallet::Covers(EnumMaterial::EtherEssence,
                          EssenceFor(QualityOf(Equips::Find(backEquipId).EquipmentQualityId)));
}

engine::Task<std::shared_ptr<MemberEquipDto>> EquipMerging::MergeEquip(std::string backEquipId,
                                                                       std::vector<std::string> consumed) {
    if (!CheckCanMerge(backEquipId, consumed)) {
        engine::Log::Error("无法合并{} + {}", backEquipId, fmt::join(consumed, " + "));
        co_return nullptr;
    }
    const int qualityId = Equips::Find(backEquipId).EquipmentQualityId;
    Payment paid = co_await Wallet::Pay(EnumMaterial::EtherEssence, EssenceFor(QualityOf(qualityId)), "merge");
    const MemberOwnEquip& main = Equips::Find(backEquipId);
    if (!paid || main.EquipmentQualityId != qualityId || !AreAlike(backEquipId, consumed)) co_return nullptr;
    const int merged = GetData<DataSettingEquipmentQuality>().FindNextLevelQuality(qualityId)->Id;
    std::vector<int> used;
    for (const std::string& id : consumed) used.push_back(Equips::Find(id).EquipmentQualityId);
    paid.Use([&] {
        MemberDataManager::Update321Equips(backEquipId, consumed, LevelOfMerged(main, consumed), merged);
        MemberEquipDataManager::TryUpdateWearEquip(backEquipId, merged);
        TellTasks(1, QualityOf(qualityId) < MYTH1 && IsMyth(QualityOf(merged)));
    });
    SystemReports::Compose(merged, used);
    co_return EquipService::ToShow(Equips::Find(backEquipId));
}

std::optional<MergeManyPopupVO> EquipMerging::OneClickSynthesis() {
    Synthesis synthesis;
    for (const auto& [id, piece] : Equips::All()) synthesis.pack.push_back(piece);
    synthesis.Run();
    if (synthesis.merged.empty()) return std::nullopt;
    DBComponent::Transaction([&] { synthesis.Store(); });
    for (const auto& [id, piece] : synthesis.merged)
        SystemReports::Compose(piece.EquipmentQualityId, synthesis.usedFor[id]);
    return ToShow(synthesis);
}

}  // namespace kelvrax
