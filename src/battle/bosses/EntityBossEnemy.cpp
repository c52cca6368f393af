/*
 * Runs a boss whose health is cut into bars by rising thresholds of lost health.
 * SetCombatEntityAttribute loads and scales the bars, and OnStart takes the first. From then on
 * damage runs through Damage to LookAtBars, which takes the next bar, drops boxes and reports the
 * fill. An attack starts in Strike, which fixes the prey and the roll that BeginAttack and the
 * later blow share. In a boss challenge the lost health is recorded there; elsewhere the boss
 * places itself and keeps its own clock of furies.
 */
#include "battle/bosses/EntityBossEnemy.h"

#include "battle/combat/DamageAction.h"
#include "battle/modes/BossLevelControl.h"
#include "battle/shown/EntityBossEnemyHurt.h"
#include "battle/shown/EntityDropBox.h"
#include "battle/talents/GameTalentControl.h"
#include "data/EnumEntity.h"
#include "data/tables/enemies/DataEnemyPassiveSkillLevel.h"
#include "engine/draw/SpriteList.h"
#include "framework/RandomUtils.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr float Everywhere = 1000, Enters = 1.4f, Remembers = 5;
constexpr float TooFastToRead = 8;  // shots a second
constexpr int BoxRows = 5, BoxPlaces = 14;
constexpr int ManyBars = 19;

// Seconds between two numbers of damage, for a hero that shoots so often a second
float PaceOfNumbers(float speed) {
    // The first bound above the speed wins, so the pairs have to stay in rising order: a speed of
    // 3.5 gets 0.1, and exactly 2 gets 0.14.
    constexpr std::pair<float, float> Paces[] = {{2, 0.18f}, {3, 0.14f}, {4, 0.1f}, {5, 0.08f}, {6, 0.06f}, {8, 0.04f}};
    for (const auto& [below, pace] : Paces)
        if (speed < below) return pace;
    return 0.02f;
}

// In three columns before its feet
engine::Vec3 BoxPlace(int place) {
    // Places fill a column of five before the next, and odd ones stand a little to the right.
    // Place 7 is column 1, row 2: x is 0.9 + 0.1 = 1, y is -0.4 - 1.1 = -1.5. A place of 15 or
    // more would read past the three columns.
    constexpr float X[] = {-0.5f, 0.9f, -2.3f};
    return {X[place / BoxRows] + (place % 2 ? 0.1f : 0), -0.4f - 0.55f * static_cast<float>(place % BoxRows)};
}

// What is only heard takes nothing from the battle's chance.
bool Heads(int ofTen) {
    static engine::XorShiftRandom chance(1);
    return chance.Range(0, 10) < ofTen;
}

}  // namespace

BossLevelControl* EntityBossEnemy::Challenge() const {
    return dynamic_cast<BossLevelControl*>(Battle());
}

// Where its spawn brings numbers, its bars are as strong as these.
void EntityBossEnemy::SetCombatEntityAttribute() {
    EntityEnemy::SetCombatEntityAttribute();
    bar_ = 0;
    bars_ = GetData<BossDataEnemyLevel>().GetDicBossEnemyLevelData(EnemyId());
    if (bars_.empty()) throw std::runtime_error(fmt::format("The boss {} has no bars", EnemyId()));
    const DREnemyLevel& asked = Element().Spawn.Level.DrEnemyLevel;
    // A copy, so that the ratios keep to the table's last bar while the loop changes bars_, the
    // last one included.
    const DRBossEnemyLevel last = bars_.back().Stage;
    for (BossEnemyLevelData& bar : bars_) {
        // All bars grow by the same ratio: if the last ends at 1000 and 3000 is asked for, one
        // that ends at 400 now ends at 1200. Zero leaves the table's health, and the attack is
        // decided separately.
        if (asked.Hp > 0) bar.Stage.Hp *= asked.Hp / last.Hp;
        if (asked.Attack <= 0) continue;
        bar.Stage.AttackMin *= asked.Attack / last.AttackMax;
        bar.Stage.AttackMax *= asked.Attack / last.AttackMax;
    }
    AttributeComponent& own = *Combat().Attributes();
    // Each bar's Hp counts from full health, not from the bar before, so the last one's is the
    // whole health.
    own.HealthPointMax().SetBase(bars_.back().Stage.Hp);
    own.HealthPoint().SetBase(bars_.back().Stage.Hp);
    own.MoveSpeed().SetBase(0);
}
const DRBossEnemyLevel& EntityBossEnemy::Bar() const {
    // Once all bars are broken bar_ equals their number, one past the end; the last bar then goes
    // on giving the values.
    return bars_[std::min<std::size_t>(bar_, bars_.size() - 1)].Stage;
}
std::string EntityBossEnemy::ParamsRow(int) const {
    const auto* row = GetData<DataEnemyPassiveSkillLevel>().GetData(Bar().Id);
    return row ? row->Variable : "";
}

