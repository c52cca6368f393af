/*
 * Links a battle to the stored data of its player: settings are read directly, while winnings and
 * deeds are written through StoreNowOrLater, which may run a change only later. For that reason
 * the stored lambdas capture values and never this, as they may outlive the battle. What the
 * battle must know at once, the form taken and the enemies met, is also held in members. Won
 * answers with what was really given, which can be less than what was found.
 */
#include "battle/level/ThisPlayer.h"

#include "battle/LevelControl.h"
#include "battle/results/BattleLoot.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/MemberInfo.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/equipment/Equips.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/HakuForm.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildControl.h"

namespace kelvrax {
namespace {

constexpr int RefiningStone = 5005;
constexpr int GalaActivity = 43, GalaEnemy = 110001, GalaEnemiesADay = 50;
constexpr std::int64_t GalaRemembered = 10 * 24 * 3600;  // seconds

// Each server day has its own key, so a new day starts its own count and old ones simply expire.
constexpr Value<int> GalaEnemies{"monster.gala.c."};  // by days

int GiveMaterial(int material, int count, const AppMetricaDataDto& source) {  // how many
    // Cuts the count to what today's limit leaves: of 5 found with 2 still allowed, 2 are given
    // and returned.
    count = GetUpdateCanGrantCount(DropKey(material), count, MaterialDailyLimitSource::Chapter);
    if (count <= 0) return 0;
    if (material == RefiningStone)
        GameInfo::Change([](GameInfoDto& game) { ++game.WorldGameEnemyMaterialRefinedStoneDropCount; });
    // Remote materials carry a code built from the material and the server's date; others get an
    // empty one.
    const std::string code =
        MaterialDataManager::IsRemote(material)
            ? RewardUtil::GetUniqCode(fmt::format("battle.{}.{}", material, ServerTimeComponent::GetServerDateStr()))
            : "";
    MaterialDataManager::AddMaterialCount(material, count, source, code);
    return count;
}
bool GiveEquip(const DRSettingEquipmentQuality& piece, const AppMetricaDataDto& source) {
    if (GetUpdateCanGrantCount(DropKey(piece), 1, MaterialDailyLimitSource::Chapter) <= 0) return false;
    MemberDataManager::SetOneMemberOwnEquips(MemberDataManager::NewEquip(piece.EquipmentId, piece.Id), source);
    return true;
}
// As today's limits allow, which count only what was given.
BattleRewardItem Give(const BattleRewardItem& found, const AppMetricaDataDto& source) {
    // CoinNum is left alone here, because gold takes its own way through WinGold.
    BattleRewardItem given;
    for (const auto& [material, count] : found.Materials)
        if (const int won = GiveMaterial(material, count, source); won > 0) given.Materials[material] = won;
    // Pieces are tried one by one, so with room for two out of three the first two are given.
    for (const DRSettingEquipmentQuality* piece : found.Equips)
        if (GiveEquip(*piece, source)) given.Equips.push_back(piece);
    return given;
}

}  // namespace

// ---- what he has chosen

EnumSkillCastMode ThisPlayer::Casts() const {
    return static_cast<EnumSkillCastMode>(MemberDataManager::GetSkillCastMode());
}
bool ThisPlayer::CastsByItself(Caster who) const {
    const GameInfoDto& game = GameInfo::Get();
    return who == Caster::Slime   ? MemberDataManager::GetSwitchSkillSlime()
           : who == Caster::Dryad ? game.SwitchSkillDryad
                                  : game.SwitchSkillDragon;
}
int ThisPlayer::Dragon() const {
    return DragonGuide::Get().SelectDragon;
}
int ThisPlayer::GuildLevel() const {
    return GuildControl::GuildLevel();
}
// One form is held whichever slime is asked about. The one taken in this battle goes before the
// stored one, whose write may still be waiting.
int ThisPlayer::FormOf(int) const {
    return form_.value_or(HakuForm.Get());
}
void ThisPlayer::KeepForm(int, int form) {
    form_ = form;
    StoreNowOrLater([form] { HakuForm.Set(form); });
}

// ---- what he wins

DropRates RatesOfPlayer() {
    const auto rate = PrivilegeControl::GetEffectivePrivilegeRateByType;
    return {.materials = rate(PrivilegeType::GameMaterialDropRate),
            .equipment = rate(PrivilegeType::GameEquipmentDropRate),
            .gold = rate(PrivilegeType::GameGoldDropRate),
            .allGold = MemberDataManager::GameCoinPercent()};
}
float ThisPlayer::DropMultiple() const {
    return AutoBattleCardDataManager::GetDropMultiple();
}

// What can't be stored now is given later, and nobody sees it before.
BattleRewardItem ThisPlayer::Won(const BattleRewardItem& found) {
    // Shared, because the stored lambda may run after this method has returned. Then the caller
    // gets the gold alone, and the items land in an object nobody reads.
    const auto given = std::make_shared<BattleRewardItem>();
    if (!found.Materials.empty() || !found.Equips.empty())
        StoreNowOrLater([given, found, source = level_.Source("game")] {
            // Give runs at once, while the capture is built, but its result is published only
            // after the commit, so a failed transaction shows no loot.
            DBComponent::AfterCommit([given, won = Give(found, source)] { *given = won; });
        });
    // After the items, since the assignment above replaces the whole reward and would wipe the
    // gold.
    if (found.CoinNum > 0) given->CoinNum = WinGold(found.CoinNum);
    return *given;
}
std::int64_t ThisPlayer::WinGold(std::int64_t gold) {
    // The addition is worked out now, so the total is known even if storing waits. With 200 gold
    // and 60 added, 260 are stored under "monthly_card" and returned; with nothing added, 200
    // under "game".
    const int added = MemberDataManager::doGameCoinAddition(static_cast<int>(gold), level_.Rates().allGold);
    StoreNowOrLater([all = gold + added, source = level_.Source(added > 0 ? "monthly_card" : "game")] {
        MemberDataManager::AddMemberCoin(all, source);
    });
    return gold + added;
}

// ---- what counts for him

void ThisPlayer::Count(TaskRenewEventArgs deeds) {
    Fire(std::move(deeds));
}
// The guide to the dragons waits for some of these.
void ThisPlayer::Killed(int enemy) {
    const auto counter = enemy == 304    ? &DragonGuideRecord::KillDesertPriest
                         : enemy == 5006 ? &DragonGuideRecord::KillGolemofGlacialFrost
                                         : nullptr;
    // A counter below zero isn't waiting for this kill and stays as it is.
    if (counter && DragonGuide::Get().*counter >= 0)
        StoreNowOrLater(
            [counter] { DragonGuide::Change([counter](DragonGuideRecord& guide) { ++(guide.*counter); }); });
}
bool ThisPlayer::Meets(int enemy) {
    // The insert comes first, so a second meeting in this battle is no longer new, even when the
    // record hasn't been written yet.
    if (!met_.insert(enemy).second || MemberDataManager::isNewEnemyTips(enemy)) return false;
    StoreNowOrLater([enemy] { MemberDataManager::insertNewEnemyTipsRecords(enemy); });
    return true;
}
bool ThisPlayer::Expects(int enemy) const {
    return enemy == GalaEnemy && GiftBagService::IsActActive(GalaActivity) &&
           GalaEnemies.Get(ServerTimeComponent::GetServerDateStr()) < GalaEnemiesADay;
}
void ThisPlayer::Received(int enemy) {
    if (enemy != GalaEnemy) return;
    const std::int64_t until = ServerTimeComponent::GetServerTimeTotalSeconds() + GalaRemembered;
    // The day is taken now, not when the change is stored, so a write after midnight still counts
    // for the day of the kill.
    StoreNowOrLater([today = ServerTimeComponent::GetServerDateStr(), until] {
        GalaEnemies.Set(today, GalaEnemies.Get(today) + 1, until);
    });
}

}  // namespace kelvrax
