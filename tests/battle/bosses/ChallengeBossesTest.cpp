// The bosses of the boss challenge: their bars, what these pay, and how each of them grows furious.
#include <doctest/doctest.h>

#include "../enemies/LiveThrough.h"
#include "battle/bosses/EntityBossEnemy.h"
#include "battle/modes/BossLevelControl.h"
#include "battle/results/BossChallengeDropUtil.h"
#include "battle/results/ClaimAgain.h"
#include "battle/shown/EntityBossEnemyHurt.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/analytics/BattleReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialDto.h"

using namespace kelvrax;

namespace {

// The kinds follow one another from the first, so Aquivar is 1000002 and Hizatris 1000005. Their
// order here must match the tables.
enum : int { Terraxus = 1000001, Aquivar, Arduron, Boreas, Hizatris };

// A hero that neither shoots nor falls
struct BossField : EnemyField {
    // Silences the casts and forbids attacks, so that a boss loses only the health a test takes.
    // Then it waits up to 100 * 0.1 = 10 seconds for the boss to come, and gives the hero a
    // million health to outlast it. The maximum is raised first, so that the health isn't above it
    // at any moment.
    explicit BossField(int kind) : EnemyField({kind}) {
        for (const auto& skill : arena->Casts().Casts()) skill->SetSilence(true);
        Hero().Combat().AddActionControl("BossField", ActionControlType::AttackForbid);
        for (int i = 0; i < 100 && Enemies().empty(); ++i) Run(0.1f);
        Hero().Combat().Attributes()->HealthPointMax().SetBase(1e6);
        Hero().Combat().Attributes()->HealthPoint().SetBase(1e6);
    }
    // The cast is to a reference, so a first enemy that is no boss throws instead of giving null.
    EntityBossEnemy& Boss() { return dynamic_cast<EntityBossEnemy&>(First()); }
    void Strike(float share) { Hero().Hit(Boss(), Boss().MaxHP() * share); }
};

}  // namespace

TEST_CASE("Each challenge boss comes, strikes and dies, and leaves nothing on the heroes") {
    LoadGameTables();
    for (const int kind : {Terraxus, Aquivar, Arduron, Boreas, Hizatris}) {
        CAPTURE(kind);
        LiveThrough(kind, false);
    }
}

TEST_CASE("A hit that empties several bars of a boss breaks all of them, and each makes it stronger") {
    BossField field(Terraxus);
    EntityBossEnemy& boss = field.Boss();
    // Declared before the scope and so destroyed after it: the listener writes into this vector
    // and must not outlive it.
    std::vector<BossHpEventArgs> told;
    engine::Scope screen;
    Hear<BossHpEventArgs>(screen, *field.arena, [&](const BossHpEventArgs& now) { told.push_back(now); });
    const float first = boss.Attribute(AttributeType::HealthBossChallengePoint);
    // One percent of the health is too little to break a bar, but it is already reported, which
    // makes the first of the two events counted below.
    field.Strike(0.01f);
    CHECK(boss.XuetiaoNow() == 0);
    field.Strike(0.2f);
    CHECK(boss.XuetiaoNow() > 2);
    CHECK(boss.Attribute(AttributeType::HealthBossChallengePoint) > 3 * first);
    // The second hit breaks at least three bars at once, yet the screen is told once for each hit
    // and not once for each bar.
    REQUIRE(told.size() == 2);
    CHECK(told.back().Broken == boss.XuetiaoNow());
    CHECK(told.back().Fill < 1);
    // This hit is larger than the health that is left. The count must still stop at 20, with the
    // last bar reported as full.
    field.Strike(1);
    CHECK(boss.XuetiaoNow() == 20);
    CHECK(told.back().Fill == 1);
    CHECK(field.log == "");
}