void EntityBossEnemy::OnStart() {
    AttackRange = Everywhere;
    Combat().IsBossChallengeMonster = true;
    taken_.clear();
    waiting_.clear();
    prey_.Reset();
    // This calls OnBar, so whatever a boss's OnBar reads must be reset before it calls this
    // OnStart.
    TakeBar(0);
    if (Challenge()) {
        Every(Remembers, [this] { Remember(); });
    } else {
        StandBeforeWall();
        KeepTime();
    }
    Perform("chuxian", Enters);
}
void EntityBossEnemy::StandBeforeWall() {
    constexpr float HalfItsHeight = 1.9f;
    const EntityPlayer* wall = Level().Towers().entityPlayer();
    // The boss stands at the road's x, but no further right than the wall's range point: with 9
    // and 7 it stands at 7.
    if (wall) GetNode().SetWorldPosition({std::min(Road().x, wall->GetRangePointX()), Road().y - HalfItsHeight});
}
void EntityBossEnemy::KeepTime() {
    // The names count seconds left and these delays count seconds gone, as in a battle of 90:
    // after 20 there are 70 left.
    clock_.Begin();
    clock_.After(20, [this] { showKuangvbao70(); });
    clock_.After(30, [this] { showKuangvbao60(); });
    clock_.After(60, [this] { showKuangvbao30(); });
}

// ---- its bars

void EntityBossEnemy::TakeBar(int index) {
    // The index comes first because Bar, and with it RollAttack and ParamsRow, depends on it.
    // OnBar comes last, so that it finds the new attack and numbers.
    bar_ = index;
    const DRBossEnemyLevel& bar = Bar();
    const EntityTower* hero = Level().Towers().MainEntityTower();
    const float less = hero ? hero->Attribute(AttributeType::TargetCriticalResistanceRate) : 0;
    AttributeComponent& own = *Combat().Attributes();
    own.HealthBossChallengePoint().SetBase(bar.Hp);
    own.AttackSpeed().SetBase(bar.AttackSpeed);
    own.Tenacity().SetBase(bar.Tenacity);
    own.DodgeRate().SetBase(bar.DodgeRate);
    own.HitRate().SetBase(bar.HitRate);
    // The main hero's rate changes the bar's resistance: 0.2 with a rate of -0.25 becomes 0.15. It
    // is read only when a bar is taken, so a later change of the rate waits for the next bar.
    own.CriticalResistance().SetBase(bar.CriticalResistance * (1 + less));
    Combat().EnemyAttackTowerDto = EnemyAttackTowerDto{.CriticalRate = bar.CriticalChance,
                                                       .CriticalMultiplier = bar.CriticalMultiplier,
                                                       .BaseCriticalMultiplier = bar.CriticalMultiplier,
                                                       .BaseCriticalRate = bar.CriticalChance};
    RollAttack();
    ReadParams();
    OnBar();
}
float EntityBossEnemy::RollAttack() {
    Combat().Attributes()->Attack().SetBase(
        RandomUtils::Range(static_cast<float>(Bar().AttackMin), static_cast<float>(Bar().AttackMax)));
    return Attack();
}

