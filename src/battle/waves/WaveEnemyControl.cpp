/*
 * Takes one wave from its list of rows to its end. Rows become a queue sorted by time, from which
 * Update lets enemies come; a boss may first be announced by a banner. Enemies that count and
 * those that are part of another are kept in two lists, both updated and both awaited at the end.
 * The lists hold references that become empty when an entity goes, so each is checked before use.
 * When nothing is left to come, to fight or to fall, the world's waves are told once.
 */
#include "battle/waves/WaveEnemyControl.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/developer/TestedNumbers.h"
#include "battle/shown/BossIncoming.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/EnumEntity.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr float Announced = 2.2f;  // seconds between the banner and the boss

float HurtX(const EntityEnemy& enemy) {
    return enemy.HarmPoint().WorldPosition().x;
}
// What the target searches below have in common: who feigns death isn't dead but can't be chosen
// either.
bool Usable(const EntityEnemy& enemy) {
    return !enemy.IsDead() && !enemy.IsFeignDeath() && enemy.CanAttacked();
}

}  // namespace

WaveEnemyControl::WaveEnemyControl(LevelControl& level, WorldWaveControl& waves, int waveIndex,
                                   std::vector<EnemySpawnTimeData> rows)
    : level_(level), waves_(waves) {
    Plan(waveIndex, std::move(rows));
}
void WaveEnemyControl::Plan(int waveIndex, std::vector<EnemySpawnTimeData> rows) {
    waveIndex_ = waveIndex;
    total_ = rows.size();
    left_ = static_cast<int>(total_);
    timer_ = 0;
    finished_ = false;
    // Arrive looks at the front of the queue alone, so the rows must be in order of time. Being
    // stable, the sort keeps rows of the same time as they were given.
    std::ranges::stable_sort(rows, {}, &EnemySpawnTimeData::ShowSpawnTime);
    for (EnemySpawnTimeData& row : rows) {
        // An enemy without data is reported and not queued, so what comes later can use its kind
        // without asking.
        const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(row.Level.DrEnemyLevel.EnemyId);
        if (kind)
            queue_.push_back(EnemyElement::Create(std::move(row), kind));
        else
            engine::Log::Error("Can not get enemy data by id '{}'.", row.Level.DrEnemyLevel.EnemyId);
    }
}

// Who arrives is updated in the same frame, and the end is checked last, when those who went in
// this frame are gone from the lists.
void WaveEnemyControl::Update(const BattleTime& time) {
    Arrive(time);
    UpdateEnemies(time);
    CheckWaveFinish();
}
void WaveEnemyControl::Arrive(const BattleTime& time) {
    timer_ += time.dt;
    // The time of a row is in milliseconds, the timer in seconds. At most one enemy comes with
    // each call, so three that are due together take three frames. While time stands still, nobody
    // comes.
    if (queue_.empty() || time.dt <= 0 || timer_ <= queue_.front().Spawn.ShowSpawnTime / 1000) return;
    // Leaves the queue before it is spawned, so whatever that calls finds it no longer waiting.
    EnemyElement next = std::move(queue_.front());
    queue_.pop_front();
    Spawn(std::move(next));
}
void WaveEnemyControl::UpdateEnemies(const BattleTime& time) {
    for (List* list : {&enemies_, &specials_}) {
        // Goes by index and asks for the size each time, because an update may create enemies and
        // so lengthen this very list, which could break iterators. Empty references are removed
        // after the loop, not in it.
        for (std::size_t i = 0; i < list->size(); ++i)
            if ((*list)[i]) (*list)[i]->DoUpdate(time);
        std::erase_if(*list, [](const auto& enemy) { return !enemy; });
    }
    std::erase_if(projectiles_, [](const auto& shot) { return !shot; });
}

void WaveEnemyControl::Spawn(EnemyElement element) {
    if (element.Enemy->IsBoss() && level_.AnnouncesBosses())
        Announce(std::move(element));
    else
        Come(std::move(element));
}
void WaveEnemyControl::Come(EnemyElement element) {
    CreateEnemy(std::move(element));
    OnCame();
}
// The wave isn't over while its boss is still to come.
void WaveEnemyControl::Announce(EnemyElement boss) {
    ShowEntity<BossIncoming>(EnumEntity::BossIncoming, EntityData(engine::Vec3()));
    ++announced_;
    // The level keeps this callback, and this wave may be gone before the time is up. The
    // reference to alive_ is then empty, and nothing of the wave may be touched.
    level_.Lasting().After(Announced, [this, alive = engine::Ref<engine::Trackable>(alive_), boss = std::move(boss)] {
        if (!alive) return;
        --announced_;
        Come(boss);
    });
}