TEST_CASE("What lowers a giant's full health for a while neither breaks its bars nor keeps them whole") {
    LoadGameTables();
    // Plays the same two hits with and without the seal and returns how many bars broke, so that
    // both runs can be compared.
    const auto broken = [](bool sealed) {
        BossField field(Terraxus);
        EntityBossEnemy& boss = field.Boss();
        const float health = boss.MaxHP();
        if (sealed) boss.Combat().AddBuff({.BuffName = "SealReduceMaxHp", .Value1 = -30, .Duration = 2});
        CHECK(boss.HP() == health);
        // The blow is a tenth of the health as it was before the seal, so it is equally large in
        // both runs.
        field.Hero().Hit(boss, health / 10);
        const int bars = boss.XuetiaoNow();
        // Three seconds outlast the seal's two. The hit of 1 then makes the boss count its bars
        // again with its full health restored, and the number must not move.
        field.Run(3);
        field.Hero().Hit(boss, 1);
        CHECK(boss.XuetiaoNow() == bars);
        return bars;
    };
    CHECK(broken(false) > 0);
    CHECK(broken(true) == broken(false));
}

TEST_CASE("Numbers of damage spring from a boss one after the other, and no more than can be read") {
    BossField field(Terraxus);
    const auto shown = [] { return engine::App::Tree().World().GetAllInChildren<EntityBossEnemyHurt>().size(); };
    // All fifty hits land before any time passes. What appears afterwards is therefore spaced by
    // time: one number at 0.05 seconds, and between two and four at 0.35.
    for (int i = 0; i < 50; ++i) field.Hero().Hit(field.Boss(), 10);
    field.Run(0.05f);
    CHECK(shown() == 1);
    field.Run(0.3f);
    CHECK(shown() > 1);
    CHECK(shown() < 5);
}

TEST_CASE("What skills leave on enemies is also seen on giants") {
    BossField field(Terraxus);
    for (const char* buff : {"SealReduceMaxHp", "AuralisHuntingInstinct", "PandaWillBambooAddDamage",
                             "WindErosionMoveSpeed", "SolarFlareReduceMaxHP", "FlowerKingDamage", "MistyReduceATK"}) {
        CAPTURE(std::string(buff));
        field.Boss().Combat().AddBuff({.BuffName = buff, .Value1 = -1, .Duration = 1});
        // No time passes after the buff is added, so its mark has to show at once.
        CHECK(field.Boss().Marks().Shows(buff));
    }
}

TEST_CASE("Its challenge leaves a boss where it was put, and remembers how far the hero came") {
    LoadGameTables();
    PlayerFile player;
    {
        // The level lives in a block of its own, so that it is gone before the scene is unloaded
        // and the combat context cleared.
        BossLevelControl level(ProcedureData{.FightTowerIdList = {101}});
        level.OnEnter();
        // The row's key is the kind times 1000 plus 1, here 1000001001, which still fits into an
        // int.
        const EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(Terraxus * 1000 + 1));
        const engine::Vec3 place{2, 4};
        auto* boss = dynamic_cast<EntityBossEnemy*>(level.Waves().CurrentWaveEnemyControl().CreateEnemy(
            EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(Terraxus)), place));
        REQUIRE(boss);
        level.Towers().MainEntityTower()->Hit(*boss, boss->MaxHP() * 0.1f);
        // 160 frames of 1/30 second make about 5.3 seconds. The level is updated between Frame and
        // FrameEnd, with the time the clock holds for that frame.
        for (int frame = 0; frame < 160; ++frame) {
            engine::App::Frame(1 / 30.f);
            level.Update(engine::Clock::Frame());
            engine::App::FrameEnd();
        }
        CHECK(boss->GetNode().WorldPosition().x == place.x);
        CHECK(level.XuetiaoNum == boss->XuetiaoNow());
        // Slightly less than the tenth that was struck is asked for, which leaves room for
        // rounding.
        CHECK(GigasBattle::Get().Damage >= static_cast<std::int64_t>(boss->MaxHP() * 0.099f));
        CHECK(GigasBattle::Get().EventChests == boss->XuetiaoNow());
        CHECK(GigasBattle::Get().BattleRemainTime >= level.allTime);
        CHECK(GigasBattle::Get().GigAttacks > 0);
    }
    engine::Scene::Unload();
    CombatContext::Clear();
}

