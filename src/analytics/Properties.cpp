#include "analytics/Properties.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/ReportOn.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/artifacts/ArtifactViews.h"
#include "data/player/equipment/Equips.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "framework/Statistics.h"
#include "framework/events/ArenaEvents.h"
#include "framework/events/NavigationEvents.h"
#include "modes/arena/ArenaSeason.h"

namespace kelvrax {
namespace {

template <const char* Mode>
ReportValue FurthestStage() {
    const bool isOpen = std::string_view(Mode) == "Normal" || MemberDataManager::IsUnlocked("SlimeHard");
    const GameWorldDto* world = isOpen ? MemberDataManager::GetUnlockMaxWorldByDifficultyMode(Mode) : nullptr;
    return world ? fmt::format("{}-{}", world->WorldId, world->MaxWave) : "";
}
constexpr char Normal[] = "Normal", Hard[] = "Hard", Hell[] = "Hell";

template <const char* Rarity>
ReportValue Slimes() {
    return MemberDataManager::GetUnlockTowerCountByRarityLevel(Rarity);
}
constexpr char SSS[] = "SSS", SS[] = "SS", S[] = "S";

ReportValue BestEquips() {
    const auto& qualities = GetData<DataSettingEquipmentQuality>();
    return std::ranges::count_if(MemberDataManager::Equips::All(), [&](const auto& piece) {
        const auto* row = qualities.FindDtoById(piece.second.EquipmentQualityId);
        return row && row->SuperLevel == static_cast<int>(EquipSuperEnum::SS);
    });
}

ReportValue MythicArtifacts() {
    return std::ranges::count_if(ArtifactDataManager::GetAllArtifactList(), [](const ArtifactItemVo& artifact) {
        return artifact.IsUnlock && artifact.Setting->ArtifactQuality == static_cast<int>(ArtifactQualityEnum::MYTH);
    });
}

ReportValue ArenaRank() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    return arena.ArenaId() == 0 ? 0 : arena.CurrentRankLevel();
}

constexpr struct {
    const char* name;
    ReportValue (*value)();
} All[] = {{"server_id", [] { return ReportValue(CurrentUserInfoManager::Instance().gameZoneName); }},
           {"user_id", [] { return ReportValue(CurrentUserInfoManager::Instance().MemberNo); }},
           {"account_id", [] { return ReportValue(CurrentUserInfoManager::Instance().UserId); }},
           {"stage_normal_max", FurthestStage<Normal>},
           {"stage_hard_max", FurthestStage<Hard>},
           {"stage_hell_max", FurthestStage<Hell>},
           {"partner_sss_count", Slimes<SSS>},
           {"partner_ss_count", Slimes<SS>},
           {"partner_s_count", Slimes<S>},
           {"equip_ss_count", BestEquips},
           {"artifact_mythic_count", MythicArtifacts},
           {"cps_channel_code", [] { return ReportValue(CurrentUserInfoManager::Instance().Channel); }},
           {"pvp_rank", ArenaRank}};

bool Same(const ReportValue& one, const ReportValue& other) {
    const auto alike = [](const auto* a, const auto* b) { return a && b && *a == *b; };
    return alike(one.Get<std::string>(), other.Get<std::string>()) ||
           alike(one.Get<std::int64_t>(), other.Get<std::int64_t>());
}

struct Sent : engine::Singleton<Sent> {  // to the account that plays
    std::map<std::string, ReportValue> values;
};

template <class Change>
void Follow(const Change&) {
    Properties::Send();
}
const ReportOn<TowerChangedEventArgs> slimes("the player's slimes", Follow);
const ReportOn<EquipGainedEventArgs> equips("the player's equipment", Follow);
const ReportOn<ArenaBattleEventArgs> arena("the player's rank", Follow);
const ReportOn<ChangeSceneEventArgs> stages("the player's stages", Follow);
const StartStep all(StartTurn::Loads, "who plays, for the statistics", Properties::Send);

}  // namespace

void Properties::Send() {
    if (!Statistics::Hears()) return;
    auto& sent = Sent::Instance().values;
    Parameters news;
    for (const auto& [name, value] : All) {
        ReportValue now = value();
        const auto* rank = now.Get<std::int64_t>();
        const bool isUnranked = value == ArenaRank && rank && *rank == 0;
        const auto known = sent.find(name);
        if (isUnranked || (known != sent.end() && Same(known->second, now))) continue;
        sent.insert_or_assign(name, now);
        news.emplace_back(name, std::move(now));
    }
    if (!news.empty()) Statistics::Set(news);
}

}  // namespace kelvrax