engine::Vec3 WaveEnemyControl::Entrance(const EnemyElement& enemy) const {
    return level_.Area().GetEnemySpawnPos(enemy.EnemyId());
}
EntityEnemy* WaveEnemyControl::CreateEnemy(EnemyElement element) {
    const engine::Vec3 place = Entrance(element);
    const float size = element.Spawn.Level.ScaleValue;
    // The row's size holds for width and height; depth stays 1.
    return CreateEnemy(std::move(element), place, nullptr, {size, size, 1});
}
EntityEnemy* WaveEnemyControl::CreateEnemy(EnemyElement element, engine::Vec3 place, EntityEnemy* parent,
                                           engine::Vec3 scale) {
    EntityEnemy* enemy = Show(std::move(element), place, parent, scale);
    if (enemy) enemies_.push_back(*enemy);
    return enemy;
}
// Goes into a list of its own, so GetAliveEnemies doesn't find it, though it is updated and the
// wave waits for it. It takes its parent's scale, not that of its row.
EntityEnemy* WaveEnemyControl::CreateSpecialEnemy(EnemyElement element, engine::Vec3 place, EntityEnemy& parent) {
    element.IsHideDropCoin = true;  // it is part of its parent, and its death doesn't count
    EntityEnemy* enemy = Show(std::move(element), place, &parent, parent.GetNode().Scale());
    if (enemy) specials_.push_back(*enemy);
    return enemy;
}
// Kinds without a class of their own are told apart by their rows.
EntityEnemy* WaveEnemyControl::Show(EnemyElement element, engine::Vec3 place, EntityEnemy* parent, engine::Vec3 scale) {
    // Refers to what the element points to, not to the element itself, so it stays valid when that
    // is moved below.
    const EnemyData& kind = *element.Enemy;
    const engine::ViewType* type = engine::ViewType::Named(kind.Type);
    EntityDataEnemy data;
    data.Position = place;
    data.Scale = scale;
    data.LevelControl = &level_;
    data.WaveEnemyControl = this;
    data.EnemyData = std::move(element);
    // Must use the element inside data, as the parameter has been moved from.
    ApplyTested(kind.EnemyLevel, data.EnemyData.Spawn.Level.DrEnemyLevel);
    data.parentEntityEnemy = parent;
    engine::View* shown =
        ShowEntity(kind.EntityId, type ? *type : engine::ViewType::Of<EntityEnemy>(), std::move(data));
    // Null if nothing was shown or the view is no enemy. The callers add just a real one to their
    // lists.
    auto* enemy = dynamic_cast<EntityEnemy*>(shown);
    // Who comes during a pause has missed the call that stopped the others, so it is stopped here.
    if (enemy && level_.GetTimeSpacePause()) enemy->SetTimeSpacePause();
    return enemy;
}

// ---- who is there

std::vector<EntityEnemy*> WaveEnemyControl::Present(const List& list) {
    std::vector<EntityEnemy*> present;
    for (const auto& enemy : list)
        if (enemy) present.push_back(enemy.Get());
    return present;
}
// Skills and gear ask many times a frame, mostly in vain, and that takes no memory.
std::vector<EntityEnemy*> WaveEnemyControl::GetAliveEnemies(const Where& where) const {
    std::vector<EntityEnemy*> alive;
    // Asks for health besides death, so one that has none left but isn't counted as dead yet is
    // left out, too.
    for (const auto& enemy : enemies_)
        if (enemy && !enemy->IsDead() && enemy->HP() > 0 && where.Fits(*enemy)) alive.push_back(enemy.Get());
    return alive;
}
int WaveEnemyControl::GetMinionEnemyCount() const {
    return static_cast<int>(std::ranges::count_if(GetAliveEnemies(), &EntityEnemy::IsMinion));
}
EntityEnemy* WaveEnemyControl::GetBoss() const {
    for (EntityEnemy* enemy : GetAliveEnemies())
        if (enemy->IsBoss() && !enemy->isSummon) return enemy;
    return nullptr;
}

// Who taunts comes first, then who is least far on the way to the wall; of equally near ones the weaker.
EntityEnemy* WaveEnemyControl::GetNearTarget(engine::Vec3 place, float range) const {
    EntityEnemy* best = nullptr;
    const auto rank = [](const EntityEnemy& enemy) {
        // Tuples compare from left to right and false is less than true, hence the negation: a
        // taunting enemy at 5 beats another at 2. Without taunts the one at 2 wins, and health
        // decides just between equal places.
        return std::tuple(!enemy.IsFristAttack, HurtX(enemy), enemy.HP());
    };
    for (EntityEnemy* enemy : Enemies()) {
        if (!Usable(*enemy) || !enemy->CanConnectAlliance()) continue;
        // Holds for taunting enemies as well. From a place at 1 with a range of 6, an enemy whose
        // harm point is at 6.9 is reached and one at 7 isn't; who stands behind the place is left
        // out.
        if (enemy->GetNode().WorldPosition().x < place.x || HurtX(*enemy) - place.x >= range) continue;
        if (!best || rank(*enemy) < rank(*best)) best = enemy;
    }
    return best;
}