// Doctest runs the case anew for each subcase, so each of them has a fresh field and boss.
TEST_CASE("What bosses do when they grow furious") {
    SUBCASE("Aquivar turns the hero to stone, whatever protects it") {
        BossField field(Aquivar);
        // Its six seconds would outlast the whole subcase, so when the status is missing after 0.1
        // seconds, the fury must have taken it.
        field.Hero().Combat().AddStatus({.Name = "GodDefend", .Seconds = 6});  // as Willer gives it
        field.Boss().showKuangvbao60();
        field.Run(0.1f);
        CHECK(field.Hero().Combat().HaveBuff("ShihuaXuanyun"));
        CHECK(!field.Hero().Combat().HasStatus("GodDefend"));
        field.Run(4.1f);
        CHECK(!field.Hero().Combat().HaveBuff("ShihuaXuanyun"));
    }
    SUBCASE("Aquivar's fury turns to stone for as long also who is stone already") {
        BossField field(Aquivar);
        // The hero is stone for 1.5 seconds already. The fury's longer time has to replace that
        // rest: ignored, it would end before the check at 3.5 seconds, and added to it, the stone
        // would last beyond 4.1.
        field.Hero().Combat().AddBuff({.BuffName = "ShihuaXuanyun", .Duration = 1.5f}, &field.Boss().Combat());
        field.Boss().showKuangvbao60();
        field.Run(3.5f);
        CHECK(field.Hero().Combat().HaveBuff("ShihuaXuanyun"));
        field.Run(0.6f);
        CHECK_FALSE(field.Hero().Combat().HaveBuff("ShihuaXuanyun"));
    }
    SUBCASE("Aquivar turns to stone whom it hits five times in a row") {
        BossField field(Aquivar);
        // Each hit ignores dodging, so the count is exact. The result tells whether the hero is
        // stone right after the last one.
        const auto hit = [&](int times, double share) {
            for (; times > 0; --times)
                field.arena->Towers().EnemyAttackTower(field.Boss(), &field.Hero(),
                                                       {.value = share * field.Hero().MaxHp(), .ignoreDodge = true});
            return field.Hero().Combat().HaveBuff("ShihuaXuanyun");
        };
        CHECK_FALSE(hit(4, 0.001));
        // A hit without damage breaks the row. If it were merely not counted, the first of the
        // next four would be the fifth and turn the hero to stone too early.
        CHECK_FALSE(hit(1, 0));
        CHECK_FALSE(hit(4, 0.001));
        CHECK(hit(1, 0.001));
    }
    SUBCASE("Arduron can't be hurt while he catches fire, and burns the harder the more bars are broken") {
        BossField field(Arduron);
        field.Boss().showKuangvbao70();
        CHECK(!field.Boss().CanAttacked());
        field.Run(2.5f);
        CHECK(field.Boss().CanAttacked());
        // Asking for the first buff with at() throws if there is none, so each reading also proves
        // that the hero still burns.
        const auto burn = [&] { return field.Hero().Combat().GetBuffsByName("BurnDamage").at(0)->GetValue(); };
        const float before = burn();
        field.Strike(0.5f);
        CHECK(burn() > before);
        field.Hero().Combat().RemoveAllDeBuffs();  // as Doraks and the unicorn do
        field.Run(0.1f);
        // More bars break after the cleansing. They may strengthen a burn that is running, but
        // must not bring back one that was taken away.
        field.Strike(0.2f);
        CHECK_FALSE(field.Hero().Combat().HaveBuff("BurnDamage"));
    }
    SUBCASE("Boreas' sparks never stop, and hurt more with each bar") {
        BossField field(Boreas);
        field.Boss().showKuangvbao70();
        field.Run(3);
        const auto sparks = [&] { return field.Hero().Combat().GetBuffsByName("BoreasDianxingDamage"); };
        REQUIRE(sparks().size() == 1);
        const float before = sparks().front()->GetValue();
        field.Strike(0.9f);
        field.Run(0.1f);
        // Still exactly one buff: broken bars raise the value of the sparks that are there and
        // don't add a second set.
        REQUIRE(sparks().size() == 1);
        CHECK(sparks().front()->GetValue() > before);
    }
    SUBCASE("What Hizatris breathes on the heroes ends with its breath, also when it begins to roar") {
        BossField field(Hizatris);
        const CombatEntity& hero = field.Hero().Combat();
        field.Boss().showKuangvbao70();
        CHECK(hero.QuickHaveBuff("HizatrisMlpxDamage"));
        field.Run(3.1f);
        CHECK(!hero.QuickHaveBuff("HizatrisMlpxDamage"));
        // Waits up to 200 * 0.1 = 20 seconds for the boss to breathe by itself, so that the roar
        // below interrupts a breath that is really under way.
        for (int i = 0; i < 200 && !hero.QuickHaveBuff("HizatrisHmlxDamage"); ++i) field.Run(0.1f);
        REQUIRE(hero.QuickHaveBuff("HizatrisHmlxDamage"));
        field.Boss().showKuangvbao30();
        field.Run(0.1f);
        CHECK(!hero.QuickHaveBuff("HizatrisHmlxDamage"));
    }
}

