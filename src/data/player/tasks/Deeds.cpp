/*
 * Turns one deed of the player into progress for the quest kinds that count it. A fixed table maps
 * each Deed to its TaskEnums; Did looks the deed up, packs one part per kind with the same count
 * into a single TaskRenewEventArgs and fires it. Nothing is stored here: TaskComponent listens for
 * the event, and there the gates, the periods and the quests already done decide which parts
 * count. So a list may name kinds of events that aren't running.
 */
#include "data/player/tasks/Deeds.h"

#include "data/TaskEnums.h"
#include "engine/app/Events.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {
namespace {

using enum TaskEnums;

const std::vector<TaskEnums>& KindsOf(Deed deed) {
    // Built on the first call and kept for the rest of the program, so the returned reference
    // stays valid. A kind may stand under several deeds: NewTodayOpenEquipmentBoxes is in the
    // lists of normal, premium and epic chests, so opening one of each can raise it by 3. The
    // names matter as well, since TaskComponent tells by their prefix what starts anew each day or
    // week.
    static const std::map<Deed, std::vector<TaskEnums>> all{
        {Deed::Login,
         {IslandLoginDays, IslandDailyLogin, GolfLoginDays, GolfDailyLogin, BingoLoginDays, BingoDailyLogin,
          DragonNestMagicOrbLoginDays, DragonNestMagicOrbDailyLogin, GalaTotalLoginDays, CarnivalY1W1Login,
          CarnivalY1W2Login, HalloweenDailyLogin, ChristmasLoginDays, GalaIslandTodayLogin, RelicLoginDays}},
        {Deed::NormalChest, {NewTodayOpenEquipmentBoxes, NBOpenNormalChest}},
        {Deed::PremiumChest, {NewTodayOpenEquipmentBoxes, NBOpenPremiumChest, CarnivalY1W1PremiumChest}},
        {Deed::EpicChest,
         {NewTodayOpenEquipmentBoxes, NBOpenEpicChest, TotalOpenEpicChest, IslandTotalOpenEpicChest,
          GalaIslandOpenEpicChest, CarnivalY1EpicChest, GolfOpenEpicChest, BingoOpenEpicChest,
          DragonNestMagicOrbOpenEpicChest, HalloweenTotalOpenEpicChest, ChristmasTotalOpenEpicChest,
          RelicTotalOpenEpicChest, GuildQuestTotalOpenEpicChest}},
        {Deed::ArtifactChest,
         {ArtifactChestsOpenPack, WeeklyArtifactChestsOpenPack, IslandArtifactChestsOpenPack, CarnivalY1W2ArtifactChest,
          GolfArtifactChest, BingoArtifactChest, DragonNestMagicOrbArtifactChest, HalloweenTotalArtifactChestsOpenPack,
          GuildQuestArtifactChestsOpenPack}},
        {Deed::BossChallenge,
         {TotalBossChallenge, NewTodayBossChallenge, WeeklyTotalBossChallenge, IslandTotalBossChallenge,
          CarnivalY1BossChallenge, GolfBossChallenge, HalloweenTotalBossChallenge, BingoBossChallenge,
          DragonNestMagicOrbBossChallenge, ChristmasTotalBossChallenge, GalaIslandBossChallenge,
          RelicTotalBossChallenge, GuildQuestTotalBossChallenge}},
        {Deed::Dungeon,
         {IslandTotalDungeonChallenges, GalaIslandDungeon, CarnivalY1DungeonChallenges, GolfDungeonChallenge,
          HalloweenTotalDungeonChallenges, BingoDungeonChallenge, DragonNestMagicOrbDungeonChallenge,
          GuildQuestTotalDungeonChallenges}},
        {Deed::Travel,
         {BingoTotalTravelTimes, DragonNestMagicOrbTotalTravelTimes, GolfTotalTravelTimes, IslandTotalTravelTimes,
          GalaIslandTravelTimes, ChristmasTotalTravelTimes, RelicTotalTravelTimes}},
        {Deed::League, {WeeklyTotalJoinLeague, GuildQuestTotalJoinLeague}},
        {Deed::Arena, {GalaIslandArenaBattle}},
        {Deed::GuildRaid, {GuildQuestTotalJoinRaid}},
        {Deed::GuildDonation,
         {WeeklyGuildDonate, IslandGuildDonate, GolfGuildDonate, BingoGuildDonate, DragonNestMagicOrbGuildDonate,
          GalaPuzzleGuildDonate, GuildQuestGuildDonate}},
        {Deed::GuildChat, {GalaPuzzleGuildChat}},
        {Deed::Expedition, {NewTodayDispatchExpedition, GalaIslandExpedition}},
        {Deed::MiningDepth, {NewTodayIncreaseMiningDepth, WeeklyIncreaseMiningDepth}},
        {Deed::Forge,
         {WeeklyTotalForge, BingoTotalForge, DragonNestMagicOrbTotalForge, GolfTotalForge, IslandTotalForge,
          HalloweenTotalForge, GuildQuestTotalForge}},
        {Deed::Fountain,
         {CarnivalY1W2TearOfGoddessGetBuff, BingoTearOfGoddessGetBuff, DragonNestMagicOrbTearOfGoddessGetBuff,
          GolfTearOfGoddessGetBuff, IslandTearOfGoddessGetBuff, ChristmasTearOfGoddessGetBuff,
          RelicTearOfGoddessGetBuff}},
        {Deed::WeeklyFountain, {WeeklyTotalTearOfGoddessGetBuff}},
        {Deed::DailyShop,
         {NewTodayDailyShopBuy, CarnivalY1W1DailyShopBuy, BingoMysteryShopBuy, DragonNestMagicOrbMysteryShopBuy,
          GolfMysteryShopBuy, IslandMysteryShopBuy}},
        {Deed::CrystalShop, {WeeklyTotalCrystalStoreBuy}},
        {Deed::SlimeShop,
         {IslandSlimeShopExchangeNum, GolfSlimeShopExchangeNum, BingoSlimeShopExchangeNum,
          DragonNestMagicOrbSlimeShopExchangeNum}},
        {Deed::LuckyWheel, {NewTodayOpenLucky, WeeklyTotalOpenLucky, CarnivalY1W1OpenLucky, HalloweenTotalLuckyWheel}},
        {Deed::AutoBattle, {WeeklyTotalAutoBattle}},
        {Deed::WatchAd,
         {NewTodayWatchAd, GalaIslandWatchAd, HalloweenTodayWatchAd, ChristmasTodayWatchAd, RelicTodayWatchAd}},
    };
    // A Deed without an entry makes at() throw std::out_of_range, so a new enumerator needs a line
    // above, if only with an empty list.
    return all.at(deed);
}

}  // namespace

void Did(Deed deed, std::int64_t count) {
    // The flag holds for the whole event, and so for every kind in it. With it a second login on
    // the same day and in the same period adds nothing, which lets TaskComponent report Login from
    // several places.
    TaskRenewEventArgs done{.OnceADay = deed == Deed::Login};
    // Did(Deed::EpicChest, 10) makes 13 parts of 10 each. The count is an amount to add, not a new
    // total.
    for (const TaskEnums quest : KindsOf(deed)) done.FireTaskConditionDtos.push_back({count, quest});
    engine::Fire(std::move(done));
}

}  // namespace kelvrax