// If anyone near has a priority of 99 or more, just such enemies are returned, even when fewer
// than asked for: with three wanted, one of these and five others give one target. They come in
// the order they are found, not by distance.
std::vector<EntityEnemy*> WaveEnemyControl::GetSplashTargets(const EntityEnemy& main, int most, float range) const {
    std::vector<EntityEnemy*> first, others;
    const engine::Vec3 middle = main.HarmPoint().WorldPosition();
    for (EntityEnemy* enemy : Enemies()) {
        if (enemy == &main || !Usable(*enemy)) continue;
        if ((enemy->HarmPoint().WorldPosition() - middle).Length() >= range) continue;
        (enemy->AttackPriority >= 99 ? first : others).push_back(enemy);
    }
    std::vector<EntityEnemy*>& targets = first.empty() ? others : first;
    // A negative number is taken as 0 and gives no targets.
    if (targets.size() > static_cast<std::size_t>(std::max(most, 0))) targets.resize(std::max(most, 0));
    return targets;
}
EntityEnemy* WaveEnemyControl::GetMaxHpTargetInAttackRange() const {
    EntityEnemy* best = nullptr;
    const auto seen = [](const EntityEnemy& enemy) { return enemy.GetNode().Active() && enemy.InReach(); };
    // Of two with the same maximum the later one is taken. The result is null when nobody fits.
    for (EntityEnemy* enemy : GetAliveEnemies(seen))  // not who is swallowed
        if (!best || enemy->MaxHP() >= best->MaxHP()) best = enemy;
    return best;
}
EntityEnemy* WaveEnemyControl::GetChainLightningAttackNextTarget(const std::vector<int>& hit,
                                                                 engine::Vec3 place) const {
    EntityEnemy* best = nullptr;
    // The nearest comes first, and of equally near ones the weaker. There is no limit to the
    // distance here, so a caller that wants one must check it.
    const auto rank = [&](const EntityEnemy& enemy) {
        return std::pair((enemy.HarmPoint().WorldPosition() - place).Length(), enemy.HP());
    };
    for (EntityEnemy* enemy : Enemies())
        if (Usable(*enemy) && std::ranges::find(hit, enemy->Id()) == hit.end() && (!best || rank(*enemy) < rank(*best)))
            best = enemy;
    return best;
}
int WaveEnemyControl::GetEnemyMinWaveIndex() const {
    // With nobody alive the answer is this wave's own index. In wave 5, a living enemy that
    // belongs to wave 3 makes it 3.
    int least = waveIndex_;
    for (const EntityEnemy* enemy : GetAliveEnemies()) least = std::min(least, enemy->belongWaveIndex);
    return least;
}

// ---- deaths

void WaveEnemyControl::ShowLeft() const {
    // Those who are to rise again are added to both numbers, so the slider doesn't take them for
    // beaten.
    level_.Tell(
        EnemyWaveSliderEventArgs{std::max(left_ + ResurrectingEnemyCount, 0), EnemyCount() + ResurrectingEnemyCount});
}
void WaveEnemyControl::EnemyDeadCallback(EntityEnemy& enemy) {
    if (enemy.isSummon || !enemy.IsOfWave()) return;
    // The count may fall below zero while some are to rise again: with two of them it stops at -2,
    // where the sum is 0.
    if (left_ + ResurrectingEnemyCount > 0) --left_;
    ShowLeft();
}

// A boss brings the income of any kill and its own on top. Summoned enemies bring neither, but the
// level hears of them as well.
void WaveEnemyControl::EnemyDisappearedCallback(EntityEnemy& enemy) {
    const IncomeAttribute income = level_.Talents().FindIncomeAttribute();
    if (!enemy.isSummon) level_.Purse().AddKillEnemyIncome(income);
    if (!enemy.isSummon && enemy.IsBoss()) level_.Purse().AddKillBossIncome(income);
    level_.OnKilled(enemy);
}

void WaveEnemyControl::CheckWaveFinish() {
    if (finished_ || !IsOver()) return;
    // Set before the callback: if that plans the next wave here, Plan clears the flag, and setting
    // it afterwards would end the new wave at once.
    finished_ = true;
    level_.Tell(EnemyWaveSliderEventArgs{0, EnemyCount() + ResurrectingEnemyCount});
    waves_.SingleWaveEndCallback(waveIndex_);
}
bool WaveEnemyControl::IsOver() const {
    // Drops still seen and shots still flying keep the wave open, even when the last enemy is
    // gone.
    return AllCame() && !drops_.Lie() && Present(enemies_).empty() && Present(specials_).empty() &&
           std::ranges::none_of(projectiles_, [](const auto& shot) { return bool(shot); });
}

void WaveEnemyControl::ClearCurrenWaveEnemyAndNoDrop() {
    // Comes first, so that coins in the air are credited before their entities are hidden.
    CollectDrops();
    // The lists are emptied before anything is hidden, so code called on the way finds no enemies
    // in them. The flag is set on each enemy while it is still there, ahead of HideAllEntity.
    for (const List& list : {std::exchange(enemies_, {}), std::exchange(specials_, {})})
        for (const auto& enemy : list)
            if (enemy) enemy->clearWaveFlag = true;
    for (const auto& shot : std::exchange(projectiles_, {}))
        if (shot) shot->Hide();
    HideAllEntity();
}

}  // namespace kelvrax