TEST_CASE("Who has thrown a spear strikes again at once") {
    BossField field(Hizatris);
    // A dodge rate this far below zero makes every blow land, so a gap between losses of health is
    // a gap between blows.
    field.Hero().Combat().Attributes()->DodgeRate().SetBase(-1e6);
    float since = 0, longest = 0, before = field.Hero().HP();
    int spears = 0;
    // Looks at the hero's health after each step. A loss sets the time since the last blow back to
    // zero, otherwise 1/30 second is added, and the longest gap is kept. A loss while the
    // exhaustion is on the hero counts as a spear.
    field.Run(60, [&] {
        const float now = field.Hero().HP();
        since = now < before ? 0 : since + 1 / 30.f;
        longest = std::max(longest, since);
        spears += now < before && field.Hero().Combat().HaveBuff("AbyssFeudalLordExhaust");
        before = now;
    });
    CHECK(spears > 0);
    CHECK(longest < 3);  // from its spear's hit to the next one; two seconds lie between ordinary blows
}

// ---- what their bars pay

TEST_CASE("Each kind of drop reaches the player once") {
    LoadGameTables();
    PlayerFile player;
    // The bar keeps only the address of the drops, so these must be variables that outlive it. A
    // temporary would leave it dangling.
    const auto bar = [](const EnemyDataDropItem& drops) {
        BossEnemyLevelData broken;
        broken.Drops = &drops;
        return broken;
    };
    // The last two numbers of a drop are its chance and what that is measured against, so 1000 of
    // 1000 is as certain as 10000 of 10000.
    constexpr int Certain = 10000, Stone = 4007, Extra = 5003, Gear = 6001;
    const EnemyDataDropItem gems{.CoinList = {{EnumMaterial::gem, 3, Certain, Certain}}},
        gold{.CoinList = {{EnumMaterial::HourCoin1h, 2, Certain, Certain}}},
        stone{.MaterialsList = {{EnumMaterial::RandomStone, 2, Certain, Certain},
                                {Extra, 1, 1000, 1000},
                                {EnumMaterial::RandomEpicRune, 1, 1000, 1000}}},
        gear{.EquipsList = {{Gear, 1, Certain, Certain}}}, lost{.MaterialsList = {{999999, 1, Certain, Certain}}};
    const auto count = [](int material) { return MaterialDataManager::GetMaterialCount(material); };
    const int stones = count(Stone), extras = count(Extra);

    // One object pays throughout, because it remembers which bars it has paid: first two, then
    // only the third to the fifth.
    BossDrops drops(Terraxus);
    std::vector<BossEnemyLevelData> bars{bar(gems), bar(gold), bar(stone), bar(gear), bar(lost)};
    const auto first = drops.PayUpTo(2, bars);
    REQUIRE(first.size() == 2);
    CHECK(first[0].gems == 3);
    CHECK(first[1].gold >= 2 * 3000);
    const auto boxes = drops.PayUpTo(5, bars);  // the last one can't be given
    REQUIRE(boxes.size() == 2);
    CHECK(boxes[0].reward.Id() == Stone);
    CHECK(count(Stone) == stones + 2);
    CHECK(count(Extra) == extras + 1);
    CHECK(boxes[0].won.Materials == std::map<int, int>{{Stone, 2}, {Extra, 1}, {EnumMaterial::RandomEpicRune, 1}});
    CHECK(boxes[1].reward.PropCategory == "Equip");
    CHECK(boxes[1].won.Equips.size() == 1);
    CHECK(drops.UniqCode() != "");

    bars.back() = bar(gems);  // it is paid as soon as it can be
    // The bar that couldn't be given is still owed, so it is paid now and nothing is left for the
    // next call.
    CHECK(drops.PayUpTo(5, bars).size() == 1);
    CHECK(drops.PayUpTo(5, bars).empty());
    CHECK(DailyEvent::Get().BossChallengeMaxWaves == 5);
}