void EntityBossEnemy::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    // The number comes before the base deals the damage, so the blow that kills still shows one.
    // The bars are looked at afterwards, when the health has changed.
    if (!IsDead() && value > 0) ShowNumber(state, value);
    EntityEnemy::Damage(state, value, hit);
    LookAtBars();
}
void EntityBossEnemy::OnReceiveDamage(CombatAction& action) {
    // A miss brings no value above zero, so Damage would show nothing for it.
    if (static_cast<DamageAction&>(action).HurtType == EnumAttackEnemy::MISS) ShowNumber(EnumAttackEnemy::MISS, 0);
    EntityEnemy::OnReceiveDamage(action);
}
double EntityBossEnemy::Lost() const {
    return Combat().Attributes()->HealthPointMax().BaseValue() - HP();
}
void EntityBossEnemy::LookAtBars() {
    const int all = static_cast<int>(bars_.size()), before = bar_;
    const double lost = Lost();
    // The search starts at the current bar, so healing never mends a broken one, and one great hit
    // may break several. Without health all count as broken, whatever Lost says.
    int now = HP() > 0 ? before : all;
    while (now < all && lost >= bars_[now].Stage.Hp) ++now;
    if (now != before) {
        // After the last bar there is none to take: its attributes stay, and OnBar isn't called.
        // Either way bar_ is up to date before ShowBoxes reads it.
        now < all ? TakeBar(now) : void(bar_ = all);
        SoundExtension::PlaySound(BarSound(now));
        ShowBoxes(before);
        if (now == all) Remember();
    }
    // The fill counts within the current bar, the text from full health. With bars at 100, 300 and
    // 600 and 350 lost, two are broken, the fill is 50 / 300, about 0.17, and the text is "350/
    // 600".
    const double from = now > 0 && now < all ? bars_[now - 1].Stage.Hp : 0, to = Bar().Hp;
    Level().Tell(BossHpEventArgs{.Fill = now == all ? 1 : static_cast<float>((lost - from) / (to - from)),
                                 .Text = fmt::format("{:.0f}/ {:.0f}", now == all ? to : std::floor(lost), to),
                                 .Broken = now});
}
EnumSound EntityBossEnemy::BarSound(int) const {
    return Heads(6) ? EnumSound::boss_xuetiaozhong : EnumSound::boss_xuetiaoqing;
}
EnumSound RoaringBoss::BarSound(int broken) const {
    if (broken > ManyBars) return EnumSound::tf_bossclg2roar;
    return Heads(4) ? EnumSound::tf_bossclg2break1 : EnumSound::tf_bossclg2break2;
}

// Each box has a place of its own until it has flown away. Where a boss is only tried out they are empty.
void EntityBossEnemy::ShowBoxes(int before) {
    std::vector<BossDrops::Box> boxes;
    if (BossLevelControl* challenge = Challenge())
        boxes = challenge->BreakBars(bar_, bars_);
    else
        for (; before < bar_; ++before) boxes.push_back({bars_[before].Stage.DropItems, {}});
    constexpr EnumEntity Kinds[] = {EnumEntity::EntityDropBox, EnumEntity::EntityDropBox1, EnumEntity::EntityDropBox2};
    const auto* from = Find<engine::Node>("boxStarPos");
    const engine::Vec3 feet = GetNode().WorldPosition();
    for (const BossDrops::Box& box : boxes) {
        int place = 0;
        while (taken_.contains(place)) ++place;
        // When all 14 places are taken, further boxes share place 0, which also keeps BoxPlace
        // within its columns.
        if (place >= BoxPlaces) place = 0;
        taken_.insert(place);
        EntityDataBossBox data;
        data.Position = from ? from->WorldPosition() : feet;
        data.MidPosition = feet + BoxPlace(place);
        data.EndPosition = Challenge() ? Challenge()->boxCounter : feet + engine::Vec3{0, 6};
        data.RewardsDto = box.reward;
        data.FastFly = bar_ == static_cast<int>(bars_.size());
        // A box may still be flying when the boss is gone, so the callback holds a Ref and checks
        // it.
        data.DoCallback = [boss = engine::Ref<EntityBossEnemy>(this), place] {
            if (boss) boss->taken_.erase(place);
        };
        Level().ShowEntity<EntityDropBox>(Kinds[box.kind == 1 || box.kind == 2 ? box.kind : 0], std::move(data));
    }
}