TEST_CASE("Sweeps pay what as many fights do, and take an attempt for each") {
    LoadGameTables();
    PlayerFile player;
    constexpr int Rounds = 20, Each = 5;
    std::map<int, double> fought, swept;  // by material; all equipment as one
    const auto count = [](std::map<int, double>& sum, const RewardsDto& reward) {
        sum[reward.PropCategory == "Equip" ? 0 : reward.Id()] += static_cast<double>(reward.GetCount());
    };
    auto bars = GetData<BossDataEnemyLevel>().GetDicBossEnemyLevelData(Terraxus);
    BossChallengeDropUtil::SetBossDropBoxsData(bars);
    DBComponent::Transaction([&] {  // one write for all of them
        for (int i = 0; i < Rounds * Each; ++i)
            for (const auto& box : BossDrops(Terraxus).PayUpTo(static_cast<int>(bars.size()), bars))
                count(fought, box.reward);
    });
    // 20 rounds of 5 sweeps use up exactly these 100 tickets, so the count must end at zero and
    // one more sweep gives nothing.
    MaterialDataManager::AddMaterialCount(EnumMaterial::BossTicket, Rounds * Each);
    for (int i = 0; i < Rounds; ++i)
        for (const RewardsDto& reward : BossDrops::Sweep(Terraxus, Each)) count(swept, reward);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::BossTicket) == 0);
    // The unary plus turns each constant into a plain int value, as the list needs elements of one
    // type. Zero stands for all equipment, as in the counting above.
    for (const int kind : {0, +EnumMaterial::gold, +EnumMaterial::gem}) {
        CAPTURE(kind);
        // Drops are random, so the two sums are only compared within about a fifth, after 100
        // fights on each side.
        CHECK(swept[kind] == doctest::Approx(fought[kind]).epsilon(0.2));
    }
    CHECK(BossDrops::Sweep(Terraxus, 1).empty());

    MaterialDataManager::AddMaterialCount(EnumMaterial::BossTicket, Each);
    // Gives the same rewards a second time. Even so, no pair of material and code may appear twice
    // among the recorded changes.
    GiveAgain(BossDrops::Sweep(Terraxus, Each));
    std::set<std::pair<int, std::string>> told;  // the server takes each code once
    for (const auto& [id, change] : Collection<AssetChangeHisDto>::All())
        CHECK(told.emplace(change.material, change.uniqueCode).second);
}

TEST_CASE("Refining stones stop to drop after the 800th") {
    LoadGameTables();
    PlayerFile player;
    constexpr int RefiningStone = 5005;
    const EnemyDataDropItem refining{.MaterialsList = {{RefiningStone, 1, 10000, 10000}}};
    std::vector<BossEnemyLevelData> bars(2);
    for (BossEnemyLevelData& bar : bars) bar.Drops = &refining;
    // One below the limit: the first bar brings the 800th stone, and the second still gives a box,
    // but with the id 0 and so without a stone.
    GameInfo::Change([](GameInfoDto& game) { game.WorldGameEnemyMaterialRefinedStoneDropCount = 799; });
    BossDrops drops(Arduron);
    const auto boxes = drops.PayUpTo(2, bars);
    REQUIRE(boxes.size() == 2);
    CHECK(boxes[0].reward.Id() == RefiningStone);
    CHECK(boxes[1].reward.Id() == 0);
}

TEST_CASE("Luck turns gold into gems, where there are both") {
    std::vector<DropItem> both{{1001, 1, 1000, 10000}, {1007, 1, 9000, 10000}}, alone{{1007, 1, 9000, 10000}};
    // A luck of 200 moves 200 parts from one drop to the other: 1000 becomes 1200, 9000 becomes
    // 8800, and the sum stays 10000. The list with gold alone has nowhere to move them and stays
    // as it is.
    BossChallengeDropUtil::ShiftByLuck(both, 200);
    BossChallengeDropUtil::ShiftByLuck(alone, 200);
    CHECK(both[0].Probability == 1200);
    CHECK(both[1].Probability == 8800);
    CHECK(alone[0].Probability == 9000);
}