// Numbers come one after the other, and whoever is late for that isn't told; a miss is told at once.
void EntityBossEnemy::ShowNumber(EnumAttackEnemy state, float value) {
    constexpr std::size_t MostWaiting = 20;
    const EntityTower* hero = Level().Towers().MainEntityTower();
    const float speed = hero ? hero->AttackSpeed() : 1;
    const bool miss = state == EnumAttackEnemy::MISS;
    const bool great = state == EnumAttackEnemy::CRITICAL || state == EnumAttackEnemy::DEADHIT;
    // The battle's own speed counts too: 4 shots a second at double speed reach 8, and plain
    // numbers are left out. Critical ones and misses still come.
    if (!miss && !great && speed * engine::Clock::Speed() >= TooFastToRead) return;
    auto* over = Find<engine::Node>(miss ? "missTransform" : "hpBarRoot");
    EntityHurtData number(value, state, nullptr,
                          over ? *over : HarmPoint());  // in a row of their own: none is too many
    number.AttackSpeed = speed;
    if (miss) {
        Level().ShowDamageEntity<EntityBossEnemyHurt>(EnumEntity::BossMiss, std::move(number));
        return;
    }
    if (waiting_.size() < MostWaiting) waiting_.push_back(std::move(number));
    // While numbers_ runs, joining the queue is enough. The pace is therefore the one that fitted
    // the hero's speed when it began.
    if (numbers_.Running()) return;
    numbers_.Begin();
    numbers_.WheneverReady(0, PaceOfNumbers(speed), [this] { return ShowNextNumber(); });
}
bool EntityBossEnemy::ShowNextNumber() {
    if (waiting_.empty()) return false;
    // The state is read first, because the entry is moved out of the queue in the next call.
    const bool plain = waiting_.front().State == EnumAttackEnemy::ATTACK;
    Level().ShowDamageEntity<EntityBossEnemyHurt>(plain ? EnumEntity::Bossjured : EnumEntity::BossCriticalStrike,
                                                  std::move(waiting_.front()));
    waiting_.pop_front();
    return true;
}

// ---- the statistics' record of the challenge

void EntityBossEnemy::Remember() {
    if (Challenge()) Challenge()->Remember(Lost());
}
void EntityBossEnemy::CountAttack() const {
    if (Challenge()) Challenge()->CountGiantAttack();
}

// ---- how it fights

// Whether a blow is critical is known as soon as it lifts its arm.
void EntityBossEnemy::Strike() {
    // The prey is kept for the whole attack, so the blow or spell goes to the hero that was rolled
    // against, even if another would be chosen by then.
    prey_ = AttackedTower();
    if (!prey_) return;
    const float attack = RollAttack();
    // OnBlow hands this same roll to the blow, so what lands matches the clip. A critical roll
    // that is dodged is shown as a plain attack.
    rolled_ = Level().Talents().FindFortressAttribute(*prey_, Combat(), {.damage = attack});
    BeginAttack(rolled_.critical && !rolled_.dodge);
}
void EntityBossEnemy::StrikeWith(int clip) {
    SetStrikeClip(clip);
    EntityEnemy::Strike();
}
void EntityBossEnemy::AttackTower() {
    EntityTower* tower = Prey();
    // A hero that fell while the arm was lifted is neither hit nor counted.
    if (!tower) return;
    CountAttack();
    Blow(*tower, Attack());
}
void EntityBossEnemy::HitDirectly(EntityTower& tower, float damage) {
    CountAttack();
    Hit(tower, damage);
}

void EntityBossEnemy::Perform(std::string_view clip, float seconds, bool loop) {
    const auto idle = [this] { Play("daiji", true); };
    act_.Begin(seconds);
    Cast(clip, seconds);
    Play(clip, loop, idle);
    // A looped clip doesn't end by itself, so the way back to idling is tied to the end of act_.
    if (loop) act_.AtEnd(idle);
    act_.AtEnd([this] { StrikeAtOnce(); });
}
void EntityBossEnemy::Change(std::string_view clip, float seconds) {
    constexpr const char* Own = "BossChanges";
    Perform(clip, seconds);
    changing_.Begin(seconds);
    Combat().AddActionControl(Own, ActionControlType::ImmuneControl | ActionControlType::HurtForbid);
    // The control is removed under the same name at the end of changing_; if it stayed, the boss
    // could never be hurt again.
    changing_.AtEnd([this] { Combat().RemoveActionControl(Own); });
}

void EntityBossEnemy::Fury(float attack, float attackSpeed) {
    for (const auto& [buff, value] : {std::pair("BossAttack", attack), std::pair("BossAttackSpeed", attackSpeed)}) {
        // The old buff goes even when the new value is 0, so Fury(0, 30) also takes away an attack
        // bonus given earlier.
        Combat().RemoveBuff(buff);
        if (value > 0) Give(*this, {.BuffName = buff, .Value1 = value});
    }
}
void EntityBossEnemy::Look(std::string_view sprite) {
    if (auto* figure = Find<engine::Puppet>("imgIcon")) figure->SetSprite(engine::Sprites::Find(sprite));
}

}  // namespace kelvrax
